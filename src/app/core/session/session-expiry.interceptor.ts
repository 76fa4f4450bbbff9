import type {
  HttpErrorResponse,
  HttpEvent,
  HttpHandler,
  HttpInterceptor,
  HttpRequest,
} from '@angular/common/http';
import { Location } from '@angular/common';
import { inject, Injectable } from '@angular/core';
import { finalize, type Observable, tap } from 'rxjs';

import { ParkedCartService } from '../drafts/parked-cart.service';
import { AuthService } from './auth.service';
import { bearerHeader } from './session-store';

/** Requests under way together are refused together; that is one sign-out. */
const SAME_BURST_MS = 250;

/** Signs out, once, whoever's token the server no longer takes. */
@Injectable()
export class SessionExpiryInterceptor implements HttpInterceptor {
  private readonly auth = inject(AuthService);
  private readonly carts = inject(ParkedCartService);
  /** Holds the address also while its page is still on the way; the router does not. */
  private readonly location = inject(Location);
  private handling401 = false;

  intercept(request: HttpRequest<unknown>, next: HttpHandler): Observable<HttpEvent<unknown>> {
    let hasExpired = false;
    return next.handle(request).pipe(
      tap({
        error: ({ status }: HttpErrorResponse) => {
          hasExpired = status === 401 && this.meansExpired(request);
        },
      }),
      // By now the caller knows as well: a till has its refused sale back in the cart.
      finalize(() => {
        if (hasExpired) this.signOut();
      }),
    );
  }

  private meansExpired({ url, headers }: HttpRequest<unknown>): boolean {
    const token = headers.get('Authorization');
    return (
      !this.handling401 &&
      // A late refusal of an earlier token says nothing about the present one.
      token !== null &&
      token === bearerHeader()['Authorization'] &&
      // Whoever signs in or changes a password deals with a refusal on the spot.
      !url.includes('/api/auth/') &&
      !this.location.path().startsWith('/login')
    );
  }

  private signOut(): void {
    this.handling401 = true;
    setTimeout(() => (this.handling401 = false), SAME_BURST_MS);
    this.carts.parkLiveCartIfAny();
    this.auth.logout({ reason: 'sessionExpired', returnUrl: this.location.path() || '/' });
  }
}
