/*
 * Connects the list of payment links to its table, filters and row menu. `LinkList` holds the
 * filters and does the loading, which starts as soon as the component is created. What the user
 * wants to do with a link leaves through the outputs, so viewing, creating and duplicating are up
 * to the parent; copying the address is done here.
 */
import { Component, booleanAttribute, computed, inject, input, output } from '@angular/core';

import { moneyText } from '@app/core/format/amount';
import { FormatDayPipe } from '@app/core/format/format-date.pipe';
import { SentenceCasePipe } from '@app/core/format/sentence-case.pipe';
import { ClipboardService } from '@app/core/helpers/clipboard.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { type PaymentLinkDetails, isRecurringFrequency } from '@app/domain/payment-links/payment.link';
import { BrioAmountComponent } from '@brio/amount.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioFilterComponent } from '@brio/filter.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioMenuComponent, type BrioMenuEntry } from '@brio/menu.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';
import { LinkList } from './link.list';
import { statusOf, statuses } from './link.status';
import { PaymentLinkGridFiltersComponent } from './payment-link-grid-filters.component';

/** The client's payment links, with search, filters and paging. The page decides what selecting a row opens. */
@Component({
  selector: 'app-payment-link-list',
  imports: [
    BrioAmountComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioColumnDirective,
    BrioFilterComponent,
    BrioIconButtonComponent,
    BrioIconComponent,
    BrioInputComponent,
    BrioMenuComponent,
    BrioPaginationComponent,
    BrioPillsComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    BrioTooltipDirective,
    FormatDayPipe,
    PaymentLinkGridFiltersComponent,
    SentenceCasePipe,
  ],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  templateUrl: './payment-link-list.component.html',
})
export class PaymentLinkListComponent {
  /** Whether to show each status as a tab. */
  readonly tabs = input(false, { transform: booleanAttribute });
  /**
   * Emitted by the "View details" entry of the row menu, with the whole link, so that the parent
   * needn't look it up.
   */
  readonly selectedPaymentLink = output<PaymentLinkDetails>();
  readonly create = output<void>();
  readonly duplicate = output<PaymentLinkDetails>();

  /**
   * Belongs to this instance, so the filters are gone once the component is destroyed.
   */
  protected readonly list = new LinkList();
  /**
   * Read once, at creation. It decides whether the row menu contains "Duplicate".
   */
  protected readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writePaymentLinkMenu);
  private readonly clipboard = inject(ClipboardService);
  protected readonly statuses = statuses;
  /**
   * The tab "All" has an empty value, which stands for no status filter.
   */
  protected readonly statusTabs = [{ name: 'All', value: '' }, ...statuses];
  /**
   * The filter holds several statuses as one text: 'active,paid' becomes two entries. An empty
   * text would split into one empty entry, which `filter(Boolean)` removes, so "All" gives an
   * empty list.
   */
  protected readonly selectedStatuses = computed(() => this.list.filters().status?.split(',').filter(Boolean) ?? []);
  protected readonly pageSizes = [10, 25, 50].map((value) => ({ value }));
  /**
   * Templates can reach only members of the class, so the imported functions are exposed as
   * fields, here and below.
   */
  protected readonly statusOf = statusOf;
  protected readonly moneyText = moneyText;
  protected readonly isRecurring = isRecurringFrequency;

  constructor() {
    // Inputs aren't set yet in a constructor, so this first load can't depend on `tabs`.
    this.list.load();
  }

  /**
   * Builds the entries for one row, with actions that hold on to that row's link. Without write
   * permission, "Duplicate" is left out rather than shown as disabled.
   */
  protected menuOf(link: PaymentLinkDetails): BrioMenuEntry[] {
    return [
      { title: 'Copy link', icon: 'content_copy', action: () => this.clipboard.copy(link.shortenedURL) },
      { title: 'View details', icon: 'visibility', action: () => this.selectedPaymentLink.emit(link) },
      ...(this.canWrite ? [{ title: 'Duplicate', icon: 'add' as const, action: () => this.duplicate.emit(link) }] : []),
    ];
  }
}
