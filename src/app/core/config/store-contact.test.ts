/*
 * Checks that a contact field comes from the store unless it is empty there, then from the device.
 * `newToStore` is true when the device filled such a gap, as with phone '1' against ''.
 */
import { mergeContact } from './store-contact';

const none = { phone1: '', phone2: '', address: '', taxNumber: '' };

it.each([
  [
    'the server knows everything',
    { phone1: '1' },
    { phone: '2', address: 'Souk' },
    { phone1: '2', address: 'Souk' },
    false,
  ],
  [
    'only the device knows the phone',
    { phone1: '1' },
    { phone: '', address: 'Souk' },
    { phone1: '1', address: 'Souk' },
    true,
  ],
  ['nobody knows anything', {}, { phone: null }, {}, false],
])('contact data: %s', (_, device, store, contact, newToStore) => {
  expect(mergeContact(device, store)).toEqual({ contact: { ...none, ...contact }, newToStore });
});
