/*
 * Lists the company's plans in tabs and opens a side panel to change to one of them or to ask for
 * a custom plan. PlanChoices holds the loaded state, and the signals here derive the tabs and the
 * open tab from it. While there are no plans, the page shows a skeleton during loading and a
 * notice afterwards. Plans already loaded stay on screen during a refresh as long as the state
 * keeps them, because their presence is tested before the loading flag.
 */
import { Component, computed, inject, linkedSignal, output } from '@angular/core';

import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { TitleService } from '@app/core/pages/title.service';
import { NoPlansComponent } from '@app/domain/subscriptions/no-plans.component';
import { PlanFactsComponent } from '@app/domain/subscriptions/plan-facts.component';
import { type LabelledPlan, PlanChoices } from '@app/domain/subscriptions/plan.choices';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import type { ChangePlanSidepanelComponent } from './change-plan-sidepanel.component';

/** The available plans, one tab each. */
@Component({
  selector: 'v-subscription',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioSkeletonComponent,
    BrioTabDirective,
    BrioTabsComponent,
    FormatDatePipe,
    NoPlansComponent,
    PlanFactsComponent,
  ],
  host: { class: 'flex max-w-3xl flex-col gap-5' },
  template: `
    <div class="flex min-h-control items-center gap-2">
      <h2 class="mr-auto text-xl font-black">Subscription</h2>
      @if (choices.canChange && plans().length) {
        <br-button variant="quiet" label="Ask for a custom plan" (onClick)="selectCustomPlanToSubscribe()" />
      }
      <br-icon-button label="Refresh" icon="refresh" (onClick)="choices.refresh()" />
    </div>
    @let state = choices.state();
    @if (plans().length) {
      @if (state.nextPlan; as next) {
        <br-banner>
          Your plan changes to <b>{{ next.name }}</b> on {{ next.startedAt | formatDate }}.
        </br-banner>
      }
      <br-tabs label="Plans" [(active)]="activePlan">
        @for (plan of plans(); track plan.id) {
          <br-tab [id]="plan.id" [heading]="plan.name">
            <ng-template>
              <app-plan-facts [plan]="plan" />
              <div class="mt-6 flex flex-wrap items-center gap-4">
                @if (plan.planAction === 'Your Current Plan') {
                  <span class="br-badge br-badge-primary">Your Current Plan</span>
                  <br-button variant="quiet" label="See what’s left" (onClick)="openBillingScreen.emit()" />
                } @else if (choices.allowPermission(plan)) {
                  <br-button
                    [label]="plan.planAction ?? 'Choose ' + plan.name"
                    (onClick)="selectPlanToSubscribe(plan)"
                  />
                } @else {
                  <p class="text-ink-soft">An administrator of your company can change the plan.</p>
                }
              </div>
            </ng-template>
          </br-tab>
        }
      </br-tabs>
    } @else if (state.loading) {
      <br-skeleton role="status" aria-label="Loading plans" class="h-72" />
    } @else {
      <app-no-plans [choices]="choices" />
    }
  `,
})
export class SubscriptionComponent {
  /**
   * Asks the surrounding page to show the billing section; the settings page answers by changing
   * the section in the URL.
   */
  readonly openBillingScreen = output();

  protected readonly choices = new PlanChoices();
  private readonly panels = inject(PanelService);
  /**
   * The labelled plans are asked for only once the state holds some; until then the list is empty,
   * and the template turns to the skeleton or the notice.
   */
  protected readonly plans = computed(() => (this.choices.state().plans.length ? this.choices.plans() : []));
  /**
   * A computed of its own, so that a new state with the same plan object does not count as a
   * change. Read directly from the state, each update would move the user back to the tab of the
   * current plan. Without a current plan the first tab opens, and without any plans the id is
   * undefined.
   */
  private readonly currentPlan = computed(() => this.choices.state().currentPlan);
  /** Id of the plan in the open tab: initially, and after each change of plan, the company's current one. */
  protected readonly activePlan = linkedSignal<string | number | undefined>(
    () => this.currentPlan()?.id ?? this.plans()[0]?.id,
  );

  constructor() {
    inject(TitleService).set('Subscriptions');
  }

  /**
   * The current plan is turned away here too, although its tab has no button for choosing it.
   */
  protected selectPlanToSubscribe(selectedPlan: LabelledPlan): void {
    if (selectedPlan.planAction !== 'Your Current Plan') this.open({ selectedPlan });
  }

  protected selectCustomPlanToSubscribe(): void {
    // No plan is passed along, and that absence makes the panel show the invitation in place of a
    // plan's facts.
    this.open({ showCustomPlanModal: true });
  }

  /**
   * Both ways into the panel meet here, so the current plan and the company are always handed over
   * with the choice.
   */
  private open(inputs: { selectedPlan?: LabelledPlan; showCustomPlanModal?: boolean }): void {
    // The panel's code is fetched at the first opening. The import at the top is for the type
    // alone and must remain so, or the panel would be bundled with this page.
    const load = () => lazy(import('./change-plan-sidepanel.component')).then((m) => m.ChangePlanSidepanelComponent);
    // The plan and the company id are read at this moment; the panel gets plain values, not
    // signals that follow later changes.
    const { currentPlan } = this.choices.state();
    this.panels.open<ChangePlanSidepanelComponent>(load, {
      inputs: { ...inputs, currentPlan, companyId: this.choices.companyId() },
    });
  }
}
