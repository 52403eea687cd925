/*
 * Lets an operator pick two currencies, type a rate and send the three values as a new custom
 * rate. The choices come from the currencies in the store; signals keep either select from
 * offering the currency picked on the other side, and build the preview line. Submitting checks
 * the fields, sends the rate through the `saving` helper, then passes the resulting rate to the
 * opener through an output and closes the panel. A failure is shown as a warning and leaves the
 * panel open with what was typed.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, computed, inject, linkedSignal, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import type { Currency } from '@app/domain/currencies/currency';
import { currencyOption } from '@app/domain/currencies/currency.option';
import { rateFigure, rateInverter } from '@app/domain/currencies/rate.text';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { type CurrencyRate, CurrencyRatesService } from './currency.rates.service';

/** Panel to add a custom rate for a currency pair that has none yet. */
@Component({
  selector: 'app-add-rate-modal',
  imports: [BrioButtonComponent, BrioIconButtonComponent, BrioInputComponent, BrioPanelComponent, BrioSelectComponent],
  template: `
    <form (submit)="$event.preventDefault(); onSubmit()">
      <br-panel heading="Add rate" [busy]="saving.busy()" [done]="isDone()">
        <div class="grid grid-cols-[minmax(0,1fr)_auto_minmax(0,1fr)] items-end gap-2">
          <br-select label="From" [options]="filteredCurrenciesFrom()" [(value)]="from" />
          <br-icon-button label="Swap currencies" icon="swap_horiz" (onClick)="interchangeCurrencies()" />
          <br-select label="To" [options]="filteredCurrenciesTo()" [(value)]="to" />
        </div>
        <br-input
          autocomplete="off"
          figure="rate"
          label="Rate"
          [hint]="preview()"
          [error]="submitted() && !rate() ? 'Overridden rate is required' : ''"
          [(value)]="rate"
        />
        <br-button panelFooter variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="close()" />
        <br-button panelFooter type="submit" label="Add rate" [busy]="saving.busy()" />
      </br-panel>
    </form>
  `,
})
export class AddRateModalComponent {
  readonly onAdd = output<CurrencyRate>();

  private readonly panel = inject(DialogRef);
  private readonly rates = inject(CurrencyRatesService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Must be declared before `from` and `to`: `currencyAt` hands this signal to them as their
   * source while the fields are being initialised.
   */
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly saving = onceOnly();
  protected readonly isDone = signal(false);
  protected readonly submitted = signal(false);

  protected readonly from = this.currencyAt(0);
  protected readonly to = this.currencyAt(1);
  protected readonly rate = signal<number | null>(null);
  private readonly invertRate = rateInverter();

  private readonly options = computed(() => this.currencies().map(currencyOption));
  protected readonly filteredCurrenciesFrom = computed(() => this.options().filter(({ value }) => value !== this.to()));
  protected readonly filteredCurrenciesTo = computed(() => this.options().filter(({ value }) => value !== this.from()));
  protected readonly preview = computed(() => {
    const [from, to] = [this.from(), this.to()].map((id) => this.options().find(({ value }) => value === id)?.name);
    return this.rate() && from && to ? `1 ${from} = ${rateFigure(this.rate())} ${to}` : '';
  });

  constructor() {
    void inject(WalletService).getCurrencies();
  }

  protected interchangeCurrencies(): void {
    // Kept in a local first, because `from` is overwritten before `to` is set: 7 and 9 become 9
    // and 7. A rate of null or 0 skips the conversion and stays as it is.
    const from = this.from();
    this.from.set(this.to());
    this.to.set(from);
    // Converts the rate, so that it means the same for the swapped pair.
    this.rate.update((rate) => rate && this.invertRate(rate));
  }

  protected async onSubmit(): Promise<void> {
    this.submitted.set(true);
    // Read once, before the first wait, so the request, the action key and the comparison with
    // existing rates use the same values even if the form changes meanwhile.
    const [currencyFromId, currencyToId, overriddenRate] = [this.from(), this.to(), this.rate()];
    if (!currencyFromId || !currencyToId || !overriddenRate) return;
    const rate = { currencyFromId, currencyToId, overriddenRate };
    this.loader.setBusy();
    try {
      const { currencyRate } = await this.saving.run({
        actionKey: ['add a rate', rate],
        send: () => firstValueFrom(this.rates.create(rate)),
        existing: async () => {
          const rates = await fetchAllRows((page) => this.rates.list({ ...page, listAll: false }));
          // Each row keeps its own fields at the top level, like `sent`, and is also nested as
          // `currencyRate`, the shape that `create` answers with. So the result can be unpacked in
          // the same way from either source.
          return rates.map((currencyRate) => ({ ...currencyRate, currencyRate }));
        },
        sent: rate,
        message: 'Rate added',
      });
      // Emitting an output of a destroyed component throws in Angular, and the request may finish
      // after the panel is gone.
      if (!this.destroyRef.destroyed) this.onAdd.emit(currencyRate);
      this.isDone.set(true);
      this.close();
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }

  protected close(): void {
    this.panel.close();
  }

  /** The currency that is selected at first. Reloading the currencies doesn't change a selection. */
  private currencyAt(index: number) {
    return linkedSignal<readonly Currency[], number | null>({
      source: this.currencies,
      // A value that's already set wins, and null falls through to the new list. With no
      // currencies both selects hold null; once ids 7 and 9 arrive, `from` becomes 7 and `to`
      // becomes 9. A list of one leaves `to` null.
      computation: (currencies, previous) => previous?.value ?? currencies[index]?.id ?? null,
    });
  }
}
