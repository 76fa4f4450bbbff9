/*
 * Puts the gallery sections on one page under a header with a fullscreen toggle and a language
 * switch. The sections share no state with one another; what joins them is the translation
 * service, whose language decides every text chosen through say. The switch therefore turns the
 * samples over at once, without a reload. The accounts section and the single product dialog are
 * not part of this page.
 */
import { Component, inject } from '@angular/core';

import { areas } from '../core/i18n/areas';
import { addTexts } from '../core/i18n/dictionary';
import { TranslationService } from '../core/i18n/translation.service';
import { FullscreenToggleComponent } from '../ui/fullscreen/fullscreen-toggle.component';
import { GalleryCameraComponent } from './camera/camera.component';
import { GalleryDialogsComponent } from './dialogs/dialogs.component';
import { GalleryFieldsComponent } from './fields/fields.component';
import { GalleryListsComponent } from './lists/lists.component';
import { GalleryLooksComponent } from './looks/looks.component';
import { GalleryMessagesComponent } from './messages/messages.component';
import { injectSay } from './say';

// The sections show pieces from many areas, so the texts of all of them are registered here, as
// the module loads and before a section can ask for one.
addTexts(...Object.values(areas));

/** Every shared piece in its states, for developers: the place to look before writing another one. */
@Component({
  selector: 'app-gallery',
  imports: [
    FullscreenToggleComponent,
    GalleryCameraComponent,
    GalleryDialogsComponent,
    GalleryFieldsComponent,
    GalleryListsComponent,
    GalleryLooksComponent,
    GalleryMessagesComponent,
  ],
  template: `
    <header class="page-head">
      <div class="grow">
        <h1>{{ say('عناصر الواجهة', 'Building blocks') }}</h1>
      </div>
      <app-fullscreen-toggle />
      <button
        type="button"
        class="btn"
        (click)="texts.setLanguage(texts.language() === 'ar' ? 'en' : 'ar')"
      >
        {{ say('English', 'العربية') }}
      </button>
    </header>
    <div class="kit">
      <app-gallery-looks />
      <app-gallery-fields />
      <app-gallery-lists />
      <app-gallery-messages />
      <app-gallery-dialogs />
      <app-gallery-camera />
    </div>
  `,
  styles: `
    :host {
      display: block;
      max-inline-size: 1500px;
      margin-inline: auto;
      padding: 12px 16px;
    }
    .kit {
      display: grid;
      grid-template-columns: repeat(12, minmax(0, 1fr));
      gap: 14px;
    }
  `,
})
export class GalleryComponent {
  protected readonly say = injectSay();
  /**
   * Used by the language button, which names the language it leads to: while Arabic is on it reads
   * English and sets en.
   */
  protected readonly texts = inject(TranslationService);
}
