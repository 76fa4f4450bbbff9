import { inject, Service } from '@angular/core';
import { BehaviorSubject, Subject } from 'rxjs';

import { type ScaleReading, type ShellBridge, shellBridge } from '../run/shell-bridge';
import { ScaleConnectionSettingsService } from '../settings/scale-connection-settings.service';

export type ScaleConnectionState = 'disconnected' | 'connecting' | 'connected' | 'error';

/** The scale on this computer's serial port, which the desktop shell reads. */
@Service()
export class LiveScaleService {
  private readonly settings = inject(ScaleConnectionSettingsService);

  private readonly weights = new Subject<ScaleReading>();
  private readonly state = new BehaviorSubject<ScaleConnectionState>('disconnected');
  /** Every weight that the scale reports from now on. */
  readonly weight$ = this.weights.asObservable();
  readonly connectionState$ = this.state.asObservable();

  private isListening = false;
  private attempt = 0;

  get available(): boolean {
    return !!shellBridge()?.scaleConnect;
  }

  /** True when the port is open. Never fails: whoever weighs can also type. */
  async connect(): Promise<boolean> {
    const attempt = ++this.attempt;
    const { enabled, comPort, baudRate } = this.settings.get();
    const shell = shellBridge();
    if (!shell?.scaleConnect || !enabled || !comPort) {
      this.state.next('disconnected');
      return false;
    }
    this.state.next('connecting');
    this.listen(shell);
    const isOpen = await this.open(shell, { comPort, baudRate });
    if (attempt !== this.attempt) {
      // Nobody weighs any more: the port must not stay open for nobody.
      if (isOpen && this.state.value === 'disconnected') void shell.scaleDisconnect?.();
    } else if (!isOpen) {
      this.state.next('error');
    } else if (this.state.value === 'connecting') {
      this.state.next('connected');
    }
    return isOpen;
  }

  disconnect(): void {
    this.attempt++;
    if (this.available) void shellBridge()?.scaleDisconnect?.();
    this.state.next('disconnected');
  }

  private async open(
    shell: ShellBridge,
    port: { comPort: string; baudRate: number },
  ): Promise<boolean> {
    try {
      return !!(await shell.scaleConnect?.(port));
    } catch {
      return false;
    }
  }

  /** Once: the shell keeps every listener, and each weight would come as often. */
  private listen(shell: ShellBridge): void {
    if (this.isListening) return;
    this.isListening = true;
    shell.onScaleWeight?.((reading) => this.weights.next(reading));
    shell.onScaleError?.(() => {
      if (this.state.value !== 'disconnected') this.state.next('error');
    });
  }
}
