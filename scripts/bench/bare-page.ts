/**
 * What the same steps cost with nothing around them: one array, one map, one list. Runs in the
 * browser, so it can use nothing from outside.
 */
export const barePage = `<!doctype html>
<html dir="rtl"><meta charset="utf-8"><title>Bare</title>
<input id="search"><ol></ol><ul id="found"></ul><div id="confirm"></div>
<script>
const lines = document.querySelector('ol');
const found = document.getElementById('found');
const confirm = document.getElementById('confirm');
let products = [], byCode = new Map(), cart = [], keys = '';
const ready = fetch('/api/products/lookup')
  .then((reply) => reply.json())
  .then((list) => {
    products = list;
    byCode = new Map(list.map((product) => [product.barcode, product]));
  });
const element = (tag, parent, fields) => parent.appendChild(Object.assign(document.createElement(tag), fields));
const priceOf = (product) => product.packagings[0].retailPrice;
function addLine(code) {
  const product = byCode.get(code);
  if (!product) return;
  cart.push(product);
  const row = element('li', lines, { id: 'item-row-' + (cart.length - 1) });
  element('span', row, { textContent: product.name });
  element('input', row, { type: 'number', value: 1 });
  element('input', row, { type: 'number', value: priceOf(product) });
  element('span', row, { textContent: priceOf(product) });
}
addEventListener('keydown', (event) => {
  if (event.target.id === 'search') return;
  if (event.key === 'Enter') {
    const code = keys;
    keys = '';
    ready.then(() => addLine(code));
  } else if (event.key === 'Delete') {
    cart.pop();
    lines.lastChild.remove();
  } else if (event.key === 'F9') {
    for (const product of cart) {
      const row = element('p', confirm, {});
      element('span', row, { textContent: product.name });
      element('input', row, { type: 'number', value: priceOf(product) });
      element('span', row, { textContent: priceOf(product) });
    }
    element('input', confirm, { id: 'amount-to-charge', value: cart.reduce((sum, each) => sum + priceOf(each), 0) });
  } else if (event.key === 'Escape') {
    confirm.replaceChildren();
  } else if (event.key.length === 1) {
    keys += event.key;
  }
});
document.getElementById('search').addEventListener('input', ({ target }) => {
  found.replaceChildren();
  const rows = products.filter(({ name }) => name.includes(target.value)).slice(0, 30);
  for (const product of rows) {
    const row = element('li', found, { role: 'option' });
    element('b', row, { textContent: product.name });
    element('span', row, { textContent: priceOf(product) });
  }
});
lines.id = 'lines'; // From here on somebody listens.
</script>`;
