/** An optional "+" and 7 to 15 digits, nothing between them. */
export const PHONE_PATTERN = /^\+?[0-9]{7,15}$/;

/** Accounts need no phone number; one that is given must be one. */
export function isPhoneInvalid(typed: string): boolean {
  const phone = typed.trim();
  return phone !== '' && !PHONE_PATTERN.test(phone);
}
