/*
 * Exercises the printing service against a pretend desktop shell, with stubs for settings,
 * balances and toasts and a spy in place of the browser window. Attempts to reach paper are noted
 * in `ways`, so a test can compare the exact route that a document took. A test sets `settings`
 * and the shell itself, after `beforeEach` has reset the records and built a new service. Other
 * tests cover the balance on a document, the PDF, the busy state and the choice of logo.
 */
import { TestBed } from '@angular/core/testing';
import { of, throwError } from 'rxjs';

import { mergeClientConfig } from '../core/config/client-config';
import { ClientConfigService } from '../core/config/client-config.service';
import { ClientService } from '../core/data/client.service';
import { SupplierService } from '../core/data/supplier.service';
import { NotificationService } from '../core/notifications/notification.service';
import type { Client } from '../core/records/accounts';
import type { ReceiptSettings } from '../core/records/settings';
import type { ShellBridge } from '../core/run/shell-bridge';
import { KitchenPrinterSettingsService } from '../core/settings/kitchen-printer-settings.service';
import { ReceiptSettingsService } from '../core/settings/receipt-settings.service';
import { ReceiptPrintService } from './receipt-print.service';
import {
  sampleCashBook,
  sampleCountSheet,
  sampleKitchenLine,
  sampleStatement,
} from './testing/sample-papers';
import { samplePurchase } from './testing/sample-purchase';
import { sampleSale } from './testing/sample-shop';

const PNG = 'data:image/png;base64,iVBORw0KGgo=';

type Member = 'printSilent' | 'printPreview' | 'printWithDialog' | 'saveAsPdf';
type Outcome = boolean | 'fails';

let print: ReceiptPrintService;
/**
 * Read anew at each `get`, so a test may change it after the setup; null makes the settings
 * request fail.
 */
let settings: Partial<ReceiptSettings> | null;
/** What was tried to get the page onto paper, in order. */
let ways: string[];
let pages: string[];
const showToast = vi.fn();

/** A desktop shell with these members alone. */
function useShell(outcomes: Partial<Record<Member, Outcome>>): void {
  const members = Object.entries(outcomes).map(([name, outcome]) => [
    name,
    async (page: string, ...details: unknown[]) => {
      // Noted before the outcome is played, so that a way that throws is still listed. A missing
      // device name and a width of 72 give `printSilent default 72`.
      ways.push([name, ...details.map(described)].join(' ').trimEnd());
      pages.push(page);
      if (outcome === 'fails') throw new Error('The printer is gone.');
      return outcome;
    },
  ]);
  window.tavro = Object.fromEntries(members) as ShellBridge;
}

function described(detail: unknown): string {
  const options = detail as { thermalWidthMm?: number; pageSize?: string };
  // A plain string such as `Kitchen` has neither property and stands for itself; undefined ends as
  // `default`.
  return String(options?.thermalWidthMm ?? options?.pageSize ?? detail ?? 'default');
}

beforeEach(() => {
  settings = { widthMm: 80, logo: PNG };
  ways = [];
  pages = [];
  showToast.mockClear();
  vi.spyOn(console, 'error').mockImplementation(() => undefined);
  const receiptSettings = {
    get: () => (settings ? of(settings) : throwError(() => new Error('No server'))),
  };
  TestBed.configureTestingModule({
    providers: [
      { provide: ClientConfigService, useValue: { get: () => mergeClientConfig({}) } },
      { provide: ReceiptSettingsService, useValue: receiptSettings },
      { provide: ClientService, useValue: { getClientById: () => of({ balance: 77 }) } },
      { provide: SupplierService, useValue: { getById: () => of({ balance: 77 }) } },
      { provide: NotificationService, useValue: { showToast } },
    ],
  });
  print = TestBed.inject(ReceiptPrintService);
  // Has to follow the injection, as it replaces the method on this very instance. It answers true,
  // so a job that ends at the window counts as printed.
  vi.spyOn(print, 'printViaPopup').mockImplementation(() => {
    ways.push('window');
    return true;
  });
});

afterEach(() => {
  // Storage and `window.tavro` outlive a test and could change the route of the next one.
  vi.restoreAllMocks();
  localStorage.clear();
  delete window.tavro;
});

it('counts a credit in full on a paper in the currency that it is kept in', async () => {
  // At the document's rate of 140, 14,000 pounds are 100 in the base currency, while the stored
  // total of 93.333333 would fit a rate of 150. A document in SYP has to use the first, one in USD
  // the stored total.
  const deposit = {
    balance: -93.333333,
    balanceByCurrency: [{ amount: -14_000, currencyMode: 'SYP' }],
  };
  vi.spyOn(TestBed.inject(ClientService), 'getClientById').mockReturnValue(of(deposit as Client));
  const inPounds = { currencyMode: 'SYP', currencyRate: 140 } as const;
  expect(await print.fetchClientBalanceBase(7, inPounds)).toBe(-100);
  expect(await print.fetchClientBalanceBase(7, { currencyMode: 'USD' })).toBe(-93.333333);
});

describe('the way of a sale to paper', () => {
  // Columns: name, shop settings, shell members with their outcomes, expected ways. A roll prints
  // silently unless `printWithoutPreview` is false; a page is previewed unless it is true. A
  // preview that answers false sends a roll to the window but ends the job for a page, whereas one
  // that throws leads a page on to the dialog and then to the window. A roll of 80 mm reaches the
  // shell as 72, one of 58 mm as 58.
  it.each<
    [string, Partial<ReceiptSettings> | null, Partial<Record<Member, Outcome>> | null, string[]]
  >([
    ['roll', { widthMm: 80 }, { printSilent: true }, ['printSilent default 72']],
    ['roll, no shell', { widthMm: 58 }, null, ['window']],
    [
      'roll, to be looked at',
      { widthMm: 58, printWithoutPreview: false },
      { printSilent: true, printPreview: true },
      ['printPreview 58'],
    ],
    [
      'roll, look refused',
      { widthMm: 80, printWithoutPreview: false },
      { printPreview: false },
      ['printPreview 72', 'window'],
    ],
    ['settings out of reach', null, { printPreview: true }, ['printPreview 72']],
    ['A4', { widthMm: 210 }, { printSilent: true, printPreview: true }, ['printPreview A4']],
    ['A5, refused', { widthMm: 148 }, { printPreview: false }, ['printPreview A5']],
    [
      'A4, nothing works',
      { widthMm: 210 },
      { printPreview: 'fails', printWithDialog: 'fails' },
      ['printPreview A4', 'printWithDialog', 'window'],
    ],
    [
      'A4, at once',
      { widthMm: 210, printWithoutPreview: true },
      { printPreview: true, printWithDialog: true },
      ['printWithDialog'],
    ],
  ])('%s', async (_, shopSettings, shell, expected) => {
    settings = shopSettings;
    if (shell) useShell(shell);
    await print.print(sampleSale());
    expect(ways).toEqual(expected);
    expect(showToast).not.toHaveBeenCalled();
  });

  it('leads from a dead kitchen printer to the default one, then says why a window opens', async () => {
    TestBed.inject(KitchenPrinterSettingsService).save({ deviceName: 'Kitchen' });
    useShell({ printSilent: 'fails' });
    expect(await print.print(sampleSale())).toBe(true);
    expect(ways).toEqual(['printSilent Kitchen 72', 'printSilent default 72', 'window']);
    expect(showToast).toHaveBeenCalledOnce();
  });

  it('ends at an Android till, which has no printer', async () => {
    window.tavro = { platform: 'android' };
    const busy: boolean[] = [];
    print.busy$.subscribe((state) => busy.push(state));
    expect(await print.print(sampleSale())).toBe(false);
    // `busy$` gives its present state on subscribing; that single false shows that no job was
    // begun.
    expect([ways, busy]).toEqual([[], [false]]);
  });
});

describe('the way of other papers', () => {
  const all = { printSilent: true, printPreview: true, printWithDialog: true };
  // Functions, because `print` is assigned only in `beforeEach`, after this table is built.
  const papers = {
    purchase: () => print.printPurchase(samplePurchase()),
    statement: () => print.printAccountStatement(sampleStatement()),
    'count sheet': () => print.printStocktakeSheet(sampleCountSheet()),
    summary: () => print.printSimpleSummary(sampleCashBook()),
    'kitchen ticket': () => print.printKitchenTicket('Takeaway', [sampleKitchenLine()]),
  };

  // Each shell member would succeed here, so the one way listed is the document's first choice.
  // Statements and count sheets are previewed even with `printWithoutPreview` set, and kitchen
  // tickets print silently even with it cleared. In `printSilent default default` the second word
  // is the roll width, absent because the shop's paper is A4.
  it.each<[keyof typeof papers, Partial<ReceiptSettings>, string]>([
    ['purchase', { widthMm: 80 }, 'window'],
    ['purchase', { widthMm: 80, printWithoutPreview: false }, 'printPreview 72'],
    ['statement', { widthMm: 80 }, 'printPreview 72'],
    ['statement', { widthMm: 210, printWithoutPreview: true }, 'printPreview A4'],
    ['count sheet', { widthMm: 148, printWithoutPreview: true }, 'printPreview A5'],
    ['summary', { widthMm: 58 }, 'printSilent default 58'],
    ['summary', { widthMm: 210, printWithoutPreview: true }, 'printWithDialog'],
    ['kitchen ticket', { widthMm: 80, printWithoutPreview: false }, 'printSilent default 72'],
    ['kitchen ticket', { widthMm: 210 }, 'printSilent default default'],
  ])('%s on %o', async (paper, shopSettings, way) => {
    settings = shopSettings;
    useShell(all);
    expect(await papers[paper]()).toBe(true);
    expect(ways).toEqual([way]);
  });
});

it('saves A4 whatever paper the shop prints on, with the balance of today', async () => {
  useShell({ saveAsPdf: true });
  settings = { widthMm: 148 };
  expect(await print.saveSaleAsPdf(sampleSale())).toBe(true);
  expect(ways).toEqual(['saveAsPdf A4']);
  expect(pages[0]).toContain('$77.00');
});

it('is busy until the last of two jobs has ended', async () => {
  const busy: boolean[] = [];
  print.busy$.subscribe((state) => busy.push(state));
  const ends: (() => void)[] = [];
  // Both jobs must start within the call, since `ends[0]` is used on the next line.
  const jobs = [1, 2].map(() => print.withBusy(() => new Promise<void>((end) => ends.push(end))));
  ends[0]();
  await jobs[0];
  // The second job still runs; a mere flag cleared by the first would read false here.
  expect(busy.at(-1)).toBe(true);
  ends[1]();
  await jobs[1];
  expect(busy.at(-1)).toBe(false);
});

describe('the logo', () => {
  /** The installation's logo in dark ink; each file here holds its own name. */
  const OWN = `data:image/png;base64,${btoa('assets/brand/logo.png')}`;

  // The body repeats the requested name, so the resulting data URL shows which file was fetched.
  // Each call makes a new Response, because a body can be read only once.
  const answer = (type: string, status = 200) =>
    vi
      .spyOn(window, 'fetch')
      .mockImplementation(
        async (file) => new Response(String(file), { status, headers: { 'Content-Type': type } }),
      );

  it.each([
    ['the shop’s picture', PNG, PNG],
    ['not a drawing, which may hold script', 'data:image/svg+xml;base64,PHN2Zz4=', OWN],
    ['not a link', 'https://elsewhere.test/logo.png', OWN],
  ])('is %s', async (_, logo, expected) => {
    answer('image/png');
    settings = { widthMm: 80, logo };
    expect(await print.resolveLogoDataUrl()).toBe(expected);
  });

  // A status of 200 is not enough: an HTML page in place of the picture must also give no logo.
  it.each([
    ['a missing file', 'text/plain', 404],
    ['the page that stands in for a missing file', 'text/html', 200],
  ])('is left out for %s', async (_, type, status) => {
    answer(type, status);
    settings = { widthMm: 80 };
    expect(await print.resolveLogoDataUrl()).toBeNull();
  });
});
