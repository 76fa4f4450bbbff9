import type { HttpEvent, HttpHandler, HttpInterceptor, HttpRequest } from '@angular/common/http';
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';

import { terminalHeaders } from './terminal-headers';
import { appMode, bridgeTerminalName, platformKind } from '../run/run-settings';

/** Lets a till name itself with every request, so that the shop knows where a sale was made. */
@Injectable()
export class TerminalHeaderInterceptor implements HttpInterceptor {
  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    if (appMode() !== 'pos') return next.handle(request);
    const setHeaders = terminalHeaders({
      terminalName: bridgeTerminalName(),
      platform: platformKind(),
    });
    return next.handle(request.clone({ setHeaders }));
  }
}
