/*
 * Leads through the steps of an integration, with one pill for each step and its content below.
 * The pills, the button of the first step and the content all share activeStep, so setting it is
 * enough to move on. Which steps exist depends on the environment and is settled once, when the
 * component is created.
 */
import { Component, signal } from '@angular/core';

import { environment } from '@env';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { ApiCertificationRunTestCasesComponent } from './api-certification-run-test-cases.component';
import { ApiCertificationWhitelistingApiComponent } from './api-certification-whitelisting-api.component';

type Step = 'getStart' | 'runTestcase' | 'bestPractice' | 'apiWhitelist';

/**
 * Pairs of a term and its explanation, which the template reads by position, 0 and 1. It tracks
 * each pair by identity, which works because the arrays are created once.
 */
const practices = [
  [
    'Keep keys secret',
    'Store them where only the calling system can read them, and give each system a key of its own.',
  ],
  ['Replace keys', 'Create a new key at least once a year, and immediately when someone who knew the old one leaves.'],
  ['Send each payment once', 'If a response is lost, check what happened to the payment before you send it again.'],
  ['Wait after a refusal', 'When we answer with status 429, wait for a minute, and longer each time after that.'],
  ['Listen rather than ask', 'Let webhooks tell you about changes. Polling for changes uses up your limit.'],
];

/** Guides a company to a working integration: test calls, best practice, allowed addresses. */
@Component({
  selector: 'app-api-certification, v-api-certification',
  imports: [
    ApiCertificationRunTestCasesComponent,
    ApiCertificationWhitelistingApiComponent,
    BrioButtonComponent,
    BrioPillsComponent,
  ],
  host: { class: 'block' },
  template: `
    <br-pills class="mb-5" label="Steps" [options]="steps" [(value)]="activeStep" />
    @let step = activeStep();
    @switch (step) {
      @case ('getStart') {
        <div class="max-w-prose">
          <h3 class="text-lg font-bold">Try out your integration</h3>
          <ol class="mt-3 mb-5 flex list-decimal flex-col gap-2 pl-5">
            <li>Create an API key, and add the address of your system.</li>
            <li>Switch on the recording of test calls.</li>
            <li>Call the API from your system, and see here what arrived.</li>
          </ol>
          <br-button label="Run test cases" (onClick)="activeStep.set('runTestcase')" />
        </div>
      }
      @case ('runTestcase') {
        <app-api-certification-run-test-cases />
      }
      @case ('bestPractice') {
        <dl class="max-w-prose">
          @for (practice of practices; track practice) {
            <dt class="font-bold">{{ practice[0] }}</dt>
            <dd class="mb-4 text-ink-soft">{{ practice[1] }}</dd>
          }
        </dl>
      }
      @case ('apiWhitelist') {
        <app-api-certification-whitelisting-api />
      }
      @default never;
    }
  `,
})
export class ApiCertificationComponent {
  /** Test calls are possible in production only. */
  private readonly isProduction = environment.slug === 'production';
  /**
   * The order here is the order of the pills. In production there are four steps; elsewhere the
   * spread adds nothing and two remain, so the steps about test calls can't be reached. The "as
   * const" keeps the literal types that Step asks for.
   */
  protected readonly steps: { name: string; value: Step }[] = [
    ...(this.isProduction
      ? [
          { name: 'Getting Started', value: 'getStart' as const },
          { name: 'Run Test Cases', value: 'runTestcase' as const },
        ]
      : []),
    { name: 'API Best Practice', value: 'bestPractice' },
    { name: 'IPs Whitelisting', value: 'apiWhitelist' },
  ];
  /**
   * Begins with the first step there is: "getStart" in production, "bestPractice" elsewhere. Field
   * initialisers run from top to bottom, so this has to stay below steps, and steps below
   * isProduction.
   */
  protected readonly activeStep = signal(this.steps[0].value);
  protected readonly practices = practices;
}
