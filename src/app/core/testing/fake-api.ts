import type { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { defer, type Observable, Subject, tap } from 'rxjs';

import { ApiService, type PostOptions } from '../server/api.service';
import type { SettledEntry } from '../records/server';
import { type EntryWay, sendEntry } from '../server/entry-keys';
import { ConnectionStatusService } from '../server/connection-status.service';
import { LostEntries } from '../server/lost-entries';
import { isUnanswered } from '../server/patience';

interface OpenRequest {
  /** Method and path: "GET /shifts/my/open". */
  name: string;
  reply: Subject<unknown>;
}

/** Stands in for the store server: a test sees what was asked and answers when it likes. */
export class FakeApi implements EntryWay {
  /** Everything asked so far, oldest first. */
  readonly asked: string[] = [];
  /** What was last sent with a request of each name. */
  readonly bodies = new Map<string, unknown>();
  /** The keys under which requests of each name were sent. */
  readonly keys = new Map<string, (string | undefined)[]>();
  private readonly open: OpenRequest[] = [];

  readonly provider: Provider = { provide: ApiService, useValue: this };

  get = (path: string) => this.ask(`GET ${path}`);
  post = (path: string, body?: unknown, { isNew = true }: PostOptions = {}) =>
    this.change('POST', path, body, isNew);
  put = (path: string, body?: unknown) => this.change('PUT', path, body);
  delete = (path: string) => this.change('DELETE', path);
  postFormData = (path: string, form: FormData) => this.watch(`POST ${path}`, form);

  private lostEntries?: LostEntries;
  get lost(): LostEntries {
    return (this.lostEntries ??= TestBed.inject(LostEntries));
  }
  settleEntry = () => this.ask('POST settle') as Observable<SettledEntry>;

  /** Answers the oldest open request of this name. */
  answer(name: string, reply: unknown): void {
    const request = this.take(name);
    request.next(reply);
    request.complete();
  }

  refuse(name: string, failure: object = { status: 500, error: {} }): void {
    this.take(name).error(failure);
  }

  /** After requests without an answer: the server gives a sign of life. */
  comeBack(): void {
    TestBed.inject(ConnectionStatusService).updateStatus(true);
  }

  private change(method: string, path: string, body?: unknown, isNew = false): Observable<unknown> {
    const name = `${method} ${path}`;
    const send = (key?: string) => {
      this.keys.set(name, [...(this.keys.get(name) ?? []), key]);
      return this.watch(name, body);
    };
    return defer(() => sendEntry({ path, body, isNew }, send, this));
  }

  private watch(name: string, body?: unknown): Observable<unknown> {
    return this.ask(name, body).pipe(
      tap({ error: (failure: unknown) => isUnanswered(failure) && this.lost.lookAgain() }),
    );
  }

  private ask(name: string, body?: unknown): Observable<unknown> {
    return defer(() => {
      const reply = new Subject<unknown>();
      this.asked.push(name);
      this.bodies.set(name, body);
      this.open.push({ name, reply });
      return reply;
    });
  }

  private take(name: string): Subject<unknown> {
    const index = this.open.findIndex((request) => request.name === name);
    if (index < 0) throw new Error(`Nobody waits for "${name}".`);
    return this.open.splice(index, 1)[0].reply;
  }
}
