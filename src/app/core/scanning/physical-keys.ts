const signs: readonly [code: string, plain: string, shifted: string][] = [
  ['Minus', '-', '_'],
  ['Equal', '=', '+'],
  ['BracketLeft', '[', '{'],
  ['BracketRight', ']', '}'],
  ['Semicolon', ';', ':'],
  ['Quote', "'", '"'],
  ['Backquote', '`', '~'],
  ['Backslash', '\\', '|'],
  ['Comma', ',', '<'],
  ['Period', '.', '>'],
  ['Slash', '/', '?'],
  ['Space', ' ', ' '],
];

/** What the keys of a US keyboard type, plain and with Shift, by the physical key. */
const PHYSICAL_KEY_MAP = new Map<string, readonly [plain: string, shifted: string]>([
  ...Array.from('abcdefghijklmnopqrstuvwxyz', (letter) => {
    const capital = letter.toUpperCase();
    return [`Key${capital}`, [letter, capital]] as const;
  }),
  ...Array.from(')!@#$%^&*(', (sign, digit) => [`Digit${digit}`, [`${digit}`, sign]] as const),
  ...signs.map(([code, plain, shifted]) => [code, [plain, shifted]] as const),
]);

/**
 * The character a scanner meant; null for keys that type none. Scanners press the keys of a US
 * keyboard, whatever layout the computer is set to: under an Arabic one their letters arrive as
 * Arabic letters, and B even as two of them.
 */
export function physicalKeyChar(
  event: Pick<KeyboardEvent, 'code' | 'key' | 'shiftKey'>,
): string | null {
  const chars = PHYSICAL_KEY_MAP.get(event.code);
  if (chars) return chars[event.shiftKey ? 1 : 0];
  return event.key.length === 1 ? event.key : null;
}
