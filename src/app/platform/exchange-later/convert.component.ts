/*
 * Composes the page for trades at one's own rate from a form, a link for sending money at once and
 * a list below them. Permissions decide which of these parts appear, and the list is either the
 * marketplace or the company's own trades. An order placed through the form raises a short signal
 * that makes the marketplace section reload.
 */
import { Component, inject, signal } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { TitleService } from '@app/core/pages/title.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { MarketplaceSectionComponent } from '@app/platform/marketplace/classic/marketplace-section.component';
import { MarketplaceHistoryComponent } from '@app/platform/transactions/v4/marketplace-history.component';
import { ConversionBannerComponent } from './conversion-banner.component';

/**
 * Milliseconds for which the reload signal stays true. It has to last long enough for change
 * detection to pass the value on to the section.
 */
const RESET_DELAY = 200;

/**
 * Starts a trade at the client's own rate, above the marketplace list. Users without access to the marketplace see their
 * company's trades there instead.
 */
@Component({
  selector: 'app-convert',
  imports: [BrioButtonComponent, ConversionBannerComponent, MarketplaceHistoryComponent, MarketplaceSectionComponent],
  host: { class: 'flex flex-1 flex-col gap-6 px-gutter py-6 md:min-h-0 md:overflow-y-auto' },
  template: `
    @if (allowPermission(exchangeLaterPermission)) {
      <app-conversion-banner (emitOrderPlacedEvent)="refresh()" />
      @if (allowPermission(exchangeNowPermission)) {
        <p class="flex flex-wrap items-center gap-x-2 text-ink-soft">
          In a hurry? <br-button variant="quiet" size="sm" label="Send at the Lumra rate" (onClick)="sendMoney()" />
        </p>
      }
    }
    @if (allowPermission(showMarketplacePermission)) {
      <app-marketplace-section [besideForm]="allowPermission(exchangeLaterPermission)" [refresh]="refreshOrders()" />
    } @else {
      <section aria-labelledby="own-trades">
        <h2 id="own-trades" class="mb-4 text-lg font-black">Your company’s trades</h2>
        <app-marketplace-history />
      </section>
    }
  `,
})
export class ConvertComponent {
  private readonly permissions = inject(AppDataService);
  private readonly panels = inject(WalletModalService);
  protected readonly exchangeNowPermission = CorePermission.writeExchangeNowMenu;
  protected readonly exchangeLaterPermission = CorePermission.writeExchangeLaterMenu;
  protected readonly showMarketplacePermission = CorePermission.showMarketPlaceMenu;
  /**
   * Works as a pulse, not as a state: it is true for a moment after an order and false otherwise.
   */
  protected readonly refreshOrders = signal(false);

  constructor() {
    // Injected locally because the titles are set once, on creation. The page title and the
    // dashboard header are separate, so both need the text.
    const titles = inject(TitleService);
    titles.set('Exchange Later');
    titles.setDashboardHeader('Exchange Later');
  }

  /**
   * The template calls this directly, so the permissions are asked for again whenever the template
   * is checked, and no copy of them is kept here.
   */
  protected allowPermission(names: readonly string[]): boolean {
    return this.permissions.checkIfPermissionExist(names);
  }

  protected sendMoney(): void {
    // Opens without presets: a pair or rate entered in the form above isn't carried over.
    this.panels.sendMoney({});
  }

  /** The section reloads each time this turns true. */
  protected refresh(): void {
    // A signal set to the value it already has notifies nobody, so it must return to false before
    // the next order can cause a reload. Setting it back at once wouldn't work, as the section
    // would never see true. A second order within the delay finds it still true and adds no
    // reload.
    this.refreshOrders.set(true);
    setTimeout(() => this.refreshOrders.set(false), RESET_DELAY);
  }
}
