/*
 * Drives the picker and its form through the page as a cashier would, with typing, keys and
 * clicks, inside a host that binds the chosen client both ways. The client service is a stub that
 * records each search and save along with a `Subject`, so a test decides when the reply comes and
 * whether it is a refusal. Each helper waits for the fixture to settle, so what follows sees the
 * updated page.
 */
import { Component, signal } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { defer, NEVER, Subject } from 'rxjs';

import { ClientService } from '../../../core/data/client.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Client, ClientRequest } from '../../../core/records/accounts';
import { ClientPickerComponent } from './client-picker.component';

@Component({
  imports: [ClientPickerComponent],
  template: `<app-client-picker canCreate canEdit asksCurrency [(client)]="client" />`,
})
class Page {
  readonly client = signal<Client | null>(null);
}

const rana = { id: 7, name: 'Rana', phoneNumber: '0944210318', address: null } as Client;
const omar = { id: 8, name: 'Omar', phoneNumber: null } as Client;

describe('client picker', () => {
  let fixture: ComponentFixture<Page>;
  let searches: { text: string; reply: Subject<Client[]> }[];
  let saved: { id?: number; body: ClientRequest; reply: Subject<Client> }[];

  beforeEach(async () => {
    // Settings kept in the browser by an earlier test must not carry over.
    localStorage.clear();
    searches = [];
    saved = [];
    // `defer` records a save when it is subscribed to, not when the request is built, so `saved`
    // counts what would really be sent.
    const save = (body: ClientRequest, id?: number) =>
      defer(() => {
        const reply = new Subject<Client>();
        // For a new client the id is undefined and the entry has no `id` key at all.
        saved.push({ body, reply, ...(id && { id }) });
        return reply;
      });
    const service: Partial<ClientService> = {
      searchClients: (text) => {
        const reply = new Subject<Client[]>();
        searches.push({ text, reply });
        return reply;
      },
      // The reread of the client never answers, so the form has to work with the client it was
      // given.
      getClientById: () => NEVER,
      createClient: (body) => save(body),
      updateClient: (id, body) => save(body, id),
    };
    TestBed.configureTestingModule({ providers: [{ provide: ClientService, useValue: service }] });
    fixture = TestBed.createComponent(Page);
    await fixture.whenStable();
  });
  afterEach(() => fixture.destroy());

  // Searches the whole document, not just the fixture, so dialogs are found wherever they are
  // rendered.
  const find = <T extends HTMLElement>(selector: string) => document.querySelector<T>(selector);
  const chosen = () => fixture.componentInstance.client();

  async function type(selector: string, text: string): Promise<void> {
    const field = find<HTMLInputElement>(selector)!;
    field.value = text;
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }

  async function click(selector: string): Promise<void> {
    find(selector)!.click();
    await fixture.whenStable();
  }

  async function enter(key = 'Enter'): Promise<void> {
    find('[type=search]')!.dispatchEvent(new KeyboardEvent('keydown', { key, cancelable: true }));
    await fixture.whenStable();
  }

  // Takes the number of the search, counted from 0 in the order they were made. Completing the
  // reply also ends the picker's searching state.
  async function answer(search: number, found: Client[]): Promise<void> {
    searches[search].reply.next(found);
    searches[search].reply.complete();
    await fixture.whenStable();
  }

  it('offers clients at once, and takes nobody while newer ones are on their way', async () => {
    find('[type=search]')!.dispatchEvent(new Event('focus'));
    expect(searches.map(({ text }) => text)).toEqual(['']);
    await answer(0, [rana]);
    expect(find('[role=option]')!.textContent).toContain('Rana');
    await type('[type=search]', ' om');
    // Rana was found by the first search, but the one for 'om' is still open, so Enter must not
    // take her.
    await enter();
    expect(chosen()).toBeNull();
    await answer(1, [omar]);
    await enter();
    expect(chosen()).toBe(omar);
  });

  it('takes the client who was marked, whatever reply comes meanwhile', async () => {
    find('[type=search]')!.dispatchEvent(new Event('focus'));
    await answer(0, [rana, omar]);
    await type('[type=search]', 'om');
    await enter('ArrowDown');
    await enter('ArrowDown');
    // The reply brings copies in the opposite order. Had only the position of the mark been kept,
    // the second place would now give Rana. `toEqual` is used because the client taken may be the
    // copy.
    await answer(1, [{ ...omar }, { ...rana }]);
    await enter();
    expect(chosen()).toEqual(omar);
  });

  describe('the form', () => {
    const name = '#client-form input:not([type=tel])';
    const save = 'button[form=client-form]';

    it('enters a client in the currency of the till, and once only', async () => {
      TestBed.inject(CurrencyService).setMode('SYP');
      await click('[title="عميل جديد"]');
      await type(name, ' Layla ');
      // Enter and the click on the button both submit while no reply has come; a single entry in
      // `saved` shows that the second was dropped.
      find(name)!.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }));
      await click(save);
      // `toEqual` passes over keys that are undefined, such as the empty phone number and address.
      expect(saved.map(({ body }) => body)).toEqual([{ name: 'Layla', preferredCurrency: 'SYP' }]);
      saved[0].reply.next(omar);
      await fixture.whenStable();
      // The picker takes the client from the reply, not what was typed: Layla was entered, yet
      // Omar is chosen.
      expect(chosen()).toBe(omar);
      expect(find('.dialog')).toBeNull();
    });

    // An empty number is allowed, seven digits are enough and six are not. Spaces between the
    // digits and Arabic-Indic digits are refused, which shows as a disabled save button.
    it.each([
      ['', true],
      ['+963944210318', true],
      ['1234567', true],
      ['123456', false],
      ['0944 210 318', false],
      ['٠٩٤٤٢١٠٣١٨', false],
    ])('phone number "%s": %s', async (phone, isAccepted) => {
      await click('[title="عميل جديد"]');
      await type(name, 'Layla');
      await type('[type=tel]', phone);
      expect(find<HTMLButtonElement>(save)!.disabled).toBe(!isAccepted);
    });

    // The two messages about an existing client are translated, another message is shown as it
    // came, and a reply without a body gives a general text.
    it.each([
      [{ message: 'A client with this phone number already exists' }, 'يوجد عميل برقم الهاتف هذا'],
      [{ message: 'A client with this name already exists' }, 'يوجد عميل بهذا الاسم'],
      [{ message: 'Name too long' }, 'Name too long'],
      [null, 'تعذّر حفظ العميل'],
    ])('keeps what was typed when the server refuses: %j', async (body, text) => {
      fixture.componentInstance.client.set(rana);
      await fixture.whenStable();
      await click('[title="تعديل العميل"]');
      await type(name, 'Rana H');
      await click(save);
      // The phone number wasn't touched, yet it is sent along with the new name.
      expect(saved[0]).toMatchObject({
        id: 7,
        body: { name: 'Rana H', phoneNumber: '0944210318' },
      });
      saved[0].reply.error({ status: 409, error: body });
      await fixture.whenStable();
      expect(find('.dialog [role=alert]')!.textContent).toBe(text);
      expect(find<HTMLInputElement>(name)!.value).toBe('Rana H');
      // The very same object is still chosen, so a refused change leaves the sale's client alone.
      expect(chosen()).toBe(rana);
    });
  });
});
