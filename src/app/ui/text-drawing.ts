import { inject, type Renderer2, RendererFactory2 } from '@angular/core';

import { drawnText, wholeParts, wordsOf } from '../core/text/direction';

/** Codes and telephone numbers stay whole wherever a page shows them: all its texts go through here. */
export function drawTextsWhole(): void {
  const anyRenderer = inject(RendererFactory2).createRenderer(null, null);
  // What all renderers share; each component has one of its own.
  const shared = Object.getPrototypeOf(anyRenderer) as Renderer2;
  const { setValue } = shared;
  /** What stands behind the text that the renderer knows. */
  const rests = new WeakMap<Text, ChildNode[]>();
  shared.setValue = function (node: Text, text) {
    const drawn = drawnText(text);
    const isName = rests.has(node) || isCutName(node);
    const [start, ...rest] = isName ? wholeParts(drawn) : [drawn];
    setValue.call(this, node, start!);
    for (const old of rests.get(node) ?? []) old.remove();
    if (rest.length === 0) return;
    const nodes = rest.map((part, at) => (at % 2 === 0 ? inBoxes(part) : new Text(part)));
    node.after(...nodes);
    rests.set(node, nodes);
  };
}

/** These have little room. */
function isCutName({ parentElement }: Text): boolean {
  if (parentElement?.childNodes.length !== 1 || parentElement.matches('.chip')) return false;
  return !!parentElement.closest('bdi') && !!parentElement.closest('.clip, .clamp, .chip, button');
}

/**
 * Where a name has no room, the browser takes digits off its last number, in Arabic the first ones. What has a box
 * of its own goes as a whole.
 */
function inBoxes(whole: string): HTMLElement {
  const part = document.createElement('bdi');
  part.className = 'whole';
  for (const word of wordsOf(whole)) {
    const box = document.createElement('span');
    box.textContent = word;
    part.append(...(part.hasChildNodes() ? [' '] : []), box);
  }
  return part;
}
