import { inject, Service, signal } from '@angular/core';

import type { TextKey } from '../../core/i18n/dictionary';
import { askHandshake } from '../../core/run/ask-handshake';
import { handshakeVerdict, normaliseServerInput } from '../../core/run/mobile-setup';
import { platformKind } from '../../core/run/run-settings';
import { readTerminalConfig } from '../../core/run/terminal-config';
import { ReleaseNotesService } from '../updates/release-notes.service';

/** Whether this Android till has a shop computer that takes it; every other device has its server. */
@Service()
export class TerminalServerService {
  private readonly releaseNotes = inject(ReleaseNotesService);
  private readonly setupRequired = signal(false);
  /** The terminal setup covers the page. It ends with a reload and in no other way. */
  readonly mobileSetupRequired = this.setupRequired.asReadonly();
  private readonly setupReason = signal<TextKey | null>(null);
  /** What the setup says as it opens. */
  readonly mobileSetupReason = this.setupReason.asReadonly();

  /** False on a till without a saved server: there is nothing to start against. */
  readonly canStart: boolean;

  constructor() {
    this.canStart = platformKind() !== 'android' || readTerminalConfig() !== null;
    if (!this.canStart) this.showMobileSetup(null);
    else void this.checkMobileServer();
  }

  showMobileSetup(reason: TextKey | null): void {
    this.setupReason.set(reason);
    this.setupRequired.set(true);
  }

  /** Asks the saved server whether it takes this till; nothing waits for the answer. */
  private async checkMobileServer(): Promise<void> {
    const config = platformKind() === 'android' && readTerminalConfig();
    if (!config) return;
    const address = normaliseServerInput(config);
    if (!address.ok) {
      this.showMobileSetup('mobileSetupBadHost');
      return;
    }
    const answer = await askHandshake(address.apiBaseUrl);
    const appVersion = await this.releaseNotes.appVersion();
    const verdict = handshakeVerdict({ ...answer, appVersion });
    if (!verdict.ok) this.showMobileSetup(verdict.message);
  }
}
