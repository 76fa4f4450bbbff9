import type { ClientConfigService } from '../core/config/client-config.service';
import { addTexts, type TextKey } from '../core/i18n/dictionary';
import { printingTexts } from '../core/i18n/printing-texts';
import type { TranslationService } from '../core/i18n/translation.service';
import { packagingBaseEquivalent, type PackagedLine } from '../core/i18n/units';
import { calendarDayKey, dateText } from '../core/days/days';
import { html, type Insert, type Markup } from '../core/text/html';
import type { InvoiceSettingsService } from '../core/settings/invoice-settings.service';
import { figure, type PrintedMoney } from './document-money';
import { ADDRESS_ICON, GLOBE_ICON, PHONE_ICON } from './icons';
import { a4InvoiceStyles } from './page-styles';
import { thermalStyles } from './thermal-styles';

addTexts(printingTexts);

/** A sale or purchase, as far as it tells what came back of its goods. */
export interface ReturnableDocument {
  status: string;
  type: string;
  totalAmount?: number;
  baseAmount?: number;
  returnedAmount?: number;
}

export interface PageOptions {
  /** Data URL for the watermark. */
  logo?: string | null;
  styles?: Markup;
  /** Stands above the footer band and stays on one sheet with it, such as signatures. */
  closing?: Insert;
  /** Small print inside the footer band. */
  footNote?: Insert;
}

/**
 * What the printed documents share: the shop's letterhead, the two kinds of paper, and the blocks
 * that several of them show. Documents are functions that take this frame and a record and give a
 * whole page as text.
 */
export class DocumentFrame {
  constructor(
    protected readonly clientConfigService: Pick<ClientConfigService, 'get'>,
    protected readonly invoiceSettingsService: Pick<InvoiceSettingsService, 'get'>,
    readonly translationService: Pick<
      TranslationService,
      'instant' | 'translate' | 'unitLabel' | 'getCurrentLanguageValue'
    >,
    readonly currencyService: PrintedMoney,
  ) {}

  // The two kinds of paper

  /** A whole document on a roll. */
  thermalPage(title: string, widthMm: number, content: Insert, styles: Markup | '' = ''): string {
    const allStyles = [thermalStyles(widthMm), styles];
    return this.page(
      title,
      allStyles,
      html`<body class="roll">
        ${content}
      </body>`,
    );
  }

  /** A whole document on A4 or A5 sheets. */
  a4Page(title: string, widthMm: number, content: Insert, options: PageOptions = {}): string {
    const { logo = null, styles = '', closing, footNote } = options;
    const accent = this.accentColor();
    return this.page(
      title,
      [a4InvoiceStyles(this.direction(), accent, widthMm), styles],
      html`<body>
        ${this.a4WatermarkHtml(logo)} ${content}
        <div class="iv-closing">
          ${closing}
          <footer class="iv-footer">${footNote} ${this.brandFooterHtml()}</footer>
        </div>
      </body>`,
    );
  }

  /** The skeleton, for a document that fits neither kind of paper. */
  page(title: string, styles: Insert, body: Markup): string {
    const language = this.translationService.getCurrentLanguageValue();
    return String(
      html`<!doctype html>
        <html dir="${this.direction()}" lang="${language}">
          <head>
            <meta charset="utf-8" />
            <title>${title}</title>
            <style>
              ${styles}
            </style>
          </head>
          ${body}
        </html>`,
    );
  }

  direction(): 'rtl' | 'ltr' {
    return this.translationService.getCurrentLanguageValue() === 'ar' ? 'rtl' : 'ltr';
  }

  text(key: TextKey): string {
    return this.translationService.instant(key);
  }

  accentColor(otherwise = '#000000'): string {
    const { primary } = this.clientConfigService.get().colors;
    return /^#[0-9a-f]{6}$/i.test(primary) ? primary : otherwise;
  }

  // Dates

  /** Date and time as this device writes them; an unreadable text stays as it is. */
  formatDate(time: string): string {
    return deviceDate(time, (date) => date.toLocaleString([], WESTERN_DIGITS));
  }

  formatDateOnly(time: string): string {
    return deviceDate(time, (date) => date.toLocaleDateString([], WESTERN_DIGITS));
  }

  /** 5/1/2026 for the first of May, on every device. */
  formatExpiryDate(day: string | null | undefined): string {
    return dateText(day, 'date', '—');
  }

  /** "Printed on: 2027-03-07" */
  printedOnHtml(): Markup {
    return html`${this.text('stmtPrintDate')}: ${figure(calendarDayKey(new Date()))}`;
  }

  // The shop

  shopName(): Markup {
    return html`<bdi>${this.clientConfigService.get().appName}</bdi>`;
  }

  thermalHeaderHtml(logo: string | null): Markup {
    const { address, phone1, phone2 } = this.invoiceSettingsService.get();
    const phones = [phone1, phone2].filter(Boolean).join(' / ');
    return html`<header class="r-header">
      ${logo && html`<img class="r-logo" src="${logo}" alt="" />`}
      <div class="r-shop">${this.shopName()}</div>
      ${address && html`<div><bdi>${address}</bdi></div>`}
      ${phone1 && html`<div><bdi dir="ltr">${phones}</bdi></div>`} ${this.taxLineHtml()}
    </header>`;
  }

  /** Logo and shop at the start side, the contact block or another one at the end side. */
  a4HeaderHtml(
    logo: string | null,
    endSide: Insert = this.a4ContactHtml(),
    underName: Insert = null,
  ): Markup {
    return html`<header class="iv-header">
      <div class="iv-brand">
        ${logo && html`<div class="iv-logo"><img src="${logo}" alt="" /></div>`}
        <div>
          <div class="iv-shop">${this.shopName()}</div>
          ${underName}
        </div>
      </div>
      ${endSide}
    </header>`;
  }

  a4ContactHtml(): Markup | '' {
    const { address, phone1, phone2 } = this.invoiceSettingsService.get();
    const phones = [phone1, phone2].filter(Boolean).join(' / ');
    const rows = [
      address && html`<div>${ADDRESS_ICON} <bdi>${address}</bdi></div>`,
      phones && html`<div>${PHONE_ICON} <bdi dir="ltr">${phones}</bdi></div>`,
      this.taxLineHtml(),
    ].filter(Boolean);
    return rows.length ? html`<div class="iv-contact">${rows}</div>` : '';
  }

  private taxLineHtml(): Markup | '' {
    const { taxNumber } = this.invoiceSettingsService.get();
    return taxNumber
      ? html`<div>${this.text('taxNumber')}: <bdi dir="ltr">${taxNumber}</bdi></div>`
      : '';
  }

  a4WatermarkHtml(logo: string | null): Markup | '' {
    return logo ? html`<img class="iv-watermark" src="${logo}" alt="" />` : '';
  }

  /** The maker's lines at the foot of a document. */
  brandFooterHtml(): Markup {
    const { website, phone } = this.clientConfigService.get().brandFooter;
    return html`<div class="brand-line">${this.text('tavroFooterBrand')}</div>
      <div class="brand-contacts">
        ${website && html`<span>${GLOBE_ICON} <bdi dir="ltr">${website}</bdi></span>`}
        ${phone && html`<span dir="ltr">${PHONE_ICON} ${phone}</span>`}
      </div>`;
  }

  // The head of a page document

  /** Title at the start side with whatever belongs under it, facts in a panel at the end side. */
  a4HeadingHtml(
    title: string,
    underTitle: Insert,
    facts: [label: string, value: Insert][],
  ): Markup {
    return html`<div class="iv-heading">
      <div>
        <h1 class="iv-title">${title}</h1>
        ${underTitle}
      </div>
      <dl class="iv-meta">
        ${facts.map(
          ([label, value]) =>
            html`<div>
              <dt>${label}</dt>
              <dd>${value}</dd>
            </div>`,
        )}
      </dl>
    </div>`;
  }

  // State of a document

  revisionStampHtml(
    revisionCount: number | null | undefined,
    lastRevisedAt: string | null | undefined,
    className: string,
  ): Markup | '' {
    const count = Number(revisionCount ?? 0);
    if (!(count > 0)) return '';
    const revisedOn =
      lastRevisedAt &&
      html` · ${this.text('revisedOn')} <bdi>${this.formatDateOnly(lastRevisedAt)}</bdi>`;
    return html`<div class="${className}">${this.text('revisionLabel')} ${count}${revisedOn}</div>`;
  }

  cancelledBannerHtml(cancelled: boolean): Markup | '' {
    return cancelled
      ? html`<div class="iv-banner iv-cancelled">${this.text('cancelledDocumentNotice')}</div>`
      : '';
  }

  /** Reads the base amount first: a purchase's total is in its own currency. */
  returnedBannerState(document: ReturnableDocument): 'FULL' | 'PARTIAL' | null {
    const returned = document.returnedAmount ?? 0;
    if (document.status === 'CANCELLED' || document.type === 'RETURN' || returned <= 0.0001) {
      return null;
    }
    const total = document.baseAmount ?? document.totalAmount ?? 0;
    return returned >= total - 0.01 ? 'FULL' : 'PARTIAL';
  }

  returnedBannerHtml(state: 'FULL' | 'PARTIAL' | null): Markup | '' {
    if (!state) return '';
    const notice = state === 'FULL' ? 'returnedDocumentNotice' : 'partlyReturnedDocumentNotice';
    return html`<div class="iv-banner iv-returned">${this.text(notice)}</div>`;
  }

  // Notes and lines

  noteBlockHtml(notes: string | null | undefined, className: string): Markup | '' {
    const text = notes?.trim();
    if (!text) return '';
    return html`<div class="${className}">
      <div class="${className}-label">${this.text('receiptNoteLabel')}</div>
      <div class="${className}-text" dir="auto">${text}</div>
    </div>`;
  }

  lineNoHtml(lineNo: number | null | undefined): Markup | '' {
    return lineNo ? html`<span class="line-no">${lineNo}.</span> ` : '';
  }

  /**
   * "box 24 (48 piece)"; null without a packaging. Each part stands alone: an Arabic name would otherwise
   * draw the numbers beside it to its other end.
   */
  unitHtml(line: PackagedLine & { packaging?: { name: string } | null }): Markup | null {
    const unit = this.translationService.unitLabel(line.packaging?.name);
    const equivalent = this.baseEquivalent(line);
    if (!unit) return null;
    const parts = [...unit.split(/\s+(?=\d+$)/), equivalent && `(${equivalent})`].filter(Boolean);
    return html`${parts.map((part, index) => html`${index > 0 && ' '}<bdi>${part}</bdi>`)}`;
  }

  /** "24 piece" for two boxes of twelve. */
  baseEquivalent(line: PackagedLine): string {
    return packagingBaseEquivalent(line, this.translationService.getCurrentLanguageValue());
  }
}

const WESTERN_DIGITS = { numberingSystem: 'latn' };

function deviceDate(time: string, format: (date: Date) => string): string {
  const date = new Date(time);
  // Receipt printers do not know the narrow blank that some browsers put before AM and PM.
  return Number.isNaN(date.getTime()) ? time : format(date).replace(/\u202f/g, ' ');
}
