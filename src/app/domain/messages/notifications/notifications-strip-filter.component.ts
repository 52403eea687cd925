/*
 * Turns the choice of a kind pill and a date range into conditions on the filter object that the
 * parent passes in, which does the requesting. Each accepted change follows the same order:
 * remember the choice for display, set the conditions, then go to page 1. On a phone, the dates
 * stay hidden until a button opens them.
 */
import { Component, OnInit, computed, input, signal } from '@angular/core';
import { endOfDay, startOfDay, subDays } from 'date-fns';

import type { NotificationFilter } from '@app/domain/messages/notification.filter';
import { kindOptions } from '@app/domain/messages/notification.kinds';
import { BrioDateFilterComponent } from '@brio/date-filter.component';
import type { BrioDateRange } from '@brio/date-range.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { today } from '@brio/now';
import { onPhone } from '@brio/phone';
import { BrioPillsComponent } from '@brio/pills.component';

const entityTypes = kindOptions('accounts', 'orders', 'requests', 'users', 'reporting-requests');
const websiteTypes = [
  { name: 'ALL', value: '' },
  { name: 'Anonymous', value: 'anonymous-fund-requests' },
  { name: 'Transfer', value: 'known-fund-requests' },
  { name: 'Early Access', value: 'contact' },
  { name: 'Help', value: 'help' },
  { name: 'Subscription', value: 'subscribed-emails' },
  { name: 'Rejected Clients', value: 'rejected-clients' },
];

/** Filters a screen's notifications by kind and date. Also loads the first page. */
@Component({
  selector: 'app-notifications-strip-filter',
  imports: [BrioDateFilterComponent, BrioIconButtonComponent, BrioPillsComponent],
  host: { class: 'block' },
  template: `
    <div class="flex items-center gap-3 max-md:flex-wrap">
      <br-pills
        class="flex-1"
        label="Kind"
        [options]="labels()"
        [value]="activeFilter()"
        (onChange)="onChangeEntityType($event.value)"
      />
      @if (isPhone()) {
        <br-icon-button
          icon="calendar_month"
          [label]="showFilters() ? 'Hide dates' : 'Choose dates'"
          (onClick)="toggleFilters()"
        />
      }
      @if (!isPhone() || showFilters()) {
        <br-date-filter label="Date" [value]="dateRange()" (valueChange)="onChangeDate($event)" />
      }
    </div>
  `,
})
export class NotificationsStripFilterComponent implements OnInit {
  readonly notificationFilter = input.required<NotificationFilter>();
  readonly source = input<string>();

  protected readonly isPhone = onPhone();
  protected readonly showFilters = signal(false);
  protected readonly activeFilter = signal('');
  /**
   * Worked out once, when the component is created: on 31 March it runs from 1 March to 31 March.
   */
  protected readonly dateRange = signal<BrioDateRange>({ from: subDays(today(), 30), to: today() });
  protected readonly labels = computed(() => (this.source() === 'website' ? websiteTypes : entityTypes));

  ngOnInit(): void {
    // Needs to wait for ngOnInit, because the required filter input can't be read in the
    // constructor. It applies the default range, which leads to the first request.
    this.onChangeDate(this.dateRange());
  }

  onChangeEntityType(value: string): void {
    this.activeFilter.set(value);
    // The pill for all kinds has an empty value, which becomes null so that no kind is sent.
    this.notificationFilter().setStripFilter('entityType', value || null);
    this.notificationFilter().setPage(1);
  }

  /** Both days are included in full. If the range is cleared, the previous one stays and is shown again. */
  onChangeDate(range: BrioDateRange): void {
    // The copy matters: a signal ignores a value identical to its current one, so setting the same
    // object again would not make the date field show the old range.
    if (!range.from || !range.to) return this.dateRange.update((current) => ({ ...current }));
    this.dateRange.set(range);
    this.notificationFilter().setStripFilter('dateFrom', startOfDay(range.from).getTime());
    this.notificationFilter().setStripFilter('dateTo', endOfDay(range.to).getTime());
    // Comes after both bounds are set, so that the request has the complete range. Choosing 5
    // January twice gives 00:00:00.000 to 23:59:59.999 of that day, in local time.
    this.notificationFilter().setPage(1);
  }

  toggleFilters(): void {
    this.showFilters.update((isOpen) => !isOpen);
  }
}
