/*
 * Asks the admin to confirm a debit that the wallet's balance doesn't cover, then settles the
 * deal's inward side with `forceDebit`. The confirmation code is passed in rather than requested
 * here. `forceDebit` hands `money.run` a fresh check of the deal, the request itself and a way to
 * find out whether the debit has already happened. Success ends in `finish`, which emits the
 * updated deal and closes the panel, while most failures leave it open.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, computed, inject, input, output } from '@angular/core';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { amountText } from '@app/core/format/amount';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { isForbidden, messageOf } from '@app/core/requests/failure';
import type { Seen } from '@app/core/requests/seen';
import { OtcService } from '@app/domain/marketplace/otc.service';
import type { OtcDeal } from '@app/domain/marketplace/otc.state';
import { moneyActions } from '@app/domain/wallets/money.action';
import { DealReader } from './deal.reader';
import { isPaid } from './deal.rules';

const WARNING = 'Wallet balance might be negative now.';

/** Debits a client's wallet for a deal although the balance is too low. */
@Component({
  selector: 'v-otc-force-deal',
  imports: [BrioBannerComponent, BrioButtonComponent, BrioPanelComponent],
  template: `
    <br-panel heading="Not enough money in the wallet" [busy]="money.busy()">
      <p>
        {{ otcDealData().companyName || 'The client' }} has less than <b>{{ amount() }}</b> available. You can still
        debit the wallet, but not the frozen part.
      </p>
      <br-banner kind="warning" text="The balance of the wallet may fall below zero." />
      <ng-container panelFooter>
        <br-button variant="secondary" label="Leave deal open" [disabled]="money.busy()" (onClick)="close()" />
        <br-button variant="danger" [label]="'Debit ' + amount()" [busy]="money.busy()" (onClick)="forceDebit()" />
      </ng-container>
    </br-panel>
  `,
})
export class OtcForceDealComponent {
  readonly otcDealData = input.required<OtcDeal>();
  /** The code that confirmed the debit. */
  readonly code = input.required<ConfirmationCode>();
  /**
   * Also emitted when the check before the debit hands over a current deal, so receiving it
   * doesn't prove that this panel made the debit.
   */
  readonly settled = output<OtcDeal>();

  private readonly destroyRef = inject(DestroyRef);
  private readonly panel = inject(DialogRef);
  private readonly deals = inject(OtcService);
  private readonly reader = inject(DealReader);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  protected readonly money = moneyActions();
  /**
   * The sold amount is what the client pays in, so it's the one that is debited.
   */
  protected readonly amount = computed(() => {
    const { amount, currency } = this.otcDealData().sellAmount;
    return amountText(amount, currency);
  });

  protected async forceDebit(): Promise<void> {
    // Read once, so the check, the request and the later comparison all start from the same
    // version of the deal.
    const deal = this.otcDealData();
    this.loader.setBusy();
    try {
      const updated = await this.money.run<OtcDeal, Seen<OtcDeal['id']>>({
        record: ['deal', deal.id],
        // If the reader calls back with the current deal, the panel passes it on and closes
        // instead of offering a debit based on old data.
        check: () => this.reader.recheck(deal, (current) => this.finish(current)),
        send: (id, sendMoneyRequest) =>
          sendMoneyRequest(this.deals.markInwardSettle(id, { forceDebit: true }, this.code())),
        // Reads the deal again and takes a paid inward side as proof that the debit went through,
        // for instance when its answer was lost.
        resultIfDone: () => this.reader.readIf(deal, (current) => isPaid(current, 'inward')),
        message: WARNING,
      });
      this.finish(updated);
      this.toaster.warning(WARNING);
    } catch (failure) {
      // After other failures the panel stays open with the same code, so the admin can try again.
      this.toaster.error(messageOf(failure));
      // The code is no longer valid. The deal's own button asks for a new one.
      if (isForbidden(failure)) this.close();
    } finally {
      this.loader.unsetBusy();
    }
  }

  private finish(deal: OtcDeal): void {
    // The panel may be gone by the time an answer arrives, and Angular throws if an output emits
    // after its component was destroyed.
    if (this.destroyRef.destroyed) return;
    this.settled.emit(deal);
    this.close();
  }

  protected close(): void {
    this.panel.close();
  }
}
