/*
 * Loads the plans when the screen is created, shows them cheapest first and saves the one the
 * client selects. The loaded list, the pill chosen on a phone and the plan being saved are local
 * signals, while the mark on a plan follows the subscription in the store. `selectPlan` therefore
 * sends the new plan id through `saves` and leaves the mark to the store. Moving on needs a loaded
 * list, no selection being saved and a plan id in the store.
 */
import { Component, computed, inject, signal } from '@angular/core';

import { messageOf } from '@app/core/requests/failure';
import { getOnboardingSubscription } from '@app/domain/onboarding/onboarding.v4.selector';
import { withSymbol } from '@app/domain/subscriptions/client.plans';
import { customPlan, openMeeting } from '@app/domain/subscriptions/custom.plan';
import { PlanFactsComponent } from '@app/domain/subscriptions/plan-facts.component';
import type { PricingPlan } from '@app/domain/subscriptions/pricing.service';
import { LumraSubscriptionsService } from '@app/domain/subscriptions/subscriptions.service';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { OnboardingSheetComponent } from './onboarding-sheet.component';
import { SectionStep } from './section.step';
import { BrioNeededComponent } from '@brio/needed.component';

/**
 * Shares its value range with the plan ids, because `visibleMobilePlan` holds either of them. A
 * plan with this id would appear on a phone together with the custom card.
 */
const CUSTOM = 'custom';

/** Lets the client select a plan for the account. On a phone, one plan is shown at a time. */
@Component({
  selector: 'v-onboarding-pricing',
  imports: [
    BrioNeededComponent,
    BrioButtonComponent,
    BrioPillsComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    OnboardingSheetComponent,
    PlanFactsComponent,
  ],
  template: `
    <v-onboarding-sheet
      heading="Which plan suits you?"
      lead="Your account will start on the plan you choose. You can change it later."
      [isNextDisabled]="!plans().length || !!planBeingSelected()"
      (back)="handleBack()"
      (later)="routeToDashboard.emit()"
      (next)="activePlanId() && onContinue.emit()"
    >
      @if (problem(); as problem) {
        <br-state kind="failed" heading="The plans did not load" [text]="problem" (action)="loadPlans()" />
      } @else if (!plans().length) {
        <div class="grid gap-4 sm:grid-cols-2" role="status" aria-label="Loading plans">
          @for (placeholder of [1, 2, 3, 4]; track placeholder) {
            <br-skeleton class="h-56" />
          }
        </div>
      } @else {
        <br-pills
          class="mb-4 sm:hidden"
          label="Plan to view"
          [options]="pills()"
          [value]="visibleMobilePlan()"
          (valueChange)="selectedPill.set($event ?? '')"
        />
        <br-needed text="Select a plan." [missing]="!activePlanId()">
          <ul class="grid gap-4 sm:grid-cols-2">
            @for (plan of plans(); track plan.id) {
              @let isSelected = plan.id === activePlanId();
              <li
                class="flex-col rounded-lg border bg-raised p-5 sm:flex"
                [class]="
                  (isSelected ? 'border-brand ' : 'border-line ') +
                  (visibleMobilePlan() === plan.id ? 'flex' : 'max-sm:hidden')
                "
              >
                <h2 class="font-bold">{{ plan.name }}</h2>
                <app-plan-facts class="mt-1 mb-5" [plan]="plan" />
                <br-button
                  class="mt-auto"
                  [variant]="isSelected ? 'gray' : 'secondary'"
                  [icon]="isSelected ? 'check' : undefined"
                  [label]="isSelected ? 'Selected' : 'Select'"
                  [busy]="planBeingSelected() === plan.id"
                  [disabled]="!!planBeingSelected() && planBeingSelected() !== plan.id"
                  (onClick)="selectPlan(plan)"
                />
              </li>
            }
            <li
              class="flex-col rounded-lg border border-dashed border-line-strong p-5 sm:flex"
              [class]="visibleMobilePlan() === custom ? 'flex' : 'max-sm:hidden'"
            >
              <h2 class="font-bold">Custom</h2>
              <p class="mt-1 mb-5 text-ink-soft">
                Many payments, many people or a connection to your own systems? We’ll make a plan for you.
              </p>
              <br-button class="mt-auto" variant="secondary" label="Ask for a plan" (onClick)="showCustomPlan()" />
            </li>
          </ul>
        </br-needed>
      }
    </v-onboarding-sheet>
  `,
})
export class OnboardingPricingComponent extends SectionStep {
  private readonly subscriptions = inject(LumraSubscriptionsService);
  private readonly panels = inject(PanelService);
  /**
   * An empty list stands for "not loaded yet": the template then shows the skeletons and keeps the
   * next button disabled.
   */
  private readonly loadedPlans = signal<readonly PricingPlan[]>([]);
  private readonly subscription = this.store.selectSignal(getOnboardingSubscription);

  protected readonly custom = CUSTOM;
  /**
   * Empty when nothing failed. Any text replaces the plans with the failed state, whose action
   * calls `loadPlans` again.
   */
  protected readonly problem = signal('');
  /**
   * Id of the plan whose save is running, or an empty string. It marks that plan's button as busy
   * and disables the other plans' buttons as well as the next button.
   */
  protected readonly planBeingSelected = signal('');
  /** Read from the record, so that the plan is marked whenever the list arrives. */
  protected readonly activePlanId = computed(() => this.subscription()?.planId);
  /**
   * `toSorted` returns a new array, so the list held by the signal keeps its order. Amounts of 49,
   * 9 and 20 come out as 9, 20 and 49.
   */
  protected readonly plans = computed(() =>
    this.loadedPlans()
      .toSorted((a, b) => a.price.amount - b.price.amount)
      .map(withSymbol),
  );
  /**
   * An empty string means that no pill was chosen. The template also writes it when the pills
   * report no value.
   */
  protected readonly selectedPill = signal('');
  /**
   * Without a chosen pill the cheapest plan is shown, as `plans` is already sorted. Before the
   * plans arrive this is undefined.
   */
  protected readonly visibleMobilePlan = computed(() => this.selectedPill() || this.plans()[0]?.id);
  /**
   * The custom entry has no plan behind it, so it's added by hand, last like its card in the list.
   */
  protected readonly pills = computed(() => [
    ...this.plans().map(({ name, id }) => ({ name, value: id })),
    { name: 'Custom', value: CUSTOM },
  ]);

  constructor() {
    super();
    // The promise can be dropped, as `loadPlans` turns a failed request into `problem` instead of
    // rejecting.
    void this.loadPlans();
  }

  protected async loadPlans(): Promise<void> {
    // Clears the message of an earlier attempt, so that a retry shows the skeletons again while it
    // waits.
    this.problem.set('');
    try {
      // Awaited inside the `try`, so that a rejected request ends up in the `catch` and the list
      // stays as it was.
      this.loadedPlans.set((await this.subscriptions.getAllSubscriptionPlans()).items);
    } catch (failure) {
      this.problem.set(messageOf(failure));
    }
  }

  protected async selectPlan({ id: planId }: Pick<PricingPlan, 'id'>): Promise<void> {
    // Selecting the active plan again needs no request, and a click during a save is ignored, so
    // two selections can't overlap.
    if (planId === this.activePlanId() || this.planBeingSelected()) return;
    this.planBeingSelected.set(planId);
    // Other buttons stay disabled until this settles. The selected mark moves when `activePlanId`
    // changes in the store, not when this line finishes.
    await this.saves.save({ subscription: { planId } });
    this.planBeingSelected.set('');
  }

  protected handleBack(): void {
    // Verification of the shareholders is screen 7 and pricing is screen 8, so this goes one
    // screen back.
    this.changeState('shareholder_verification');
  }

  protected showCustomPlan(): void {
    this.panels.openDialog(
      () => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent),
      { inputs: { ...customPlan, action: async () => openMeeting() } },
    );
  }
}
