/*
 * Edits one currency in a side panel: its spreads and limits in cards, three switches for what
 * clients can do, and the vendors that pay out. Everything shown derives from `record`, which
 * follows the shared store, so a saved change appears once the store has it. Switches and vendors
 * both go through `updateCurrency`, which lets one save run at a time and reports the result.
 * Vendors are the exception to saving at once: they are a local selection until their button is
 * pressed.
 */
import { Component, computed, inject, input, linkedSignal, viewChildren } from '@angular/core';
import { Store } from '@ngrx/store';

import { partnerName, partners } from '@app/domain/banks/partners';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { confirmationPrompt } from '@app/admin/clients/details/confirmation.prompt';
import { currencySaver } from '@app/admin/clients/information-card/currency.saver';
import { InformationCardComponent } from '@app/admin/clients/information-card/information-card.component';
import { SwitchRowComponent } from '@app/admin/clients/information-card/switch-row.component';
import { isSameId } from '@app/core/lists/by.id';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { CurrencyMarkComponent } from '@app/domain/currencies/currency-selector/currency-mark.component';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import type { Currency } from '@app/domain/currencies/currency';

/**
 * These names are used both to read the state from the currency and as the key of the change that
 * is saved, so they must match the fields of `Currency`.
 */
type Flag = 'isPayinEnabled' | 'isPayoutEnabled' | 'isCardSupported';

/** What stops and what continues when a flag is switched off. */
const flags: { field: Flag; label: string; whatStops: string; whatContinues: string }[] = [
  {
    field: 'isPayinEnabled',
    label: 'Clients can send or convert from it',
    whatStops: 'sending and converting from',
    whatContinues: 'They can still add money to their wallets',
  },
  {
    field: 'isPayoutEnabled',
    label: 'Clients can send or convert into it',
    whatStops: 'sending and converting into',
    whatContinues: 'In the classic interface they can still pay out of a wallet',
  },
  {
    field: 'isCardSupported',
    label: 'Clients can order cards in it',
    whatStops: 'new cards in',
    whatContinues: 'Existing cards keep working',
  },
];
/**
 * Partner codes are lowercased here, and this is the form in which a chosen vendor is saved.
 * "manual" is added by hand as a choice of its own.
 */
const knownVendors = [...partners.filter(({ isVendor }) => isVendor).map(({ code }) => code.toLowerCase()), 'manual'];

/** A currency's spreads, limits and payout vendors. Each change takes effect immediately. */
@Component({
  selector: 'app-spread-rate-sidepanel',
  imports: [
    BrioButtonComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    CurrencyMarkComponent,
    InformationCardComponent,
    SwitchRowComponent,
  ],
  template: `
    <br-panel focusHeading class="text-control" [heading]="record().currencyName" [done]="isSaved()">
      <app-currency-mark panelBack [currency]="record()" />
      <span panelStatus class="text-ink-soft">{{ record().countryName }}</span>
      <section aria-label="Settings" class="-mt-3 flex flex-col gap-5">
        @for (card of cards().slice(0, 2); track card.title) {
          <app-information-card [title]="card.title" [headline]="$first" [data]="card.rows" [currency]="record()" />
        }
        <section>
          <h3 class="flex min-h-10 items-center border-b border-line text-base font-bold">Open to clients</h3>
          @for (flag of flags; track flag.field) {
            <app-switch-row
              [label]="flag.label"
              [checked]="!!record()[flag.field]"
              [busy]="saving.busy()"
              [disabled]="!allowPermission"
              (checkedChange)="toggle(flag.field, $event)"
            />
          }
        </section>
        <section class="flex flex-col items-start gap-3">
          <h3 class="flex min-h-10 w-full items-center border-b border-line text-base font-bold" aria-hidden="true">
            Who pays out
          </h3>
          <br-select
            multiple
            hideLabel
            class="w-full"
            label="Who pays out"
            hint="The first one chosen is tried first."
            [options]="vendorOptions()"
            [disabled]="!allowPermission"
            [(value)]="vendors"
          />
          @if (vendorsUpdated()) {
            <br-button label="Save vendors" [busy]="saving.busy()" (onClick)="updateVendors()" />
          }
        </section>
        @for (card of cards().slice(2); track card.title) {
          <app-information-card [title]="card.title" [data]="card.rows" [currency]="record()" />
        }
      </section>
    </br-panel>
  `,
})
export class SpreadRateSidepanelComponent {
  /**
   * Supplies the id to look up, and stands in for the record while the store has no currency with
   * that id.
   */
  readonly currency = input.required<Currency>();

  private readonly confirm = confirmationPrompt();
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private readonly currencies = this.store.selectSignal(getCurrencyData);
  protected readonly allowPermission = inject(AppDataService).checkIfPermissionExist(CorePermission.spreadRateWrite);

  /** The currency as last saved, here or elsewhere. */
  protected readonly record = computed(
    () => this.currencies().find(({ id }) => isSameId(id, this.currency().id)) ?? this.currency(),
  );
  /**
   * The order matters: the template puts the first two cards above the switches and the rest below
   * the vendors, and the very first is the headline card. A new card in the first two places would
   * push another one down.
   */
  protected readonly cards = computed(() => {
    const currency = this.record();
    return [
      {
        title: 'Spread',
        rows: [
          { key: 'Spread Rate (%)', value: currency.spreadRatePercent || 0 },
          { key: 'Marketplace (%)', value: currency.spreadRatePercentForMarketplace || 0 },
          { key: 'Weekend (%)', value: currency.spreadRatePercentForWeekend || 0 },
        ],
      },
      {
        title: 'Limits',
        rows: [
          { key: 'Minimum Transaction Amount', value: currency.minimumTransactionAmount || 0 },
          { key: 'Maximum Transaction Amount', value: currency.maximumTransactionAmount || 0 },
          { key: 'Daily Limit', value: currency.dailyLimit || 0 },
        ],
      },
      {
        title: 'Lock-in and references',
        rows: [
          { key: 'Trade Lock-In Percent (%)', value: currency.tradeLockedPercent || 0 },
          { key: 'Offer Lock-In Percent (%)', value: currency.offerLockedPercent || 0 },
          { key: 'Reference Prefix', value: currency.referencePrefix || '-NA-' },
          { key: 'Priority', value: currency.priority || 0 },
        ],
      },
    ];
  });

  private readonly infoCards = viewChildren(InformationCardComponent);
  /**
   * Passed to the panel as `done`. It is false while a card is in edit mode or the chosen vendors
   * differ from the saved ones.
   */
  protected readonly isSaved = computed(
    () => !this.vendorsUpdated() && !this.infoCards().some((card) => card.isEditMode()),
  );

  protected readonly flags = flags;
  /**
   * Shared by the three switches and the vendor button, so a save started by one of them shows all
   * of them as busy.
   */
  protected readonly saving = currencySaver();

  /** In the order of selection. */
  protected readonly vendors = linkedSignal<string, string[]>({
    source: computed(() => (this.record().vendors ?? []).join()),
    // The empty case needs its own branch because `''.split(',')` gives `['']`, a list with one
    // nameless vendor. The source is joined text so that it compares by value: saving a limit may
    // replace the record, but as long as its vendors are the same, an unsaved selection is kept.
    // An array would count as new each time and reset it.
    computation: (saved) => (saved ? saved.split(',') : []),
  });
  /**
   * Order counts, since the first vendor is tried first. The same two vendors the other way round
   * are a change to save.
   */
  protected readonly vendorsUpdated = computed(() => this.vendors().join() !== (this.record().vendors ?? []).join());
  /**
   * Saved vendors are added to the known ones, so one that is no longer a known partner can still
   * be seen and deselected. The set drops those that are in both lists.
   */
  protected readonly vendorOptions = computed(() =>
    [...new Set([...knownVendors, ...(this.record().vendors ?? [])])].map((value) => {
      // The number is the vendor's place in the selection. If "manual" was chosen first, it reads
      // "1. Manual". A vendor that isn't chosen has position -1 and gets no number.
      const position = this.vendors().indexOf(value);
      return { name: `${position < 0 ? '' : `${position + 1}. `}${this.nameOf(value)}`, value };
    }),
  );

  /**
   * "manual" isn't taken from the partners, so its name is given here instead of being looked up.
   */
  protected nameOf(vendor: string): string {
    return vendor === 'manual' ? 'Manual' : partnerName(vendor);
  }

  /**
   * Switching on is saved at once, and switching off only after a confirmation that says what
   * stops and what goes on working. Declining saves nothing, and `record` keeps its value.
   */
  protected async toggle(field: Flag, isOn: boolean): Promise<void> {
    const { currencyName } = this.record();
    // The lookup can't come back empty, because `flags` has an entry for each member of `Flag`. A
    // new member needs an entry there too.
    const { whatStops, whatContinues } = flags.find((flag) => flag.field === field)!;
    const question = {
      heading: `Stop ${whatStops} ${currencyName}?`,
      text: `${whatContinues}. You can switch it on again at any time.`,
      confirmLabel: 'Switch off',
      cancelLabel: 'Keep it on',
    };
    // The change holds this one field, so the other two flags are not part of it.
    if (isOn || (await this.confirm(question))) await this.updateCurrency({ [field]: isOn });
  }

  /**
   * Sends the whole selection in its order, not just the vendors that were added or removed.
   */
  protected updateVendors(): Promise<void> {
    return this.updateCurrency({ vendors: this.vendors() });
  }

  private async updateCurrency(change: Partial<Currency>): Promise<void> {
    // Checked here, after any confirmation, because another save may have started while the
    // question was open. The later change is then dropped without a message.
    if (this.saving.busy()) return;
    this.loader.setBusy();
    try {
      // The record is read at this point, not when the question was asked, so the save starts from
      // the latest version in the store.
      await this.saving.save(this.record(), change);
      this.toaster.success('Currency updated');
    } catch (failure) {
      // A failure leaves the selected vendors alone: the saved ones haven't changed, so the
      // selection isn't reset and can be saved again.
      this.toaster.warning(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }
}
