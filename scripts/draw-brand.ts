// Draws the pictures of the brand from its mark. Run it after changing one of them: node scripts/draw-brand.ts
import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';

import { chromium } from '@playwright/test';

import { ensureBrowser } from './browser.ts';

const assets = fileURLToPath(new URL('../public/', import.meta.url));

/** A T and the bar of a receipt, 20 units wide and high. */
const mark = (color: string) => `
  <path d="M0 0h20v6h-7v14H7V6H0z" fill="${color}"/>
  <path d="M16 9h4v11h-4z" fill="${color}" opacity=".5"/>`;

const logo = (color: string) => `<svg viewBox="0 0 20 20">${mark(color)}</svg>`;

/** The mark on its tile; `share` is how much of the tile's width it takes. */
function tile(share: number, corner: number): string {
  const inset = (1 - share) / 2;
  return `<svg viewBox="0 0 1 1">
    <rect width="1" height="1" rx="${corner}" fill="#0f766e"/>
    <g transform="translate(${inset} ${inset}) scale(${share / 20})">${mark('#fff')}</g></svg>`;
}

const icon = tile(0.56, 0.2);
// Phones cut a maskable icon to their own shape; only the middle four fifths are sure to be seen.
const maskable = tile(0.44, 0);

const browser = await chromium.launch({ executablePath: ensureBrowser() });
const page = await browser.newPage();

async function draw(svg: string, size: number): Promise<Buffer> {
  await page.setViewportSize({ width: size, height: size });
  await page.setContent(`<style>body { margin: 0 } svg { display: block }</style>${svg}`);
  return page.screenshot({ omitBackground: true });
}

const save = (name: string, picture: Buffer) => writeFileSync(assets + name, picture);

save('assets/brand/logo.png', await draw(logo('#16232b'), 256));
save('assets/brand/logo-light.png', await draw(logo('#fff'), 256));
for (const size of [72, 96, 128, 144, 152, 192, 384, 512]) {
  save(`assets/icons/icon-${size}x${size}.png`, await draw(icon, size));
}
for (const size of [192, 512]) {
  save(`assets/icons/icon-maskable-${size}x${size}.png`, await draw(maskable, size));
}
save('assets/icons/apple-touch-icon.png', await draw(tile(0.56, 0), 180));

save('favicon.ico', await drawFavicon([16, 32, 48]));
await browser.close();

/** An icon file is a list of pictures: its head, an entry for each, then the pictures themselves. */
async function drawFavicon(sizes: number[]): Promise<Buffer> {
  const pictures: Buffer[] = [];
  for (const size of sizes) pictures.push(await draw(tile(0.62, 0.18), size));

  const head = Buffer.alloc(6 + 16 * sizes.length);
  head.writeUInt16LE(1, 2);
  head.writeUInt16LE(sizes.length, 4);
  let offset = head.length;
  sizes.forEach((size, index) => {
    const entry = 6 + 16 * index;
    head.writeUInt8(size, entry);
    head.writeUInt8(size, entry + 1);
    head.writeUInt16LE(1, entry + 4);
    head.writeUInt16LE(32, entry + 6);
    head.writeUInt32LE(pictures[index]!.length, entry + 8);
    head.writeUInt32LE(offset, entry + 12);
    offset += pictures[index]!.length;
  });
  return Buffer.concat([head, ...pictures]);
}
