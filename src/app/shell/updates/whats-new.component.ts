import { Component, inject, input, output } from '@angular/core';
import { Gift } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import type { ReleaseNotes } from './release-notes';
import { DialogComponent } from '../../ui/dialog/dialog.component';
import type { UpdateBadge } from './update-badge';

/** What the next version brings, and what the running one has brought. */
@Component({
  selector: 'app-whats-new',
  imports: [DialogComponent],
  templateUrl: './whats-new.component.html',
  styleUrl: './whats-new.component.css',
})
export class WhatsNewComponent {
  readonly badge = input.required<UpdateBadge>();
  readonly incomingBullets = input.required<string[]>();
  readonly currentNotes = input.required<ReleaseNotes | null>();
  /** The user wants the next step of the update. */
  readonly acted = output();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly icon = Gift;
}
