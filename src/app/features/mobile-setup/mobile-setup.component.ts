/*
 * Asks for the address of a store's server and a name for this terminal, tries them with a
 * handshake and writes them to the terminal configuration. The fields are signals, and a passed
 * test keeps a copy of their values in `tested`; saving reads that copy and not the fields. A
 * change of mode, a search and a new test all drop the copy and end a running test, so a late
 * reply can't vouch for newer input. A search of the network fills in host and port and, if a name
 * is given, goes straight on to the same test.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
  type OnInit,
  signal,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import {
  LucideCheck,
  LucideCircleAlert,
  LucideCircleCheck,
  LucideDownload,
  LucideGlobe,
  LucideMonitor,
  LucideSearch,
  LucideWifi,
  LucideX,
} from '@lucide/angular';

import { ClientConfigService } from '../../core/config/client-config.service';
import { addTexts, type TextKey } from '../../core/i18n/dictionary';
import { settingsTexts } from '../../core/i18n/settings-texts';
import { TranslationService } from '../../core/i18n/translation.service';
import { SUFFIX } from '../../core/run/api-host';
import { askHandshake } from '../../core/run/ask-handshake';
import { handshakeVerdict, normaliseServerInput } from '../../core/run/mobile-setup';
import {
  readTerminalConfig,
  type TerminalConfig,
  writeTerminalConfig,
} from '../../core/run/terminal-config';
import { NewestReply } from '../../core/server/newest-reply';
import { RefreshService } from '../../shell/top-bar/refresh.service';
import { ReleaseNotesService } from '../../shell/updates/release-notes.service';
import { UpdatesService } from '../../shell/updates/updates.service';
import { BusyComponent } from '../../ui/busy/busy.component';
import { FieldComponent } from '../../ui/field/field.component';
import { LatinDigitsDirective } from '../../ui/form/latin-digits.directive';
import { SubmitDirective } from '../../ui/form/submit.directive';
import { TextDirective } from '../../ui/form/text.directive';
import { NetworkScanService } from './network-scan.service';

addTexts(settingsTexts);

/** Where the shop runs the system: on a computer in the same network, or hosted. */
type SetupMode = 'local' | 'online';

/** What an online store's owner reads in place of what is said about a shop computer. */
const ONLINE_MESSAGE_KEYS: Partial<Record<TextKey, TextKey>> = {
  mobileSetupUnreachable: 'mobileSetupOnlineUnreachable',
  mobileSetupEmptyHost: 'mobileSetupOnlineEmptyHost',
  mobileSetupBadHost: 'mobileSetupOnlineBadHost',
  mobileSetupServerTooOld: 'mobileSetupOnlineServerTooOld',
};

/**
 * Turns the reason for which `normaliseServerInput` refuses an address into its text. `test`
 * indexes this with `address.reason`, so under strict type checks a new reason without an entry
 * here doesn't compile.
 */
const refusals = {
  emptyHost: 'mobileSetupEmptyHost',
  badHost: 'mobileSetupBadHost',
  badPort: 'mobileSetupBadPort',
} as const satisfies Record<string, TextKey>;

export function isOnlineStoreConfig({ scheme, host }: TerminalConfig): boolean {
  // Https alone is enough, whatever the host; over http the hosted suffix decides. One closing dot
  // is cut off, as a full domain name may carry it. Only the host is lowercased, so `SUFFIX`
  // itself has to be in lower case.
  return scheme === 'https' || host.toLowerCase().replace(/\.$/, '').endsWith(SUFFIX);
}

/** Connects an Android till with its store. It ends by starting the application anew, in no other way. */
@Component({
  selector: 'app-mobile-setup',
  imports: [
    BusyComponent,
    FieldComponent,
    LatinDigitsDirective,
    LucideCheck,
    LucideCircleAlert,
    LucideCircleCheck,
    LucideDownload,
    LucideGlobe,
    LucideMonitor,
    LucideSearch,
    LucideWifi,
    LucideX,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './mobile-setup.component.html',
  styleUrl: './mobile-setup.component.css',
})
export class MobileSetupComponent implements OnInit {
  /** What is wrong with the saved server. */
  readonly reason = input<TextKey | null>(null);

  protected readonly texts = inject(TranslationService);
  private readonly network = inject(NetworkScanService);
  private readonly updates = inject(UpdatesService);
  private readonly releaseNotes = inject(ReleaseNotesService);
  private readonly refresh = inject(RefreshService);
  private readonly route = inject(ActivatedRoute);
  private readonly element: HTMLElement = inject(ElementRef).nativeElement;

  protected readonly canScan = this.network.isSupported();
  protected readonly canDownloadUpdate = this.updates.isAndroid;
  protected readonly makersWebsite = inject(ClientConfigService).get().brandFooter.website;
  protected readonly exampleLink = `my-shop${SUFFIX}`;
  protected readonly logoBroken = signal(false);

  /**
   * Decides which fields count: `host` and `port` for a shop computer, `onlineLink` for a hosted
   * store. The fields of the other mode keep their text.
   */
  protected readonly mode = signal<SetupMode>('local');
  protected readonly host = signal('');
  protected readonly port = signal('');
  protected readonly onlineLink = signal('');
  protected readonly terminalName = signal('');
  /** The port of an https link stands in the link. */
  protected readonly hostIsLink = computed(() => /^https:\/\//i.test(this.host().trim()));

  protected readonly checking = signal(false);
  protected readonly scanning = signal(false);
  protected readonly scanPercent = signal(0);
  /**
   * `next()` gives each test its own check of whether it is still the current one; `end()` makes
   * that check fail.
   */
  private readonly tests = new NewestReply();
  /** What the last test passed for; gone with the next change. */
  private readonly tested = signal<TerminalConfig | null>(null);
  protected readonly verified = computed(() => this.tested() !== null);

  protected readonly statusKey = signal<TextKey | null>(null);
  protected readonly statusKind = signal<'error' | 'success'>('error');
  protected readonly showFirewallHint = signal(false);
  protected readonly downloading = signal(false);
  protected readonly downloadFailed = signal(false);

  /** The filled button: always what to do next. */
  protected readonly nextStep = computed(() => {
    // The order matters: a passed test goes before all else, and a running scan leaves no button
    // filled.
    if (this.verified()) return 'save';
    if (this.scanning()) return null;
    const canFind = this.canScan && this.mode() === 'local';
    return canFind && !this.host().trim() ? 'find' : 'test';
  });

  constructor() {
    // Without this a scan or a handshake would go on to report to a screen that is gone.
    inject(DestroyRef).onDestroy(() => {
      this.network.cancel();
      this.tests.end();
    });
    // Has to come before `ngOnInit`: it may set the mode to online, and the wording of the reason
    // and the firewall hint depend on the mode.
    this.showSaved();
    afterRenderEffect(() => {
      // Whatever was said, also by a download that failed, the next step is not under it.
      this.downloadFailed();
      // While a test or scan runs, the message only tells of progress, so nothing is scrolled yet.
      // It runs after rendering because the toast is measured in the page.
      if (this.statusKey() && !this.checking() && !this.scanning()) this.showNextStep();
    });
  }

  ngOnInit(): void {
    // Inputs are not set yet in the constructor, so this waits until here. The input goes before
    // the query parameter.
    const reason =
      this.reason() ?? (this.route.snapshot.queryParamMap.get('reason') as TextKey | null);
    if (!reason) return;
    this.say(reason);
    this.showFirewallHint.set(reason === 'mobileSetupUnreachable' && this.mode() === 'local');
  }

  protected async findServer(): Promise<void> {
    if (this.scanning()) return;
    // A search may replace the address, so an earlier pass must not stay ready to be saved.
    this.onFieldChange();
    this.scanning.set(true);
    this.scanPercent.set(0);
    this.say('mobileSetupFinding');
    const result = await this.network.scan({
      saved: readTerminalConfig(),
      // With a total of 0 the percentage stays 0 instead of becoming NaN. 64 of 254 addresses give
      // 25.2, shown as 25.
      onProgress: (done, total) => this.scanPercent.set(total && Math.round((done / total) * 100)),
    });
    this.scanning.set(false);

    if (result.status === 'noNetwork') return this.say('mobileSetupNoWifi');
    // A computer found after the user went over to an online store is no longer asked for.
    if (result.status === 'cancelled' || this.mode() === 'online') {
      return this.say('mobileSetupFindStopped');
    }
    // Takes in 'unsupported' as well as 'notFound', and leaves only the result that has a `hit`.
    if (result.status !== 'found') return this.say('mobileSetupNotFound');

    const { host, port, outcome } = result.hit;
    this.host.set(host);
    this.port.set(String(port));
    // The fields were filled by code, and a test may have been started while the scan ran: what it
    // was about no longer holds.
    this.onFieldChange();
    if (outcome === 'serverTooOld') return this.say('mobileSetupServerTooOld');
    // Without a name the test would stop at once and ask for it, so the find is reported as a
    // success instead.
    if (this.terminalName().trim()) return this.test();
    this.say('mobileSetupFound', 'success');
  }

  /**
   * Only asks the scan to stop. `findServer` resets `scanning` and reports once the scan has
   * returned; with no scan running nothing happens.
   */
  protected stopFind(): void {
    this.network.cancel();
  }

  protected async test(): Promise<void> {
    if (this.checking()) return;
    // Dropped before the input is looked at, so a refused address or a missing name leaves nothing
    // to save.
    this.onFieldChange();
    const address = normaliseServerInput(this.serverInput());
    if (!address.ok) return this.say(refusals[address.reason]);
    const terminalName = this.terminalName().trim();
    if (!terminalName) return this.say('mobileSetupNeedTerminalName');

    const isCurrent = this.tests.next();
    this.checking.set(true);
    this.say('mobileSetupChecking');
    const [answer, appVersion] = await Promise.all([
      askHandshake(address.apiBaseUrl),
      this.releaseNotes.appVersion(),
    ]);
    // `onFieldChange` has already reset `checking`, and a newer test may have set it again. A
    // stale reply must touch neither that nor the message.
    if (!isCurrent()) return;
    this.checking.set(false);
    const verdict = handshakeVerdict({ ...answer, appVersion });
    this.say(verdict.message, verdict.ok ? 'success' : 'error');
    this.showFirewallHint.set(verdict.reason === 'unreachable' && this.mode() === 'local');
    const { host, port, scheme } = address;
    // Keeps the normalised address that was asked, not the raw text of the fields.
    if (verdict.ok) this.tested.set({ host, port, scheme, terminalName });
  }

  protected save(): void {
    const config = this.tested();
    if (!config) return;
    // The application starts anew only once the configuration is written; if storage refuses, the
    // screen stays with its values.
    if (writeTerminalConfig(config)) this.refresh.refreshApp();
    else this.say('mobileSetupStorageRefused');
  }

  /** Enter in a field. */
  protected goOn(): void {
    if (this.verified()) this.save();
    else void this.test();
  }

  protected setMode(mode: SetupMode): void {
    // Choosing the current mode again must not throw away a passed test or stop a scan.
    if (mode === this.mode()) return;
    this.stopFind();
    this.mode.set(mode);
    this.onFieldChange();
    // `onFieldChange` closes the message only when a test was running. Here it goes in any case,
    // as it was worded for the other mode.
    this.closeToast();
  }

  /** What was tested, or is being tested, is no longer what stands in the fields. */
  protected onFieldChange(): void {
    this.tested.set(null);
    this.showFirewallHint.set(false);
    if (!this.checking()) return;
    this.tests.end();
    this.checking.set(false);
    this.closeToast();
  }

  protected closeToast(): void {
    this.statusKey.set(null);
  }

  protected async downloadUpdate(): Promise<void> {
    if (this.downloading()) return;
    this.downloading.set(true);
    // Cleared first, so that a second failure is a change again and the effect in the constructor
    // brings the button into view once more.
    this.downloadFailed.set(false);
    this.downloadFailed.set(!(await this.updates.openLatestAndroidDownload()));
    this.downloading.set(false);
  }

  private say(key: TextKey, kind: 'error' | 'success' = 'error'): void {
    this.statusKey.set(this.forMode(key));
    this.statusKind.set(kind);
  }

  private forMode(key: TextKey): TextKey {
    // Keys without an online wording, such as 'mobileSetupBadPort', are shown as they are.
    return (this.mode() === 'online' && ONLINE_MESSAGE_KEYS[key]) || key;
  }

  private serverInput(): { host: string; port: string } {
    if (this.mode() === 'local') return { host: this.host(), port: this.port() };
    const link = this.onlineLink().trim();
    return { host: link && !/^https?:\/\//i.test(link) ? `https://${link}` : link, port: '' };
  }

  private showSaved(): void {
    const saved = readTerminalConfig();
    if (!saved) return;
    const { host, port, terminalName } = saved;
    this.terminalName.set(terminalName);
    if (isOnlineStoreConfig(saved)) {
      this.mode.set('online');
      // 443 is what https uses anyway, so it is left out; 8443 would be shown as `:8443`.
      this.onlineLink.set(`https://${host}${port === 443 ? '' : `:${port}`}`);
    } else {
      this.host.set(host);
      this.port.set(String(port));
    }
  }

  private showNextStep(): void {
    const button = this.element.querySelector<HTMLElement>('form .btn--primary');
    const toast = this.element.querySelector<HTMLElement>('.said');
    if (!button || !toast) return;
    // Makes room for the toast: at a height of 60 the margin is 88px. Without it 'nearest' could
    // take a button behind the toast for visible and not scroll.
    button.style.scrollMarginBlockEnd = `${toast.offsetHeight + 28}px`;
    button.scrollIntoView?.({ block: 'nearest' });
  }
}
