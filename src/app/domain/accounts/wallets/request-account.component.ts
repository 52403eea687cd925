/*
 * Loads the wallets that can still get a bank account, lets the user tick some or all, and sends
 * their IDs in one request. Loading starts in the constructor and moves the template from a
 * skeleton to a list, an empty state or a failure with a retry. The set of ticked IDs is the only
 * record of the selection, and both the single checkboxes and the one for all wallets are derived
 * from it. A successful request closes the panel, while a failed one keeps the selection. Opening
 * a request and leaving the panel are both tracked.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, computed, inject, signal } from '@angular/core';

import { GA_CATEGORY, GA_EVENTS, GA_LABEL } from '@app/core/analytics/ga.tracker';
import { GoogleAnalytics } from '@app/core/analytics/google.analytics';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { ToasterService } from '@app/core/notices/toaster.service';
import { GENERIC_ERROR, messageOf } from '@app/core/requests/failure';
import type { Wallet } from '@app/domain/wallets/wallet';
import { WalletDropdownLabelComponent } from '@app/domain/wallets/wallet-dropdown-label.component';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';

/** Requests local and global bank accounts for wallets that don't have one yet. */
@Component({
  selector: 'app-request-account',
  imports: [
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioPanelComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    WalletDropdownLabelComponent,
  ],
  template: `
    <br-panel heading="Request accounts" [busy]="busy()">
      @if (failure(); as text) {
        <br-state kind="failed" heading="Your wallets did not load" [text]="text" (action)="load()" />
      } @else if (wallets()?.length) {
        <p class="text-ink-soft">Others can then pay into these wallets by bank transfer.</p>
        <div class="divide-y divide-line">
          <div class="pb-3">
            <br-checkbox
              label="All wallets"
              [checked]="isAllChecked()"
              [indeterminate]="!!checked().size && !isAllChecked()"
              (checkedChange)="selectAll($event)"
            />
          </div>
          @for (wallet of wallets(); track wallet.id) {
            <br-checkbox
              class="w-full *:w-full *:items-center [&_label>span:last-child]:flex-1"
              [checked]="checked().has(wallet.id)"
              (checkedChange)="select(wallet.id, $event)"
              ><app-wallet-dropdown-label [item]="wallet"
            /></br-checkbox>
          }
        </div>
      } @else if (wallets()) {
        <br-state
          icon="account_balance"
          heading="No wallets left"
          text="Each of your wallets has a bank account, or will have one soon."
        />
      } @else {
        <br-skeleton rows="5" />
      }
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
      <br-button
        panelFooter
        label="Request accounts"
        [busy]="busy()"
        [disabled]="!wallets()?.length"
        (onClick)="request()"
      />
    </br-panel>
  `,
})
export class RequestAccountComponent {
  private readonly panel = inject(DialogRef);
  private readonly service = inject(WalletService);
  private readonly toaster = inject(ToasterService);
  private readonly analytics = inject(GoogleAnalytics);
  private readonly action = oneAtATime();

  protected readonly busy = this.action.busy;
  /** `undefined` until the first response. */
  protected readonly wallets = signal<Wallet[] | undefined>(undefined);
  /**
   * An empty string means no failure. The template tests this first, so a message hides the list
   * and the skeleton.
   */
  protected readonly failure = signal('');
  /**
   * Replaced by a new set on each change and never mutated, since a signal notifies its readers
   * only when it gets a different reference.
   */
  protected readonly checked = signal<ReadonlySet<number>>(new Set());
  /**
   * Comparing sizes is enough because the IDs come from the loaded wallets. With 2 of 3 ticked
   * this is false and the checkbox shows as indeterminate. Before loading, 0 is compared with
   * `undefined`, which is false too.
   */
  protected readonly isAllChecked = computed(() => this.checked().size === this.wallets()?.length);

  constructor() {
    // Covers every way of closing the panel.
    inject(DestroyRef).onDestroy(() => this.track(GA_CATEGORY.GET_VIRTUAL_ACCOUNT_SIDE_PANEL, GA_EVENTS.CLOSE));
    // Not awaited, as a constructor can't wait. `load` catches its own failures, so no rejection
    // goes unhandled.
    void this.load();
  }

  protected async load(): Promise<void> {
    // Clearing the message first brings the skeleton back during a retry, as `wallets` is still
    // `undefined` then.
    this.failure.set('');
    try {
      this.wallets.set((await this.service.getWalletsToLink()).wallets);
    } catch (failure) {
      this.failure.set(messageOf(failure, GENERIC_ERROR));
    }
  }

  protected selectAll(isChecked: boolean): void {
    // The checkbox for all wallets is rendered only once the list has entries, so `wallets()` is
    // defined here.
    this.checked.set(new Set(isChecked ? this.wallets()!.map(({ id }) => id) : []));
  }

  protected select(id: number, isChecked: boolean): void {
    // The ID is taken out in either case and added back only if ticked. From 3 and 5, unticking 3
    // leaves 5.
    const others = [...this.checked()].filter((other) => other !== id);
    this.checked.set(new Set(isChecked ? [...others, id] : others));
  }

  protected async request(): Promise<void> {
    // Tracked before the selection is checked, so clicks with nothing ticked count as well.
    this.track(GA_CATEGORY.GET_VIRTUAL_ACCOUNT, GA_EVENTS.CLICK);
    // Walks the wallets instead of the set, so IDs are sent in list order, not in the order of
    // ticking. With wallets 3, 5 and 8, ticking 8 and then 3 sends 3 and 8.
    const walletIds = this.wallets()!.flatMap(({ id }) => (this.checked().has(id) ? [id] : []));
    // The button is disabled only when there are no wallets, so an empty selection has to be
    // caught here.
    if (!walletIds.length) return this.toaster.warning('Please select minimum one wallet.');
    await this.action.run(async () => {
      // Caught inside the action, so a failure becomes a notice and the panel stays open for
      // another try.
      try {
        await this.service.requestToLinkAccount(walletIds);
        this.toaster.success('Your requested accounts will be created soon.');
        // Destroying the panel also triggers the tracking set up in the constructor, so a
        // successful request is followed by a close event.
        this.close();
      } catch (failure) {
        this.toaster.error(messageOf(failure, GENERIC_ERROR));
      }
    });
  }

  protected close(): void {
    this.panel.close();
  }

  private track(category: string, action: string): void {
    this.analytics.trackEvent(category, action, GA_LABEL.GET_VIRTUAL_ACCOUNT_SIDE_PANEL);
  }
}
