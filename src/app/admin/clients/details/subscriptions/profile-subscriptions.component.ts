/*
 * Shows what a company pays for and lets an operator assign, change or keep a plan. The data comes
 * from companyPricing as one state() signal, from which computed signals derive the cards, the
 * detail rows and the plans on offer. Picking an option sets newPlanId, and savePlan() takes over
 * from there: it asks for confirmation, compares the price and the company's subscriptions with
 * the back end, sends the request, and then updates the store or reloads. What the request depends
 * on is read before the first wait, so later changes on the page don't alter what was confirmed.
 */
import { Component, booleanAttribute, computed, inject, input, linkedSignal } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { amountText } from '@app/core/format/amount';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import { ChangeBillingPlanModes } from '@app/domain/subscriptions/lumra.subscriptions';
import { LumraPricingService, type PricingPlan } from '@app/domain/subscriptions/pricing.service';
import type { SubscriptionItem } from '@app/domain/subscriptions/subscriptions.feature';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { today } from '@brio/now';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { EditPanelComponent } from '../edit-panel.component';
import { confirmationPrompt } from '../confirmation.prompt';
import { companyPricing } from './company.pricing';
import { planDetails } from './plan.details';
import {
  setAllowances,
  sortByMonth,
  sortByStart,
  updateCurrentPlanAndSubscription,
  updateNextPlanAndSubscription,
} from './pricing';

const { atBillingCycleEnd, immediate } = ChangeBillingPlanModes;

/** The plan of a client's company, which operators can change. */
@Component({
  selector: 'app-profile-subscriptions',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioSelectComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    EditPanelComponent,
    FormatDatePipe,
  ],
  host: { class: 'block text-control' },
  template: `
    <app-edit-panel heading="Plan">
      <br-icon-button editTools size="sm" icon="refresh" label="Refresh the plan" (onClick)="refresh()" />
      @if (state().isLoaded) {
        <div class="grid gap-x-10 gap-y-6 pt-4 lg:grid-cols-2">
          <section>
            @if (cards().length > 1) {
              <div class="flex gap-2">
                @for (card of cards(); track card.name) {
                  <button
                    type="button"
                    class="flex-1 rounded-lg border p-3 text-left hover:border-line-strong"
                    [class]="isSelected(card.plan) ? 'border-brand bg-brand-soft' : 'border-line'"
                    [attr.aria-pressed]="isSelected(card.plan)"
                    (click)="selectPlan(card.plan)"
                  >
                    <span class="block text-sm text-ink-soft">{{ card.name }}</span>
                    <b>{{ card.plan.name }}</b>
                    <span class="block text-sm text-ink-soft">from {{ card.since | formatDate }}</span>
                  </button>
                }
              </div>
            } @else if (cards()[0]; as card) {
              <p class="text-lg font-bold">{{ card.plan.name }}</p>
              <p class="text-ink-soft">{{ priceOf(card.plan) }}, since {{ card.since | formatDate }}</p>
            } @else {
              <p class="text-lg font-bold">{{ state().activeSubscriptions.length ? 'Another plan' : 'No plan yet' }}</p>
              <p class="text-ink-soft">{{ noPlanText() }}</p>
            }
            @if (details().length) {
              <dl class="mt-3">
                @for (row of details(); track row.label) {
                  <div class="flex min-h-row items-center justify-between gap-6 border-b border-line">
                    <dt>{{ row.label }}</dt>
                    <dd>{{ row.value }}</dd>
                  </div>
                }
              </dl>
            }
          </section>
          @if (allowEdit()) {
            <section>
              <br-select
                clearable
                [label]="hasPlan() ? 'Move to another plan' : 'Plan'"
                [options]="options()"
                [disabled]="changing.busy()"
                [value]="newPlanId()"
                (valueChange)="newPlanId.set($event)"
              />
              @if (newPlan(); as plan) {
                <dl class="mt-3">
                  <div class="flex min-h-row items-center justify-between gap-6 border-b border-line">
                    <dt>Price</dt>
                    <dd class="font-bold">{{ priceOf(plan) }}</dd>
                  </div>
                  @for (row of newDetails(); track row.label) {
                    <div class="flex min-h-row items-center justify-between gap-6 border-b border-line">
                      <dt>{{ row.label }}</dt>
                      <dd>{{ row.value }}</dd>
                    </div>
                  }
                </dl>
                <div class="mt-4 flex flex-wrap gap-3">
                  @if (isCurrent(plan)) {
                    <br-button
                      [label]="'Keep ' + plan.name"
                      [busy]="changing.busy()"
                      (onClick)="savePlan(atBillingCycleEnd)"
                    />
                  } @else if (hasPlan()) {
                    <br-button label="Change plan now" [busy]="changing.busy()" (onClick)="savePlan(immediate)" />
                    <br-button
                      variant="secondary"
                      label="Change at the end of the cycle"
                      [disabled]="changing.busy()"
                      (onClick)="savePlan(atBillingCycleEnd)"
                    />
                  } @else {
                    <br-button label="Assign plan" [busy]="changing.busy()" (onClick)="savePlan(immediate)" />
                  }
                </div>
              }
            </section>
          }
        </div>
      } @else if (state().error) {
        <br-state kind="failed" heading="The plan did not load" [text]="state().error" (action)="refresh()" />
      } @else {
        <br-skeleton class="mt-4" rows="6" />
      }
    </app-edit-panel>
  `,
})
export class ProfileSubscriptionsComponent {
  readonly activeUser = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
  /** The plan that the client chose during onboarding. */
  readonly chosenPlanId = input<string>();

  private readonly store = inject(Store);
  private readonly service = inject(LumraPricingService);
  private readonly toaster = inject(ToasterService);
  private readonly confirm = confirmationPrompt();
  /**
   * Takes the input signal itself rather than its value: a required input has no value yet while
   * the class is being constructed, so calling activeUser() here would throw.
   */
  private readonly pricing = companyPricing(this.activeUser);
  /**
   * Shared by the keep, change and assign buttons. Its busy() also disables the select while a
   * request runs, and savePlan() sends through its run().
   */
  protected readonly changing = onceOnly();
  protected readonly state = this.pricing.state;
  protected readonly immediate = immediate;
  protected readonly atBillingCycleEnd = atBillingCycleEnd;

  /**
   * True as well for a subscription whose plan isn't in the list, where currentPlan is unset.
   * savePlan() uses this to choose between creating a subscription and changing one, so testing
   * currentPlan instead would send a create request for a company that already has a subscription.
   */
  protected readonly hasPlan = computed(
    () => !!this.state().activeSubscriptions.length || !!this.state().currentSubscription,
  );
  /**
   * The next plan gets a card if it differs from the current one: with plan 3 now and 5 next there
   * are two cards to switch between, with 3 and 3 there is one, shown as plain text with its
   * price. Entries without a plan are filtered out, so the list can be empty, and the template
   * then falls back to noPlanText().
   */
  protected readonly cards = computed(() => {
    const { currentPlan, currentSubscription, nextPlan, nextSubscription } = this.state();
    return [
      { name: 'Current plan', plan: currentPlan, since: currentSubscription?.startedAt },
      { name: 'Next plan', plan: this.isCurrent(nextPlan) ? undefined : nextPlan, since: nextSubscription?.startedAt },
    ].filter((card): card is typeof card & { plan: PricingPlan } => !!card.plan);
  });
  /** Text shown in place of a plan. */
  protected readonly noPlanText = computed(() => {
    const { activeSubscriptions, plans } = this.state();
    if (activeSubscriptions.length) return 'This company has a subscription whose plan is not in the list.';
    const chosenPlan = plans.find(({ id }) => isSameId(id, this.chosenPlanId()));
    if (chosenPlan) return `This company chose ${chosenPlan.name} during onboarding, ${this.priceOf(chosenPlan)}.`;
    return this.allowEdit() ? 'Choose the first one for this company.' : 'This company has not chosen one yet.';
  });
  /**
   * Starts at the current plan, or the next one if there is none, and selectPlan() can override
   * it. A new state() value runs this again and drops the operator's selection, so the details
   * don't stay on a plan from older data.
   */
  private readonly selectedPlan = linkedSignal(() => this.state().currentPlan ?? this.state().nextPlan);
  private readonly currentMonth = computed(() => {
    const { allowances, currentSubscription: subscription } = this.state();
    // Months count from 0, as in Date: a record for March has month 2. If this month has no
    // record, counters is undefined while the subscription is still passed on.
    const record = allowances.find(({ year, month }) => year === today().getFullYear() && month === today().getMonth());
    return { subscription, counters: record?.allowances };
  });
  protected readonly details = computed(() => {
    const plan = this.selectedPlan();
    return plan ? planDetails(plan, this.currentMonth(), plan.id === this.state().currentPlan?.id) : [];
  });

  /** Includes the current plan if a change is planned, as keeping it cancels that change. */
  private readonly availablePlans = computed(() => {
    const nextPlanId = this.state().nextSubscription?.planId;
    // A plan is offered if it's active, is open to everybody or belongs to this company, and would
    // change something. With plan 3 current and 5 next, 3 is offered so that it can be kept; with
    // no next plan, or 3 again as the next, it's left out.
    return this.state().plans.filter(
      (plan) =>
        plan.isActive &&
        (!this.isCurrent(plan) || (!!nextPlanId && !isSameId(nextPlanId, plan.id))) &&
        (!plan.companyId || isSameId(plan.companyId, this.companyId())),
    );
  });
  protected readonly options = computed(() =>
    this.availablePlans().map((plan) => ({ name: plan.name, detail: this.priceOf(plan), value: plan.id })),
  );
  /**
   * Clears the choice when another company is shown, so that a plan picked for one client can't be
   * saved for the next. The computed source matters: it yields the same number when activeUser is
   * replaced by a newer record of the same company, and the choice survives.
   */
  protected readonly newPlanId = linkedSignal<number | undefined, string | null>({
    source: computed(() => this.companyId()),
    computation: () => null,
  });
  /**
   * Looked up among the plans on offer, so a choice that a reload has made unavailable becomes
   * undefined. The price and buttons then disappear, and savePlan() returns early.
   */
  protected readonly newPlan = computed(() => this.availablePlans().find(({ id }) => id === this.newPlanId()));
  /**
   * The template reads this inside the block that requires newPlan(), which is what makes the
   * non-null assertion hold. The Pro-rata rows are recognised by the start of their label, so
   * rewording it in planDetails would bring them back here.
   */
  protected readonly newDetails = computed(() =>
    planDetails(this.newPlan()!, {}).filter(({ label }) => !label.startsWith('Pro-rata')),
  );

  protected priceOf({ price }: PricingPlan): string {
    return `${amountText(price.amount, price.currency)} a month`;
  }

  protected isCurrent(plan?: PricingPlan): boolean {
    return !!plan && isSameId(plan.id, this.state().currentPlan?.id);
  }

  protected isSelected({ id }: PricingPlan): boolean {
    return isSameId(id, this.selectedPlan()?.id);
  }

  protected selectPlan(plan: PricingPlan): void {
    this.selectedPlan.set(plan);
  }

  protected refresh(): void {
    this.newPlanId.set(null);
    this.pricing.refresh();
  }

  /** Requires the client's data to have loaded, as that shows whether there's a plan to change. */
  protected async savePlan(mode: ChangeBillingPlanModes): Promise<void> {
    // Read once, before the dialog opens: the selected plan or the client may change while it
    // waits, and the request must match what was confirmed.
    const [plan, companyId] = [this.newPlan(), this.companyId()];
    if (!plan || !companyId || !this.state().isLoaded) return;
    // Must be settled before the request, since hasPlan() turns true once the new subscription is
    // in the store, and this value is still needed after that point in the flow.
    const isFirst = !this.hasPlan();
    // These are the subscriptions on screen at the moment of the click, which recheck() sets
    // against the latest ones.
    const { activeSubscriptions: subscriptions, nextPlan } = this.state();
    const keepsPlan = this.isCurrent(plan);
    const name = this.activeUser().company?.companyName;
    const startText = mode === immediate ? 'from today' : 'from the next billing cycle';
    const isConfirmed = await this.confirm(
      keepsPlan
        ? {
            heading: `Keep ${plan.name}?`,
            text: `${name} will keep paying ${this.priceOf(plan)}, and won’t change to ${nextPlan?.name ?? 'another plan'}.`,
            confirmLabel: `Keep ${plan.name}`,
            cancelLabel: 'Change as planned',
            danger: false,
          }
        : {
            heading: `${isFirst ? 'Assign' : 'Change to'} ${plan.name}?`,
            text: `${name} pays ${this.priceOf(plan)} ${startText}.`,
            confirmLabel: isFirst ? 'Assign plan' : 'Change plan',
            cancelLabel: isFirst ? 'Don’t assign' : 'Keep plan',
            danger: false,
          },
    );
    if (!isConfirmed) return;
    const successText = isFirst ? 'Plan assigned successfully.' : 'Plan changed successfully.';
    const message = `${successText} You'll be notified after the subscription is active`;
    try {
      const subscription = await this.changing.run({
        record: ['plan of a company', companyId],
        check: () => this.recheck(`${companyId}`, plan, subscriptions),
        send: (planId) => this.send(`${companyId}`, mode, planId, isFirst),
        resultIfDone: () => this.findSubscription(`${companyId}`, mode, plan.id),
        message,
      });
      this.toaster.success(message);
      // The operator may have moved to another client while the request ran. The success message
      // still holds, but the state shown may now be the other company's, and this subscription
      // must not be written into it.
      if (!isSameId(companyId, this.companyId())) return;
      this.newPlanId.set(null);
      // When a plan is kept, isFirst is false and the mode isn't immediate, so applySubscription()
      // would record the kept plan as the next one. Reloading shows what is really planned
      // instead.
      if (keepsPlan) this.pricing.refresh();
      else await this.applySubscription(subscription, plan, isFirst || mode === immediate);
    } catch (failure) {
      this.toaster.error(messageOf(failure, 'Some error occurred. Please try again later.'));
    }
  }

  /** The client or a colleague may have changed the plan in the meantime, or its price may have changed. */
  private recheck(
    companyId: string,
    plan: PricingPlan,
    subscriptions: readonly SubscriptionItem[],
  ): Promise<Seen<string>> {
    return ensureUnchanged(plan.id, {
      recordLabel: 'plan',
      shown: { subscriptions, price: plan.price },
      read: async () => {
        // The two lists don't depend on each other, so they load at the same time. Subscriptions
        // go through fetchAllRows because a single page of a longer list would look like a change.
        const [latestSubscriptions, { items: plans }] = await Promise.all([
          fetchAllRows((_, rowRange) => this.service.searchSubscriptions({ ...rowRange, companyId })),
          firstValueFrom(this.service.getPricingPlans({ includeInactive: true })),
        ]);
        const latestPlan = plans.find(({ id }) => isSameId(id, plan.id));
        return latestPlan && { subscriptions: latestSubscriptions, price: latestPlan.price };
      },
      // Narrows the comparison to which subscriptions exist and what the plan costs. The ids are
      // sorted because the two lists may come in different orders: b, a and a, b count as the
      // same. A new status on an existing subscription isn't a difference.
      dependsOn: ({ subscriptions, price }) => [
        subscriptions.map(({ id }) => id).toSorted(),
        price.amount,
        price.currency,
      ],
      show: () => this.pricing.refresh(),
    });
  }

  private async send(companyId: string, mode: ChangeBillingPlanModes, planId: Seen<string>, isFirst: boolean) {
    // A first plan has no running cycle to wait for, so mode isn't used here.
    if (isFirst) return this.service.createSubscriptionAsync(companyId, planId);
    return (await firstValueFrom(this.service.changePlan(companyId, mode, planId))).newSubscription;
  }

  private async findSubscription(
    companyId: string,
    mode: ChangeBillingPlanModes,
    planId: string,
  ): Promise<SubscriptionItem | undefined> {
    const subscriptions = await fetchAllRows((_, rowRange) =>
      this.service.searchSubscriptions({ ...rowRange, companyId }),
    );
    // Which end of the sorted list holds the result depends on the mode: the first entry for an
    // immediate change, the last for a planned one. With a single subscription, both are the same.
    const subscription = sortByStart(subscriptions).at(mode === immediate ? 0 : -1);
    // A subscription to another plan isn't the result of this request, so undefined is returned.
    // An empty list ends the same way.
    return isSameId(subscription?.planId, planId) ? subscription : undefined;
  }

  private async applySubscription(
    subscription: SubscriptionItem,
    plan: PricingPlan,
    isCurrent: boolean,
  ): Promise<void> {
    // A planned change leaves the current plan and its allowances alone, so setting the next plan
    // is enough and nothing is fetched.
    if (!isCurrent) {
      this.store.dispatch(updateNextPlanAndSubscription({ nextPlan: plan, nextSubscription: subscription }));
      return;
    }
    this.store.dispatch(updateCurrentPlanAndSubscription({ currentPlan: plan, currentSubscription: subscription }));
    // Only the back end knows whether a planned change still applies.
    this.pricing.refresh();
    // An incomplete subscription gets no allowances here. The reload above has already been
    // started, so returning early doesn't skip it.
    if (subscription.status === 'incomplete') return;
    const { items } = await firstValueFrom(this.service.getAllowancesBySubscriptionId(subscription.id));
    this.store.dispatch(setAllowances({ allowances: sortByMonth(items) }));
  }

  private companyId(): number | undefined {
    return this.activeUser().companyId;
  }
}
