/*
 * Drives the rendered day range through its buttons and inputs, and checks the two days, the
 * pressed period and how often the host is told to load. Each test calls show first, which fixes
 * the date and fills the shared fixture that the other helpers read.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { TranslationService } from '../../../core/i18n/translation.service';
import { DayRangeComponent, type PeriodChoice } from './day-range.component';

describe('day range', () => {
  let fixture: ComponentFixture<DayRangeComponent>;
  const changed = vi.fn();

  async function show(periods: PeriodChoice[]): Promise<void> {
    // Noon on 7 March 2026, as months count from 0. Only Date is faked, so the timers that
    // whenStable may wait for still run.
    vi.useFakeTimers({ now: new Date(2026, 2, 7, 12), toFake: ['Date'] });
    TestBed.inject(TranslationService).setLanguage('en');
    fixture = TestBed.createComponent(DayRangeComponent);
    fixture.componentRef.setInput('periods', periods);
    fixture.componentInstance.changed.subscribe(changed);
    await fixture.whenStable();
  }

  async function press(label: string): Promise<void> {
    const buttons: HTMLElement[] = [...fixture.nativeElement.querySelectorAll('button')];
    buttons.find((button) => button.textContent!.trim() === label)!.click();
    await fixture.whenStable();
  }

  // Queried anew on each call, because the inputs come and go with the custom period.
  const fields = (): HTMLInputElement[] => [...fixture.nativeElement.querySelectorAll('input')];
  const days = () => [fixture.componentInstance.from(), fixture.componentInstance.to()];
  const active = () =>
    fixture.nativeElement.querySelector('[aria-pressed="true"]')?.textContent.trim();

  async function type(field: HTMLInputElement, day: string): Promise<void> {
    field.value = day;
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }

  // The mock is shared by all tests, so its calls must be dropped for the counts to hold.
  beforeEach(() => changed.mockClear());
  afterEach(() => vi.useRealTimers());

  it('knows a period by its days, and clears them when it is pressed again', async () => {
    await show(['today', 'lastMonth']);
    await type(fields()[0]!, '2026-02-01');
    await type(fields()[1]!, '2026-02-28');
    expect(active()).toBe('Last Month');
    await press('Last Month');
    expect(days()).toEqual(['', '']);
    // One for each typed day and one for the press that clears both.
    expect(changed).toHaveBeenCalledTimes(3);
  });

  it('passes on no day that is still being typed', async () => {
    await show([]);
    for (const day of ['0002-03-07', '0202-03-07', '2026-03-07']) await type(fields()[0]!, day);
    // Its month was deleted to type another one.
    Object.defineProperty(fields()[0]!, 'validity', { value: { badInput: true } });
    // The empty value differs from the stored day, so only the half-typed check keeps it from
    // clearing that day.
    await type(fields()[0]!, '');
    expect(days()).toEqual(['2026-03-07', '']);
    expect(changed).toHaveBeenCalledOnce();
  });

  it('leaves loading a custom period to the button of the screen', async () => {
    await show(['thisMonth', 'custom']);
    await press('This Month');
    expect([days(), fields().length]).toEqual([['2026-03-01', '2026-03-07'], 0]);
    await press('Custom Range');
    await type(fields()[0]!, '2026-01-15');
    expect(days()).toEqual(['2026-01-15', '2026-03-07']);
    // The one call is from This Month; choosing the custom period and typing in it emit nothing.
    expect(changed).toHaveBeenCalledOnce();
  });
});
