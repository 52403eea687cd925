/*
 * Shows a company's plans as cards and asks for confirmation before it changes the plan or opens a
 * meeting about a custom one. PlanChoices supplies the state, plans and permissions that the
 * template reads. The template tests for plans before it tests the loading flag, so a list that
 * isn't empty stays on screen even while loading is set, and the skeletons appear just when there
 * is nothing to list. Both paths end in the same dialog, which receives the work to do as an
 * action callback.
 */
import { Component, inject } from '@angular/core';

import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { TitleService } from '@app/core/pages/title.service';
import { customPlan, openMeeting } from '@app/domain/subscriptions/custom.plan';
import { NoPlansComponent } from '@app/domain/subscriptions/no-plans.component';
import { PlanFactsComponent } from '@app/domain/subscriptions/plan-facts.component';
import { planChange, termsOf } from '@app/domain/subscriptions/plan.change';
import { type LabelledPlan, PlanChoices } from '@app/domain/subscriptions/plan.choices';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { lazy } from '@brio/lazy';
import { PanelService, type PanelInputs } from '@brio/panel.service';
import type { BrioConfirmationComponent } from '@brio/confirmation.component';

/** The plans that a company can choose from, side by side. */
@Component({
  selector: 'app-subscriptions-wrapper',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioSkeletonComponent,
    FormatDatePipe,
    NoPlansComponent,
    PlanFactsComponent,
  ],
  host: { class: 'flex flex-1 flex-col gap-5 px-gutter py-6 md:min-h-0 md:overflow-y-auto' },
  template: `
    @let state = choices.state();
    @if (state.plans.length) {
      @if (state.nextPlan; as next) {
        <br-banner>
          Your plan changes to <b>{{ next.name }}</b> on {{ next.startedAt | formatDate }}.
        </br-banner>
      }
      <ul class="grid gap-5 md:grid-cols-2 xl:grid-cols-[repeat(auto-fit,minmax(15rem,1fr))]">
        @for (plan of choices.plans(); track plan.id) {
          <li
            class="flex flex-col rounded-lg border p-5"
            [class]="plan.planAction === 'Your Current Plan' ? 'border-brand' : 'border-line'"
          >
            <div class="mb-3 flex min-h-6 items-center justify-between gap-3">
              <h2 class="truncate text-lg font-black">{{ plan.name }}</h2>
              @if (plan.planAction === 'Your Current Plan') {
                <span class="br-badge br-badge-primary">Your Current Plan</span>
              }
            </div>
            <app-plan-facts class="mb-6" [plan]="plan" />
            @if (plan.planAction !== 'Your Current Plan' && choices.allowPermission(plan)) {
              <br-button
                class="mt-auto grid"
                variant="secondary"
                [label]="plan.planAction ?? 'Choose ' + plan.name"
                (onClick)="selectPlanToSubscribe(plan)"
              />
            }
          </li>
        }
      </ul>
      <div class="flex flex-wrap items-center gap-x-4 gap-y-2">
        @if (choices.canChange) {
          <p class="text-ink-soft">None of these fits your business?</p>
          <br-button variant="quiet" label="Ask for a custom plan" (onClick)="selectCustomPlanToSubscribe()" />
        } @else {
          <p class="text-ink-soft">An administrator of your company can change the plan.</p>
        }
        <br-icon-button class="ml-auto" label="Refresh" icon="refresh" (onClick)="choices.refresh()" />
      </div>
    } @else if (state.loading) {
      <div role="status" aria-label="Loading plans" class="grid gap-5 md:grid-cols-3">
        @for (placeholder of [1, 2, 3]; track placeholder) {
          <br-skeleton class="h-72" />
        }
      </div>
    } @else {
      <app-no-plans [choices]="choices" />
    }
  `,
})
export class SubscriptionsComponent {
  /**
   * Also handed to the view for an empty list, so both work on one instance.
   */
  protected readonly choices = new PlanChoices();
  private readonly panels = inject(PanelService);
  /**
   * The call refers to the imported function, not to this field of the same name, which is reached
   * through this.
   */
  private readonly planChange = planChange();

  constructor() {
    const titles = inject(TitleService);
    titles.set('Subscriptions');
    titles.setDashboardHeader('Subscription Plans');
  }

  /**
   * The terms are worked out at the click, from the current plan held in the state at that moment,
   * so an open dialog keeps its text even if the state changes.
   */
  protected selectPlanToSubscribe(plan: LabelledPlan): void {
    const { choices } = this;
    this.confirm({
      heading: `Change to ${plan.name}?`,
      text: termsOf(plan, choices.state().currentPlan),
      confirmLabel: `Change to ${plan.name}`,
      cancelLabel: 'Keep my plan',
      // Reads the company id when the action runs, not when the dialog opens, and passes on what
      // change() returns.
      action: () => this.planChange.change(plan, choices.companyId()),
    });
  }

  protected selectCustomPlanToSubscribe(): void {
    // The action comes after the spread, so it would replace one in customPlan. The async wrapper
    // makes it return a promise and turns an exception from openMeeting() into a rejection.
    this.confirm({ ...customPlan, action: async () => openMeeting() });
  }

  /**
   * Loads the dialog's code when it is needed. The component is imported at the top as a type
   * only, which is erased on compilation; a value import there would tie its code to this page's
   * own bundle.
   */
  private confirm(inputs: PanelInputs<BrioConfirmationComponent>): void {
    this.panels.openDialog(
      () => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent),
      { inputs },
    );
  }
}
