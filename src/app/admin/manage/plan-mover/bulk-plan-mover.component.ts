/*
 * Moves the clients of one plan to another after the operator has confirmed with a code. The
 * loaded plans feed both lists, and the second list depends on what is chosen in the first.
 * Submitting checks the choices and opens the confirmation, and its callback then rechecks the
 * target plan, sends the move and reports the result. To tell whether a move has already happened,
 * the code compares the companies on both plans and not their number.
 */
import { Component, computed, inject, resource, signal } from '@angular/core';
import { RouterLink } from '@angular/router';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioStateComponent } from '@brio/state.component';
import { amountText } from '@app/core/format/amount';
import { ToasterService } from '@app/core/notices/toaster.service';
import { type FormResult, FormPageComponent, successResult } from '@app/core/pages/form-page.component';
import { TitleService } from '@app/core/pages/title.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { ChangeBillingPlanModes } from '@app/domain/subscriptions/lumra.subscriptions';
import { LumraPricingService, type PricingPlan } from '@app/domain/subscriptions/pricing.service';
import type { SubscriptionItem } from '@app/domain/subscriptions/subscriptions.feature';
import { termsOf } from '../pricing/plan.form';
import { isCustomPlan } from '../pricing/plan.order';

const optionOf = ({ id, name, price }: PricingPlan) => ({
  name,
  value: id,
  detail: amountText(price.amount, price.currency),
});

/** Moves all clients of one plan to another. */
@Component({
  selector: 'app-bulk-plan-mover',
  imports: [
    BrioButtonComponent,
    BrioButtonDirective,
    RouterLink,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSelectComponent,
    BrioStateComponent,
    FormPageComponent,
  ],
  host: { class: 'block min-h-0 flex-1 overflow-y-auto px-gutter py-6' },
  template: `
    @if (plans.error(); as failure) {
      <br-state kind="failed" heading="The plans did not load" [text]="messageOf(failure)" (action)="plans.reload()" />
    } @else if (plans.hasValue() && (!availablePlans().length || fromOptions().length < 2)) {
      <br-state
        icon="receipt_long"
        heading="No plan to move to"
        text="Clients can be moved as soon as there are two plans, and the second is active and for everyone."
      >
        <a brButton variant="secondary" routerLink="/admin/manage/pricing">Go to plans</a>
      </br-state>
    } @else {
      <app-form-page [result]="result()">
        <form class="flex flex-col items-start gap-5" (submit)="$event.preventDefault(); move()">
          <p class="text-ink-soft">All clients on the first plan move to the second one.</p>
          <br-select
            class="w-full"
            label="From"
            placeholder="Choose a plan"
            [options]="fromOptions()"
            [loading]="plans.isLoading()"
            [error]="isSubmitted() && !fromPlanId() ? 'Choose a plan.' : ''"
            [(value)]="fromPlanId"
          />
          <br-select
            class="w-full"
            label="To"
            placeholder="Choose a plan"
            [options]="toOptions()"
            [loading]="plans.isLoading()"
            [error]="isSubmitted() && !hasTarget() ? 'Choose a plan.' : ''"
            [(value)]="newPlanId"
          />
          <br-radio-group label="When" [(value)]="mode">
            <br-radio label="From the next billing period" [value]="modes.atBillingCycleEnd" />
            <br-radio label="At once" [value]="modes.immediate" />
          </br-radio-group>
          <div class="br-next"><br-button type="submit" label="Move clients" /></div>
        </form>
      </app-form-page>
    }
  `,
})
export class BulkPlanMoverComponent {
  private readonly pricing = inject(LumraPricingService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly toaster = inject(ToasterService);
  private readonly moving = onceOnly();
  /**
   * Stays `null` until a move has succeeded, and is then handed to the form page.
   */
  protected readonly result = signal<FormResult | null>(null);

  protected readonly messageOf = messageOf;
  protected readonly modes = ChangeBillingPlanModes;
  protected readonly fromPlanId = signal<string | undefined>(undefined);
  protected readonly newPlanId = signal<string | undefined>(undefined);
  protected readonly mode = signal<ChangeBillingPlanModes>(ChangeBillingPlanModes.atBillingCycleEnd);
  /**
   * Inactive plans are loaded too, because clients may still be on one and need to be moved off
   * it. `availablePlans` drops them again for the target.
   */
  protected readonly plans = resource({
    loader: async () => (await firstValueFrom(this.pricing.getPricingPlans({ includeInactive: true }))).items,
  });
  /**
   * Reading the value of a resource that has failed throws, so the lists fall back to empty while
   * there is no value.
   */
  private readonly allPlans = computed(() => (this.plans.hasValue() ? this.plans.value() : []));
  protected readonly fromOptions = computed(() => this.allPlans().map(optionOf));
  /** Plans that clients can move to: active ones that weren't made for a single company. */
  protected readonly availablePlans = computed(() =>
    this.allPlans().filter((plan) => plan.isActive && !isCustomPlan(plan)),
  );
  /**
   * Leaves out the plan chosen under "From", so a plan can't be moved to itself.
   */
  protected readonly toOptions = computed(() =>
    this.availablePlans()
      .filter(({ id }) => id !== this.fromPlanId())
      .map(optionOf),
  );
  /**
   * Looks the id up in the current options instead of testing that it is set. If scale is chosen
   * under "To" and then under "From" as well, `newPlanId` still holds scale, but it is no longer a
   * valid target.
   */
  protected readonly hasTarget = computed(() => this.toOptions().some(({ value }) => value === this.newPlanId()));
  /**
   * True only after a submit with a choice missing, which is when the fields may show their
   * errors. A complete submit sets it back to false.
   */
  protected readonly isSubmitted = signal(false);

  constructor() {
    inject(TitleService).setDashboardHeader('Plan Mover');
  }

  /**
   * Sends nothing itself: the request waits for the callback of the confirmation.
   */
  protected move(): void {
    const isComplete = !!this.fromPlanId() && this.hasTarget();
    this.isSubmitted.set(!isComplete);
    if (!isComplete) return;
    // Copies the choices before the confirmation opens, so that what is sent matches the text that
    // was confirmed, even if the signals change in the meantime.
    const [fromPlanId, newPlanId, mode] = [this.fromPlanId()!, this.newPlanId()!, this.mode()];
    const nameOf = (planId: string) => this.allPlans().find(({ id }) => id === planId)!.name;
    const isImmediate = mode === ChangeBillingPlanModes.immediate;
    const [clients, plan] = [`All clients on ${nameOf(fromPlanId)}`, nameOf(newPlanId)];
    // The tense follows the mode, because a move at the end of the billing period hasn't happened
    // yet when this text appears. The same text serves as the message of the request, the toast
    // and the result.
    const message = isImmediate
      ? `${clients} have been moved to ${plan}`
      : `${clients} move to ${plan} from their next billing period`;
    const when = isImmediate ? 'at once' : 'from their next billing period';
    this.confirmation.showWithCode({
      text: `move all clients from ${nameOf(fromPlanId)} to ${plan}`,
      summary: `They change ${when}.`,
      confirmLabel: 'Move clients',
      cancelLabel: 'Keep plans',
      isSidePanel: true,
      isFinal: true,
      callback: async (code) => {
        await this.moving.run({
          record: ['plan', fromPlanId],
          // Rechecks the target plan only, since its terms are what the clients will pay.
          check: () => this.recheck(newPlanId),
          // The target goes in as `seen`, the form of the id that `recheck` yields, and not as the
          // plain `newPlanId`.
          send: (seen) => firstValueFrom(this.pricing.movePlan(fromPlanId, mode, seen, code)),
          resultIfDone: this.moveCheck(fromPlanId, newPlanId),
          message,
        });
        // Reached only if `run` resolves, so a failed or refused move shows no success.
        this.toaster.success(message);
        this.result.set(successResult(`${message}.`));
      },
    });
  }

  /** Compares companies, as a moved client gets a new subscription and colleagues may move others to the same plan. */
  private moveCheck(fromPlanId: string, newPlanId: string): () => Promise<{ success: boolean } | undefined> {
    // Belongs to one call of `moveCheck`, so each confirmed move remembers its own clients.
    let companyIds: readonly SubscriptionItem['companyId'][] | undefined;
    return async () => {
      const { items } = await firstValueFrom(this.pricing.getAllActiveSubscriptions());
      const clientsOn = (plan: string) =>
        items.filter(({ planId }) => planId === plan).map(({ companyId }) => companyId);
      // Only the first call fills the list, so that call has to come before the move. Later the
      // old plan may be empty, and reading it again would lose track of who had to move.
      companyIds ??= clientsOn(fromPlanId);
      const movedIds = clientsOn(newPlanId);
      // If companies 1 and 2 were on the old plan, finding 2 and 3 on the new one isn't enough: 1
      // is missing, so the result is `undefined`. Other companies on the new plan don't matter. If
      // the old plan had no clients, the first call already gives success.
      return companyIds.every((id) => movedIds.includes(id)) ? { success: true } : undefined;
    };
  }

  /** Clients pay the plan's current price, so the plan must be as shown. */
  private recheck(planId: string): Promise<Seen<string>> {
    return ensureUnchanged(planId, {
      recordLabel: 'plan',
      shown: this.allPlans().find(({ id }) => id === planId)!,
      // Asks the server again instead of using the loaded list, which may be out of date. Inactive
      // plans are included, so a target that was switched off is still found and can be compared.
      read: async () => {
        const { items } = await firstValueFrom(this.pricing.getPricingPlans({ includeInactive: true }));
        return items.find(({ id }) => id === planId);
      },
      dependsOn: termsOf,
      // Reloads the list that both selects and the next `shown` are taken from.
      show: () => this.plans.reload(),
    });
  }
}
