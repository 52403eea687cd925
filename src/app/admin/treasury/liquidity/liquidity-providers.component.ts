/*
 * Hosts the manual and automatic top-up lists and opens the panels that add providers or edit
 * top-ups. The selected type decides which list the child component gets, and both lists live as
 * long as the page. Providers are loaded in the background and shared with the form, which can
 * open before they arrive. What the panels save flows back into the lists and the provider signal,
 * without a full reload.
 */
import { Component, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioPillsComponent } from '@brio/pills.component';
import { onOpenedAgain } from '@app/core/lists/opened.again';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { TitleService } from '@app/core/pages/title.service';
import { messageOf } from '@app/core/requests/failure';
import { WalletService } from '@app/domain/wallets/wallet.service';
import {
  type LiquidityProviderRecord,
  LiquidityService,
  type LiquidityTopUpRecord,
  type TopUpType,
} from '@app/admin/treasury/liquidity.service';
import { LiquidityTopupComponent } from './liquidity-topup.component';
import { TopUpList } from './top-up.list';

/** Liquidity providers, and the currency bought from them ahead of client orders. */
@Component({
  selector: 'app-liquidity-providers',
  imports: [BrioPillsComponent, LiquidityTopupComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-pills
      class="-ml-3 px-gutter pt-3"
      label="How it was bought"
      [options]="types"
      [value]="type()"
      (onChange)="setProviderData($event.value)"
    />
    <app-liquidity-topup
      [list]="lists[type()]"
      (addProviderModalEmitter)="showAddProvider()"
      (topupModalEmitter)="showTopUp()"
      (onEditTopUp)="showTopUp($event)"
    />
  `,
})
export class LiquidityProvidersComponent {
  private readonly liquidity = inject(LiquidityService);
  private readonly panels = inject(PanelService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);

  protected readonly types: { name: string; value: TopUpType }[] = [
    { name: 'Manual', value: 'Manual' },
    { name: 'Auto', value: 'Auto' },
  ];
  protected readonly type = signal<TopUpType>('Manual');
  protected readonly lists = {
    Manual: new TopUpList('Manual', this.liquidity),
    Auto: new TopUpList('Auto', this.liquidity),
  };
  /** `null` until loaded. */
  protected readonly providers = signal<LiquidityProviderRecord[] | null>(null);

  constructor() {
    inject(TitleService).setDashboardHeader('Liquidity Management');
    void inject(WalletService).getCurrencies();
    // Only the form needs the providers. Opening it tries again, and reports a failure.
    void this.getAllProviders().catch(() => undefined);
    this.setProviderData('Manual');
    // The type is read when the callback runs, so the list that is reloaded is the one on screen
    // at that moment.
    onOpenedAgain(() => void this.lists[this.type()].reload());
  }

  /** Always reloads the list that is shown. */
  protected setProviderData(type: TopUpType): void {
    this.type.set(type);
    void this.lists[type].load();
  }

  protected showAddProvider(): void {
    const load = () => lazy(import('./add-provider.component')).then((m) => m.AddProviderComponent);
    // If the providers haven't loaded, null stays null. A list with just the new provider would
    // count as loaded, and showTopUp would then never fetch the others.
    this.panels.openDialog(load, {
      outputs: { added: (provider) => this.providers.update((providers) => providers && [...providers, provider]) },
    });
  }

  protected async showTopUp(topUp?: LiquidityTopUpRecord): Promise<void> {
    const load = () => lazy(import('./top-up-form.component')).then((m) => m.TopUpFormComponent);
    // Opens at once, with an empty list if need be, and fills in the providers below. The form
    // also emits saved when it finds that an existing top-up has changed meanwhile, so the handler
    // may run more than once.
    const panel = this.panels.open(load, {
      inputs: { topUp, providers: this.providers() ?? [], type: this.type() },
      outputs: { saved: (saved) => this.updateLists(saved, !topUp) },
    });
    // An empty array is truthy, so a platform without providers counts as loaded. Only null leads
    // to another request.
    if (this.providers()) return;
    await this.getAllProviders().catch((failure) => this.toaster.error(messageOf(failure)));
    panel.set({ providers: this.providers() ?? [] });
  }

  /** New top-ups are manual. A changed one is updated where it's listed. */
  private updateLists(topUp: LiquidityTopUpRecord, isNew: boolean): void {
    // Both lists get the changed top-up, because the user may have switched type while the form
    // was open.
    if (!isNew) return Object.values(this.lists).forEach((list) => list.updateTopUp(topUp));
    // Switches to the manual list so that the new top-up is visible even if the automatic ones
    // were on screen.
    this.type.set('Manual');
    this.lists.Manual.addNewTopUp(topUp);
  }

  /**
   * Passes a failure on to the caller after releasing the loader. The constructor ignores it,
   * while showTopUp reports it in a toast.
   */
  private async getAllProviders(): Promise<void> {
    this.loader.setBusy();
    try {
      this.providers.set((await firstValueFrom(this.liquidity.getProvidersList())).providers);
    } finally {
      this.loader.unsetBusy();
    }
  }
}
