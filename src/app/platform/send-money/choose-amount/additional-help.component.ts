/*
 * Lists fixed questions and answers in a panel. It has no inputs and calls no service, so the
 * figures in the texts are plain wording that has to be updated by hand when the rules change.
 */
import { Component } from '@angular/core';

import { BrioPanelComponent } from '@brio/panel.component';

/** Answers common questions about choosing an amount. */
@Component({
  selector: 'v-additional-help',
  imports: [BrioPanelComponent],
  template: `
    <br-panel heading="Help with your payment">
      @for (answer of answers; track answer.question) {
        <section>
          <h3 class="font-bold">{{ answer.question }}</h3>
          <p class="mt-1 text-ink-soft">{{ answer.text }}</p>
        </section>
      }
    </br-panel>
  `,
})
export class AdditionalHelpComponent {
  /**
   * The template tracks entries by `question`, so no two may be the same.
   */
  protected readonly answers = [
    {
      question: 'How long is the rate valid?',
      text: 'For 30 seconds. Then we get a new one, and the amount that arrives changes with it. Once you continue, your rate is fixed.',
    },
    {
      question: 'What does the conversion cost?',
      text: 'The spread is part of the rate that you see. Your plan’s fees are shown before you pay.',
    },
    {
      question: 'Why can’t I send this amount?',
      text: 'Each currency has a smallest and a largest amount for one transfer, and some have a limit for the day. Money that is locked for open orders cannot be sent.',
    },
  ];
}
