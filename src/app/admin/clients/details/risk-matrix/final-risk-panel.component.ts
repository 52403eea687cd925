/*
 * Shows four yes/no questions in a dialog and hands the answers to functions that its opener
 * passes in. A choice goes into a local set of changes, which is laid over the answers received
 * from the opener. The merged set is what the radio groups show, what is remembered and what goes
 * to the calculation. The dialog sends nothing to the back end itself, and closes on Cancel or
 * once the calculation has resolved.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input, signal } from '@angular/core';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import {
  AML_CHECKS_RISK,
  BENEFICIAL_OWNERS_RISK,
  ENTITY_ADDRESS_VERIFIED_RISK,
  MONEY_LAUNDERING_RISK,
} from '@app/domain/onboarding/risk-calculation';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';

export const noAnswers = { beneficialOwners: false, entityAddress: false, moneyLaundering: false, amlChecks: false };
export type RiskAnswers = typeof noAnswers;

const questions: { name: keyof RiskAnswers; text: string }[] = [
  { name: 'beneficialOwners', text: BENEFICIAL_OWNERS_RISK },
  { name: 'entityAddress', text: ENTITY_ADDRESS_VERIFIED_RISK },
  { name: 'moneyLaundering', text: MONEY_LAUNDERING_RISK },
  { name: 'amlChecks', text: AML_CHECKS_RISK },
];

/** Asks the four questions behind a client's final risk. */
@Component({
  selector: 'app-final-risk-panel',
  imports: [BrioButtonComponent, BrioPanelComponent, BrioRadioComponent, BrioRadioGroupComponent],
  template: `
    <br-panel heading="Final risk" [busy]="saving.busy()">
      @for (question of questions; track question.name) {
        <br-radio-group
          [label]="question.text"
          [value]="currentAnswers()[question.name]"
          (valueChange)="setAnswer(question.name, !!$event)"
        >
          <br-radio label="Yes" [value]="true" />
          <br-radio label="No" [value]="false" />
        </br-radio-group>
      }
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="panel.close()" />
        <br-button label="Calculate final risk" [busy]="saving.busy()" (onClick)="saveRisk()" />
      </ng-container>
    </br-panel>
  `,
})
export class FinalRiskPanelComponent {
  /** The previous answers. New ones are passed to `remember` for the next time. */
  readonly answers = input.required<RiskAnswers>();
  readonly remember = input.required<(answers: RiskAnswers) => void>();
  readonly calculate = input.required<(answers: RiskAnswers) => Promise<void>>();

  protected readonly panel = inject(DialogRef);
  protected readonly saving = oneAtATime();
  protected readonly questions = questions;
  /**
   * Holds only what was answered in this panel, because the `answers` input can't be written from
   * here.
   */
  private readonly changedAnswers = signal<Partial<RiskAnswers>>({});
  protected readonly currentAnswers = () => ({ ...this.answers(), ...this.changedAnswers() });

  /**
   * With all answers at No, a Yes to `amlChecks` stores { amlChecks: true }, and the merged set
   * has that one true and three false. It is remembered on each choice rather than on saving, so
   * the choices survive a Cancel.
   */
  protected setAnswer(name: keyof RiskAnswers, isYes: boolean): void {
    this.changedAnswers.update((answers) => ({ ...answers, [name]: isYes }));
    this.remember()(this.currentAnswers());
  }

  /**
   * The risk matrix passes a function that handles its own errors and resolves, so the panel
   * closes after a failed calculation too.
   */
  protected async saveRisk(): Promise<void> {
    await this.saving.run(() => this.calculate()(this.currentAnswers()));
    this.panel.close();
  }
}
