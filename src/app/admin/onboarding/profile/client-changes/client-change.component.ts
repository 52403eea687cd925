/*
 * Shows the field changes that a client has asked for and sends the operator's decisions, for one
 * field or for the whole request. Both kinds take the same path: recheck reads the request again
 * and compares it with what is shown, send passes the outcome of that check along with the
 * decision, and resultIfDone can find out whether the decision is already stored. The changes
 * signal is the shared state: decide writes the new status into it, recheck may replace it, and
 * the buttons and decideAll read it.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { watchPageLeave } from '@app/core/pages/watch.page.leave';
import { ConnectionFailure, messageOf } from '@app/core/requests/failure';
import { type OnceAction, OnceOnly, onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { findRow } from '@app/core/requests/responses';
import { type ChangeDecision, EProfileActionStatus, type FieldChange } from '@app/domain/onboarding/profile.action';
import { AdminService, type ClientChange } from '@app/domain/people/admin.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { breakWord } from './break.word';

const { PENDING, APPROVED, REJECTED } = EProfileActionStatus;
/** Includes the owner, as several owners may change the same field. */
const isSameField = (first: FieldChange, second: FieldChange) =>
  first.field === second.field && first.type === second.type && first.uboId === second.uboId;

const APPROVED_MESSAGE = 'User profile updated';
const REJECTED_MESSAGE = 'The changes were rejected.';

/** A client's request to change its profile, with the old and new value of each field. */
@Component({
  selector: 'app-client-change',
  imports: [BrioButtonComponent, BrioIconComponent, BrioPanelComponent],
  template: `
    <br-panel
      editableWhileBusy
      [heading]="request().company?.companyName || 'Client change'"
      [busy]="deciding.busy() || !!running().length"
    >
      <p class="text-ink-soft">{{ request().profile?.fullName || 'The client' }} has asked to change this.</p>
      <ul class="divide-y divide-line border-y border-line">
        @for (change of changes(); track $index) {
          @let name = breakWord(change.field);
          <li class="flex flex-wrap items-center gap-x-4 gap-y-2 py-3">
            <div class="mr-auto min-w-0">
              <span class="block text-sm text-ink-soft first-letter:uppercase">{{ name }}</span>
              <span class="flex flex-wrap items-center gap-x-2 wrap-anywhere">
                <s class="text-ink-soft">{{ textOf(change.changes.oldValue) }}</s>
                <br-icon class="size-4! text-ink-soft" name="arrow_forward" />
                <b>{{ textOf(change.changes.newValue) }}</b>
              </span>
            </div>
            @if (change.status === status.APPROVED) {
              <span class="br-badge br-badge-success">Approved</span>
            } @else if (change.status === status.REJECTED) {
              <span class="br-badge br-badge-error">Rejected</span>
            } @else if (canDecide) {
              <br-button
                size="sm"
                variant="secondary"
                label="Accept"
                [busy]="running().includes(change)"
                [disabled]="deciding.busy()"
                (onClick)="decide(change, status.APPROVED)"
              >
                <span class="sr-only">{{ name }}</span>
              </br-button>
              <br-button
                size="sm"
                variant="quiet-danger"
                label="Reject"
                [disabled]="running().includes(change) || deciding.busy()"
                (onClick)="decide(change, status.REJECTED)"
              >
                <span class="sr-only">{{ name }}</span>
              </br-button>
            }
          </li>
        }
      </ul>
      @if (canDecide && showAllButton()) {
        <ng-container panelFooter>
          <br-button
            variant="quiet-danger"
            label="Reject all"
            [disabled]="deciding.busy() || !!running().length"
            (onClick)="decideAll(false)"
          />
          <br-button
            label="Accept all"
            [disabled]="!!running().length"
            [busy]="deciding.busy()"
            (onClick)="decideAll(true)"
          />
        </ng-container>
      }
    </br-panel>
  `,
})
export class ClientChangeComponent {
  readonly request = input.required<ClientChange>();
  /** Emits after each decision, and if the request is no longer pending. */
  readonly decided = output<void>();

  private readonly admin = inject(AdminService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly panel = inject(DialogRef);
  /**
   * Covers the decision on the whole request, and its busy state blocks the buttons of the fields.
   * Single decisions are tracked per field in running instead, so the buttons of the other fields
   * stay usable.
   */
  protected readonly deciding = onceOnly();
  private readonly once = inject(OnceOnly);
  private readonly hasLeftPage = watchPageLeave();
  protected readonly canDecide = inject(AppDataService).checkIfPermissionExist(CorePermission.clientsWrite);
  protected readonly status = EProfileActionStatus;
  protected readonly breakWord = breakWord;
  /**
   * Starts from the request and is reset when the input changes. In between, decisions and
   * rechecks update this copy and leave the input as it is.
   */
  protected readonly changes = linkedSignal(() => this.request().action ?? []);
  /**
   * Holds the change objects themselves and is searched by identity, so decide has to remove the
   * same object that it added.
   */
  protected readonly running = signal<readonly FieldChange[]>([]);
  protected readonly showAllButton = computed(() => this.changes().some(({ status }) => status === PENDING));

  protected textOf(value: unknown): string {
    // Only null, undefined and '' become a dash. 0 and false are real values and appear as "0" and
    // "false", which a plain truthiness test would hide.
    return value === null || value === undefined || value === '' ? '-' : `${value}`;
  }

  /** Returns whether it was done. If it failed, the operator has been told why. */
  protected async decide(change: FieldChange, status: EProfileActionStatus): Promise<boolean> {
    if (this.running().includes(change)) return false;
    const { id, userRecordId } = this.request();
    const body = { action: status, isAllApproved: false, isAllRejected: false, field: change.field, userRecordId };
    this.running.update((changes) => [...changes, change]);
    try {
      const decision: OnceAction<{ success: boolean }, Seen<number>> = {
        record: ['profile change', id],
        // Compares this field alone, so a change to another field of the request doesn't count
        // against this decision.
        check: () => this.recheck([change]),
        send: (seen) => firstValueFrom(this.admin.updateSingleProfileRecord(seen, { ...body, data: [change] })),
        resultIfDone: async () => {
          // Searches all statuses, as the request may have left the pending list. The field is
          // matched by its properties because newly read rows are different objects. A result of
          // undefined means that this decision isn't stored.
          const current = (await this.findRequest())?.request.action?.find((field) => isSameField(field, change));
          return current?.status === status ? { success: true } : undefined;
        },
        message: status === APPROVED ? APPROVED_MESSAGE : REJECTED_MESSAGE,
      };
      const { success } = await this.once.run(decision, () => !this.hasLeftPage());
      // A reply can arrive normally and still report no success. Throwing sends it down the same
      // path as a failed request: the operator sees the message, and the field doesn't get the new
      // status.
      if (!success) throw new ConnectionFailure('This was not saved. Please try again.');
      // Matches by field and not by identity, because recheck may have replaced the objects in the
      // meantime. The status is set on a copy, so the signal gets a new array and the view
      // updates.
      this.changes.update((changes) =>
        changes.map((other) => (isSameField(other, change) ? { ...other, status } : other)),
      );
      if (!this.hasLeftPage()) this.decided.emit();
      return true;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return false;
    } finally {
      // Runs after a failure too. Otherwise the row and the whole panel would stay busy.
      this.running.update((changes) => changes.filter((other) => other !== change));
    }
  }

  /** Returns the request and its status. Decided requests pile up, so they're searched only if it's no longer pending. */
  private async findRequest(): Promise<{ status: EProfileActionStatus; request: ClientChange } | undefined> {
    for (const status of [PENDING, APPROVED, REJECTED]) {
      // Waits for one status before trying the next: a pending request costs one search, while one
      // that is found nowhere costs three.
      const request = await this.findWithStatus(status);
      if (request) return { status, request };
    }
    return undefined;
  }

  /** Returns the request if it has this status. */
  private findWithStatus(status: EProfileActionStatus): Promise<ClientChange | undefined> {
    const query = { listAll: false, status, searchQuery: '' };
    return findRow(
      (page) => this.admin.getProfileChanges({ ...page, ...query }),
      ({ id }) => id === this.request().id,
    );
  }

  /** Checks that nobody has changed the request, or the given fields of it, since it was shown. */
  private recheck(fields?: readonly FieldChange[]): Promise<Seen<number>> {
    // A field that no longer exists gives three undefined values. These differ from the values
    // shown before, so a removed field counts as a change.
    const valuesOf = (field?: FieldChange) => [field?.status, field?.changes.oldValue, field?.changes.newValue];
    return ensureUnchanged(this.request().id, {
      recordLabel: 'request',
      shown: this.changes(),
      // Reads pending requests only, so one that has been decided elsewhere comes back as
      // undefined.
      read: async () => (await this.findWithStatus(PENDING))?.action,
      // Without given fields, the list itself supplies them, so an added or removed field alters
      // the length of the result. For a single decision, one entry is compared and the others are
      // ignored.
      dependsOn: (current) => [
        (fields ?? current).map((field) => valuesOf(current.find((other) => isSameField(other, field)))),
      ],
      // Puts the current values in front of the operator, or closes the panel if the request is no
      // longer pending.
      show: (current) => (current ? this.changes.set(current) : this.finish()),
    });
  }

  private finish(): void {
    // Leaving the page holds back the event but not the closing of the panel.
    if (!this.hasLeftPage()) this.decided.emit();
    this.panel.close();
  }

  /** Decides field by field if some were already decided, as a decision on the whole request would overwrite those. */
  protected async decideAll(isAllApproved: boolean): Promise<void> {
    const pending = this.changes().filter(({ status }) => status === PENDING);
    // With 3 of 3 fields pending, one decision covers the request. With 2 of 3 pending, the two
    // are decided one by one.
    if (pending.length === this.changes().length) return this.decideRequest(isAllApproved);
    // Stops at the first failure, which decide has already reported. Fields decided before it keep
    // their status, and the panel stays open for the rest.
    for (const change of pending) if (!(await this.decide(change, isAllApproved ? APPROVED : REJECTED))) return;
    if (isAllApproved) this.toaster.success(APPROVED_MESSAGE);
    // Closes directly and not through finish, because decide has already emitted for each field.
    this.panel.close();
  }

  private async decideRequest(isAllApproved: boolean): Promise<void> {
    const { id, userRecordId } = this.request();
    // Captures the changes as they were shown at the click, before recheck can replace them.
    const body: ChangeDecision = { isAllApproved, isAllRejected: !isAllApproved, userRecordId, data: this.changes() };
    this.loader.setBusy();
    try {
      await this.deciding.run({
        record: ['profile change', id],
        check: () => this.recheck(),
        // A reply without a body becomes true, because undefined stands for "not done" in
        // resultIfDone.
        send: async (seen) => (await firstValueFrom(this.admin.updateProfileRecord(seen, body))) ?? true,
        resultIfDone: async () => {
          const current = await this.findRequest();
          return current?.status === (isAllApproved ? APPROVED : REJECTED) ? true : undefined;
        },
        message: isAllApproved ? APPROVED_MESSAGE : REJECTED_MESSAGE,
      });
      if (isAllApproved) this.toaster.success(APPROVED_MESSAGE);
      this.finish();
    } catch (failure) {
      // The panel isn't closed here, so the operator can try again after a failure.
      this.toaster.error(messageOf(failure));
    } finally {
      // Ends the busy state set above, whether the decision succeeded or failed.
      this.loader.unsetBusy();
    }
  }
}
