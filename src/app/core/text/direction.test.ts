/*
 * Checks which runs of a text drawnText wraps in direction signs, and where wholeParts and wordsOf
 * then allow a cut. The first table writes the expected signs as visible brackets, which the test
 * swaps for the real characters; taking the signs out again must give back what was typed. The
 * second passes the drawn text on to wholeParts and lists the pieces in turn: text that may be
 * cut, then the words of a part that may not.
 */
import { drawnText, wholeParts, withoutSigns, wordsOf } from './direction';

it.each([
  ['شاحن 123-ABC/45 أسود', 'شاحن [123-ABC/45] أسود'],
  ['اتصل على 0933 221 456 قبل 5', 'اتصل على [0933 221 456] قبل 5'],
  ['هاتف +963-11-2214567', 'هاتف [+963-11-2214567]'],
  ['من 2027-03-07 الساعة 10:30', 'من [2027-03-07] الساعة 10:30'],
  ['كولا 330 مل، USB-C 2.0، 1,250.50', 'كولا 330 مل، USB-C 2.0، 1,250.50'],
  ['شامبو 2 x 400 ml أزرق', 'شامبو [2 x 400 ml] أزرق'],
  ['نسكافيه 3 in 1', 'نسكافيه [3 in 1]'],
  ['ذاكرة 64 GB، كيبل 3 USB 2.0', 'ذاكرة [64 GB]، كيبل 3 USB 2.0'],
  ['جهاز 3 TV Box، Dove 2 x 400 ml', 'جهاز 3 TV Box، Dove 2 x 400 ml'],
  ['كشف حساب — Sham Market Co.', 'كشف حساب — {Sham Market Co.}'],
  ['Statement — شام (دمشق)', 'Statement — {شام (دمشق)}'],
  ['الصيغ: PNG أو JPG.', 'الصيغ: PNG أو JPG.'],
  ['Charger 123-ABC/45', 'Charger 123-ABC/45'],
])('draws "%s" with codes, telephone numbers, sizes and names in order', (typed, drawn) => {
  // U+2066 opens a run read from left to right, U+2068 one that finds its own direction; U+2069
  // closes either.
  const signs: Record<string, string> = { '[': '\u2066', '{': '\u2068' };
  // The joiners that drawnText puts behind "-" and "/" are left out here; the second table spells
  // them out.
  const shown = drawnText(typed).replaceAll('\u2060', '');
  // Without a "g" flag only the first opening and the first closing bracket are replaced, so a row
  // can mark one run at most.
  expect(shown).toBe(drawn.replace(/[[{]/, (sign) => signs[sign]!).replace(/[\]}]/, '\u2069'));
  expect(withoutSigns(drawnText(typed))).toBe(typed);
});

it.each([
  ['كولا 330، علبة', ['كولا ', ['^330،'], ' علبة']],
  ['كولا 330مل 1250 ٢٥٠', ['كولا ', ['330مل'], ' ', ['1250'], ' ', ['٢٥٠'], '']],
  ['خصم 25% على 24×330', ['خصم ', ['^25%'], ' على ', ['^24×330'], '']],
  ['عسل (1500 غ)', ['عسل ', ['^(1500'], ' غ)']],
  ['جبنة بلدية 123-ABC', ['جبنة بلدية ', ['\u2066123-\u2060ABC\u2069'], '']],
  ['هاتف Galaxy A54 أسود', ['هاتف ', ['Galaxy', 'A54'], ' أسود']],
  ['حليب Nido 3.5% دسم', ['حليب ', ['Nido', '3.5%'], ' دسم']],
  ['مطعم 0933 221 456', ['مطعم ', ['\u20660933 221 456\u2069'], '']],
  // A pair of brackets belongs to what stands before it.
  ['كابل (C 2.0)', ['كابل (', ['C', '2.0'], ')']],
  ['كيبل USB 3.0 (2m) أسود', ['كيبل ', ['USB', '3.0', '(2m)'], ' أسود']],
  ['بطارية 12V/7Ah (UPS)', ['بطارية ', ['\u206612V/\u20607Ah\u2069'], ' (', ['UPS'], ')']],
  ['شاحن USB 123-ABC', ['شاحن ', ['USB'], ' ', ['\u2066123-\u2060ABC\u2069'], '']],
  ['Tea — علبة 500مل بارد', ['Tea — \u2068علبة ', ['500مل'], ' بارد\u2069']],
  ['باركود — جبنة 1250 غ', ['باركود — جبنة ', ['1250'], ' غ']],
  ['Label — Gold 200 g 12500', ['Label — Gold ', ['200 g'], ' ', ['12500'], '']],
  // Without its end "2 x 400 ml" would be another size.
  ['شامبو 2 x 400 ml', ['شامبو ', ['\u20662 x 400 ml\u2069'], '']],
  ['شامبو Dove 2 x 400 ml أزرق', ['شامبو ', ['Dove', '2 x 400 ml'], ' أزرق']],
  ['Nescafe 3 in 1 Gold', ['Nescafe ', ['3 in 1'], ' Gold']],
  // These have an order of their own.
  ['دفتر 5 A4', ['دفتر ', ['5'], ' ', ['A4'], '']],
  ['Pepsi مشروب 330 مل', ['Pepsi ', ['مشروب', '330', 'مل'], '']],
  ['Cola 1500 ml', ['Cola ', ['1500 ml'], '']],
])('takes out of "%s" what is never cut', (typed, expected) => {
  const parts = wholeParts(drawnText(typed));
  // Parts at odd places are the uncut ones, and the last part may be empty: "دفتر 5 A4" gives
  // "دفتر ", "5", " ", "A4" and "".
  const shown = parts.map((part, at) => (at % 2 === 0 ? part : wordsOf(part)));
  // "^": it takes the order of Arabic words
  expect(JSON.stringify(shown).replaceAll('\u061c', '^')).toBe(JSON.stringify(expected));
});
