import { CdkTrapFocus } from '@angular/cdk/a11y';
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { CameraOff, Check, Flashlight, SwitchCamera, X } from 'lucide';

import type { TextKey } from '../../core/i18n/dictionary';
import { TranslationService } from '../../core/i18n/translation.service';
import { type BarcodeDecoder, createBarcodeDecoder } from '../../core/scanning/barcode-decoder';
import { CameraScannerService } from '../../core/scanning/camera-scanner.service';
import { DialogStack } from '../dialog/dialog-stack';
import { IconDirective } from '../icon/icon.directive';
import { OnTopDirective } from '../layer/on-top.directive';
import { CameraFeed } from './camera-feed';
import { HitSignal } from './hit-signal';
import { BandCapture } from './scan-band';

/** Pause between two looks at the picture; a slow device takes longer by itself. */
const DECODE_INTERVAL_MS = 120;
/** A code held in view counts again after this time. */
const REPEAT_DELAY_MS = 1400;
const RECENT_SCANS = 4;
/** The browser gives its reasons in its own language only. */
const REASONS: Partial<Record<string, TextKey>> = {
  NotFoundError: 'cameraNotFound',
  NotReadableError: 'cameraInUse',
};

/** What the cashier reads about the goods just scanned. All texts are ready to show. */
export interface ScanResultCard {
  name: string;
  /** Null for goods without a price. */
  price: string | null;
  /** Shown behind the price: "/ kg". */
  unit: string | null;
  /** Null for goods whose stock is not counted. */
  stock: string | null;
  inStock: boolean;
  /** This scan put the goods into the sale. */
  added: boolean;
  note: string | null;
}

/** Scans with the camera, full screen. Hands on each code; the host says what came of it. */
@Component({
  selector: 'app-barcode-camera-modal',
  imports: [CdkTrapFocus, IconDirective, OnTopDirective],
  templateUrl: './barcode-camera-modal.component.html',
  styleUrl: './barcode-camera-modal.component.css',
  host: { '(document:visibilitychange)': 'followPage()' },
})
export class BarcodeCameraModalComponent {
  protected readonly icons = {
    cameraOff: CameraOff,
    check: Check,
    flashlight: Flashlight,
    switchCamera: SwitchCamera,
    x: X,
  };

  readonly message = input<string | null>(null);
  readonly messageType = input<'success' | 'warning' | 'error'>('success');
  readonly result = input<ScanResultCard | null>(null);
  /** Lets the user choose between selling and only looking at the price. */
  readonly offerPriceCheck = input(false);

  readonly scanned = output<string>();
  readonly closed = output<void>();

  readonly state = signal<'starting' | 'scanning' | 'denied' | 'failed'>('starting');
  readonly failureDetail = signal('');
  /** Newest first. */
  readonly recentScans = signal<readonly string[]>([]);

  protected readonly texts = inject(TranslationService);
  protected readonly scanner = inject(CameraScannerService);
  protected readonly priceCheckOnly = computed(
    () => this.offerPriceCheck() && this.scanner.priceCheckOnly,
  );
  /** A card says by itself that the scan went well. */
  protected readonly shownMessage = computed(() =>
    this.result() && this.messageType() === 'success' ? null : this.message(),
  );
  protected readonly messageTone = computed(
    () => ({ success: 'tone-ok', warning: 'tone-warn', error: 'tone-bad' })[this.messageType()],
  );

  protected readonly camera = new CameraFeed();
  private readonly box = viewChild<ElementRef<HTMLElement>>('box');
  private readonly video = viewChild.required<ElementRef<HTMLVideoElement>>('video');
  private readonly capture = new BandCapture();
  private readonly hit = new HitSignal();
  private decoder?: BarcodeDecoder;
  /** The present run of the camera; aborted when it stops or starts anew. */
  private run = new AbortController();
  private lastBarcode = '';
  private lastBarcodeAt = 0;

  constructor() {
    const stack = inject(DialogStack);
    const dialog = {
      box: () => this.box()?.nativeElement,
      closeOnEscape: () => true,
      locked: () => false,
      holdsScanner: () => false,
      givesWay: () => true,
      leave: () => this.close(),
    };
    stack.enter(dialog);
    afterNextRender(() => {
      // Whoever opens the camera to sell must not find yesterday's price check.
      this.scanner.priceCheckOnly = false;
      void this.startCamera();
    });
    inject(DestroyRef).onDestroy(() => {
      this.stopCamera();
      this.hit.end();
      stack.leave(dialog);
    });
  }

  async startCamera(): Promise<void> {
    this.stopCamera();
    const { signal: ended } = (this.run = new AbortController());
    this.state.set('starting');
    this.failureDetail.set('');
    try {
      this.decoder ??= await createBarcodeDecoder();
      if (ended.aborted) return;
      await this.camera.open(this.video().nativeElement, ended);
      if (ended.aborted) return;
      this.state.set('scanning');
      void this.readCodes(this.decoder, ended);
    } catch (error) {
      if (ended.aborted) return;
      this.stopCamera();
      const { name = '', message = String(error) } = error as Partial<Error>;
      const isRefusal = name === 'NotAllowedError' || name === 'SecurityError';
      this.state.set(isRefusal ? 'denied' : 'failed');
      const reason = REASONS[name];
      this.failureDetail.set(reason ? this.texts.instant(reason) : message);
    }
  }

  switchCamera(): void {
    if (!this.camera.multipleCameras()) return;
    this.camera.turn();
    void this.startCamera();
  }

  toggleTorch(): void {
    void this.camera.toggleTorch();
  }

  toggleKeepScanning(): void {
    this.scanner.keepScanning = !this.scanner.keepScanning;
  }

  setPriceCheckOnly(on: boolean): void {
    this.scanner.priceCheckOnly = on;
  }

  close(): void {
    this.stopCamera();
    this.closed.emit();
  }

  /** A page that nobody sees leaves the camera to others. */
  protected followPage(): void {
    if (document.hidden) this.stopCamera();
    else if (this.state() === 'starting' || this.state() === 'scanning') void this.startCamera();
  }

  private stopCamera(): void {
    this.run.abort();
    this.camera.close();
  }

  private async readCodes(decoder: BarcodeDecoder, ended: AbortSignal): Promise<void> {
    for (;;) {
      await new Promise((resolve) => setTimeout(resolve, DECODE_INTERVAL_MS));
      if (ended.aborted) return;
      const picture = this.capture.take(this.video().nativeElement);
      const code = picture && (await decoder.decode(picture));
      if (code && !ended.aborted) this.accept(code);
    }
  }

  private accept(code: string): void {
    const now = performance.now();
    if (code === this.lastBarcode && now - this.lastBarcodeAt < REPEAT_DELAY_MS) return;
    this.lastBarcode = code;
    this.lastBarcodeAt = now;
    this.hit.give();
    this.recentScans.update((scans) => [code, ...scans].slice(0, RECENT_SCANS));
    this.scanned.emit(code);
  }
}
