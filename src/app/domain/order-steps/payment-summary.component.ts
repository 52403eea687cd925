/*
 * Lists what a payment costs as rows of details, and warns if the plan has no allowance left for
 * it. The claim on the plan first passes through `countedClaim`, so with pricing switched off the
 * banner, the allowance row and the fee row disappear together. Nothing is changed here: the
 * banner's button only emits `updatePlan`, and the parent has to act on it.
 */
import { Component, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import type { Currency } from '@app/domain/currencies/currency';
import { OverageFeeTypes } from '@app/domain/subscriptions/lumra.subscriptions';
import type { UsageClaim, Wallet } from '@app/domain/wallets/wallet';
import { Amount, amountText } from '@app/core/format/amount';
import { PLAN_FEE, PricingUtils } from '@app/domain/subscriptions/pricing.utils';
import { getLumraPricingFeatureEnabled } from '@app/domain/subscriptions/subscriptions.feature';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { BrioBannerComponent } from '@brio/banner.component';

/** What a payment costs, which wallet pays, and what the plan still covers. */
@Component({
  selector: 'v-payment-summary',
  imports: [BrioBannerComponent, DetailRowsComponent],
  host: { class: 'flex flex-col gap-5' },
  template: `
    @if (isBeyondPlan()) {
      <br-banner
        [text]="(forOperator() ? 'The client’s' : 'Your') + ' plan has no payments of this kind left this month.'"
        [action]="canChangePlan && !forOperator() ? 'Change plan' : ''"
        (onAction)="updatePlan.emit()"
      />
    }
    <app-detail-rows [rows]="rows()" />
  `,
})
export class PaymentSummaryComponent {
  readonly source = input<Pick<Wallet, 'customReferenceLabel' | 'currency'>>();
  /** Names the payee, as the list of recipients may be showing another page. */
  readonly recipient = input('');
  readonly currency = input<Currency>();
  /**
   * Shown as it's passed in. The fee has its own row but isn't added to this, so the parent
   * decides whether the total includes it.
   */
  readonly total = input.required<Amount>();
  readonly claim = input<UsageClaim>();
  /** Whether an operator is viewing, who can't change the client's plan here. */
  readonly forOperator = input(false, { transform: booleanAttribute });
  readonly updatePlan = output<void>();

  /**
   * Read once on creation. Without this permission the banner still warns, but has no button.
   */
  protected readonly canChangePlan = inject(AppDataService).checkIfPermissionExist(
    CorePermission.writeSubscriptionsMenu,
  );
  private readonly isPricingFeatureEnabled = inject(Store).selectSignal(getLumraPricingFeatureEnabled);
  /** Plans don't count while pricing is switched off. */
  private readonly countedClaim = computed(() => (this.isPricingFeatureEnabled() ? this.claim() : undefined));
  /**
   * Without a claim there's nothing to exceed, so no banner appears before the parent has passed
   * one.
   */
  protected readonly isBeyondPlan = computed(() => {
    const claim = this.countedClaim();
    return !!claim && !PricingUtils.isAllowanceLeft(claim.overageFeeType, claim);
  });
  /**
   * The payee and the total are always listed, even if the payee is still empty. The wallet, the
   * allowance and the fee only get a row if there's something to show.
   */
  protected readonly rows = computed(() => {
    const [source, claim] = [this.source(), this.countedClaim()];
    // The fee and the total share this one currency, which may still be unset.
    const formatAmount = (amount: Amount) => amountText(amount, this.currency()?.currencyName);
    return [
      ...(source ? [{ key: 'From', value: nameOf(source) }] : []),
      { key: 'To', value: this.recipient() },
      ...(claim
        ? [{ key: `Left in ${this.forOperator() ? 'the client’s' : 'your'} plan`, value: remainingAllowances(claim) }]
        : []),
      ...(claim?.overageFee ? [{ key: PLAN_FEE, value: formatAmount(claim.overageFee) }] : []),
      { key: 'Total', value: formatAmount(this.total()) },
    ];
  });
}

/** Includes the currency, as main accounts may have the same name otherwise. */
export function nameOf({ customReferenceLabel, currency }: Pick<Wallet, 'customReferenceLabel' | 'currency'>): string {
  // A label "Payroll" with the currency USD gives "Payroll, USD". Without a label, `filter` drops
  // the gap and leaves "USD" with no comma before it.
  return [customReferenceLabel, currency.currencyName].filter(Boolean).join(', ');
}

/**
 * The type is put in upper case first, so its case in the claim doesn't matter. A type other than
 * local, or a missing one, is counted as international.
 */
function remainingAllowances({ overageFeeType, plan, usage }: UsageClaim): string {
  return overageFeeType?.toUpperCase() === OverageFeeTypes.LOCAL
    ? `${PricingUtils.remainingLocalAllowances(plan, usage?.allowances)} local payments`
    : `${PricingUtils.remainingInternationalAllowances(plan, usage?.allowances)} international payments`;
}
