import { NgTemplateOutlet } from '@angular/common';
import {
  afterRenderEffect,
  Component,
  computed,
  contentChild,
  ElementRef,
  inject,
  input,
  TemplateRef,
} from '@angular/core';
import { ChevronDown, type IconNode } from 'lucide';

import { ClientConfigService } from '../../../../core/config/client-config.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import type { AlertList } from '../alert-list';

/** Without reports a shop sees the most urgent alerts only. */
const ALERTS_WITHOUT_REPORTS = 3;

let count = 0;

/** A heading that counts warnings, and their list. The host's `<ng-template let-alert>` draws one. */
@Component({
  selector: 'app-alert-card',
  imports: [BusyComponent, IconDirective, NgTemplateOutlet],
  templateUrl: './alert-card.component.html',
  styleUrl: './alert-card.component.css',
  host: { class: 'card' },
})
export class AlertCardComponent<T> {
  protected readonly icons = { chevronDown: ChevronDown };

  readonly heading = input.required<string>();
  readonly subtitle = input.required<string>();
  readonly icon = input.required<IconNode>();
  /** Counted by the server, over all pages. */
  readonly count = input.required<number>();
  readonly tone = input.required<'bad' | 'warn'>();
  readonly list = input.required<AlertList<T>>();
  readonly emptyText = input.required<string>();

  protected readonly texts = inject(TranslationService);
  private readonly config = inject(ClientConfigService);
  protected readonly row = contentChild.required<TemplateRef<{ $implicit: T }>>(TemplateRef);
  protected readonly id = `alerts-${++count}`;

  protected readonly hasReports = computed(() => this.config.isFeatureEnabled('reports'));
  protected readonly visible = computed(() =>
    this.hasReports()
      ? this.list().alerts()
      : this.list().alerts().slice(0, ALERTS_WITHOUT_REPORTS),
  );

  constructor() {
    const card: HTMLElement = inject(ElementRef).nativeElement;
    // Whoever comes from the bell wants to see the alerts, and the till stands above them.
    afterRenderEffect(() => {
      if (!this.list().isSought()) return;
      this.list().isSought.set(false);
      card.scrollIntoView?.({ block: 'center' });
    });
  }
}
