/*
 * Lists the pending changes of a profile and lets the user withdraw them one at a time. The input
 * is copied into a signal at the start, the groups on screen are computed from that copy, and each
 * change that is withdrawn or turns out to be decided is taken out of it. A withdrawal compares
 * the change with the server's list, sends the request and then updates the copy, tells the parent
 * and closes the panel once nothing is left to show.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, OnInit, computed, inject, input, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConflictError, GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { UserRecord } from '@app/core/session/user.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import type { FieldChange } from '@app/domain/onboarding/profile.action';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioPanelComponent } from '@brio/panel.component';

/** A director or shareholder of the company. */
export interface Officer {
  id: number | string;
  firstName?: string;
  lastName?: string;
}

const NO_LONGER_PENDING = 'This change is no longer pending: we have decided on it, or it was withdrawn.';

/** Changes to a profile that are waiting for an operator's approval. Until then, they can be withdrawn. */
@Component({
  selector: 'app-profile-changes',
  imports: [BrioButtonComponent, BrioIconComponent, BrioPanelComponent],
  template: `
    <br-panel heading="Changes under review" [busy]="action.busy()">
      <p class="text-ink-soft">We check these changes to {{ type() || 'the profile' }} before they take effect.</p>
      @for (group of groups(); track $index) {
        <section>
          @if (group.name) {
            <h3 class="mb-1 font-bold">{{ group.name }}</h3>
          }
          <ul class="divide-y divide-line border-y border-line">
            @for (change of group.changes; track $index) {
              <li class="flex items-center gap-4 py-3">
                <div class="mr-auto min-w-0">
                  <span class="block text-sm text-ink-soft first-letter:uppercase">{{ breakWord(change.field) }}</span>
                  <span class="flex flex-wrap items-center gap-x-2 wrap-anywhere">
                    <s class="text-ink-soft">{{ textOf(change.changes.oldValue) }}</s>
                    <br-icon class="size-4! text-ink-soft" name="arrow_forward" />
                    <b>{{ textOf(change.changes.newValue) }}</b>
                  </span>
                </div>
                <br-button
                  variant="quiet-danger"
                  size="sm"
                  label="Withdraw"
                  [busy]="beingWithdrawn() === change"
                  [disabled]="action.busy()"
                  (onClick)="withdraw(change)"
                />
              </li>
            }
          </ul>
        </section>
      }
    </br-panel>
  `,
})
export class ProfileChangesComponent implements OnInit {
  /**
   * Read once, in `ngOnInit`. A later value of this input doesn't reach the list on screen.
   */
  readonly changes = input.required<readonly FieldChange[]>();
  /** The user whose changes these are, if not the signed-in user. */
  readonly overrideUser = input<UserRecord>();
  /** What the changes belong to, such as "user details". */
  readonly type = input('');
  /** If given, the changes are grouped by director. */
  readonly directors = input<readonly Officer[]>([]);
  /**
   * Emitted whenever a change leaves the list, whether it was withdrawn here or was found to be no
   * longer pending, so that the parent can refresh its own data.
   */
  readonly updateChanges = output<void>();

  private readonly panel = inject(DialogRef);
  private readonly onboarding = inject(OnboardingService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly signedInUser = inject(Store).selectSignal(getUserProfileData);
  protected readonly action = onceOnly();

  private readonly userProfile = computed(() => this.overrideUser() ?? this.signedInUser());
  /**
   * The panel's own copy, since an input can't be written to from inside and rows have to
   * disappear without waiting for the parent.
   */
  private readonly pendingChanges = signal<readonly FieldChange[]>([]);
  /**
   * The template compares this by object identity, so only the clicked row shows as busy, while
   * `action.busy()` disables the buttons of all rows.
   */
  protected readonly beingWithdrawn = signal<FieldChange | undefined>(undefined);
  /**
   * Groups follow the order of `directors`, and directors without changes are left out. A change
   * that matches no director isn't shown at all: with directors 3 and 4, a change with `uboId` 9
   * appears in no group.
   */
  protected readonly groups = computed(() => {
    // Without directors there is a single group with no name, so no heading. It exists even when
    // its list is empty, which is why `removeFromList` looks at the changes in the groups and not
    // at the number of groups.
    if (!this.directors().length) return [{ name: '', changes: this.pendingChanges() }];
    return this.directors()
      .map(({ id, firstName, lastName }) => ({
        name: [firstName, lastName].filter(Boolean).join(' '),
        changes: this.pendingChanges().filter(({ uboId }) => isSameId(uboId, id)),
      }))
      .filter(({ changes }) => changes.length);
  });

  ngOnInit(): void {
    this.pendingChanges.set(this.changes());
  }

  /** Turns "dateOfBirth" into "date Of Birth". */
  breakWord(field: string): string {
    // The lookahead leaves the capital in place, and a run of capitals stays together: "homeURL"
    // becomes "home URL". The template's CSS capitalises the first letter.
    return field.replace(/([a-z])(?=[A-Z])/g, '$1 ');
  }

  protected textOf(value: unknown): string {
    // Only missing values and empty text become a dash. A plain falsy test would also hide 0 and
    // `false`, which are real values.
    return value === null || value === undefined || value === '' ? '-' : `${value}`;
  }

  protected async withdraw(change: FieldChange): Promise<void> {
    const { field, type, uboId } = change;
    // Needs a profile: either `overrideUser` is given or the signed-in user has been loaded.
    // Otherwise this throws before anything is sent.
    const { id } = this.userProfile()!;
    this.beingWithdrawn.set(change);
    try {
      // The record key has the same parts that `isSame` compares, plus the user, so two fields of
      // one director, or the same field of two directors, count as different records.
      await this.action.run<unknown, Seen<number>>({
        record: ['profile change', id, type, uboId, field],
        check: () =>
          ensureUnchanged(id, {
            recordLabel: 'change',
            shown: change,
            read: () => this.read(change),
            dependsOn: () => [],
            // For a change that the server no longer lists. The row goes away first, then the
            // error stops the withdrawal before `send` and ends up as a message in the `catch`
            // below.
            show: () => {
              this.removeFromList(change);
              throw new ConflictError('change', NO_LONGER_PENDING);
            },
          }),
        send: (userRecordId) => this.onboarding.deleteProfileChange({ userRecordId, action: { field, uboId, type } }),
        // The change being gone from the pending list counts as done. While it is still listed,
        // the result is `undefined`, meaning not done.
        resultIfDone: async () => ((await this.read(change)) ? undefined : true),
      });
      this.removeFromList(change);
      this.toaster.success('Delete request raised');
    } catch (failure) {
      this.toaster.error(messageOf(failure, GENERIC_ERROR));
    } finally {
      // Runs after success and failure alike. Otherwise the row of a refused withdrawal would stay
      // marked as busy.
      this.beingWithdrawn.set(undefined);
    }
  }

  /** Returns `undefined` if the change is no longer pending. */
  private async read(change: FieldChange): Promise<FieldChange | undefined> {
    const { id } = this.userProfile()!;
    const { changes } = await firstValueFrom(this.onboarding.getProfileChanges(`${id}`, change.type ?? ''));
    // The server's answer consists of new objects, so the change has to be found by its key fields
    // and not by identity.
    return changes.find((pending) => isSame(pending, change));
  }

  private removeFromList(change: FieldChange): void {
    // The panel may have been closed while a request was running. Emitting from an output of a
    // destroyed component throws, which would turn a successful withdrawal into an error message.
    if (this.destroyRef.destroyed) return;
    this.updateChanges.emit();
    this.pendingChanges.update((changes) => changes.filter((pending) => !isSame(pending, change)));
    // `groups` is recomputed from the list updated just above. Changes that belong to no listed
    // director don't keep the panel open, as the user couldn't see them anyway.
    if (!this.groups().some(({ changes }) => changes.length)) this.panel.close();
  }
}

/**
 * Old and new values are left out on purpose of identification: a change is known by its field,
 * type and director. `isSameId` is used because the ID can be a string on one side and a number on
 * the other.
 */
function isSame(a: FieldChange, b: FieldChange): boolean {
  return a.field === b.field && a.type === b.type && isSameId(a.uboId, b.uboId);
}
