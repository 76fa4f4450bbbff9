import { HttpClient } from '@angular/common/http';
import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { Language } from '../../core/i18n/dictionary';
import { isEmptyNotes, parseNotes, type ReleaseNotes } from './release-notes';

/** What is new in the running version; the notes come with the application. */
@Service()
export class ReleaseNotesService {
  private readonly http = inject(HttpClient);
  private file?: Promise<unknown>;

  /** Null when the version came without notes. Never fails. */
  async get(language: Language): Promise<ReleaseNotes | null> {
    const notes = parseNotes(await this.readFile(), language);
    return isEmptyNotes(notes) ? null : notes;
  }

  /** Empty when it is not known. Never fails. */
  async appVersion(): Promise<string> {
    return parseNotes(await this.readFile()).version;
  }

  private readFile(): Promise<unknown> {
    this.file ??= firstValueFrom(this.http.get('assets/release-notes.json')).catch(() => null);
    return this.file;
  }
}
