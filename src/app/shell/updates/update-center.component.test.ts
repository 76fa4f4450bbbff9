import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { TranslationService } from '../../core/i18n/translation.service';
import type { UpdateStatus } from '../../core/run/shell-bridge';
import { provideShop } from '../testing/shop';
import { ReleaseNotesService } from './release-notes.service';
import { UpdateCenterComponent } from './update-center.component';
// Here already, so that no test waits for it.
import './whats-new.component';

let fixture: ComponentFixture<UpdateCenterComponent>;
let center: UpdateCenterComponent;
let report: (status: UpdateStatus) => void;
let runningVersion: string;

async function show(): Promise<void> {
  fixture = TestBed.createComponent(UpdateCenterComponent);
  center = fixture.componentInstance;
  await fixture.whenStable();
}

beforeEach(async () => {
  // Has to stand before `show`, since the updates service takes up the bridge while it is
  // constructed.
  window.tavro = { onUpdateStatus: (listener) => (report = listener) };
  runningVersion = '3.0.1';
  const notes: Pick<ReleaseNotesService, 'get'> = {
    get: async (language) => ({
      version: runningVersion,
      releaseDate: '2026-12-11',
      bullets: [language === 'ar' ? 'بيع أسرع' : 'Faster sales'],
    }),
  };
  TestBed.configureTestingModule({
    providers: [...provideShop({}), { provide: ReleaseNotesService, useValue: notes }],
  });
  await show();
});

afterEach(() => {
  fixture.destroy();
  delete window.tavro;
});

const hint = () => (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('.hint-card');
const news = () => document.querySelector('.dialog')?.textContent ?? '';

async function take(status: UpdateStatus): Promise<void> {
  report(status);
  await fixture.whenStable();
}

it('marks notes that nobody has read, once for each version', async () => {
  expect(center.whatsNewDot()).toBe(true);
  center.openWhatsNew();
  expect(center.whatsNewDot()).toBe(false);
  fixture.destroy();

  // The second component knows what was read only from the device storage, where the first one
  // wrote 3.0.1.
  await show();
  expect(center.whatsNewDot()).toBe(false);
  fixture.destroy();

  runningVersion = '3.0.2';
  await show();
  expect(center.whatsNewDot()).toBe(true);
});

it('reminds of every step of an update, and of none twice', async () => {
  // Marks 3.0.1 as read, so that the dot below can come from the update alone.
  center.openWhatsNew();
  await take({ state: 'available', version: '3.1' });
  expect(center.whatsNewDot()).toBe(true);
  await vi.waitFor(() => expect(news()).toContain('لم تُنشر ملاحظات لهذا التحديث.'));
  // The hint stays away while the dialog is open and appears once the footer button has closed it.
  expect(hint()).toBeNull();

  document.querySelector<HTMLElement>('.dialog footer .btn')!.click();
  await fixture.whenStable();
  expect(hint()?.textContent).toContain('يتوفر تحديث جديد');
  hint()!.querySelector<HTMLElement>('[title="إغلاق"]')!.click();
  // The same kind and version give the key of the hint just closed, `available:3.1:`. The finished
  // download below changes the kind, and so brings a new hint.
  await take({ state: 'available', version: '3.1' });
  expect(hint()).toBeNull();

  await take({ state: 'downloaded', version: '3.1' });
  expect(hint()?.textContent).toContain('التحديث جاهز للتثبيت');
});

it('tells what is new in the language of the page', async () => {
  await take({ state: 'available', version: '3.1', releaseNotes: '[EN]- Clocks\n[AR]- ساعات' });
  center.openWhatsNew();
  await vi.waitFor(() => expect(news()).toContain('ساعات'));
  expect(news()).toContain('بيع أسرع');
  // Both lists must follow: the notes of the running version are fetched again, those of the next
  // one are split again.
  TestBed.inject(TranslationService).setLanguage('en');
  await vi.waitFor(() => expect(news()).toContain('Faster sales'));
  expect(news()).toContain('Clocks');
});
