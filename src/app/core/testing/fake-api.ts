import type { Provider } from '@angular/core';
import { defer, type Observable, Subject } from 'rxjs';

import { ApiService } from '../server/api.service';
import { presentEntryKey } from '../server/entry-keys';

interface OpenRequest {
  /** Method and path: "GET /shifts/my/open". */
  name: string;
  reply: Subject<unknown>;
}

/** Stands in for the store server: a test sees what was asked and answers when it likes. */
export class FakeApi {
  /** Everything asked so far, oldest first. */
  readonly asked: string[] = [];
  /** What was last sent with a request of each name. */
  readonly bodies = new Map<string, unknown>();
  /** The keys under which requests of each name were sent. */
  readonly keys = new Map<string, (string | undefined)[]>();
  private readonly open: OpenRequest[] = [];

  readonly provider: Provider = { provide: ApiService, useValue: this };

  get = (path: string) => this.ask(`GET ${path}`);
  post = (path: string, body?: unknown) =>
    defer(() => {
      const name = `POST ${path}`;
      this.keys.set(name, [...(this.keys.get(name) ?? []), presentEntryKey(path, body)]);
      return this.ask(name, body);
    });
  put = (path: string, body?: unknown) => this.ask(`PUT ${path}`, body);
  delete = (path: string) => this.ask(`DELETE ${path}`);
  postFormData = (path: string, form: FormData) => this.ask(`POST ${path}`, form);

  /** Answers the oldest open request of this name. */
  answer(name: string, reply: unknown): void {
    const request = this.take(name);
    request.next(reply);
    request.complete();
  }

  refuse(name: string, failure: object = { status: 500 }): void {
    this.take(name).error(failure);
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
