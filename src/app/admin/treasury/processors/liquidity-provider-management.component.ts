/*
 * Shows one page at a time of the channels that a chosen processor has for one type of
 * transaction, and lets a channel be switched on or off or opened in a side panel. Loads go
 * through `page`, whose function reads the chosen processor and the type when it runs, so any
 * change to them must be followed by a load or a restart. A switch goes through a confirmation
 * (only for off), a check against the stored channel, the update and a reload. `selectedId` marks
 * the channel in progress and keeps a second switch from starting.
 */
import { Component, OnInit, computed, inject, input, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { BrioTableComponent } from '@brio/table.component';
import { confirmationPrompt } from '@app/admin/clients/details/confirmation.prompt';
import { moneyText } from '@app/core/format/amount';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import type { PagedResponse } from '@app/core/lists/paged.list';
import { RowsPage } from '@app/core/lists/rows.page';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { connectionErrorOr } from '@app/core/requests/failure';
import { OnceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { type FxChannelRecord, type FxProcessorRecord, LiquidityService } from '@app/admin/treasury/liquidity.service';

export const UPDATE_FAILED = 'Error occurred while updating channel';

/** The channels of one processor for one type of transaction. */
@Component({
  selector: 'app-liquidity-provider-management',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioIconButtonComponent,
    BrioSelectComponent,
    BrioStateComponent,
    BrioSwitchComponent,
    BrioTableComponent,
    ListPagesComponent,
  ],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  templateUrl: './liquidity-provider-management.component.html',
})
export class LiquidityProviderManagementComponent implements OnInit {
  /**
   * Read at each load but not watched. A new value alone loads nothing, so the parent creates a
   * new component for each type.
   */
  readonly transactionType = input.required<string>();

  private readonly confirm = confirmationPrompt();
  private readonly liquidity = inject(LiquidityService);
  private readonly switching = inject(OnceOnly);
  private readonly panels = inject(PanelService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly allowEdit = inject(AppDataService).checkIfPermissionExist(CorePermission.LLPPMgmtWrite);

  protected readonly fxProcessors = signal<FxProcessorRecord[]>([]);
  /**
   * This is a processor's id, not its position in `fxProcessors`. The first load asks for the
   * channels of id 1.
   */
  protected readonly selectedFxProcessor = signal(1);
  /** The id of the channel being switched on or off. */
  protected readonly selectedId = signal<number | null>(null);
  /**
   * A processor without a name is listed by its id, so `{ id: 1 }` becomes "Processor 1".
   */
  protected readonly processorOptions = computed(() =>
    this.fxProcessors().map(({ id, name }) => ({ name: name ?? `Processor ${id}`, value: id })),
  );
  /**
   * The processors are fetched as part of the first load and then kept. If that request fails, the
   * list stays empty, so the next load asks for them again before it asks for channels.
   */
  protected readonly page = new RowsPage<FxChannelRecord>(async (query): Promise<PagedResponse<FxChannelRecord>> => {
    // Without the processors, nobody could tell whose channels these are.
    if (!this.fxProcessors().length)
      this.fxProcessors.set((await firstValueFrom(this.liquidity.getfxProcessors())).providers);
    // Read after the wait for the processors, so that a choice made during that wait is the one
    // the query uses.
    const [providerId, type] = [this.selectedFxProcessor(), this.transactionType()];
    // The fields after the spread win over fields of the same name in `query`.
    const channelQuery = { ...query, listAll: false, providerId, type };
    const { items, metadata } = await firstValueFrom(this.liquidity.getFxProcessorsChannel(channelQuery));
    // An answer without items leaves the shown rows and total as they are. Before anything has
    // loaded, that means an empty list.
    return items ? { items, metadata } : { items: this.page.rows() ?? [], metadata: { total: this.page.total() } };
  });
  protected readonly canOpen = () => this.allowEdit;
  protected readonly moneyText = moneyText;

  constructor() {
    // Fills the store that `countryOf` reads. Nothing waits for it, because the channels can be
    // listed before the countries are known.
    void inject(WalletService).getCurrencies();
  }

  ngOnInit(): void {
    void this.page.load();
  }

  /**
   * Matches by currency name, not by id. The result is empty while the currencies are still
   * loading and for a currency that isn't among them.
   */
  protected countryOf({ deliveringCurrency }: FxChannelRecord): string {
    return this.currencies().find(({ currencyName }) => currencyName === deliveringCurrency)?.countryName ?? '';
  }

  /**
   * Adds up the three lists: two countries, one industry and no destination give "3". A country
   * that is in both country lists counts twice.
   */
  protected restrictionsOf(channel: FxChannelRecord): string {
    const { countryRestrictions = [], industryRestrictions = [], destinationCountryRestriction = [] } = channel;
    const count = [...countryRestrictions, ...industryRestrictions, ...destinationCountryRestriction].length;
    return count ? `${count}` : '-';
  }

  /**
   * The id has to be set before the restart, because the page's function reads it from the signal.
   */
  protected onChangeFxType(id: number): void {
    this.selectedFxProcessor.set(id);
    void this.page.restart();
  }

  /** The list is reloaded even after a failure, so that it shows the current state. */
  protected async toggleCurrency(channel: FxChannelRecord, enableCurrency: boolean): Promise<void> {
    // One switch at a time, whichever channel it is for. The lock is held until the list has been
    // reloaded.
    if (this.selectedId()) return;
    const { deliveringCurrency } = channel;
    const processor = this.processorOptions().find(({ value }) => value === this.selectedFxProcessor())?.name;
    const question = {
      heading: `Switch this ${deliveringCurrency} channel off?`,
      text: `${processor} won’t use it until you switch it on again. Its other channels stay as they are.`,
      confirmLabel: 'Switch off',
      cancelLabel: 'Keep channel on',
    };
    // Only switching off needs a confirmation. If it is declined, nothing has been locked or sent
    // yet, so there is nothing to undo.
    if (!enableCurrency && !(await this.confirm(question))) return;
    this.selectedId.set(channel.id);
    this.loader.setBusy();
    try {
      const read = () => this.liquidity.getFxChannel(channel);
      await this.switching.run<unknown, Seen<FxChannelRecord['id']>>({
        record: ['channel', channel.id],
        check: () =>
          ensureUnchanged(channel.id, {
            recordLabel: 'channel',
            shown: channel,
            read,
            // Only the on/off state is named for the comparison, and a missing flag counts as off.
            // The channel's other terms are left out of it.
            dependsOn: (version) => [!!version.enableCurrency],
            // The list is reloaded in any case.
            show: () => undefined,
          }),
        // Sends just the id and the new state, so the terms shown in the row, which may be old,
        // are not written back.
        send: (id) => firstValueFrom(this.liquidity.updateFxChannel({ id, enableCurrency })),
        // Yields `true` or `undefined`, never `false`. When switching off, a channel whose flag is
        // missing gives `!!undefined === false`, so `true`. If it is still on, the comparison
        // fails and the result is `undefined`.
        resultIfDoneByAnyone: async () => !!(await read())?.enableCurrency === enableCurrency || undefined,
      });
    } catch (failure) {
      this.toaster.error(connectionErrorOr(failure, UPDATE_FAILED));
    } finally {
      // Reloading comes before unlocking, so that the next click acts on a row that shows the
      // state after this attempt.
      await this.page.load();
      this.loader.unsetBusy();
      this.selectedId.set(null);
    }
  }

  /**
   * The form gets the processor and type as they are at the moment of opening. Without a channel,
   * its `channel` input is `undefined`. After a change the list is loaded again, not restarted.
   */
  protected showChannel(channel?: FxChannelRecord): void {
    const load = () => lazy(import('./channel-form.component')).then((m) => m.ChannelFormComponent);
    this.panels.open(load, {
      inputs: { channel, fxProcessorId: this.selectedFxProcessor(), type: this.transactionType() },
      outputs: { changed: () => void this.page.load() },
    });
  }
}
