/*
 * Checks the plan list and its dialog together against a fake server, and the example end date on
 * its own. The page starts with a priced monthly plan and a second one without price or grace
 * days. The tests then follow a plan from the typed form to the request body, including a refusal
 * and a reply that comes after the dialog was closed.
 */
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { samplePlan } from '../testing/sample-gym';
import { GymPlansComponent } from './gym-plans.component';
import { exampleEnd, formOf } from './plan-form';

const PLANS = 'GET /subscriptions/plans';
const CREATE = 'POST /subscriptions/plans';

describe('plans of a gym', () => {
  let api: FakeApi;
  let page: OpenScreen<GymPlansComponent>;

  afterEach(() => page.remove());

  beforeEach(async () => {
    api = prepareShop();
    page = new OpenScreen(GymPlansComponent);
    api.answer(PLANS, [samplePlan(), samplePlan({ id: 2, name: 'Women', price: 0, graceDays: 0 })]);
    await page.settle();
  });

  it('says what each plan is, and which has no price yet', () => {
    expect(page.rows()[0]).toContain('$30.00');
    // A price of 0 is shown as a price still to be set. The dash stands for the 0 grace days, as
    // this plan does allow freezing.
    expect(page.rows()[1]).toMatch(/Women.*Unlimited Set the price.*— Active/);
  });

  it('starts a new plan from a ready one, and keeps the price that was typed', async () => {
    await page.press('New plan');
    expect(page.field('Plan name').value).toBe('Monthly');
    await page.fill('Price', '12.5');
    await page.press('12 visits');
    // The ready plan for 12 visits has no freezing, so switching it on fills in the defaults, 7
    // days and 1 time, that are expected below.
    await page.press('Freezing allowed');
    await page.fill('Grace days', '-2');
    expect(page.field('Grace days').value).toBe('0');
    await page.fill('Grace days', '2');
    await page.press('Save');
    const sent = {
      name: '12 visits',
      durationValue: 1,
      durationUnit: 'MONTH',
      price: 12.5,
      visitLimit: 12,
      freezeDaysAllowed: 7,
      maxFreezes: 1,
      graceDays: 2,
      active: true,
    };
    // toEqual passes over properties that are undefined, so a revision without a value in the body
    // would not matter here.
    expect(api.bodies.get(CREATE)).toEqual(sent);
    api.refuse(CREATE, { error: { message: 'There is such a plan.' } });
    await page.settle();
    expect(page.text()).toContain('There is such a plan.');
    expect(page.field('Price').value).toBe('12.5');
  });

  it('sends nothing of what is switched off, and nothing that is no plan', async () => {
    page.button('Edit plan').click();
    await page.settle();
    await page.press('No freezing');
    await page.fill('Plan name', ' ');
    await page.press('Save');
    expect(page.text()).toContain('Enter a name.');
    await page.fill('Plan name', 'Women');
    await page.press('Save');
    // The form still holds the old freezing numbers; they become 0 only when the request is built.
    expect(api.bodies.get('PUT /subscriptions/plans/2')).toMatchObject({
      name: 'Women',
      freezeDaysAllowed: 0,
      maxFreezes: 0,
    });
  });

  it('lists what is saved after its dialog was closed', async () => {
    await page.press('New plan');
    await page.press('Save');
    await page.press('Cancel');
    // The dialog is gone when this reply arrives, so the second request for the plans must come
    // from the list itself.
    api.answer(CREATE, undefined);
    api.answer(PLANS, [samplePlan()]);
    await page.settle();
    expect(page.rows()).toHaveLength(1);
  });
});

it('names the last day of a plan, as long as it has a length', () => {
  const plan = formOf(samplePlan());
  // One month from 31 January runs past the short February, to 2 March.
  expect(exampleEnd(plan, '2027-01-31')).toBe('2027-03-02');
  expect(exampleEnd({ ...plan, durationValue: null }, '2027-01-31')).toBeNull();
});
