import { inject, type Renderer2, RendererFactory2 } from '@angular/core';

import { cutText, drawnText } from '../core/text/direction';

/** Codes and telephone numbers stay whole wherever a page shows them: all its texts go through here. */
export function drawTextsWhole(): void {
  const anyRenderer = inject(RendererFactory2).createRenderer(null, null);
  // What all renderers share; each component has one of its own.
  const shared = Object.getPrototypeOf(anyRenderer) as Renderer2;
  const { setValue } = shared;
  shared.setValue = function (node: Text, text) {
    const isCut = node.parentElement?.closest('.clip, .chip > bdi');
    setValue.call(this, node, isCut ? cutText(drawnText(text)) : drawnText(text));
  };
}
