/*
 * Turns the shown report into a PDF in two steps. Opening the settings takes a snapshot of the
 * report and resets language and currency; exporting uses up that snapshot, requests the file and
 * keeps it with its name in `pdf`. Currency and rate belong together and are therefore set through
 * one method.
 */
import { Component, DestroyRef, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Download, FileText, Printer } from 'lucide';
import { switchMap } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { ReportService } from '../../../core/data/report.service';
import type { Language } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { CurrencyCode } from '../../../core/records/values';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { asPdf } from '../../../ui/pdf-view/pdf';
import { PdfViewComponent } from '../../../ui/pdf-view/pdf-view.component';
import type { ShownReport } from './report-figures';

/** Takes the report that is shown to paper: its language and currency are asked for first. */
@Component({
  selector: 'app-report-export',
  imports: [BusyComponent, DialogComponent, IconDirective, PdfViewComponent],
  templateUrl: './report-export.component.html',
  styleUrl: './report-export.component.css',
})
export class ReportExportComponent {
  protected readonly icons = { file: FileText, printer: Printer, download: Download };
  protected readonly languages: readonly { lang: Language; name: string }[] = [
    { lang: 'en', name: 'English' },
    { lang: 'ar', name: 'العربية' },
  ];

  /** Null while there is none to take. */
  readonly report = input.required<ShownReport | null>();

  private readonly service = inject(ReportService);
  private readonly config = inject(ClientConfigService);
  private readonly notifications = inject(NotificationService);
  /**
   * Lets an export that is still running be dropped when the component goes away.
   */
  private readonly ofPage = inject(DestroyRef);
  protected readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);

  /** What the settings are about, while they are open. */
  protected readonly chosen = signal<ShownReport | null>(null);
  protected readonly exportLang = signal<Language>('en');
  protected readonly exportCurrency = signal<CurrencyCode>('USD');
  /**
   * Belongs to `exportCurrency` and changes only with it, in `chooseCurrency`. A plain field is
   * enough, as nothing but the export reads it.
   */
  private exportRate = 1;

  protected readonly exportingPdf = signal(false);
  protected readonly pdf = signal<{ file: Blob; name: string } | null>(null);

  /**
   * Starts each time from the current language and the base currency, so earlier choices do not
   * carry over. With no report, `chosen` stays null.
   */
  protected openExportSettings(): void {
    this.exportLang.set(this.texts.getCurrentLanguageValue());
    this.chooseCurrency(this.money.getBaseCurrency());
    // From here on the export works on this snapshot, even if the input changes while the settings
    // are open.
    this.chosen.set(this.report());
  }

  protected chooseCurrency(currency: CurrencyCode): void {
    this.exportCurrency.set(currency);
    // Amounts in base currency need no conversion, hence 1. For another currency the rate is taken
    // at the moment of choosing.
    this.exportRate = currency === this.money.getBaseCurrency() ? 1 : this.money.getRateValue();
  }

  /**
   * The other one of the pair: SYP for a base of USD, and USD for any other base.
   */
  protected secondaryCurrency(): CurrencyCode {
    return this.money.getBaseCurrency() === 'USD' ? 'SYP' : 'USD';
  }

  /**
   * At most three decimals, with grouping: 13000.5 reads `13,000.5`.
   */
  protected rateText(): string {
    return this.money.getRateValue().toLocaleString('en-US', { maximumFractionDigits: 3 });
  }

  protected exportPdf(): void {
    const report = this.chosen();
    // Without a snapshot there is nothing to export, and a second call during a running export is
    // ignored, so only one request is under way at a time.
    if (!report || this.exportingPdf()) return;
    // `report` already holds the snapshot, so clearing the signal ends the settings without losing
    // the dates.
    this.chosen.set(null);
    this.exportingPdf.set(true);
    const { from, to } = report;
    // The `||` makes an empty name fall back too, not just a missing one.
    const storeName = this.config.get().appName || 'Tavro';
    // `asPdf` is part of the same stream, so if it fails, that ends in the error branch just like
    // a failed request.
    this.service
      .exportPdf(from, to, this.exportLang(), this.exportCurrency(), this.exportRate, storeName)
      .pipe(switchMap(asPdf), takeUntilDestroyed(this.ofPage))
      .subscribe({
        next: (file) => {
          // The name carries the period: `report_2024-03-01_to_2024-03-31.pdf` for March 2024.
          this.pdf.set({ file, name: `report_${from}_to_${to}.pdf` });
          this.exportingPdf.set(false);
        },
        // The busy flag has to be cleared here as well, or the guard above would block every later
        // attempt. The snapshot is gone, so another try starts with the settings.
        error: () => {
          this.notifications.showToast(this.texts.instant('errorLoadingReport'), 'critical');
          this.exportingPdf.set(false);
        },
      });
  }
}
