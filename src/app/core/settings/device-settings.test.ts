/*
 * Checks how settings kept in `localStorage` are read and saved. The services are built with
 * `new`, without a `TestBed`, because their constructors inject nothing.
 */
import { InvoiceSettingsService } from './invoice-settings.service';
import { KitchenPrinterSettingsService } from './kitchen-printer-settings.service';
import { ScaleConnectionSettingsService } from './scale-connection-settings.service';

afterEach(() => {
  vi.restoreAllMocks();
  localStorage.clear();
});

const scaleDefaults = { enabled: false, comPort: '', baudRate: 9600 };

it.each([
  ['nothing', null, scaleDefaults],
  ['a port alone', '{"comPort":"COM3"}', { ...scaleDefaults, comPort: 'COM3' }],
  ['broken text', '{"comPort":', scaleDefaults],
  ['no record', 'null', scaleDefaults],
])('reads the scale connection from %s', (_, stored, expected) => {
  if (stored) localStorage.setItem('tavro_scale_connection_settings', stored);
  expect(new ScaleConnectionSettingsService().get()).toEqual(expected);
});

// A stored record replaces the defaults whole here: after saving `phone1` alone, the other three
// fields are absent, not empty.
it('reads an older contact block as it was stored', () => {
  const invoice = new InvoiceSettingsService();
  expect(invoice.get()).toEqual({ phone1: '', phone2: '', address: '', taxNumber: '' });
  invoice.save({ phone1: '011 222' });
  expect(invoice.get()).toEqual({ phone1: '011 222' });
});

it('says so when the device refuses to store the settings', () => {
  // `localStorage` inherits `setItem` from this prototype. `deviceStorage.write` turns the
  // exception into false, and `save` turns that into an error for its caller.
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  expect(() => new KitchenPrinterSettingsService().save({ deviceName: 'Kitchen' })).toThrow();
});
