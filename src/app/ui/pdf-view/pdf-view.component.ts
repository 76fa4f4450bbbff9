import {
  Component,
  effect,
  type ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';

import { saveFile } from '../../core/files/files';

/** A PDF in the browser's own viewer. Fills its place; the host has the buttons. */
@Component({
  selector: 'app-pdf-view',
  template: `
    @if (address(); as address) {
      <iframe #frame title="PDF" [src]="address"></iframe>
    }
  `,
  styles: `
    :host {
      display: block;
      min-block-size: 0;
    }
    iframe {
      display: block;
      inline-size: 100%;
      block-size: 100%;
      border: 0;
    }
  `,
})
export class PdfViewComponent {
  /** As `asPdf` gives it. */
  readonly pdf = input.required<Blob | null>();

  protected readonly address = signal<SafeResourceUrl | null>(null);
  private readonly frame = viewChild<ElementRef<HTMLIFrameElement>>('frame');

  constructor() {
    const sanitizer = inject(DomSanitizer);
    effect((onCleanup) => {
      const pdf = this.pdf();
      if (!pdf) return;
      // Browsers show by type: a server's PDF without one would be offered as a download.
      const address = URL.createObjectURL(new Blob([pdf], { type: 'application/pdf' }));
      this.address.set(sanitizer.bypassSecurityTrustResourceUrl(address));
      onCleanup(() => {
        this.address.set(null);
        URL.revokeObjectURL(address);
      });
    });
  }

  print(): void {
    this.frame()?.nativeElement.contentWindow?.print();
  }

  save(name: string): void {
    const pdf = this.pdf();
    if (pdf) saveFile(pdf, name);
  }
}
