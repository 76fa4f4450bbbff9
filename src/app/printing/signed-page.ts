/*
 * Supplies the parts shared by papers that people sign: a stylesheet, a letterhead and a row of
 * signature lines. A document needs the stylesheet along with the other two, since their sp-
 * classes get their looks there.
 */
import { css, html, type Insert, type Markup } from '../core/text/html';
import type { DocumentFrame } from './document-frame';

/** Styles of papers that are signed and filed: numbered pages, and lines to sign on. */
export function signedPageStyles(frame: DocumentFrame, aboveSignaturesMm: number): Markup {
  // The page number comes from the print engine through counter(page), as the HTML does not know
  // where pages break. The caller sets the room above the signatures.
  return css`
    @page {
      @bottom-center {
        content: '${frame.text('stmtPrintPage')} ' counter(page);
        font:
          8pt Arial,
          Helvetica,
          sans-serif;
      }
    }
    .sp-title {
      flex: 1 1 45mm;
      text-align: end;
      font-size: 9pt;
      color: #64748b;
    }
    .sp-title h1 {
      font-size: 16pt;
      font-weight: 800;
      line-height: 1.25;
      color: #102e5c;
    }
    .sp-signatures {
      display: flex;
      gap: 20mm;
      margin-bottom: 5mm;
      padding-top: ${aboveSignaturesMm}mm;
    }
    .sp-signatures div {
      flex: 1;
      padding-top: 1.5mm;
      border-top: 0.3mm solid #0f172a;
      text-align: center;
      font-size: 8.5pt;
    }
  `;
}

/** Letterhead with the title and its facts across from the shop. */
export function signedPageHeader(
  frame: DocumentFrame,
  logo: string | null,
  title: string,
  facts: Insert,
): Markup {
  return frame.a4HeaderHtml(
    logo,
    html`<div class="sp-title">
      <h1>${title}</h1>
      ${facts}
    </div>`,
    frame.a4ContactHtml(),
  );
}

/**
 * Draws one line per caption, side by side and equally wide. The line is the top border of the
 * caption's box, so people sign above the words.
 */
export function signatureLines(...captions: string[]): Markup {
  return html`<div class="sp-signatures">
    ${captions.map((caption) => html`<div>${caption}</div>`)}
  </div>`;
}
