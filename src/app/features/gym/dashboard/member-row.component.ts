/*
 * Draws one member as a line: face, name linked to the member's card, projected facts, and up to
 * two links beside the projected action. The parent decides through `chat` and `wish` which of
 * these links appear; null leaves either out. A wish travels as the query parameter `pay=1` or
 * `renew=1`, which `GymMemberComponent` reads on arrival to open the matching dialog.
 */
import { Component, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { MessageCircle } from 'lucide';

import { IconDirective } from '../../../ui/icon/icon.directive';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { GymDashboardRow } from '../../../core/records/gym';
import { FaceComponent } from '../face.component';

/** A member in a list of the overview. Takes the facts, and `rowAction` for what is done here. */
@Component({
  selector: 'app-member-row',
  imports: [FaceComponent, IconDirective, RouterLink],
  template: `
    @let member = row();
    <app-face [name]="member.clientName" />
    <div class="grow">
      <a class="opens" [routerLink]="['/gym/members', member.clientId]">
        <bdi>{{ member.clientName }}</bdi>
      </a>
      <small><ng-content /></small>
    </div>
    @if (chat(); as link) {
      <a
        class="btn btn--sm btn--icon btn--quiet"
        target="_blank"
        rel="noopener"
        title="WhatsApp"
        [href]="link"
      >
        <svg [appIcon]="icons.messageCircle" class="i i--s"></svg>
      </a>
    }
    @if (wish(); as wish) {
      <a
        class="btn btn--sm"
        [routerLink]="['/gym/members', member.clientId]"
        [queryParams]="wish === 'pay' ? { pay: 1 } : { renew: 1 }"
      >
        {{ texts.instant(wish === 'pay' ? 'gymPayDebt' : 'gymRenew') }}
      </a>
    }
    <ng-content select="[rowAction]" />
  `,
  styleUrls: ['../gym.css'],
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: 10px;
      min-block-size: 56px;
      padding: 6px 12px 7px;
      border-block-start: 1px solid var(--border-color-soft);
    }
    small {
      display: block;
    }
    .btn--icon {
      margin-inline-end: -6px;
    }
  `,
})
export class MemberRowComponent {
  /**
   * An import is out of the template's reach, so the icon is handed on as a member.
   */
  protected readonly icons = { messageCircle: MessageCircle };

  /**
   * The links use its `clientId`, not the subscription's `id`, so two rows of one member lead to
   * the same card.
   */
  readonly row = input.required<GymDashboardRow>();
  /** A reminder to send; none without a phone number. */
  readonly chat = input<string | null>(null);
  /** What the member's card is opened for. */
  readonly wish = input<'renew' | 'pay' | null>(null);

  protected readonly texts = inject(TranslationService);
}
