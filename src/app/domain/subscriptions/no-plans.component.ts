/*
 * Fills the place of the plans with one of two messages: an error from the shared state with a
 * retry, or, without an error, an invitation to book a call.
 */
import { Component, input } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioStateComponent } from '@brio/state.component';
import { customPlan, openMeeting } from './custom.plan';
import type { PlanChoices } from './plan.choices';

/** Shown instead of the plans if they didn't load, or if the company has none. */
@Component({
  selector: 'app-no-plans',
  imports: [BrioButtonComponent, BrioStateComponent],
  host: { class: 'block' },
  template: `
    @if (choices().state().error; as error) {
      <br-state kind="failed" heading="No plans found" [text]="error" (action)="choices().refresh()" />
    } @else {
      <br-state
        icon="analytics"
        heading="No plans found"
        text="Your company isn’t on a plan yet. Talk to us about one."
      >
        <br-button variant="secondary" [label]="buttonLabel" (onClick)="openMeeting()" />
      </br-state>
    }
  `,
})
export class NoPlansComponent {
  /**
   * The parent's own instance, so a retry here reloads the state that the parent is showing.
   */
  readonly choices = input.required<PlanChoices>();

  /**
   * Taken from the custom plan's wording, so the button reads the same as the offer.
   */
  protected readonly buttonLabel = customPlan.confirmLabel;
  protected readonly openMeeting = openMeeting;
}
