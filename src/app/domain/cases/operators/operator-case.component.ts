/*
 * Works out what an operator sees of one case: its heading, menus and lists of facts. The
 * `OperatorCase` from the host holds the data, and nearly everything here is computed from its
 * signals, so a saved change appears without further work. Menu actions call back into that
 * object, which does the saving and opens the panels. The computed values assert that a ticket is
 * open, so the template may read them only once there is one. The functions at the end turn an
 * order, a payment or a client into pairs of label and value.
 */
import { Component, TemplateRef, booleanAttribute, computed, input, signal } from '@angular/core';

import { amountText } from '@app/core/format/amount';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatDayPipe } from '@app/core/format/format-date.pipe';
import type { UserRecord } from '@app/core/session/user.record';
import { AttachmentsComponent } from '@app/domain/cases/attachments.component';
import { CM_Priority, TicketStatus, TicketType } from '@app/domain/cases/case';
import { CaseThreadComponent } from '@app/domain/cases/case-thread.component';
import { entityOf } from '@app/domain/cases/case.reference';
import { nameOf } from '@app/domain/cases/person.stamp';
import { type Order, recipientAccountOf } from '@app/domain/orders/order';
import { fxAmount } from '@app/domain/orders/order.amounts';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { OrderStatusDirective } from '@app/domain/history/order.status.directive';
import type { TransferRequest } from '@app/domain/wallets/transfer.request';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent, type BrioMenuEntry } from '@brio/menu.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { CaseComposerComponent } from './case-composer.component';
import { type CaseFact, CaseFactsComponent } from './case-facts.component';
import { isReadByClient } from './case.rules';
import type { OperatorCase } from './operator.case';
import { WatchersComponent } from './watchers.component';

/** An operator's view of a case: the conversation, with details of the case beside it. */
@Component({
  selector: 'app-operator-case',
  imports: [
    AttachmentsComponent,
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconButtonComponent,
    BrioIconComponent,
    BrioMenuComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    CaseComposerComponent,
    CaseFactsComponent,
    CaseThreadComponent,
    OrderStatusDirective,
    WatchersComponent,
  ],
  host: { class: '@container flex min-h-0 min-w-0 flex-1 flex-col' },
  templateUrl: './operator-case.component.html',
})
export class OperatorCaseComponent {
  readonly case = input.required<OperatorCase>();
  /** Whether messages are written as plain text and the host shows the case's fields itself. */
  readonly plain = input(false, { transform: booleanAttribute });
  /** Renders each message, as in `CaseThreadComponent`. */
  readonly messageTemplate = input<TemplateRef<unknown>>();

  protected readonly isReadByClient = isReadByClient;
  /** Whether the details replace the conversation if there's no room for both. */
  protected readonly showsDetails = signal(false);

  /** Whether this case is in the operator's inbox, which only lists cases that they take part in. */
  protected readonly isInInbox = computed(() => !!this.case().roleOn(this.case().ticket()!));
  protected readonly notesHint = 'Watch this case to read earlier private notes in your inbox.';

  /** The client's company or name; the reference of the case if neither is known. */
  protected readonly heading = computed(() => {
    // The profile is given the type 'user' so that `nameOf` treats it as the stamp of a client.
    const [client, ticket] = [this.case().client(), this.case().ticket()!];
    return (
      client?.company?.companyName ??
      (client?.profile && nameOf({ ...client.profile, type: 'user' })) ??
      ticket.againstId
    );
  });
  /**
   * A status that `TicketStatus` doesn't list gets its name from the enum formatter instead.
   */
  protected readonly statusName = computed(() => {
    const { status } = this.case().ticket()!;
    return TicketStatus.find(({ value }) => value === status)?.name ?? new EnumFormatterPipe().transform(status);
  });
  /**
   * The current status stays in the menu but is disabled, so nobody saves the status that the case
   * already has.
   */
  protected readonly statuses = computed((): BrioMenuEntry[] =>
    TicketStatus.map(({ name, value }) => ({
      title: name,
      disabled: value === this.case().ticket()!.status,
      // The promise can be dropped, because `statusOption` shows its own failures and then
      // resolves to false.
      action: () => void this.case().statusOption(value),
    })),
  );
  protected readonly moreOptions = computed((): BrioMenuEntry[] => {
    const active = this.case();
    const entries: BrioMenuEntry[] = [
      { title: 'Case history', icon: 'schedule', action: () => active.viewHistory() },
      { title: 'Case settings', icon: 'settings', action: () => active.editBasicDetailsOfCase() },
    ];
    // Kept apart from the other entries because it's added only if the case isn't archived yet.
    const archive: BrioMenuEntry = {
      title: 'Archive case',
      icon: 'delete',
      danger: true,
      action: () => active.showCaseArchiveModal(),
    };
    return active.ticket()!.status === 'archived' ? entries : [...entries, archive];
  });

  /**
   * Describes what the case is about. An order takes precedence over a payment, and a payment over
   * the client. The result is undefined until one of them is known.
   */
  protected readonly subject = computed(() => {
    const [order, transfer, client] = [this.case().order(), this.case().transferRequest(), this.case().client()];
    if (order) return { heading: `Order ${order.reference}`, facts: factsOfOrder(order) };
    if (transfer) return { heading: `Payment ${transfer.reference}`, facts: factsOfTransfer(transfer) };
    // The extra fact is for plain mode, and only for a reference that `entityOf` doesn't
    // recognise. The details then describe the client, so the reference has to be named
    // separately.
    const { againstId } = this.case().ticket()!;
    // The inbox already shows the reference among the case's own facts.
    const aboutFact = this.plain() && !entityOf(againstId) ? [['About', againstId] as const] : [];
    return client && { heading: 'Client', facts: [...factsOfClient(client), ...aboutFact] };
  });
  /**
   * The fixed facts keep their row even if the value is empty. The optional ones are spread in as
   * an array of one pair or none, so they leave no gap: tags A and B give one row with 'A, B', and
   * a case without tags gives no row.
   */
  protected readonly facts = computed((): CaseFact[] => {
    const active = this.case();
    const ticket = active.ticket()!;
    // The defaults let a case without permissions, tags or teams pass through the same steps as
    // one with empty lists.
    const { type, priority, dueDate, permissions = [], tags = [], teams = [], reopenReason } = ticket;
    // Empty if the operator has no role on the case, and the row is then left out. `isInInbox`
    // relies on the same result.
    const ownRole = active.roleOn(ticket);
    const assignees = permissions.filter(({ accessLevel }) => accessLevel === 'assignee');
    return [
      ['Reference', ticket.againstId],
      ['Priority', CM_Priority.find(({ value }) => value === priority)?.name ?? ''],
      ['Type', TicketType.find(({ value }) => value === type)?.name ?? ''],
      [active.isOverdue() ? 'Overdue since' : 'Due', new FormatDayPipe().transform(dueDate)],
      ['Owner', active.ownerName() ?? ''],
      ['Assignee', assignees.map(({ user }) => nameOf(user)).join(', ') || 'Nobody yet'],
      ...(ownRole ? [['Your role', ownRole] as const] : []),
      ['Client', active.isClientIncluded() ? 'Included' : 'Not included'],
      ...(tags.length ? [['Tags', tags.map(({ name }) => name).join(', ')] as const] : []),
      ...(teams.length ? [['Only for', teams.map(({ name }) => name).join(', ')] as const] : []),
      ...(reopenReason ? [['Reopened', reopenReason] as const] : []),
    ];
  });
}

/**
 * The sold amount comes from `fxAmount` rather than straight from a field, while the bought amount
 * is `amountTo` as it stands. An order without a recipient account has two facts instead of three.
 */
function factsOfOrder(order: Order): CaseFact[] {
  const { currencyFrom, amountTo, currencyTo } = order;
  const recipient = recipientAccountOf(order);
  return [
    ['Sells', amountText(fxAmount(order), currencyFrom.currencyName)],
    ['Buys', amountText(amountTo, currencyTo.currencyName)],
    ...(recipient ? [['Recipient', AccountUtils.getTitle(recipient)] as const] : []),
  ];
}

/**
 * The recipient is listed only if the request has an account. Type and state are passed through
 * the enum formatter, so that raw values aren't shown.
 */
function factsOfTransfer({ amount, currency, type, state, account }: TransferRequest): CaseFact[] {
  const enumFormatter = new EnumFormatterPipe();
  return [
    ['Amount', amountText(amount, currency.currencyName)],
    ['Kind', enumFormatter.transform(type)],
    ...(account ? [['Recipient', AccountUtils.getTitle(account)] as const] : []),
    ['Status', enumFormatter.transform(state)],
  ];
}

/**
 * Either half of the record may be missing. The rows stay in place with empty values, so it's up
 * to the display how to treat those.
 */
function factsOfClient({ profile, company }: UserRecord): CaseFact[] {
  return [
    ['Name', profile ? nameOf({ ...profile, type: 'user' }) : ''],
    ['E-mail', profile?.email ?? ''],
    ['Company', company?.companyName ?? ''],
  ];
}
