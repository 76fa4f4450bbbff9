import type { Page } from '@playwright/test';

interface ScanOptions {
  /** Between two keys. */
  gapMs?: number;
  /** What the shop's computer is set to; a scanner presses the same keys under each. */
  layout?: 'english' | 'arabic';
  /** Most scanners end with Enter. */
  enter?: boolean;
}

/**
 * Presses keys as a hand scanner does; with long gaps, as a hand does. The browser is given the time
 * of each key, so that the gaps are exact however busy the machine is.
 */
export async function scan(page: Page, code: string, options: ScanOptions = {}): Promise<void> {
  const { gapMs = 10, layout = 'english', enter = true } = options;
  const keys = Array.from(code, (char) => keyOf(char, layout));
  if (enter) keys.push({ key: 'Enter', text: '\r', code: 'Enter', windowsVirtualKeyCode: 13 });

  const devtools = await page.context().newCDPSession(page);
  const start = Date.now();
  // Dated back, the first keys would run into what was typed just before.
  await page.waitForTimeout(keys.length * gapMs);
  await Promise.all(
    keys.flatMap(({ text, ...key }, index) => {
      const event = { ...key, timestamp: (start + index * gapMs) / 1000 };
      return [
        devtools.send('Input.dispatchKeyEvent', { ...event, type: 'keyDown', text }),
        devtools.send('Input.dispatchKeyEvent', { ...event, type: 'keyUp' }),
      ];
    }),
  );
  await devtools.detach();
}

/** What the same keys type under an Arabic layout. B types two letters at once. */
const arabicKeys: Record<string, string> = {
  a: 'ش',
  b: 'لا',
  c: 'ؤ',
  ...Object.fromEntries(Array.from('٠١٢٣٤٥٦٧٨٩', (typed, digit) => [digit, typed])),
};

function keyOf(char: string, layout: ScanOptions['layout']) {
  const capital = char.toUpperCase();
  const typed = layout === 'arabic' ? arabicKeys[char]! : char;
  return {
    key: typed,
    text: typed,
    code: /\d/.test(char) ? `Digit${char}` : `Key${capital}`,
    windowsVirtualKeyCode: capital.charCodeAt(0),
  };
}
