/*
 * Checks the category rules by calling them directly, and the page by driving a rendered screen
 * against a fake API. The page tests share `api` and `page`, which open() sets anew and afterEach
 * takes down. A test presses or ticks something, looks at the body that was sent, then answers or
 * refuses that request by its method and path. settle() comes after each such step, so that the
 * page has caught up before its text is read.
 */
import type { Category } from '../../../core/records/catalogue';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { CategoriesComponent } from './categories.component';
import { filterCategories, isProtected } from './category-rules';

const LIST = 'GET /categories';
const CREATE = 'POST /categories';

/**
 * Without a date, createdAt is an empty string, which the sort treats as having no date.
 */
const category = (id: number, name: string, createdAt = ''): Category => ({
  id,
  name,
  description: null,
  system: false,
  productCount: 2,
  quantityByUnit: [],
  createdAt,
});

it.each([
  ['  Uncategorized ', true],
  ['uncategorized', false],
  ['غير مصنف', true],
  ['Drinks', false],
])('nobody changes "%s": %s', (name, expected) => {
  // Surrounding blanks are ignored but case is not, hence true for '  Uncategorized ' and false
  // for 'uncategorized'.
  expect(isProtected(category(1, name))).toBe(expected);
});

it('sorts by date, and leaves those without one where they are', () => {
  const rows = [category(1, 'B', '2026-02-01'), category(2, 'A'), category(3, 'C', '2026-01-01')];
  const ids = (...args: ['name' | 'createdAt', 'asc' | 'desc']) =>
    filterCategories(rows, ' ', ...args).map(({ id }) => id);
  // The search is a single blank here, and all three rows must still come through: C, B, A gives
  // 3, 1, 2.
  expect(ids('name', 'desc')).toEqual([3, 1, 2]);
  expect(ids('createdAt', 'asc')).toEqual([1, 2, 3]);
});

it('finds a category however its letters are written', () => {
  const rows = [category(1, 'أغذية'), category(2, 'منظفات')];
  // The search differs from the stored name in its first and last letters, so this passes only if
  // both sides are folded before they are compared.
  expect(filterCategories(rows, 'اغذيه', 'name', 'asc').map(({ id }) => id)).toEqual([1]);
});

describe('categories page', () => {
  let api: FakeApi;
  let page: OpenScreen<CategoriesComponent>;

  afterEach(() => page.remove());

  async function open(...categories: Category[]): Promise<void> {
    api = prepareShop({ storeType: 'grocery' });
    page = new OpenScreen(CategoriesComponent);
    api.answer(LIST, categories);
    await page.settle();
  }

  it('begins with what most shops of the kind have', async () => {
    await open(category(1, 'Uncategorized'), category(2, ' staples '));
    expect(page.text()).not.toContain('Start with ready-made');
    await page.press('Add Category');
    const suggestion = [...page.element().querySelectorAll('button')].find(({ textContent }) =>
      textContent.includes('Suggest categories'),
    );
    suggestion!.click();
    await page.settle();
    expect(page.field('Your shop type').value).toBe('supermarket');
    // ' staples ' counts as existing despite its blanks. The dots stand for the invisible
    // direction marks around the number, which the button label further down spells out.
    expect(page.text()).toMatch(/.1. suggested categories already exist/);
    // The rows start out selected, so this press clears them; the two ticks that follow leave
    // exactly two to create.
    await page.press('Select / clear all');
    const [first, second] = page.element().querySelectorAll<HTMLInputElement>('[type="checkbox"]');
    first!.click();
    second!.click();
    await page.settle();
    await page.press('Create categories (\u20682\u2069)');
    // Only the first name has been sent so far. The second request follows once the first has
    // failed, which is why the same key is refused and then answered.
    expect(api.bodies.get(CREATE)).toEqual({ name: 'Canned Food' });
    api.refuse(CREATE);
    api.answer(CREATE, category(9, 'Drinks'));
    await page.settle();
    // The page reads its list again after the dialog has closed, and shows the one category that
    // was created.
    api.answer(LIST, [category(9, 'Drinks')]);
    await page.settle();
    expect(page.text()).toContain(
      'could not be created (the name may already be used): Canned Food',
    );
    expect(page.rows()).toHaveLength(1);
  });

  it('keeps a category with goods on the shelf', async () => {
    await open(category(1, 'Uncategorized'), category(2, 'Drinks'));
    await page.press('Delete');
    await page.press('Delete');
    // The expected text has to be worded from the code and the counts, since the message 'no'
    // holds none of it.
    api.refuse('DELETE /categories/2', {
      status: 409,
      error: {
        ...{ code: 'CATEGORY_HAS_STOCKED_PRODUCTS', message: 'no' },
        ...{ affectedProductCount: 3, uncountedProductCount: 1 },
      },
    });
    await page.settle();
    expect(page.text()).toMatch(/.3. product\(s\) in it still have stock.* turn it on again/);
  });
});
