/*
 * Shows a member's profile and tells the parent through `edited` when it is to be changed; it
 * holds no form and sends nothing itself.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { HeartPulse } from 'lucide';

import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { MemberDetail } from '../../../core/records/gym';
import { IconDirective } from '../../../ui/icon/icon.directive';

/** Who a member is, and whom to call; what the trainer must know comes first. */
@Component({
  selector: 'app-about-member',
  imports: [IconDirective],
  templateUrl: './about-member.component.html',
  styleUrl: './about-member.component.css',
  host: { class: 'card' },
})
export class AboutMemberComponent {
  protected readonly icons = { heartPulse: HeartPulse };

  /**
   * The type shuts out null, so a parent has to wait for a profile before it draws this card.
   */
  readonly profile = input.required<NonNullable<MemberDetail['profile']>>();
  readonly edited = output();

  protected readonly texts = inject(TranslationService);
  protected readonly age = computed(() => {
    const n = this.profile().age;
    // `==` catches undefined as well as null, while an age of 0 is still written out.
    return n == null ? '—' : fillText(this.texts.instant('gymAgeYears'), { n });
  });
}
