import { Component, computed, inject, signal } from '@angular/core';
import { LucideChevronDown, LucidePlus, LucideX } from '@lucide/angular';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { TextDirective } from '../../../../ui/form/text.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { MoneyInPipe } from '../../../../ui/pipes/money.pipes';
import { PurchaseScreen } from '../purchase-screen';

/** What the goods cost besides: transport, customs and the like. */
@Component({
  selector: 'app-extra-costs',
  imports: [
    AmountComponent,
    LucideChevronDown,
    LucidePlus,
    LucideX,
    MoneyInPipe,
    NumberDirective,
    TextDirective,
  ],
  templateUrl: './extra-costs.component.html',
  styleUrl: './extra-costs.component.css',
})
export class ExtraCostsComponent {
  private readonly screen = inject(PurchaseScreen);
  protected readonly totals = this.screen.totals;
  protected readonly code = this.screen.currency.code;
  protected readonly texts = inject(TranslationService);

  protected readonly extraCostPresetKeys = [
    'extraCostShipping',
    'extraCostCustoms',
    'extraCostClearance',
    'extraCostTransport',
    'extraCostInsurance',
  ] as const;

  protected readonly extraCostsOpen = signal(false);
  protected readonly extraCostsShown = computed(
    () => this.extraCostsOpen() || this.totals.extraCosts().length > 0,
  );
}
