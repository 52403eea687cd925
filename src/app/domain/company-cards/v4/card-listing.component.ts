/*
 * Shows a table of cards whose search text, type and status filters live in a filters object
 * supplied by the parent. Changes go from the controls into that object, which is then told to
 * refresh; the component itself requests no cards. From here the user can also start an order for
 * a new card or open the details of an existing one, both in panels. The remaining members turn
 * codes and limits into text for the table.
 */
import { Component, inject, input, linkedSignal } from '@angular/core';

import { environment } from '@env';
import { onSearch } from '@app/core/lists/on.search';
import { moneyText } from '@app/core/format/amount';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { UserRecord } from '@app/core/session/user.record';
import { cardCurrency } from '@app/domain/company-cards/card.currency';
import { totalLimits } from '@app/domain/company-cards/total.limits';
import { CardStatusDirective } from '@app/domain/company-cards/card.status.directive';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { ECartaCardStatus as Status, ECorporateCardType } from '@app/domain/company-cards/lumra.cards';
import type { LumraCardsFilters } from '@app/domain/company-cards/cards.filters';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioColumnDirective } from '@brio/column.directive';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { lazy } from '@brio/lazy';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { cardOrderPanels } from './card.order.panels';

/** The cards of a company, with search, filters and paging. Clicking a row opens its card. */
@Component({
  selector: 'v-card-listing',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioColumnDirective,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioIconComponent,
    BrioInputComponent,
    BrioPaginationComponent,
    BrioStateComponent,
    BrioTableComponent,
    CardStatusDirective,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  templateUrl: './card-listing.component.html',
})
export class CardListingComponent {
  /**
   * The parent owns this object. It is read through the signal at each use, so a replacement takes
   * effect without rebuilding the component.
   */
  readonly cardsFilters = input.required<LumraCardsFilters>();
  readonly loggedInUser = input<UserRecord | null>();
  readonly isAdmin = input(false);

  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly orderPanels = cardOrderPanels();
  private readonly isMobileApp = environment.IS_MOBILE_APP;
  protected readonly writeCardsPermission = inject(AppDataService).checkIfPermissionExist(CorePermission.writeCardMenu);

  /**
   * An editable copy of the filter's search text: typing changes only the copy, and a new text in
   * the filters overwrites it.
   */
  protected readonly searchQuery = linkedSignal(() => this.cardsFilters().searchQuery());
  /**
   * The empty value stands for no filter. `typeName` looks up its labels here too, so renaming an
   * option also renames the type wherever that function is used.
   */
  protected readonly options = [
    { name: 'All', value: '' },
    { name: 'Physical Card', value: ECorporateCardType.PHYSICAL },
    { name: 'Virtual Card', value: ECorporateCardType.VIRTUAL },
  ];
  /**
   * The labels follow the meaning of each code in the card status enumeration, where 'S' is
   * suspended and stolen is 'R'. Other enumerations use the same letters differently, so take
   * values only from `Status`.
   */
  protected readonly cardStatusList = [
    { name: 'All', value: '' },
    { name: 'Active', value: Status.ACTIVATE },
    { name: 'Deleted', value: Status.BLOCKED },
    { name: 'Suspended', value: Status.SUSPENDED },
    { name: 'Temporarily Blocked', value: Status.TEMPORARILY_BLOCKED },
    { name: 'Damaged', value: Status.DAMAGED },
    { name: 'Fraudulent', value: Status.FRAUDULENT },
    { name: 'Lost', value: Status.LOST },
    { name: 'Stolen', value: Status.STOLEN },
  ];
  protected readonly pageSizes = [5, 10, 15, 20, 25].map((value) => ({ value }));
  /**
   * PHYSICAL becomes 'Physical Card' through the filter options. A type without an option falls
   * back to the general formatter instead of showing nothing.
   */
  protected readonly typeName = (type: string) =>
    this.options.find(({ value }) => value === type)?.name ?? new EnumFormatterPipe().transform(type);
  /**
   * Adds up the monthly limits of all channels. Each limit is cut to whole units before the sum,
   * so '100.50' for ATM and 200 for ONLINE give 300, and a missing or unreadable limit counts as
   * 0. The empty first argument leaves the currency to be shown separately.
   */
  protected readonly monthlyLimit = ({ limits }: CorporateCard) => moneyText('', totalLimits(limits).monthlyLimit);

  protected readonly currencyOf = cardCurrency();

  constructor() {
    // The comparison stops a text that came from the filters from being written back to them. When
    // the two texts are equal the callback ends with true, and `setSearchQuery` runs only when
    // they differ.
    onSearch(
      this.searchQuery,
      (text) => text === this.cardsFilters().searchQuery() || this.cardsFilters().setSearchQuery(text),
    );
  }

  /**
   * The filter has to be set before the refresh, or the refresh would still go by the previous
   * type.
   */
  protected onChangeCardType(type: ECorporateCardType | ''): void {
    this.cardsFilters().setCardType(type);
    this.cardsFilters().refresh();
  }

  protected onChangeCardStatus(status: Status | ''): void {
    this.cardsFilters().setCardStatus(status);
    this.cardsFilters().refresh();
  }

  protected orderCard(): void {
    this.orderPanels.start(this.loggedInUser());
  }

  /**
   * In the mobile app a click only shows a notice, and no panel opens. Elsewhere the panel's code
   * is imported on demand, and the card and the admin flag are handed over as they are at the
   * moment of the click.
   */
  protected showCardDetails(selectedCard: CorporateCard): void {
    if (this.isMobileApp) return this.toaster.info('Please use a desktop or laptop to view details.');
    const inputs = { selectedCard, isAdmin: this.isAdmin() };
    this.panels.open(() => lazy(import('./card-sidepanel.component')).then((m) => m.CardSidepanelComponent), {
      inputs,
      size: 'lg',
    });
  }
}
