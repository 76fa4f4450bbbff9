import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  booleanAttribute,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { CircleAlert, CircleCheck, Info, Lightbulb, TriangleAlert, X } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { DialogStack } from '../dialog/dialog-stack';
import { IconDirective } from '../icon/icon.directive';
import { OnTopDirective } from '../layer/on-top.directive';

/** What a message means; without a tone it is a help note. */
export type Tone = 'ok' | 'warn' | 'bad' | 'info' | '';

const icons = {
  ok: CircleCheck,
  warn: TriangleAlert,
  bad: CircleAlert,
  info: Info,
  '': Lightbulb,
};

/** Message in a page, section or dialog; nothing without a text. */
@Component({
  selector: 'app-banner',
  imports: [IconDirective, NgTemplateOutlet, OnTopDirective],
  templateUrl: './banner.component.html',
  styleUrl: './banner.component.css',
  // Without a text it takes no place between its neighbours either.
  host: { '[hidden]': '!text()' },
})
export class BannerComponent {
  protected readonly icons = { x: X };

  readonly text = input.required<string | null>();
  readonly heading = input('');
  readonly tone = input<Tone>('bad');
  readonly closable = input(false, { transform: booleanAttribute });
  /** Lies above an open dialog that reports into this page's banner. */
  readonly overDialogs = input(false, { transform: booleanAttribute });
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly icon = computed(() => icons[this.tone()]);
  private readonly dialogs = inject(DialogStack);
  protected readonly isOver = computed(() => this.overDialogs() && this.dialogs.isOpen());
  private readonly box = viewChild<ElementRef<HTMLElement>>('box');

  constructor() {
    let isThereFromTheStart = true;
    afterRenderEffect(() => {
      // A form opens at its top, whatever notes stand in it. A failure is always news.
      const isNews = !isThereFromTheStart || this.tone() === 'bad';
      isThereFromTheStart = false;
      const box = this.text() ? this.box() : undefined;
      if (isNews) box?.nativeElement.scrollIntoView?.({ block: 'nearest' });
    });
  }
}
