import { isRecord, parseJson } from '../text/json';
import { deviceStorage } from '../storage/device-storage';

/** A settings record that belongs to this device alone. */
export class DeviceSettings<T extends object> {
  constructor(
    private readonly key: string,
    private readonly defaults: T,
  ) {}

  /** What was stored, over the defaults. */
  get(): T {
    return { ...this.defaults, ...this.stored() };
  }

  /** Fails when the device refuses to store the record: the user has to hear of it. */
  save(settings: T): void {
    if (!deviceStorage.write(this.key, JSON.stringify(settings))) {
      throw new Error(`This device did not store "${this.key}".`);
    }
  }

  protected stored(): Partial<T> | null {
    const stored = parseJson(deviceStorage.read(this.key));
    return isRecord(stored) ? (stored as Partial<T>) : null;
  }
}
