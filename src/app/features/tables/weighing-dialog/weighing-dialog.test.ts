/*
 * Drives the dialog through its DOM with a fake shell bridge and a fake scanner, leaving the scale
 * services between them real. Each test calls open first, which stores the settings, creates the
 * component and fills fixture, results, scans and calls. The bridge hands its listeners out as
 * weigh and loseScale, so a test plays the hardware by calling them. The helpers type, enter and
 * put each wait for the fixture to settle before anything is expected.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import type { ScaleReading, ShellBridge } from '../../../core/run/shell-bridge';
import {
  BarcodeScannerService,
  type ScanEvent,
} from '../../../core/scanning/barcode-scanner.service';
import { isCompatibleUnit } from './scale-unit';
import { WeighingDialogComponent } from './weighing-dialog.component';

describe('weighing', () => {
  let fixture: ComponentFixture<WeighingDialogComponent>;
  let results: unknown[];
  let scans: Subject<ScanEvent>;
  let weigh: (reading: ScaleReading) => void;
  let loseScale: () => void;
  let calls: string[];

  afterEach(() => {
    // Destroyed first, so that the disconnect it causes runs while the bridge is still on window.
    // The global and the stored settings are then removed, or they would leak into the next test.
    fixture.destroy();
    delete window.tavro;
    localStorage.clear();
  });

  async function open({
    answer = Promise.resolve(true),
    maxQuantity = null as number | null,
  } = {}) {
    calls = [];
    const bridge: ShellBridge = {
      // Returns the promise given by the test; one left pending holds the dialog in its connecting
      // state.
      scaleConnect: ({ comPort }) => {
        calls.push(`connect ${comPort}`);
        return answer;
      },
      scaleDisconnect: async () => void calls.push('disconnect'),
      onScaleWeight: (listener) => (weigh = listener),
      onScaleError: (listener) => (loseScale = listener),
    };
    // The bridge and the stored settings must be there before the component is created, because
    // its constructor already asks whether a scale is available.
    window.tavro = bridge;
    localStorage.setItem('language', 'en');
    localStorage.setItem(
      'tavro_scale_connection_settings',
      JSON.stringify({ enabled: true, comPort: 'COM3' }),
    );
    localStorage.setItem('tavro_scale_settings', JSON.stringify({ enabled: true }));
    scans = new Subject();
    const scanner = { scanned: scans, claim: vi.fn(), release: vi.fn(), endBefore: vi.fn() };
    TestBed.configureTestingModule({
      providers: [{ provide: BarcodeScannerService, useValue: scanner }],
    });
    fixture = TestBed.createComponent(WeighingDialogComponent);
    // product is a required input and throws when read unset, so it is set before whenStable lets
    // the template render.
    fixture.componentRef.setInput('product', { name: 'Cheese', baseUnit: 'kg' });
    fixture.componentRef.setInput('maxQuantity', maxQuantity);
    results = [];
    fixture.componentInstance.result.subscribe((result) => results.push(result));
    await fixture.whenStable();
  }

  const field = () => document.querySelector<HTMLInputElement>('.dialog input')!;
  // The texts of neighbouring elements run together without a space, hence expected strings such
  // as 0.750kgStable.
  const said = () => document.querySelector('.scale')!.textContent.replace(/\s+/g, ' ').trim();

  async function type(text: string): Promise<void> {
    field().value = text;
    // Setting value from script fires no event, so the input event has to be sent by hand for the
    // component to notice.
    field().dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }

  async function enter(): Promise<void> {
    field().dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }));
    await fixture.whenStable();
  }

  async function put(value: number, { stable = true, unit = 'kg' } = {}): Promise<void> {
    weigh({ value, stable, unit });
    await fixture.whenStable();
  }

  it('takes the weight once it has settled, until the cashier types another', async () => {
    await open();
    expect(said()).toBe('Waiting for weight...');
    await put(0.8, { stable: false });
    expect([said(), field().value]).toEqual(['0.800kgSettling...', '']);
    await put(0.75);
    expect([said(), field().value]).toEqual(['0.750kgStable', '0.75']);
    await type('1.2');
    // After typing, a settled reading moves the display to 0.900 but leaves 1.2 in the field.
    await put(0.9);
    expect([said(), field().value]).toEqual(['0.900kgStable', '1.2']);
    await enter();
    expect(results).toEqual([{ quantity: 1.2 }]);
  });

  it('takes the weight of a label before that on the scale, and no other code', async () => {
    await open();
    const forTheCart: string[] = [];
    fixture.componentInstance.scanned.subscribe((code) => forTheCart.push(code));
    // The first code is a label that yields 1.25; the second is an ordinary code and is passed on.
    // The settled 0.75 that follows must not replace the label's weight.
    scans.next({ barcode: '2100123012503', timestamp: 0 });
    scans.next({ barcode: '6210010000011', timestamp: 0 });
    await put(0.75);
    expect(field().value).toBe('1.25');
    expect(forTheCart).toEqual(['6210010000011']);
  });

  it('gives no more than there is', async () => {
    await open({ maxQuantity: 2.5 });
    // One value above the limit, one that is not above 0, and an empty field: Enter must emit
    // nothing for any of them.
    for (const typed of ['2.6', '0', '']) {
      await type(typed);
      await enter();
    }
    expect(results).toEqual([]);
    await type('2.5');
    await enter();
    expect(results).toEqual([{ quantity: 2.5 }]);
  });

  it('leaves a weight in another unit to the cashier', async () => {
    await open();
    await put(750, { unit: 'g' });
    expect([said(), field().value]).toEqual(['750.000gStable', '']);
    expect(document.body.textContent).toContain('Scale unit does not match');
  });

  it('gives up the port however late it opens', async () => {
    let reply: (isOpen: boolean) => void = () => undefined;
    // The promise callback runs at once, so reply is already the real resolver when it is called
    // after the dialog is gone.
    await open({ answer: new Promise((resolve) => (reply = resolve)) });
    expect(said()).toBe('Connecting to scale...');
    fixture.destroy();
    reply(true);
    // A timer fires after the pending promise callbacks, so the late answer has been handled
    // before calls is compared.
    await new Promise((resolve) => setTimeout(resolve));
    // Destroying the dialog disconnects once; the connection that opens afterwards must be given
    // up as well, or the port would stay taken.
    expect(calls).toEqual(['connect COM3', 'disconnect', 'disconnect']);
  });

  it('says when the scale is lost', async () => {
    await open();
    loseScale();
    await fixture.whenStable();
    expect(said()).toContain('Scale not connected');
  });

  // Covers trimming and case, both Arabic spellings, and the lenient cases: a scale unit other
  // than kg or g, and goods without a unit, count as compatible.
  it.each([
    ['kg', ' G ', false],
    ['kg', 'غ', false],
    ['g', 'كغ', false],
    ['g', 'g', true],
    ['lb', 'kg', true],
    ['kg', null, true],
  ])('a scale in %s for goods in %j', (scaleUnit, productUnit, expected) => {
    expect(isCompatibleUnit(scaleUnit, productUnit)).toBe(expected);
  });
});
