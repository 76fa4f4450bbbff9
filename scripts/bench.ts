// How long a cashier waits: for a store server that has grown old, and for the built application with a
// large shop, beside a bare page that does the same steps. Both pages on this computer's processor, and on
// one slowed down to that of a cheap till. `npm run bench store` measures the store server alone.
import { type Browser, type CDPSession, chromium, type Page } from '@playwright/test';

import { signIn } from '../tests/support/people.ts';
import { callStore } from '../tests/support/till.ts';
import { barcodeOf, openLargeShop } from './bench/large-shop.ts';
import { measureStoreServer } from './bench/store-server.ts';
import { measureTouchTill } from './bench/touch-till.ts';
import { ensureBrowser } from './browser.ts';
import { buildApp } from './build.ts';
import { serveApp } from './serve-app.ts';

/**
 * Scans go up to product 10,172 and in the memory run up to 13,492. With fewer products than that,
 * a scan would wait for a line that never comes.
 */
const PRODUCTS = 20_000;
const LINES = 200;
const STARTS = 5;
const ROUNDS = 20;
const SALES = 500;

/** Lives in the page: does something, and waits until what it leads to has been painted. */
const stopwatch = `
globalThis.press = (key, target = document.activeElement ?? document.body) =>
  target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
const bar = () => document.getElementById('barcode-bar') ?? document.body;
const typeCode = (code) => {
  for (const key of code) {
    press(key, bar());
    if ('value' in bar()) search(bar(), bar().value + key);
  }
};
globalThis.scan = (code) => {
  typeCode(code);
  press('Enter', bar());
};
globalThis.search = (field, text) => {
  field.value = text;
  field.dispatchEvent(new Event('input', { bubbles: true }));
};
globalThis.all = (selector) => [...document.querySelectorAll(selector)];
globalThis.painted = (isThere) => new Promise((resolve) => {
  const look = () => isThere() ? setTimeout(() => resolve(performance.now())) : requestAnimationFrame(look);
  requestAnimationFrame(look);
});
globalThis.time = async (act, isThere) => {
  const start = performance.now();
  act();
  return (await painted(isThere)) - start;
};
// The keys of a scanner come over a tenth of a second. The cashier waits from the last one on.
globalThis.timeScan = (code, isThere) => {
  typeCode(code);
  return time(() => press('Enter', bar()), isThere);
};`;

/** Where the two pages show the same things. */
const pages = {
  application: {
    address: '/#/dashboard',
    anyLine: 'li[id^=item-row-]',
    line: 'li[id^=item-row-]:not(.is-empty)',
    openSearch: `press('F2'); await painted(() => all('input[id^=search-input-]').length > 0)`,
    searchField: 'input[id^=search-input-]',
  },
  'bare page': {
    address: 'http://localhost:8082/bare.html',
    anyLine: '#lines',
    line: '#lines li',
    openSearch: '',
    searchField: '#search',
  },
};
type PageName = keyof typeof pages;

/**
 * The keys choose the list in a candidate's times; the texts label the rows of the printed table,
 * in this order.
 */
const steps = {
  start: 'start to ready to sell',
  scan: 'scan to painted line',
  search: 'key to painted results',
  confirm: 'opening the confirmation',
};
type Step = keyof typeof steps;

async function openPage(browser: Browser, appPort: number): Promise<Page> {
  const context = await browser.newContext({
    baseURL: `http://localhost:${appPort}`,
    viewport: { width: 1366, height: 768 },
    reducedMotion: 'reduce',
  });
  const page = await context.newPage();
  // Has to come before the first navigation: it runs in each document loaded from then on, so the
  // stopwatch is there again after every goto and reload.
  await page.addInitScript(stopwatch);
  await signIn(page);
  // Nobody is timed while another page still loads.
  await page.goto('about:blank');
  return page;
}

/**
 * A rate of 1 leaves the processor as it is, 6 makes it six times slower. The session is returned
 * for callers that have more to ask of it, as measureMemory does.
 */
async function slowDown(page: Page, rate: number): Promise<CDPSession> {
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Emulation.setCPUThrottlingRate', { rate });
  return devtools;
}

/** One of the two pages, and how long it took at each step. */
class Candidate {
  readonly times: Record<Step, number[]> = { start: [], scan: [], search: [], confirm: [] };
  readonly name: PageName;
  private readonly page: Page;
  private readonly count: string;

  constructor(name: PageName, page: Page) {
    this.name = name;
    this.page = page;
    // A piece of script, not a number: the scripts below contain it, and the page counts its lines
    // anew whenever it runs.
    this.count = `all('${pages[name].line}').length`;
  }

  async start(): Promise<void> {
    // Leaves the old document first. Going to the same address with a hash would stay in it, and
    // its clock would run on from the start before.
    await this.page.goto('about:blank');
    await this.page.goto(pages[this.name].address, { waitUntil: 'commit' });
    // The clock of the page starts with its address. Ready is who sells what is scanned.
    await this.time(
      'start',
      `await painted(() => all('${pages[this.name].anyLine}').length > 0);
       scan('${barcodeOf(1)}');
       return painted(() => ${this.count} > 0);`,
    );
  }

  /**
   * The last start has left one line, so 199 more make 200. The codes run 10, 19, 28 and on to
   * 1792: all different, and none a multiple of 9, which makeProduct leaves without stock.
   */
  async fill(): Promise<void> {
    const codes = Array.from({ length: LINES - 1 }, (_, index) => barcodeOf(index * 9 + 10));
    await this.run(
      `for (const code of ${JSON.stringify(codes)}) scan(code);
       await painted(() => ${this.count} === ${LINES});`,
    );
  }

  async scan(round: number): Promise<void> {
    // From 10,001 on in steps of 9: in stock, and not among the lines already there. The 201st
    // line is timed, then Delete removes it, so each round begins with 200.
    const code = barcodeOf(round * 9 + 10_001);
    await this.time('scan', `return timeScan('${code}', () => ${this.count} > ${LINES});`);
    await this.run(
      `press('Delete', document.body);
       await painted(() => ${this.count} === ${LINES});`,
    );
  }

  async confirm(): Promise<void> {
    const field = `all('#amount-to-charge').length`;
    await this.time('confirm', `return time(() => press('F9'), () => ${field} > 0);`);
    // Closing is not timed, but it is waited for: the next round would otherwise find the old
    // field and stop its clock at once.
    await this.run(`press('Escape'); await painted(() => ${field} === 0);`);
  }

  async openSearch(): Promise<void> {
    await this.run(pages[this.name].openSearch);
  }

  async search(round: number): Promise<void> {
    const word = ['حقيبة', 'عطر', 'ساعة', 'شاي'][round % 4];
    // The word differs from that of the round before, and every row must contain it. Waiting for
    // rows alone would end on the results of the last word.
    await this.time(
      'search',
      `const rows = () => all('[role=option]');
       return time(
         () => search(document.querySelector('${pages[this.name].searchField}'), '${word}'),
         () => rows().length > 0 && rows().every((row) => row.textContent.includes('${word}')),
       );`,
    );
  }

  private run<T>(script: string): Promise<T> {
    // The text becomes the body of an async function, so a script may await and return. The
    // evaluation waits for its promise and passes on the value.
    return this.page.evaluate<T>(`(async () => { ${script} })()`);
  }

  /**
   * The script must return milliseconds taken by the page's own clock; the way between this
   * process and the browser is then left out.
   */
  private async time(step: Step, script: string): Promise<void> {
    this.times[step].push(await this.run<number>(script));
  }
}

/** In turns: whatever else keeps this computer busy then slows down both. */
async function measure(candidates: readonly Candidate[]): Promise<void> {
  const inTurns = async (
    rounds: number,
    step: (each: Candidate, round: number) => Promise<void>,
  ) => {
    for (let round = 0; round < rounds; round++) {
      for (const each of candidates) await step(each, round);
    }
  };
  // The order counts: start leaves one line, fill makes 200 of it, scan and confirm undo what they
  // change. The search is not closed again, so it comes last.
  await inTurns(STARTS, (each) => each.start());
  await inTurns(1, (each) => each.fill());
  await inTurns(ROUNDS, (each, round) => each.scan(round));
  await inTurns(ROUNDS, (each) => each.confirm());
  await inTurns(1, (each) => each.openSearch());
  await inTurns(ROUNDS, (each, round) => each.search(round));
}

/**
 * Sorts a copy, so the list keeps its order. Of 20 times, the median is the one at index 10 and 95
 * % the one at index 19, the slowest; of 5 starts, index 2 and 4. The minimum keeps a part of 1
 * inside the list.
 */
function quantile(times: number[], part: number): number {
  const sorted = times.toSorted((a, b) => a - b);
  return sorted[Math.min(Math.floor(sorted.length * part), sorted.length - 1)]!;
}

/**
 * Sells on one page without loading it again and reads its memory after 10, 250 and 500 sales, so
 * that what grows with the sales shows. Rate 1 slows nothing down; the call is there for its
 * session.
 */
async function measureMemory(page: Page): Promise<void> {
  const devtools = await slowDown(page, 1);
  await devtools.send('Performance.enable');
  await page.goto(pages.application.address);
  await page.reload();
  let sold = 0;
  for (const target of [10, SALES / 2, SALES]) {
    // Goes on from the sales already made. Sale 0 scans products 1, 10 and 19, sale 1 scans 28, 37
    // and 46, again past those without stock. Each key waits until the step before it shows on the
    // page.
    await page.evaluate(
      `(async () => {
        const card = 'app-success-card';
        await painted(() => all('${pages.application.anyLine}').length > 0);
        for (let sale = ${sold}; sale < ${target}; sale++) {
          for (let each = 0; each < 3; each++) scan('6299' + String((sale * 27 + each * 9 + 1) % 18000).padStart(9, '0'));
          await painted(() => all('${pages.application.line}').length === 3);
          press('F9');
          await painted(() => all('#amount-to-charge').length > 0);
          press('Enter', document.querySelector('#amount-to-charge'));
          await painted(() => all(card).length > 0);
          press('Enter', document.body);
          await painted(() => all(card).length === 0);
        }
      })()`,
    );
    sold = target;
    // What the page has put off until nobody waits is done by then.
    await page.waitForTimeout(3000);
    // Without this the heap would also count what is no longer used, and the figure would hang on
    // when the browser last cleaned up.
    await devtools.send('HeapProfiler.collectGarbage');
    const { metrics } = await devtools.send('Performance.getMetrics');
    const metric = (name: string) => metrics.find((each) => each.name === name)!.value;
    const heap = (metric('JSHeapUsedSize') / 1e6).toFixed(1);
    console.log(`  after ${target} sales: ${heap} MB, ${metric('Nodes')} nodes`);
  }
}

await measureStoreServer();
// Ends here before the application is built or a browser started.
if (process.argv.includes('store')) process.exit();

const folder = buildApp();
const executablePath = ensureBrowser();
const [app, shop] = await Promise.all([serveApp(folder, 0), openLargeShop(PRODUCTS)]);
await callStore(shop, 'admin', 'POST /shifts/open', {
  startingCash: 0,
  currencyMode: 'USD',
  currencyRate: 1,
});
// The browser here draws without a graphics processor, which takes long to blur a page.
await callStore(shop, 'admin', 'PUT /appearance-settings', {
  ...{ mode: 'custom', primary: '#0f766e', accent: '#475569' },
  ...{ surfaceOpacity: 1, blurPx: 0, radiusPx: 10 },
});
/**
 * The pages ask for localhost:8082; this rule leads them to the port that the shop really got.
 */
const browser = await chromium.launch({
  executablePath,
  args: [`--host-resolver-rules=MAP localhost:8082 127.0.0.1:${shop.port}`],
});

console.log(`\n${PRODUCTS} products, ${LINES} lines. Milliseconds: median / 95 %\n`);
// Each speed gets new pages and new candidates, so no times or cart lines carry over from the one
// before.
for (const rate of [1, 6]) {
  const candidates: Candidate[] = [];
  for (const name of Object.keys(pages) as PageName[]) {
    const page = await openPage(browser, app.port);
    // Only after openPage, so the sign-in still runs at full speed.
    await slowDown(page, rate);
    candidates.push(new Candidate(name, page));
  }
  await measure(candidates);
  console.log(rate === 1 ? 'Plain processor' : `Processor ${rate} times slower`);
  for (const [step, text] of Object.entries(steps)) {
    const figures = candidates.map(({ name, times }) => {
      const parts = [0.5, 0.95].map((part) => quantile(times[step as Step], part).toFixed(0));
      return `${name} ${parts.join(' / ').padEnd(14)}`;
    });
    console.log(`  ${text.padEnd(26)} ${figures.join('   ')}`);
  }
  // Otherwise the pages of this speed would keep running beside the next ones.
  for (const context of browser.contexts()) await context.close();
}
const page = await openPage(browser, app.port);
console.log('Memory');
await measureMemory(page);

await browser.close();
await measureTouchTill(app.port, executablePath);
// The application has to be served until here, since the touch till loads it from the same port.
await Promise.all([app.stop(), shop.stop()]);
