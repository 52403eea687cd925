/*
 * Shows one reminder and, on a click, opens the note or order behind it before marking it as seen
 * on the back end. Only when that has succeeded, and the reminder has been sent once, does the
 * card drop its unseen look and lower the unread count in the store. An order has to be fetched
 * first, so the operator may have left the page by the time it arrives. Reminders the operator
 * can't open are shown as plain text without a button.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { SetUnreadReminderCount } from '@app/domain/messages/notifications.action';
import { NotificationTime } from '@app/domain/messages/notification-time.pipe';
import { getUnreadReminderCount } from '@app/domain/messages/notifications.state';
import type { IReminder } from '@app/domain/messages/reminder';
import { ReminderService } from '@app/domain/messages/reminder.service';
import { NotesModalService } from '@app/domain/notes/notes.modal.service';
import { setActiveOrder } from '@app/domain/orders/admin.orders.action';
import { OrderService } from '@app/domain/orders/order.service';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { BrioIconComponent } from '@brio/icon.component';

/** A reminder. Clicking it opens its note or order, and marks the reminder as seen. */
@Component({
  selector: 'app-reminders-card',
  imports: [BrioIconComponent, NgTemplateOutlet, NotificationTime],
  host: { class: 'block' },
  template: `
    @if (canOpen()) {
      <button
        type="button"
        class="-mx-3 flex w-[calc(100%+1.5rem)] items-center gap-3 rounded-md px-3 py-2 text-left transition-colors duration-quick hover:bg-sunken/50"
        [attr.aria-busy]="opening.busy()"
        (click)="onClicked()"
      >
        <ng-container [ngTemplateOutlet]="content" />
      </button>
    } @else {
      <div class="flex items-center gap-3 py-2"><ng-container [ngTemplateOutlet]="content" /></div>
    }
    <ng-template #content>
      <span class="inline-flex size-8 shrink-0 items-center justify-center rounded-full bg-sunken text-ink-soft">
        <br-icon [name]="reminder().notes ? 'sticky_note_2' : 'swap_horiz'" />
      </span>
      <span class="min-w-0 flex-1">
        <span class="block truncate" [class.font-bold]="!isSeen() && canOpen()">{{
          reminder().notes?.description || reminder().notes?.title || reminder().caseManagement?.subject || 'Reminder'
        }}</span>
        <span class="block truncate text-ink-soft">
          @if (reminder().notes; as note) {
            Note{{ note.entityReference ? ' on ' + note.entityReference : '' }}
          } @else {
            Order {{ reminder().caseManagement?.reference }}
          }
        </span>
      </span>
      @if (!isSeen() && canOpen()) {
        <span class="size-2 shrink-0 rounded-full bg-brand"><span class="sr-only">Not seen yet</span></span>
      }
      <span class="shrink-0 text-right text-ink-soft">{{ reminder().date | notificationTime }}</span>
    </ng-template>
  `,
})
export class RemindersCardComponent {
  readonly reminder = input.required<IReminder>();

  private readonly store = inject(Store);
  private readonly reminders = inject(ReminderService);
  private readonly notes = inject(NotesModalService);
  private readonly orders = inject(OrderService);
  private readonly operations = inject(OperationsModalService);
  private readonly toaster = inject(ToasterService);
  private readonly unreadReminderCount = this.store.selectSignal(getUnreadReminderCount);
  private readonly hasLeftPage = watchPageLeave();
  protected readonly opening = oneAtATime();
  /**
   * Looked up once, when the card is created. It matters for reminders without a note, as canOpen
   * lets notes through regardless.
   */
  private readonly canSeeOrders = inject(AppDataService).checkIfPermissionExist(CorePermission.showTransaction);
  /** Every operator may open notes, but orders need a permission. */
  protected readonly canOpen = computed(() => !!this.reminder().notes || this.canSeeOrders);
  /**
   * Follows the reminder but can also be set here, so the card changes right after a click without
   * a reload. A new reminder object from the parent replaces the local value with the one it
   * carries.
   */
  protected readonly isSeen = linkedSignal(() => !!this.reminder().isSeenByUser);

  protected onClicked(): Promise<void> {
    // Runs through opening, whose busy state the button reports as aria-busy until the steps below
    // have ended.
    return this.opening.run(async () => {
      const { id, notes, caseManagement, sentOnce } = this.reminder();
      try {
        // A note takes precedence: a reminder with both a note and an order opens the note.
        if (notes)
          this.notes.showNotesPopup(`${notes.entity}`, `${notes.entityId}`, true, notes, notes.entityReference);
        else if (caseManagement) {
          // The reminder carries only the order's reference, while the store action needs its id,
          // so the order is fetched first.
          const order = await firstValueFrom(this.orders.getOrderWithReference(caseManagement.reference));
          // Stops the side panel from opening over another page. The reminder isn't marked as seen
          // either, since its order was not shown.
          if (this.hasLeftPage()) return;
          this.operations.showTransactionSidePanel();
          this.store.dispatch(setActiveOrder({ id: order.id }));
        } else return;
        // A seen reminder can be opened again, but it isn't reported a second time and the unread
        // count isn't lowered twice.
        if (this.isSeen()) return;
        await this.reminders.markReminderSeen(id);
      } catch (failure) {
        // Covers both a failed order request and a failed marking. In the latter case the note or
        // order is already open, but the card stays unseen and the count unchanged, so another
        // click tries again.
        return this.toaster.warning(messageOf(failure));
      }
      // A reminder that hasn't been sent yet is still to come, so it isn't shown as seen yet.
      if (!sentOnce) return;
      this.isSeen.set(true);
      // Read after the requests, so it includes changes made while they ran. A count of 3 becomes
      // 2, and 0 stays 0 instead of turning negative.
      const count = this.unreadReminderCount();
      if (count > 0) this.store.dispatch(SetUnreadReminderCount(count - 1));
    });
  }
}
