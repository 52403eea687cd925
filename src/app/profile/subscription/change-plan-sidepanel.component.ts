/*
 * Offers a side panel with two faces: the terms and facts of a selected plan with a button to
 * change to it, or an invitation to talk about a custom plan. The opener decides through the
 * inputs which one appears. A change goes through planChange, whose busy state locks the buttons,
 * and the panel closes itself only after a success.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input } from '@angular/core';

import { customPlan, openMeeting } from '@app/domain/subscriptions/custom.plan';
import { PlanFactsComponent } from '@app/domain/subscriptions/plan-facts.component';
import { planChange, termsOf } from '@app/domain/subscriptions/plan.change';
import type { LabelledPlan } from '@app/domain/subscriptions/plan.choices';
import type { ClientPlan } from '@app/domain/subscriptions/subscriptions.feature';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';

/** Explains a change of plan and carries it out, or invites the user to discuss a custom plan. */
@Component({
  selector: 'v-change-plan-sidepanel',
  imports: [BrioButtonComponent, BrioPanelComponent, PlanFactsComponent],
  template: `
    <br-panel [heading]="heading()" [busy]="plan.busy()">
      @if (selectedPlan(); as selected) {
        <p>{{ terms() }}</p>
        <div class="rounded-lg border border-line p-5">
          <h3 class="mb-3 text-lg font-black">{{ selected.name }}</h3>
          <app-plan-facts [plan]="selected" />
        </div>
      } @else {
        <p>{{ customPlan.text }}</p>
      }
      <ng-container panelFooter>
        @if (selectedPlan(); as selected) {
          <br-button variant="secondary" label="Keep my plan" [disabled]="plan.busy()" (onClick)="close()" />
          <br-button [label]="'Change to ' + selected.name" [busy]="plan.busy()" (onClick)="changePlan(selected)" />
        } @else {
          <br-button variant="secondary" [label]="customPlan.cancelLabel" (onClick)="close()" />
          <br-button [label]="customPlan.confirmLabel" (onClick)="openMeeting()" />
        }
      </ng-container>
    </br-panel>
  `,
})
export class ChangePlanSidepanelComponent {
  readonly companyId = input('');
  readonly currentPlan = input<ClientPlan>();
  /**
   * The body and the buttons depend on this input, the heading on showCustomPlanModal. An opener
   * therefore gives one or the other: with neither, the heading would read "Change to undefined".
   */
  readonly selectedPlan = input<LabelledPlan>();
  /** Whether to show the invitation to discuss a custom plan instead. */
  readonly showCustomPlanModal = input(false);

  protected readonly plan = planChange();
  /**
   * A template reaches only members of its class, so the imported text and function are repeated
   * as fields.
   */
  protected readonly customPlan = customPlan;
  protected readonly openMeeting = openMeeting;
  private readonly dialog = inject(DialogRef);
  protected readonly heading = computed(() =>
    this.showCustomPlanModal() ? customPlan.heading : `Change to ${this.selectedPlan()?.name}`,
  );
  /**
   * Undefined without a selected plan; the template shows the terms only when there is one.
   */
  protected readonly terms = computed(() => {
    const selected = this.selectedPlan();
    return selected && termsOf(selected, this.currentPlan());
  });

  protected async changePlan(selected: LabelledPlan): Promise<void> {
    // If the change reports no success, the panel stays open and the user can try again or keep
    // the plan.
    if (await this.plan.change(selected, this.companyId())) this.close();
  }

  protected close(): void {
    this.dialog.close();
  }
}
