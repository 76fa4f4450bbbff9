import { HttpClient, type HttpErrorResponse } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import {
  BehaviorSubject,
  catchError,
  defer,
  finalize,
  map,
  type Observable,
  throwError,
} from 'rxjs';

import type { ApiError } from '../records/server';
import type { CurrentUser, LoginReply } from '../records/session';
import { absoluteApiUrl } from '../run/run-settings';
import { PATIENCE_MS } from '../server/patience';
import { bearerHeader, sessionStore } from './session-store';

/** The sign-in page knows this text and translates it; any other comes from the server. */
const REFUSED = 'Invalid username or password';

/** Longer than this the first screen does not wait for a renewed session. */
const REFRESH_PATIENCE_MS = 4000;

export interface LogoutOptions {
  /** "sessionExpired" makes the sign-in page say so. */
  reason?: string;
  /** The page to return to after the next sign-in. */
  returnUrl?: string;
}

/** Signs in and out, and knows who is signed in. */
@Service()
export class AuthService {
  private readonly http = inject(HttpClient);
  private readonly router = inject(Router);
  private readonly authUrl = absoluteApiUrl('/api/auth');

  private readonly currentUserSubject = new BehaviorSubject(sessionStore.user());
  readonly currentUser$ = this.currentUserSubject.asObservable();
  readonly currentUser = toSignal(this.currentUser$, { requireSync: true });

  get currentUserValue(): CurrentUser | null {
    return this.currentUser();
  }

  getToken(): string | null {
    return sessionStore.token();
  }

  isAuthenticated(): boolean {
    return this.getToken() !== null && this.currentUserValue !== null;
  }

  /** Another page of this device has signed this user out, or somebody else in. */
  hasChangedElsewhere(): boolean {
    const stored = this.getToken() && sessionStore.user();
    return (stored || null)?.id !== this.currentUserValue?.id;
  }

  hasRole(role: string): boolean {
    return this.currentUserValue?.role === role;
  }

  hasAnyRole(roles: readonly string[]): boolean {
    return roles.some((role) => this.hasRole(role));
  }

  /** True once signed in; else an error whose message can be shown. */
  login(username: string, password: string): Observable<true> {
    const request = { username, password };
    const options = { timeout: PATIENCE_MS };
    return this.http.post<LoginReply>(`${this.authUrl}/login`, request, options).pipe(
      map((reply) => {
        this.enter(reply);
        return true as const;
      }),
      catchError((failure: HttpErrorResponse) => {
        const refusal = failure.error as ApiError | null;
        return throwError(() => new Error(refusal?.message || REFUSED, { cause: failure }));
      }),
    );
  }

  changeOwnPassword(currentPassword: string, newPassword: string): Observable<unknown> {
    const body = { currentPassword, newPassword };
    return defer(() =>
      this.http.post(`${this.authUrl}/change-password`, body, { headers: bearerHeader() }),
    );
  }

  /**
   * Renews the token and the user's rights. Never fails: whether the old token still holds shows at
   * the first request that needs it.
   */
  refreshSession(): Promise<void> {
    const token = this.getToken();
    if (!token || !this.currentUserValue) return Promise.resolve();
    return new Promise((resolve) => {
      const patience = setTimeout(resolve, REFRESH_PATIENCE_MS);
      this.http
        .post<LoginReply>(`${this.authUrl}/refresh`, {}, { headers: bearerHeader(token) })
        .pipe(
          finalize(() => {
            clearTimeout(patience);
            resolve();
          }),
        )
        .subscribe({
          next: (reply) => {
            // Whoever signed in or out while this was under way has the last word.
            if (reply?.token && this.getToken() === token) this.enter(reply);
          },
          error: () => undefined,
        });
    });
  }

  logout({ reason, returnUrl }: LogoutOptions = {}): void {
    sessionStore.clear();
    this.currentUserSubject.next(null);
    void this.router.navigate(['/login'], {
      queryParams: { ...(reason && { reason }), ...(returnUrl && { returnUrl }) },
    });
  }

  private enter({ token, id, username, role, permissions }: LoginReply): void {
    const user: CurrentUser = { id, username, role, permissions: permissions ?? [] };
    if (token) sessionStore.saveToken(token);
    sessionStore.saveUser(user);
    this.currentUserSubject.next(user);
  }
}
