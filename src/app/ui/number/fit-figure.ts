const SMALLEST = 8;

/** A figure that is cut reads as another one: a long one is drawn smaller, for as long as it needs to. */
export function fitFigure(field: HTMLInputElement): void {
  // Reports the field once it has its place, and again whenever that changes.
  places.unobserve(field);
  places.observe(field);
}

const places = new ResizeObserver((fields) =>
  // Not at once: the page is being laid out.
  requestAnimationFrame(() => {
    for (const { target } of fields) shrink(target as HTMLInputElement);
  }),
);

function shrink(field: HTMLInputElement): void {
  field.style.fontSize = '';
  if (!field.value || !isCut(field)) return;
  let size = parseFloat(getComputedStyle(field).fontSize);
  while (size > SMALLEST && isCut(field)) field.style.fontSize = `${--size}px`;
}

/** Both widths are rounded, but half a pixel too much already costs two digits: "12345678…". */
function isCut(field: HTMLInputElement): boolean {
  field.style.textIndent = '1px';
  const { scrollWidth, clientWidth } = field;
  field.style.textIndent = '';
  return scrollWidth > clientWidth;
}
