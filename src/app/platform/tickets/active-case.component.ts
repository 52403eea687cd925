/*
 * Shows one case, read from the ClientCase that the parent passes in, and turns its raw ticket
 * into labelled rows. The computed values follow the ticket signal and assert that a ticket is
 * there, so a case must be set before they are read. Rows about an order or a transfer come from
 * plain methods instead, which depend only on their argument and can be called for whichever
 * record the case concerns.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { RouterLink } from '@angular/router';

import { amountText } from '@app/core/format/amount';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatDatePipe, FormatDayPipe } from '@app/core/format/format-date.pipe';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { AttachmentsComponent } from '@app/domain/cases/attachments.component';
import { CM_Priority, TicketType } from '@app/domain/cases/case';
import { CaseStatusDirective } from '@app/domain/cases/case.status.directive';
import { CaseThreadComponent } from '@app/domain/cases/case-thread.component';
import { nameOf } from '@app/domain/cases/person.stamp';
import type { Order } from '@app/domain/orders/order';
import { OrderStatusDirective } from '@app/domain/history/order.status.directive';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { PanelService } from '@brio/panel.service';
import { BrioRichTextComponent } from '@brio/rich-text.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import type { ClientCase } from './client.case';

/** A case: the conversation with its reply form, and next to it what the case is about. */
@Component({
  selector: 'app-active-case',
  imports: [
    AttachmentsComponent,
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioRichTextComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    CaseStatusDirective,
    CaseThreadComponent,
    DetailRowsComponent,
    OrderStatusDirective,
    RouterLink,
  ],
  host: { class: '@container flex min-h-0 min-w-0 flex-1 flex-col' },
  templateUrl: './active-case.component.html',
})
export class ActiveCaseComponent {
  /**
   * The object is shared with the parent, not copied, so a ticket changed through it shows up here
   * without a new input value.
   */
  readonly case = input.required<ClientCase>();

  /** For closing every panel when an order opens, as the case may itself be shown in one. */
  protected readonly panels = inject(PanelService);
  /**
   * The permissions of both exchange menus go into one list and are asked about in a single call,
   * made while the component is constructed.
   */
  protected readonly canOpenOrders = inject(AppDataService).checkIfPermissionExist([
    ...CorePermission.showExchangeNowMenu,
    ...CorePermission.showExchangeLaterMenu,
  ]);
  /** Whether the details replace the conversation, if there's no room for both. */
  protected readonly areDetailsShown = signal(false);
  /**
   * Both statuses count as an end, so a case that is resolved but not yet closed already gives
   * true.
   */
  protected readonly hasEnded = computed(() => ['resolved', 'closed'].includes(this.case().ticket()!.status));
  /**
   * Due and Reopened are left out when they have no value, while the other four rows stay. A case
   * with a due date and no reopen reason gives five rows.
   */
  protected readonly facts = computed(() => {
    // The default for permissions covers undefined only; a null would make the filter below throw.
    const { type, priority, dueDate, createdAt, permissions = [], reopenReason } = this.case().ticket()!;
    // The pipes are created by hand because the rows are built here and not in a template. This
    // runs outside an injection context, so their constructors can't call inject.
    const formatDate = (date?: string | null) => new FormatDatePipe().transform(date);
    // Entries with another access level are not named. With no assignee the joined text is empty,
    // and the fixed name takes its place.
    const assignees = permissions.filter(({ accessLevel }) => accessLevel === 'assignee');
    return [
      { key: 'Type', value: TicketType.find(({ value }) => value === type)?.name ?? '' },
      { key: 'Priority', value: CM_Priority.find(({ value }) => value === priority)?.name ?? '' },
      { key: 'Raised', value: formatDate(createdAt) },
      ...(dueDate ? [{ key: 'Due', value: new FormatDayPipe().transform(dueDate) }] : []),
      { key: 'Handled by', value: assignees.map(({ user }) => nameOf(user)).join(', ') || 'Lumra' },
      ...(reopenReason ? [{ key: 'Reopened', value: reopenReason }] : []),
    ];
  });

  /**
   * The sold amount goes through fxAmount, while the bought one is taken from the order as it
   * stands. Each is paired with its own currency, which must not be swapped.
   */
  protected rowsOf(order: Order) {
    const { currencyFrom, amountTo, currencyTo } = order;
    return [
      { key: 'Sells', value: amountText(fxAmount(order), currencyFrom.currencyName) },
      { key: 'Buys', value: amountText(amountTo, currencyTo.currencyName) },
    ];
  }

  /**
   * Type and state are enum values, so they pass through the formatter before they are shown.
   */
  protected rowsOfTransfer({ amount, currency, type, state }: TransferRequest) {
    const formatter = new EnumFormatterPipe();
    return [
      { key: 'Amount', value: amountText(amount, currency.currencyName) },
      { key: 'Kind', value: formatter.transform(type) },
      { key: 'Status', value: formatter.transform(state) },
    ];
  }
}
