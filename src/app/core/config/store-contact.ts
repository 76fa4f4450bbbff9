import type { InstallationSetup, InvoiceSettings } from '../records/settings';

/** The store's contact data as documents print it; what the server lacks is an empty text. */
export function contactFromStore(
  store: Pick<InstallationSetup, 'phone' | 'phone2' | 'address' | 'taxNumber'>,
): Required<InvoiceSettings> {
  return {
    phone1: store.phone ?? '',
    phone2: store.phone2 ?? '',
    address: store.address ?? '',
    taxNumber: store.taxNumber ?? '',
  };
}

/**
 * Joins the contact data of a device from before the store server kept it with the server's, which
 * counts wherever it has something. `newToStore`: the server lacks a part and has to be told.
 */
export function mergeContact(
  device: InvoiceSettings,
  store: Parameters<typeof contactFromStore>[0],
): { contact: Required<InvoiceSettings>; newToStore: boolean } {
  const known = contactFromStore(store);
  const contact = {
    phone1: known.phone1 || device.phone1 || '',
    phone2: known.phone2 || device.phone2 || '',
    address: known.address || device.address || '',
    taxNumber: known.taxNumber || device.taxNumber || '',
  };
  const fields = Object.keys(known) as (keyof InvoiceSettings)[];
  return { contact, newToStore: fields.some((field) => contact[field] !== known[field]) };
}
