import { TestBed } from '@angular/core/testing';

import { FakeApi } from '../../../core/testing/fake-api';
import { OwnerChoice } from './owner-choice';

const roster = 'GET /accounting/shareholders';
const defaultOwner = 'POST /accounting/shareholders/default-owner';
const partner = (id: number, ownershipPercentage: number, active = true) => ({
  id,
  ownershipPercentage,
  active,
});

let api: FakeApi;
let choice: OwnerChoice;

beforeEach(() => {
  api = new FakeApi();
  TestBed.configureTestingModule({ providers: [api.provider] });
  choice = TestBed.runInInjectionContext(() => new OwnerChoice('No owners'));
});

it.each([
  ['a sole owner', [partner(1, 100), partner(2, 0, false)], { owner: 1, offered: [] }],
  ['two partners', [partner(1, 50), partner(2, 50)], { owner: null, offered: [1, 2] }],
  ['a partner without the others', [partner(1, 99.99)], { owner: null, offered: [1] }],
])('asks only where there is a choice: %s', (_, partners, expected) => {
  api.answer(roster, partners);
  expect({
    owner: choice.owner()?.id ?? null,
    offered: choice.activePartners().map(({ id }) => id),
  }).toEqual(expected);
  expect(choice.pickerMode()).toBe(expected.owner === null);
});

it('lets the server make an owner where nobody is left', () => {
  api.answer(roster, [partner(1, 100, false)]);
  api.answer(defaultOwner, partner(7, 100));
  expect(choice.owner()?.id).toBe(7);
});

it('says why nobody could be found', () => {
  api.refuse(roster, { error: { message: 'Only for owners' } });
  expect([choice.error(), choice.isOver(), choice.isSettled()]).toEqual([
    'Only for owners',
    true,
    false,
  ]);
});
