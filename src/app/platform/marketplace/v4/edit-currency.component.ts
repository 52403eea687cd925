/*
 * Lets the user tick favourite currencies, saves them and passes the saved names to the opener.
 * The selection starts from the input and is kept as a list of names, which the checkboxes, the
 * counter and the limit all read. Saving checks the selection, sends it, emits it and closes the
 * panel, in that order. A failed check or request leaves the panel open with the selection intact.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioStateComponent } from '@brio/state.component';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import type { Currency } from '@app/domain/currencies/currency';
import { findCurrencies, nameOfCurrency } from '@app/domain/currencies/currency.name';
import { MarketplaceConstants } from '@app/domain/marketplace/marketplace.constants';
import { MarketplaceMessages } from '@app/domain/marketplace/marketplace.messages';
import { WalletService } from '@app/domain/wallets/wallet.service';

const MAX_FAVOURITES = 7;
/**
 * Names only, to match against currencyName when the store's currencies are filtered.
 */
const tradableCurrencies = MarketplaceConstants.CUSTOM_CURRENCY_LIST.map(({ name }) => name);

/** Selects the favourite currencies for the marketplace, between one and seven. */
@Component({
  selector: 'v-edit-currency',
  imports: [BrioButtonComponent, BrioCheckboxComponent, BrioInputComponent, BrioPanelComponent, BrioStateComponent],
  template: `
    <br-panel heading="Your currencies" [busy]="saving.busy()">
      <p class="text-ink-soft">Choose up to {{ maxFavourites }}. They are shown above the active trades.</p>
      <br-input hideLabel type="search" label="Search currencies" placeholder="Currency" [(value)]="searchText" />
      <ul class="divide-y divide-line">
        @for (currency of searchCurrencies(); track currency.id) {
          <li class="py-3">
            <br-checkbox
              [label]="nameOf(currency)"
              [checked]="isChecked(currency)"
              [disabled]="isFull() && !isChecked(currency)"
              (checkedChange)="countCurrencies($event, currency)"
            />
          </li>
        } @empty {
          <br-state kind="unmatched" heading="No currencies match" (action)="searchText.set('')" />
        }
      </ul>
      <ng-container panelFooter>
        <span class="mr-auto text-ink-soft" role="status">{{ selected().length }} of {{ maxFavourites }} selected</span>
        <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="panel.close()" />
        <br-button label="Save currencies" [busy]="saving.busy()" (onClick)="onSubmit()" />
      </ng-container>
    </br-panel>
  `,
})
export class EditCurrencyComponent {
  readonly selectedCurrencies = input.required<readonly Currency[]>();
  readonly changeFavCurrencies = output<string[]>();

  protected readonly panel = inject(DialogRef);
  private readonly wallets = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly allCurrencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly saving = oneAtATime();

  protected readonly maxFavourites = MAX_FAVOURITES;
  protected readonly nameOf = nameOfCurrency;
  protected readonly searchText = signal('');
  /** In order of selection. */
  protected readonly selected = linkedSignal(() => this.selectedCurrencies().map(({ currencyName }) => currencyName));
  /**
   * Disables the unticked boxes once seven are selected. Ticked ones stay enabled, so the user can
   * swap one currency for another.
   */
  protected readonly isFull = computed(() => this.selected().length >= MAX_FAVOURITES);

  /** Currencies that were selected when the panel opened come first. */
  private readonly currencies = computed(() => {
    // Compares with the input and not with the current selection, so rows don't jump while the
    // user ticks boxes.
    const wasSelected = ({ id }: Currency) => this.selectedCurrencies().some((selected) => selected.id === id);
    const list = this.allCurrencies().filter(({ currencyName }) => tradableCurrencies.includes(currencyName));
    return [...list.filter(wasSelected), ...list.filter((currency) => !wasSelected(currency))];
  });
  protected readonly searchCurrencies = computed(() => findCurrencies(this.currencies(), this.searchText()));

  protected isChecked({ currencyName }: Currency): boolean {
    return this.selected().includes(currencyName);
  }

  protected countCurrencies(isChecked: boolean, { currencyName }: Currency): void {
    // A newly ticked name goes to the end, and this order is what gets saved. Unticking EUR in
    // [EUR, USD] and ticking it again gives [USD, EUR].
    this.selected.update((names) =>
      isChecked ? [...names, currencyName] : names.filter((name) => name !== currencyName),
    );
    // Warns as soon as the last box is unticked. The result is ignored here, so the selection may
    // be empty for a while; onSubmit is what refuses it.
    this.checkSelection();
  }

  protected onSubmit(): Promise<void> {
    return this.saving.run(async () => {
      // Read once, so the names that are emitted are the same as those sent, even if a box changes
      // during the request.
      const names = this.selected();
      // The checkboxes only stop further additions, so a selection that starts above the limit can
      // still reach this point. With nine preselected, two must be unticked before saving goes on.
      if (names.length > MAX_FAVOURITES)
        return this.toaster.warning(`Cannot select more than ${MAX_FAVOURITES} currencies`);
      if (!this.checkSelection()) return;
      try {
        await firstValueFrom(this.wallets.updateFavCurrencies(names));
      } catch (failure) {
        // Returns before the emit and the close, so the user can try again without choosing anew.
        return this.toaster.error(messageOf(failure));
      }
      // The panel may have been destroyed during the request, and Angular throws if a destroyed
      // component's output emits. For the same reason the emit comes before the close.
      if (!this.destroyRef.destroyed) this.changeFavCurrencies.emit(names);
      this.panel.close();
    });
  }

  private checkSelection(): boolean {
    // Reads the signal after any update, so countCurrencies must change the selection before
    // calling this.
    if (!this.selected().length) this.toaster.warning(MarketplaceMessages.SELECT_ATLEAST_ONE_CURRENCY);
    return !!this.selected().length;
  }
}
