import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';

import { moneyText, readTypedAmount } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { interfaceChoice } from '@app/core/state/interface.choice';
import { cardCurrency } from '@app/domain/company-cards/card.currency';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { ECorporateCardTransactionMode as Mode } from '@app/domain/company-cards/lumra.cards';
import { decimalsByCode } from '@app/domain/currencies/decimals.by.code';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { PanelService } from '@brio/panel.service';
import { Unsaved } from '@brio/unsaved';
import { type SpendingSettings, cardSaves } from './card.saves';

/** Changes a card's maximum transaction amount, and shows its other limits. */
@Component({
  selector: 'app-card-settings',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent],
  template: `
    <br-panel heading="Spending settings" [busy]="busy()">
      <form id="card-spending" (submit)="$event.preventDefault(); updateCardSpendingSettings()">
        <br-input
          label="Maximum transaction amount"
          [hint]="currencyOf(selectedCard()) ? 'In ' + currencyOf(selectedCard()) : ''"
          [figure]="decimalsOf(currencyOf(selectedCard()))"
          [error]="error()"
          [(value)]="maxTransactionAmount"
          (valueChange)="error.set('')"
        />
      </form>
      @for (section of limits(); track section.name) {
        <section>
          <h3 class="font-bold">
            {{ section.name }}
            @if (currencyOf(selectedCard()); as code) {
              <span class="font-normal text-ink-soft">in {{ code }}</span>
            }
          </h3>
          <dl class="mt-2 grid grid-cols-3 gap-4">
            @for (period of section.periods; track period.name) {
              <div>
                <dt class="text-sm text-ink-soft">{{ period.name }}</dt>
                <dd>{{ period.limit }}</dd>
              </div>
            }
          </dl>
        </section>
      }
      @if (!isOperator) {
        <p class="text-ink-soft">
          These limits can be changed in the new interface.
          <button type="button" class="br-link" [disabled]="busy()" (click)="changeUI()">Try it</button>
        </p>
      }
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
      <br-button panelFooter type="submit" form="card-spending" label="Save settings" [busy]="busy()" />
    </br-panel>
  `,
})
export class CardSettingsComponent {
  readonly selectedCard = input.required<CorporateCard>();
  /** Changes made outside this panel, which are saved with it. */
  readonly edits = input<SpendingSettings>({});
  readonly saved = output<CorporateCard>();

  private readonly panel = inject(DialogRef);
  private readonly toaster = inject(ToasterService);
  private readonly saves = cardSaves();
  private readonly panels = inject(PanelService);
  private readonly unsaved = inject(Unsaved);
  private readonly chooseInterface = interfaceChoice();
  protected readonly isOperator = inject(AuthenticatorService).isAdmin();
  protected readonly busy = this.saves.busy;
  protected readonly currencyOf = cardCurrency();
  protected readonly decimalsOf = decimalsByCode();
  protected readonly maxTransactionAmount = linkedSignal(
    () => readTypedAmount(this.selectedCard().maxTransactionAmount ?? '') ?? null,
  );
  protected readonly error = signal('');
  protected readonly limits = computed(() =>
    [
      { name: 'Cash machines', mode: Mode.ATM },
      { name: 'Online payments', mode: Mode.ONLINE },
    ].map(({ name, mode }) => {
      const cardLimit = this.selectedCard().limits?.find(({ type }) => type === mode);
      return {
        name,
        periods: [
          { name: 'Per day', limit: moneyText('', cardLimit?.dailyLimit) },
          { name: 'Per week', limit: moneyText('', cardLimit?.weeklyLimit) },
          { name: 'Per month', limit: moneyText('', cardLimit?.monthlyLimit) },
        ],
      };
    }),
  );

  protected async updateCardSpendingSettings(): Promise<void> {
    if (this.busy()) return;
    const amount = readTypedAmount(this.maxTransactionAmount() ?? '') ?? 0;
    if (!(amount > 0)) return this.error.set('Maximum transaction amount should be greater than zero.');
    try {
      const isUnchanged = amount === Number(this.selectedCard().maxTransactionAmount);
      const edited = { ...this.edits(), ...(isUnchanged ? {} : { maxTransactionAmount: `${amount}` }) };
      const card = await this.saves.spendingSettings(this.selectedCard(), edited);
      if (!card) return;
      this.saved.emit(card);
      this.close();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  /** The new interface has the same page of cards. */
  protected async changeUI(): Promise<void> {
    if (!(await this.unsaved.confirmLeave())) return;
    this.panels.closeAll();
    this.chooseInterface(true);
  }

  protected close(): void {
    this.panel.close();
  }
}
