/*
 * Shows one client as a row that opens to the full record. The row is drawn from `shown`, which
 * starts as the lean record of the list, while the details need the full record that `load`
 * fetches at the first opening. Changes reported by the details update the row and go on to the
 * parent, but don't replace the loaded record. Until that record arrives, a skeleton shows, or the
 * failure with a retry.
 */
import { Component, OnInit, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { everTrue } from '@app/core/helpers/ever.true';
import { isSameId } from '@app/core/lists/by.id';
import { messageOf } from '@app/core/requests/failure';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import type { ProfilePermissions } from '../clients/details/profile.permissions';
import {
  NO_SCORE,
  columnClasses,
  getToolTip,
  profileStatus,
  riskBadge,
  riskScore,
  showActiveStripColor,
} from './user.card.texts';
import { AdminUserDetailComponent } from './user-detail.component';

/** A client in the older list. Clicking it opens the whole record. */
@Component({
  selector: 'app-admin-user-card',
  imports: [AdminUserDetailComponent, BrioIconComponent, BrioSkeletonComponent, BrioStateComponent, FormatDatePipe],
  host: { class: 'block border-b border-line text-control' },
  template: `
    @let client = shown();
    <button
      type="button"
      class="relative flex min-h-row w-full flex-wrap items-center gap-x-4 gap-y-1 px-gutter text-left max-lg:min-h-14 max-lg:py-2"
      [class]="columnClasses + (verticallyCollapsed() ? ' bg-sunken' : ' hover:bg-sunken/50')"
      [attr.aria-expanded]="verticallyCollapsed()"
      (click)="loadFullUserData()"
    >
      <span
        class="absolute inset-y-1 left-0 w-1 rounded-r-sm"
        [class]="isComplete() ? 'bg-success' : 'bg-warning'"
        aria-hidden="true"
      ></span>
      <b class="truncate max-lg:basis-full" [class.text-base]="verticallyCollapsed()">{{
        client.company?.companyName || client.profile?.fullName
      }}</b>
      <span class="truncate">{{ client.profile?.fullName }}</span>
      <span class="text-ink-soft">{{ client.company?.reference }}</span>
      <span class="max-lg:hidden">{{ client.profile?.createdAt | formatDate }}</span>
      @for (badge of badges; track badge.key) {
        @let state = badgeState(badge.key);
        <span [class]="state === 'Pending' ? 'font-bold' : 'max-lg:hidden'">
          <span class="lg:sr-only">{{ badge.name }}</span> {{ state }}
        </span>
      }
      <span>
        @if (risk(); as badge) {
          <span class="br-badge max-w-full truncate" [class]="badge.classes">
            {{ badge.name }}
            @if (score(); as score) {
              <span class="font-normal">&nbsp;· {{ score }}</span>
            }
          </span>
        }
      </span>
      <span [class]="status().classes">{{ status().name }}</span>
      <br-icon
        name="keyboard_arrow_down"
        class="text-ink-soft transition-transform duration-quick max-lg:absolute max-lg:top-4 max-lg:right-gutter"
        [class.rotate-180]="verticallyCollapsed()"
      />
    </button>
    @if (hasOpened()) {
      <div class="px-gutter pt-3 pb-6" [hidden]="!verticallyCollapsed()">
        @if (user(); as fullUser) {
          <!-- The list doesn't wait for everything that a client's details need. -->
          @defer (on immediate) {
            <app-admin-user-detail
              [user]="fullUser"
              [permissions]="permissions()"
              (onUpdateUser)="shown.set($event); onUpdateUser.emit($event)"
              (onReload)="onReload.emit($event)"
            />
          } @placeholder {
            <br-skeleton rows="6" />
          } @error {
            <br-state
              kind="failed"
              heading="This client did not load"
              text="Check your connection and reload the page."
            />
          }
        } @else if (failure()) {
          <br-state kind="failed" heading="This client did not load" [text]="failure()" (action)="load()" />
        } @else {
          <br-skeleton rows="6" />
        }
      </div>
    }
  `,
})
export class AdminUserCardComponent implements OnInit {
  readonly leanUser = input.required<UserRecord>();
  /** The id of the client that is open from the start. */
  readonly activeUserID = input<number | string | null>();
  readonly permissions = input.required<ProfilePermissions>();
  readonly onSelectUser = output<string>();
  readonly onUpdateUser = output<UserRecord>();
  readonly onReload = output<boolean>();

  private readonly admin = inject(AdminService);
  /**
   * True while the details are open, whatever the name suggests: `aria-expanded` takes it as it
   * is, and the details are hidden when it is false.
   */
  protected readonly verticallyCollapsed = signal(false);
  /** Once opened, the details are only hidden, so that unfinished input is kept. */
  protected readonly hasOpened = everTrue(() => this.verticallyCollapsed());
  /**
   * Stays undefined until a load succeeds. After that `loadFullUserData` finds it filled and
   * doesn't load again.
   */
  protected readonly user = signal<UserRecord | undefined>(undefined);
  protected readonly failure = signal('');
  /** The client, with the changes made in the details below. */
  protected readonly shown = linkedSignal(() => this.leanUser());
  protected readonly status = computed(() => profileStatus(this.shown().company?.status));
  /**
   * Without a badge the template shows no score either, since the score sits inside it.
   */
  protected readonly risk = computed(() => riskBadge(this.shown().company?.risk));
  /** Empty if there are no scores. */
  protected readonly score = computed(() => {
    const score = riskScore(this.shown().company?.riskScores);
    return score === NO_SCORE ? '' : score.trim();
  });
  protected readonly columnClasses = columnClasses;
  /**
   * `as const` keeps the keys as the two literal types that `badgeState` accepts; plain strings
   * would not fit its parameter.
   */
  protected readonly badges = [
    { key: 'onboarding', name: 'Onboarding' },
    { key: 'kyc', name: 'KYC' },
  ] as const;
  protected readonly isComplete = computed(() => showActiveStripColor(this.shown()));

  /**
   * Required inputs can't be read in the constructor yet, so the check waits until here. It runs
   * once, so a later change of `activeUserID` opens nothing. Passing false keeps the parent from
   * being told of a selection that the operator didn't click.
   */
  ngOnInit(): void {
    if (this.activeUserID() && isSameId(this.activeUserID(), this.leanUser().id)) this.loadFullUserData(false);
  }

  /** The last word of the badge's text, as the column heading says the rest. */
  protected badgeState(badge: 'onboarding' | 'kyc'): string {
    // With a text such as "KYC Pending" this gives "Pending", the word that the template looks for
    // to show the state in bold. `split` returns at least one part, so the last one exists.
    return getToolTip(this.shown(), badge).split(' ').at(-1)!;
  }

  /**
   * A click closes the row as well as opens it, and the id is emitted both times. The record is
   * requested only while there is none, so reopening after a successful load makes no request and
   * keeps what is on screen.
   */
  protected loadFullUserData(shouldEmit = true): void {
    this.verticallyCollapsed.update((isOpen) => !isOpen);
    if (shouldEmit) this.onSelectUser.emit(`${this.leanUser().id}`);
    if (!this.user()) void this.load();
  }

  protected async load(): Promise<void> {
    // Clearing the old failure first brings back the skeleton during a retry, because without a
    // record the template shows the failure for as long as its text isn't empty.
    this.failure.set('');
    try {
      this.user.set((await firstValueFrom(this.admin.getUserDetails(`${this.leanUser().id}`))).user);
    } catch (failure) {
      // `user` stays undefined here, so both the retry and the next click on the row load again.
      this.failure.set(messageOf(failure));
    }
  }
}
