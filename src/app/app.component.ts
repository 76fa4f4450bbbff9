import { Component } from '@angular/core';

import { translations } from './core/i18n/dictionary';

@Component({
  selector: 'app-root',
  template: `<p>{{ text }}</p>`,
})
export class AppComponent {
  readonly text = translations.ar['login'];
}
