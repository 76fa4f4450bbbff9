import type { SaleCatalogue } from '../../../core/catalogue/sale-catalogue';
import type { TranslationService } from '../../../core/i18n/translation.service';
import { TimedText } from '../../../core/logic/timed-text';
import { resolvePackaging } from '../../../core/logic/packagings';
import type { SaleLines } from './sale-lines';

const MESSAGE_MS = 5000;

/** Turns codes into goods in the cart, and says what became of each. */
export class SaleScanning {
  readonly message = new TimedText<'ok' | 'warn' | 'bad'>();

  constructor(
    private readonly catalogue: SaleCatalogue,
    private readonly lines: SaleLines,
    private readonly texts: TranslationService,
  ) {}

  async handleScannedBarcode(code: string): Promise<void> {
    await this.catalogue.firstLoaded();
    const match = this.catalogue.findByBarcode(code);
    if (!match) {
      this.tell('bad', 'productNotFoundByBarcode', code);
      return;
    }
    const { product, packaging } = match;
    const refusal = await this.lines.addProduct(product, packaging ?? resolvePackaging(product));
    if (refusal) this.tell('warn', refusal, product.name);
    else this.tell('ok', 'productFoundByBarcode', product.name);
  }

  private tell(
    tone: 'ok' | 'warn' | 'bad',
    key: Parameters<TranslationService['instant']>[0],
    what: string,
  ): void {
    this.message.show(`${this.texts.instant(key)}: ${what}`, tone, MESSAGE_MS);
  }
}
