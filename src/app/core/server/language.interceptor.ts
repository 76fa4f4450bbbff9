import type { HttpEvent, HttpHandler, HttpInterceptor, HttpRequest } from '@angular/common/http';
import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import { TranslationService } from '../i18n/translation.service';

/** The store server refuses in the language of the page, not in that of the browser. */
@Injectable()
export class LanguageInterceptor implements HttpInterceptor {
  private readonly texts = inject(TranslationService);

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    return next.handle(request.clone({ setHeaders: { 'Accept-Language': this.texts.language() } }));
  }
}
