/*
 * Shows the port and addresses of the server computer, each with a button that copies it. One
 * request on creation fills `server`; `rows` derives the lines from it, and the card is drawn once
 * there is at least one. Copying writes to the clipboard and then marks the value in
 * `copiedValue`, which a timer empties again. That single signal and single timer serve the whole
 * list, so at most one value at a time reads as copied.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Check, Copy, MonitorSmartphone } from 'lucide';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { ApiService } from '../../../core/server/api.service';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { SettingsSectionComponent } from '../section/settings-section.component';

/** Where new tills find this computer. */
interface PosServerInfo {
  ipAddresses: string[];
  port: number;
}

/**
 * Milliseconds for which a button reads as copied before it offers to copy again.
 */
const COPIED_MS = 1500;

/** What is typed into a new till, in figures that can be read out across the shop. */
@Component({
  selector: 'app-server-info',
  imports: [IconDirective, SettingsSectionComponent],
  template: `
    <app-settings-section
      [icon]="icon"
      [heading]="texts.instant('posServerInfo')"
      [text]="texts.instant('posServerInfoDesc')"
    >
      @if (rows().length) {
        <div class="card">
          <dl class="pad reach">
            @for (row of rows(); track row.value) {
              <div>
                <dt class="label">{{ texts.instant(row.label) }}</dt>
                <dd>
                  <span class="n">{{ row.value }}</span>
                  <button type="button" class="btn btn--sm" (click)="copyToClipboard(row.value)">
                    @if (copiedValue() === row.value) {
                      <svg [appIcon]="icons.check" class="i i--s"></svg
                      >{{ texts.instant('copied') }}
                    } @else {
                      <svg [appIcon]="icons.copy" class="i i--s"></svg
                      >{{ texts.instant('copyToClipboard') }}
                    }
                  </button>
                </dd>
              </div>
            }
          </dl>
        </div>
      }
    </app-settings-section>
  `,
})
export class ServerInfoComponent {
  protected readonly icons = { check: Check, copy: Copy };

  protected readonly texts = inject(TranslationService);
  protected readonly icon = MonitorSmartphone;

  private readonly server = signal<PosServerInfo | null>(null);
  /**
   * Port first, then the addresses in the order of the reply: port 8080 with two addresses gives
   * three rows. A missing reply or a port of 0 adds no port row.
   */
  protected readonly rows = computed(() => {
    const server = this.server();
    const rows: { label: TextKey; value: string }[] = [];
    if (server?.port) rows.push({ label: 'posServerInfoPort', value: String(server.port) });
    for (const value of server?.ipAddresses ?? []) {
      rows.push({ label: 'posServerInfoIpAddress', value });
    }
    return rows;
  });
  protected readonly copiedValue = signal<string | null>(null);
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    // `takeUntilDestroyed()` without an argument needs the injection context, so the request has
    // to start in the constructor.
    inject(ApiService)
      .get<PosServerInfo>('/pos/server-info')
      .pipe(takeUntilDestroyed())
      // Without an answer there is nothing to type into a till either.
      .subscribe({ next: (server) => this.server.set(server), error: () => undefined });
    inject(DestroyRef).onDestroy(() => clearTimeout(this.timer));
  }

  /**
   * Marks the value only after the browser has taken it; a refused write leaves the button as it
   * was.
   */
  protected async copyToClipboard(value: string): Promise<void> {
    try {
      await navigator.clipboard.writeText(value);
    } catch {
      // The value stands beside the button.
      return;
    }
    // Without this, a value copied 1000 ms after another would lose its mark after 500 ms, when
    // the first timer runs out.
    clearTimeout(this.timer);
    this.copiedValue.set(value);
    this.timer = setTimeout(() => this.copiedValue.set(null), COPIED_MS);
  }
}
