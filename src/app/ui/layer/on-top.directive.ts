import {
  Directive,
  DOCUMENT,
  type EmbeddedViewRef,
  inject,
  input,
  type OnDestroy,
  type OnInit,
  TemplateRef,
  ViewContainerRef,
} from '@angular/core';

/** Where in the page a layer was opened. */
const openedAt = new WeakMap<Node, Node>();

/**
 * Draws one element over the page, wherever it is written: a dialog in the top bar or a menu in a
 * scrolled table would otherwise be cut off, or lie under its neighbours. A menu or list belongs to
 * its dialog or page (`near`), where screen readers look for it; a dialog to neither.
 */
@Directive({ selector: '[appOnTop]' })
export class OnTopDirective implements OnInit, OnDestroy {
  readonly place = input<'near' | ''>('', { alias: 'appOnTop' });

  private readonly container = inject(ViewContainerRef);
  private readonly template = inject<TemplateRef<unknown>>(TemplateRef);
  private readonly body = inject(DOCUMENT).body;
  private view?: EmbeddedViewRef<unknown>;

  ngOnInit(): void {
    const anchor: Node = this.container.element.nativeElement;
    const home = this.place() === 'near' && anchor.parentElement?.closest('.dialog, main');
    this.view = this.container.createEmbeddedView(this.template);
    for (const node of this.view.rootNodes as Node[]) {
      openedAt.set(node, anchor);
      (home || this.body).appendChild(node);
    }
  }

  ngOnDestroy(): void {
    for (const node of (this.view?.rootNodes ?? []) as ChildNode[]) node.remove();
  }
}

/** Whether an event happened in an element or in a layer that was opened from it. */
export function happenedIn(event: Event, element: Element): boolean {
  // The path and not the page: what was clicked may be gone by now.
  let path = event.composedPath() as Node[];
  while (path.length > 0 && !path.includes(element)) {
    const layer = path.find((node) => openedAt.has(node));
    path = layer ? withParents(openedAt.get(layer)!) : [];
  }
  return path.length > 0;
}

function withParents(node: Node): Node[] {
  return node.parentNode ? [node, ...withParents(node.parentNode)] : [node];
}
