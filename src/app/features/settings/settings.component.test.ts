/*
 * Drives the whole settings page through its DOM, with a fake API in place of the server. Each
 * test calls `open`, which replaces the shared `page` and `api`, and then finds things by the
 * English words a user would read. Requests stay pending until a test answers or refuses them, so
 * the state in between can be checked as well. After each step the helpers wait until the page is
 * stable, because the expectations read the rendered result.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import type { FeatureName } from '../../core/config/client-config';
import { TranslationService } from '../../core/i18n/translation.service';
import { ScaleSettingsService } from '../../core/settings/scale-settings.service';
import { FakeApi } from '../../core/testing/fake-api';
import { provideShop, type TestShop } from '../../shell/testing/shop';
import { SettingsComponent } from './settings.component';

let page: ComponentFixture<SettingsComponent>;
let api: FakeApi;

/**
 * The language is set before the page is created, since the lookups below depend on English texts.
 */
async function open(shop: TestShop = {}): Promise<void> {
  api = new FakeApi();
  TestBed.configureTestingModule({ providers: [...provideShop(shop), api.provider] });
  TestBed.inject(TranslationService).setLanguage('en');
  page = TestBed.createComponent(SettingsComponent);
  await page.whenStable();
}

const element = (): HTMLElement => page.nativeElement;
const tabs = () =>
  [...element().querySelectorAll('[role=tab]')].map((tab) => tab.textContent.trim());
/**
 * Leaves out whatever is itself `hidden` or lies inside something hidden, such as a tab that is
 * not open. Hiding by stylesheet alone goes unnoticed.
 */
const seen = (selector: string) =>
  [...element().querySelectorAll<HTMLElement>(selector)].filter(
    (each) => !each.closest('[hidden]'),
  );
/**
 * Finds visible sections only, so the right tab has to be opened first. The `!` hides a miss,
 * which then shows up as an error at the first use.
 */
const section = (heading: string) =>
  seen('app-settings-section, app-users').find((each) =>
    each.querySelector('h2')?.textContent.includes(heading),
  )!;
/**
 * Takes the first button whose text contains the name, so 'Users' is enough for 'Users & Access'.
 * Pass `within` where the same words occur twice on the page.
 */
const button = (name: string, within: ParentNode = element()) =>
  [...within.querySelectorAll<HTMLButtonElement>('button')].find((each) =>
    each.textContent.trim().includes(name),
  )!;

async function press(name: string, within?: ParentNode): Promise<void> {
  button(name, within).click();
  await page.whenStable();
}

/**
 * Looks for a field whose label is exactly this text, so 'Password' does not hit 'Confirm
 * password'. Without such a field it falls back to an input with that `aria-label`.
 */
async function type(label: string, text: string, within: ParentNode): Promise<void> {
  const fields = [...within.querySelectorAll('app-field')];
  const named = fields.find((each) => each.querySelector('label')?.textContent === label);
  const field = (named ?? within).querySelector<HTMLInputElement>(
    named ? 'input' : `[aria-label="${label}"]`,
  )!;
  field.value = text;
  // Setting `value` from code fires no event, so the page would not learn of the text without
  // this.
  field.dispatchEvent(new Event('input', { bubbles: true }));
  await page.whenStable();
}

async function answer(request: string, reply: unknown): Promise<void> {
  api.answer(request, reply);
  await page.whenStable();
}

// Tabs and headings are compared in order, and the headings are those of the tab open at the
// start. The cashier's row shows that a feature alone is not enough: `kitchenPrinter` is on, yet
// no hardware tab is expected.
it.each<[string, TestShop, string[], string]>([
  [
    'an administrator',
    { features: ['posTerminals', 'userManagement'] },
    ['General', 'Invoice', 'Hardware & Devices', 'Users & Access', "What's New"],
    'Store Information, Quick Sale, Cash Book Business Day, Database & Backup',
  ],
  [
    'an administrator without user management',
    {},
    ['General', 'Invoice', "What's New"],
    'Store Information, Quick Sale, Change My Password, Cash Book Business Day, Database & Backup',
  ],
  [
    'a cashier',
    { user: ['PAGE_SETTINGS'], features: ['userManagement', 'kitchenPrinter'] },
    ['General', "What's New"],
    'Change My Password, Database & Backup',
  ],
])('shows %s what is theirs', async (_, shop, expected, sections) => {
  await open(shop);
  expect(tabs()).toEqual(expected);
  expect(seen('h2').map((heading) => heading.textContent)).toEqual(sections.split(', '));
});

describe('a section', () => {
  // The null tax number is expected back as an empty string once the section is saved.
  const stored = { appName: 'Yasmin', phone: '011', phone2: '', address: '', taxNumber: null };
  const read = 'GET /installation-setup';
  const save = 'PUT /installation-setup/store-info';
  const store = () => section('Store Information');

  it('is saved once it was read, with what is typed, and says so', async () => {
    await open();
    expect(button('Save', store()).disabled).toBe(true);
    await answer(read, stored);
    await type('Store / App Name', ' Market ', store());
    expect(button('Save', store()).className).toContain('btn--primary');
    await press('Save', store());
    // The name goes out without the spaces typed around it, and the untouched fields go along.
    expect(api.bodies.get(save)).toEqual({ ...stored, appName: 'Market', taxNumber: '' });
    // The reply carries a phone number nobody typed, which proves that the local copy checked
    // below is taken from the reply and not from the form.
    await answer(save, { ...stored, appName: 'Market', phone: '022' });
    expect(store().textContent).toContain('Store information saved.');
    expect(button('Save', store()).className).not.toContain('btn--primary');
    expect(localStorage.getItem('tavro_invoice_settings')).toContain('"phone1":"022"');
  });

  it('keeps what was typed after a refusal, and sends nothing without a name', async () => {
    await open();
    await answer(read, stored);
    // Two spaces count as no name.
    await type('Store / App Name', '  ', store());
    await press('Save', store());
    expect(store().textContent).toContain('Store name is required.');
    await type('Store / App Name', 'Market', store());
    await press('Save', store());
    api.refuse(save);
    await page.whenStable();
    expect(store().textContent).toContain('Could not save store information.');
    expect(store().querySelector('input')!.value).toBe('Market');
  });

  it('that could not be read cannot overwrite anything', async () => {
    await open();
    // The refused read leaves the button locked, as it was before any answer.
    api.refuse(read);
    await page.whenStable();
    expect(store().textContent).toContain('Could not load store information.');
    expect(button('Save', store()).disabled).toBe(true);
  });
});

it('follows the installation in quick sales until somebody has chosen', async () => {
  await open({ features: ['quickPickCards'] });
  const chosen = () => seen('[role=radio][aria-checked=true]').map((each) => each.textContent);
  // A reply without `enabled` means that nobody has chosen, so the installed feature decides and
  // the cards are on.
  await answer('GET /quick-sale-settings', {});
  expect(chosen()).toEqual([expect.stringContaining('Quick Sale cards')]);
  await press('Classic');
  // A refused choice must fall back to the cards; the same press is then repeated with an answer
  // that accepts it.
  api.refuse('PUT /quick-sale-settings');
  await page.whenStable();
  expect(chosen()).toEqual([expect.stringContaining('Quick Sale cards')]);
  await press('Classic');
  await answer('PUT /quick-sale-settings', { enabled: false });
  expect(chosen()).toEqual([expect.stringContaining('Classic')]);
  expect(localStorage.getItem('tavro_quick_sale')).toBe('off');
});

it('ticks "without preview" for rolls, and takes the paper along with a new logo', async () => {
  await open();
  await press('Invoice');
  const receipts = section('Receipt Printer Width');
  const direct = receipts.querySelector<HTMLInputElement>('[type=checkbox]')!;
  // No `printWithoutPreview` in the reply, so the default for 210 mm applies, which is to look
  // first.
  await answer('GET /receipt-settings', { widthMm: 210, logo: 'data:image/png;base64,AA==' });
  expect(direct.checked).toBe(false);
  await press('58mm', receipts);
  expect(direct.checked).toBe(true);
  await press('Remove logo', receipts);
  // The 58 mm paper was never saved by itself; removing the logo sends it along. `toEqual` passes
  // over keys whose value is undefined.
  expect(api.bodies.get('PUT /receipt-settings')).toEqual({
    widthMm: 58,
    printWithoutPreview: true,
    logo: '',
  });
});

describe('users', () => {
  const features: FeatureName[] = ['userManagement'];
  // Ids 1 to 3; only the first has an Arabic name.
  const all = ['PAGE_CLIENTS', 'ADD_SALE', 'PAGE_FIXED_ASSETS'].map((key, index) => ({
    id: index + 1,
    key,
    arTranslation: index ? null : 'صفحة العملاء',
  }));
  const rana = { id: 7, username: 'rana', role: 'USER', permissions: [all[2]] };
  // Copied from `rana`, with his own id and no permissions.
  const omar = { ...rana, id: 8, username: 'omar', permissions: [] };

  beforeEach(async () => {
    await open({ features });
    await press('Users');
    // Both requests are answered before the page is waited for, which the second call does.
    api.answer('GET /admin/users', [rana, omar]);
    await answer('GET /admin/users/permissions', all);
  });

  // Reads the count of permissions beside a name in the list.
  const held = (username: string) =>
    button(username, element().querySelector('ul')!).querySelector('.held')!.textContent.trim();

  it('get what is ticked, and keep what no switch shows', async () => {
    await press('rana');
    // Only two of the three rights have a switch; PAGE_FIXED_ASSETS, the one rana holds, has none.
    expect(seen('.right').map((each) => each.textContent.trim())).toEqual(['ADD_SALE', 'العملاء']);
    await press('Select all');
    await press('Save', element().querySelector('app-user-rights')!);
    const sent = api.bodies.get('PUT /admin/users/7/permissions') as { permissionIds: number[] };
    // 'Select all' ticks 1 and 2, and the unseen 3 must survive the save. Sorting makes the order
    // irrelevant.
    expect(sent.permissionIds.sort()).toEqual([1, 2, 3]);

    // The reply is for the list, whoever is chosen by then.
    await press('omar');
    await answer('PUT /admin/users/7/permissions', { ...rana, permissions: all });
    // Rana's count rises to 3 although omar is open by now; his count, his switches and the
    // message area stay untouched.
    expect([held('rana'), held('omar')]).toEqual(['3', '0']);
    expect(seen('.right :checked')).toEqual([]);
    expect(element().textContent).not.toContain('Permissions updated');
  });

  it('are added with a name of their own and a password typed twice', async () => {
    await press('Add User');
    const form = element().querySelector('form.new')!;
    // Searched within the form, as the button that opened it bears the same words.
    const submit = () => press('Add User', form);
    await submit();
    expect(form.textContent).toContain('Username is required.');
    await type('Username', ' nour ', form);
    // Four characters are just long enough for `newPasswordFault`, so what remains is the mismatch
    // with the empty second field.
    await type('Password', 'abcd', form);
    await submit();
    expect(form.textContent).toContain('Passwords do not match.');
    await type('Confirm password', 'abcd', form);
    await submit();
    // Status 409 is reported as a name already in use, and the form keeps its values: the next
    // submit sends them without retyping.
    api.refuse('POST /admin/users', { status: 409 });
    await page.whenStable();
    expect(form.textContent).toContain('already taken');
    await submit();
    expect(api.bodies.get('POST /admin/users')).toEqual({ username: 'nour', password: 'abcd' });
    await answer('POST /admin/users', { ...omar, id: 9, username: 'nour' });
    // The new user is also the one chosen in the list afterwards.
    expect(element().querySelector('.person[aria-current=true]')?.textContent).toContain('nour');
    expect(element().textContent).toContain('User created successfully.');
  });
});

it('lets people try again when no answer to a reset came, without a promise that it is done once', async () => {
  await open();
  vi.spyOn(window, 'confirm').mockReturnValue(true);
  await press('Reset database');
  // While the reset is under way, the export is locked too.
  expect(button('Export database file').disabled).toBe(true);
  // Status 0 is what Angular reports when no response arrived at all.
  api.refuse('POST /admin/database/reset?skipDemoReseed=false', { status: 0 });
  await page.whenStable();
  expect(element().textContent).toContain('Could not reset the database. Please try again.');
  expect(button('Export database file').disabled).toBe(false);
});

it.each([
  ['of today', 0, null, 0],
  ['three days ago', 3, 'The disk is almost full.', 1],
])('shows how it stands with the backups: the last one %s', async (_, days, note, warnings) => {
  await open();
  // Counted back from now, so the rows do not age: 3 days are 259200000 ms.
  const at = new Date(Date.now() - days * 24 * 60 * 60_000).toISOString();
  await answer('GET /backup-settings', { lastBackupAt: at, backupCheckNote: note });
  const row = element().querySelector('app-backup-folder')!;
  expect(row.querySelectorAll('.is-old')).toHaveLength(warnings);
  // Without a note the row is expected to carry its usual label.
  expect(row.textContent).toContain(note ?? 'Last backup:');
});

it('opens only web pages for the consent to cloud backups, out of reach of this one', async () => {
  await open({ features: ['googleDriveBackup'] });
  // A plain object stands in for the opened window, so that what the page sets on it can be
  // compared.
  const outside = { opener: window as unknown, location: { href: '' } };
  const opened = vi.spyOn(window, 'open').mockReturnValue(outside as never);
  const connect = async (consentUrl: string) => {
    await press('Connect Google Drive');
    await answer('POST /backup/google-drive/connect', { consentUrl });
  };
  // An address that would run as script must not even open a window, and the failure is reported.
  await connect('javascript:alert(1)');
  expect(opened).not.toHaveBeenCalled();
  expect(element().textContent).toContain('Could not start the Google sign-in.');
  await connect('https://accounts.example/consent');
  // With `opener` null the opened page has no handle on this one; the address is set on the window
  // after it was opened.
  expect(outside).toEqual({
    opener: null,
    location: { href: 'https://accounts.example/consent' },
  });
  expect(element().textContent).toContain('Google has opened in your browser.');
});

it('reads the labels of the scale also when their prefixes were typed in Arabic', async () => {
  await open({ features: ['scaleBarcodes'] });
  await press('Hardware');
  const scale = section('Scale Barcode');
  // Arabic digits and the Arabic comma: both have to be understood for two prefixes to come out as
  // '23' and '24'.
  await type('Prefixes (comma-separated)', '٢٣، ٢٤', scale);
  await press('Save', scale);
  expect(TestBed.inject(ScaleSettingsService).get().prefixes).toEqual(['23', '24']);
});
