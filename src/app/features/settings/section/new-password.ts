import type { TextKey } from '../../../core/i18n/dictionary';

const SHORTEST = 4;

/** What is wrong with a new password that was typed twice; null when nothing is. */
export function newPasswordFault(password: string, again: string): TextKey | null {
  if (password.length < SHORTEST) return 'addUserPasswordTooShort';
  return password === again ? null : 'addUserPasswordMismatch';
}
