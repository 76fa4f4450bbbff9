/**
 * The form in which a PIN is kept on the device: djb2 with exclusive or, in hexadecimal. Devices
 * hold PINs in this form already, so it must not change.
 */
export function hashPin(pin: string): string {
  let hash = 5381;
  for (let at = 0; at < pin.length; at++) {
    hash = (Math.imul(hash, 33) ^ pin.charCodeAt(at)) >>> 0;
  }
  return hash.toString(16);
}
