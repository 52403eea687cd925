/*
 * Lists custom rates page by page and lets an operator add, change or delete them. One row at a
 * time can be edited: its id and the typed number sit in two signals apart from the rows, and the
 * number goes through a confirmation panel before it's sent. Changes and deletions first compare
 * the rate with a fresh read. Afterwards a change reloads the page, while additions and deletions
 * patch the loaded rows.
 */
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { readAmount } from '@app/core/format/amount';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { isSameId, removeById, replaceById, findOnPage } from '@app/core/lists/by.id';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { RowsPage } from '@app/core/lists/rows.page';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { findRow } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { rateFigure } from '@app/domain/currencies/rate.text';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { type CurrencyRate, CurrencyRatesService } from './currency.rates.service';

/** The custom rates set by operators, editable in place. */
@Component({
  selector: 'app-currency-rates-table',
  imports: [
    BrioButtonComponent,
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioInputComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    FormatDatePipe,
    ListPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  templateUrl: './currency-rates-table.component.html',
})
export class CurrencyRatesTableComponent {
  private readonly rates = inject(CurrencyRatesService);
  private readonly panels = inject(PanelService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly exchangeRateWrite = inject(AppDataService).checkIfPermissionExist(
    CorePermission.exchangeRatesWrite,
  );
  /**
   * Shared by changes and deletions, which name the same record, `rate` plus its id, when they
   * run.
   */
  protected readonly saving = onceOnly();

  protected readonly page = new RowsPage<CurrencyRate>((query) => this.rates.list({ ...query, listAll: false }));
  /** The loaded page, with later additions and deletions. */
  protected readonly currencyRates = linkedSignal(() => this.page.rows());
  /** The id of the rate being edited. What's typed is kept apart, so the row still has the current rate. */
  protected readonly editCurrency = signal<CurrencyRate['id'] | null>(null);
  protected readonly typed = signal<number | null>(null);
  /**
   * Keys are text, so an id finds its code whether it arrives as 7 or "7".
   */
  protected readonly codes = computed(
    () => new Map(this.currencies().map((currency) => [`${currency.id}`, currency.currencyName])),
  );
  protected readonly rateFigure = rateFigure;

  constructor() {
    void inject(WalletService).getCurrencies();
    void this.page.load();
  }

  protected pairOf({ currencyFromId, currencyToId }: CurrencyRate): readonly [string, string] {
    // Falls back to the id itself, so a pair reads "7" and "9" until the currencies are in the
    // store.
    const [from, to] = [currencyFromId, currencyToId].map((id) => this.codes().get(`${id}`) ?? `${id}`);
    return [from, to];
  }

  protected edit({ id, overriddenRate }: CurrencyRate): void {
    // The rate may come as text, and the input needs a number.
    this.typed.set(readAmount(overriddenRate));
    this.editCurrency.set(id);
  }

  protected stopEditing(): void {
    this.editCurrency.set(null);
  }

  protected confirmRate(oldRate: CurrencyRate): void {
    const overriddenRate = this.typed();
    // Refuses 0 as well as an empty field. The row stays in edit mode.
    if (!overriddenRate) return this.toaster.warning('Overridden rate is required');
    const newRate = { ...oldRate, overriddenRate };
    const load = () =>
      lazy(import('./currency-rate-confirmation.component')).then((m) => m.CurrencyRateConfirmationComponent);
    // Closing with `true` leads to the update; `false` or no value at all ends the edit without
    // sending anything.
    this.panels
      .open(load, { inputs: { newRate, oldRate, pair: this.pairOf(oldRate) } })
      .closed.subscribe((isRateAccepted) =>
        isRateAccepted ? void this.update(oldRate, overriddenRate) : this.stopEditing(),
      );
  }

  protected remove(rate: CurrencyRate): void {
    const [from, to] = this.pairOf(rate);
    this.confirmation.show(`delete the rate from ${from} to ${to}`, async () => {
      await this.saving.run<unknown, Seen<CurrencyRate['id']>>({
        record: ['rate', rate.id],
        check: () => this.recheck(rate),
        send: (id) => firstValueFrom(this.rates.destroy(id)),
        // `true` means that the rate is gone, whoever deleted it. A rate that's still listed gives
        // undefined rather than false.
        resultIfDoneByAnyone: async () => !(await this.read(rate)) || undefined,
        message: `The rate from ${from} to ${to} was deleted`,
      });
      this.currencyRates.update((rates) => removeById(rates ?? [], rate.id));
      // The previous page may have more rates.
      if (!this.currencyRates()?.length) void this.page.load();
    });
  }

  protected showAddRate(): void {
    const load = () => lazy(import('./add-rate-modal.component')).then((m) => m.AddRateModalComponent);
    this.panels.open(load, { outputs: { onAdd: (rate) => this.onAdd(rate) } });
  }

  private onAdd(rate: CurrencyRate): void {
    this.currencyRates.update((rates) => {
      const shown = rates ?? [];
      // Avoids a double row when the added rate is already on the page: with ids 3 and 5 shown, 5
      // is replaced and 8 goes to the end.
      return findOnPage(shown, rate.id) ? replaceById(shown, rate) : [...shown, rate];
    });
  }

  /** If a colleague has changed the rate, it's shown instead of being replaced or deleted. */
  private recheck(shown: CurrencyRate): Promise<Seen<CurrencyRate['id']>> {
    return ensureUnchanged(shown.id, {
      recordLabel: 'rate',
      shown,
      read: () => this.read(shown),
      // Compared as numbers, so "1.50" and 1.5 don't count as a change. Other fields, such as
      // `updatedAt`, are left out of the comparison.
      dependsOn: ({ overriddenRate }) => [readAmount(overriddenRate)],
      show: (current) => {
        // No current rate means that it was deleted, so the row goes too.
        this.currencyRates.update((rates) =>
          current ? replaceById(rates ?? [], current) : removeById(rates ?? [], shown.id),
        );
        // An open editor for this rate drops what was typed, so the next confirmation starts from
        // the rate that's now shown.
        if (current && this.editCurrency() === current.id) this.typed.set(readAmount(current.overriddenRate));
      },
    });
  }

  private read(rate: CurrencyRate): Promise<CurrencyRate | undefined> {
    // The service has no call for a single rate, so the pages are searched. Undefined means that
    // the rate isn't listed.
    return findRow(
      (page) => this.rates.list({ ...page, listAll: false }),
      ({ id }) => isSameId(id, rate.id),
    );
  }

  private async update(rate: CurrencyRate, overriddenRate: number): Promise<void> {
    const hasNewRate = (current?: CurrencyRate) => readAmount(current?.overriddenRate) === overriddenRate;
    this.loader.setBusy();
    try {
      await this.saving.run<unknown, Seen<CurrencyRate['id']>>({
        record: ['rate', rate.id],
        check: () => this.recheck(rate),
        // `id` comes last in order to replace the one from `rate` with the id that the check
        // returned.
        send: (id) => firstValueFrom(this.rates.update({ ...rate, overriddenRate, id })),
        resultIfDoneByAnyone: async () => hasNewRate(await this.read(rate)) || undefined,
        message: `The rate from ${this.pairOf(rate).join(' to ')} was changed`,
      });
      // Another row may have been opened for editing during the request; that edit is kept.
      if (this.editCurrency() === rate.id) this.stopEditing();
      await this.page.load();
    } catch (failure) {
      // The edit isn't closed here, so the operator can try again.
      this.toaster.warning(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }
}
