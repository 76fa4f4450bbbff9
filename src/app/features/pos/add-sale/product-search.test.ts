/*
 * Checks the product search against a whole opened sale: the order of rows, what counts as chosen,
 * how long lists are cut, and which line the search opens on. Each test drives the search by its
 * methods or key events and reads its signals.
 */
import { addLine, goods, openSale } from './testing/open-sale';

const names = (rows: readonly { name: string }[]) => rows.map(({ name }) => name);

it('offers what is there before what is not, and picks by Enter only what is clear', async () => {
  const products = [
    goods({ id: 1, name: 'apple', quantityInStock: 0 }),
    goods({ id: 2, name: 'apple juice' }),
    goods({ id: 3, name: 'banana', quantityInStock: 2 }),
    goods({ id: 4, name: 'free', system: true }),
  ];
  const { sale } = await openSale({ products });
  // Takes both bananas in stock, so for the next line banana ranks as out of stock, behind apple.
  addLine(sale, 3, { quantity: 2 });
  const { search } = sale;
  search.addSaleItemSmart();
  expect(names(search.rows())).toEqual(['apple juice', 'apple', 'banana']);
  expect(search.chosen()).toBeNull();

  search.cursor.press(new KeyboardEvent('keydown', { key: 'ArrowDown' }));
  expect(search.chosen()?.id).toBe(2);
  search.updateSearchQuery('juice');
  expect(search.chosen()?.id).toBe(2);
  search.updateSearchQuery('banana');
  // Banana is the sole match but has none left, so it isn't chosen.
  expect(search.chosen()).toBeNull();
});

it('cuts a list that nobody would read', async () => {
  const products = Array.from({ length: 90 }, (_, id) => goods({ id, name: `tea ${id}` }));
  const { sale } = await openSale({ products });
  sale.search.addSaleItemSmart();
  expect([sale.search.rows().length, sale.search.totalCount()]).toEqual([80, 90]);
  sale.search.updateSearchQuery('tea');
  expect(sale.search.rows()).toHaveLength(90);

  // The arrows reach them all, but not by drawing them all at once.
  const marks = ['ArrowUp', 'ArrowDown'].map((key) => {
    sale.search.pressArrow(new KeyboardEvent('keydown', { key }));
    return sale.search.cursor.index();
  });
  // Up from the top lands on the last of the 80 rows; down then goes past them to index 80.
  expect(marks).toEqual([79, 80]);
});

it('opens the first empty line, and adds one only when there is none', async () => {
  const { sale } = await openSale({ products: [goods({ id: 1 })] });
  const first = sale.cart.lines()[0]!;
  sale.search.addSaleItemSmart();
  expect(sale.search.line()).toBe(first);
  addLine(sale, 1);
  // The first line is filled now, so this call has to add the second.
  sale.search.addSaleItemSmart();
  expect(sale.cart.lines()).toHaveLength(2);
  expect(sale.search.line()).toBe(sale.cart.lines()[1]);
});
