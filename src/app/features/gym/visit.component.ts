/*
 * Shows one check-in with the visitor's name, the result and the times, and offers a check-out
 * while the visitor is inside. The component changes nothing itself: the button only emits, and a
 * new entry from the host updates the view. The full switch adds the labels, the leaving time and
 * the mark for being inside, but the check-out button does not depend on it.
 */
import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { RouterLink } from '@angular/router';

import { TranslationService } from '../../core/i18n/translation.service';
import type { CheckIn } from '../../core/records/gym';
import { FaceComponent } from './face.component';
import { resultTone, time } from './gym-rules';

/** Whoever is in the gym can be checked out. */
export const isInside = ({ admitted, checkedOutAt }: CheckIn): boolean => admitted && !checkedOutAt;

/** One entry of the day, let in or not. */
@Component({
  selector: 'app-visit',
  imports: [FaceComponent, RouterLink],
  template: `
    @let visit = entry();
    <app-face [name]="visit.clientName" />
    <div class="grow">
      <span class="row">
        <a class="opens" [routerLink]="['/gym/members', visit.clientId]">
          <bdi>{{ visit.clientName }}</bdi>
        </a>
        <span class="chip tone-{{ tone() }}">
          {{ texts.translate('gymResult_' + visit.result) }}
        </span>
      </span>
      <span class="row">
        <small>
          @if (full() && visit.admitted) {
            {{ texts.instant('gymCheckedInAt') }}
          }
          <span class="n">{{ time(visit.checkedInAt) }}</span>
          @if (visit.planName) {
            · <bdi>{{ visit.planName }}</bdi>
          }
          @if (full() && visit.checkedOutAt) {
            · {{ texts.instant('gymLeftAt') }} <span class="n">{{ time(visit.checkedOutAt) }}</span>
          }
        </small>
        @if (isInside(visit)) {
          @if (full()) {
            <span class="inside">
              <i class="dot tone-ok"></i> {{ texts.instant('gymInsideNow') }}
            </span>
          }
          <button type="button" class="btn btn--sm" (click)="checkedOut.emit()">
            {{ texts.instant('gymCheckOut') }}
          </button>
        }
      </span>
    </div>
  `,
  styleUrls: ['./gym.css', './visit.component.css'],
})
export class VisitComponent {
  readonly entry = input.required<CheckIn>();
  /** With everything that is known, for the desk at the door. */
  readonly full = input(false, { transform: booleanAttribute });
  /**
   * Emits without a value, so the host has to know which entry it bound here.
   */
  readonly checkedOut = output();

  protected readonly texts = inject(TranslationService);
  /**
   * Follows the result of the current entry and becomes part of the chip's class name.
   */
  protected readonly tone = computed(() => resultTone(this.entry().result));
  /**
   * Templates reach only members of the class, so the imported function is exposed here, as is
   * isInside below.
   */
  protected readonly time = time;
  protected readonly isInside = isInside;
}
