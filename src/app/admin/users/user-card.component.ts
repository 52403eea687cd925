import { Component, OnInit, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { isSameId } from '@app/core/lists/by.id';
import { messageOf } from '@app/core/requests/failure';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import type { ProfilePermissions } from '../clients/details/profile.permissions';
import { getToolTip, profileStatus, riskBadge, riskScore, showActiveStripColor } from './user.card.texts';
import { AdminUserDetailComponent } from './user-detail.component';

/** One client of the earlier list. A click opens all that is known of it. */
@Component({
  selector: 'app-admin-user-card',
  imports: [AdminUserDetailComponent, BrioIconComponent, BrioSkeletonComponent, BrioStateComponent, FormatDatePipe],
  host: { class: 'relative block border-b border-line text-control' },
  template: `
    <span
      class="absolute inset-y-1.5 left-0 w-1 rounded-r-sm"
      [class]="isThrough() ? 'bg-success' : 'bg-line'"
      aria-hidden="true"
    ></span>
    @let client = shown();
    <button
      type="button"
      class="flex min-h-14 w-full flex-wrap items-center gap-x-4 gap-y-1 px-gutter py-2 text-left hover:bg-sunken/50"
      [attr.aria-expanded]="verticallyCollapsed()"
      (click)="loadFullUserData()"
    >
      <span class="mr-auto min-w-0 max-md:basis-full">
        <b class="block truncate">{{ client.company?.companyName || client.profile?.fullName }}</b>
        <span class="text-sm text-ink-soft">
          {{ client.profile?.fullName }} · {{ client.company?.reference }} · joined
          {{ client.profile?.createdAt | formatDate }}
        </span>
      </span>
      <span class="text-sm text-ink-soft max-lg:hidden">{{ tip('onboarding') }}</span>
      <span class="br-badge" [class]="client.company?.isKYBDone ? 'br-badge-success' : 'br-badge-warning'">{{
        tip('kyc')
      }}</span>
      @if (risk(); as badge) {
        <span class="br-badge" [class]="badge.look">
          {{ badge.name }}<span class="font-normal max-md:hidden">&nbsp;· {{ score() }}</span>
        </span>
      }
      <span class="br-badge" [class]="status().look">{{ status().name }}</span>
      <br-icon
        name="keyboard_arrow_down"
        class="text-ink-soft transition-transform duration-quick"
        [class.rotate-180]="verticallyCollapsed()"
      />
    </button>
    @if (verticallyCollapsed()) {
      <div class="px-gutter pt-2 pb-8">
        @if (user(); as full) {
          <!-- The list does not wait for all that can be done with one client. -->
          @defer (on immediate) {
            <app-admin-user-detail
              [user]="full"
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
  /** Of the client that is open from the start. */
  readonly activeUserID = input<number | string | null>();
  readonly permissions = input.required<ProfilePermissions>();
  readonly onSelectUser = output<string>();
  readonly onUpdateUser = output<UserRecord>();
  readonly onReload = output<boolean>();

  private readonly admin = inject(AdminService);
  protected readonly verticallyCollapsed = signal(false);
  protected readonly user = signal<UserRecord | undefined>(undefined);
  protected readonly failure = signal('');
  /** With what is changed below. */
  protected readonly shown = linkedSignal(() => this.leanUser());
  protected readonly status = computed(() => profileStatus(this.shown().company?.status));
  protected readonly risk = computed(() => riskBadge(this.shown().company?.risk));
  protected readonly score = computed(() => riskScore(this.shown().company?.riskScores));
  protected readonly isThrough = computed(() => showActiveStripColor(this.shown()));

  ngOnInit(): void {
    if (this.activeUserID() && isSameId(this.activeUserID(), this.leanUser().id)) this.loadFullUserData(false);
  }

  protected tip(badge: 'onboarding' | 'kyc'): string {
    return getToolTip(this.shown(), badge);
  }

  protected loadFullUserData(isReported = true): void {
    this.verticallyCollapsed.update((isOpen) => !isOpen);
    if (isReported) this.onSelectUser.emit(`${this.leanUser().id}`);
    if (!this.user()) void this.load();
  }

  protected async load(): Promise<void> {
    this.failure.set('');
    try {
      this.user.set((await firstValueFrom(this.admin.getUserDetails(`${this.leanUser().id}`))).user);
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }
}
