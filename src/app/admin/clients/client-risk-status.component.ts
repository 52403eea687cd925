/*
 * Turns a risk level into a coloured badge: the table gives the words and style for a level,
 * computed values pick them, and the template shows a dash if there is no level.
 */
import { Component, booleanAttribute, computed, input } from '@angular/core';

import { type Badges, badgeOf } from '@app/core/helpers/status.badge';
import type { ERiskType } from '@app/core/session/company';

const badges = {
  LOW: ['Low', 'success'],
  MEDIUM: ['Medium', 'warning'],
  HIGH: ['High', 'error'],
  VERY_HIGH: ['Very High', 'error'],
  OUT_OF_RISK_APPETITE: ['Out of appetite', 'dark'],
} satisfies Badges<ERiskType>;

/** Badge with a client's risk level. */
@Component({
  selector: 'app-client-risk-status',
  host: { class: 'inline-flex' },
  template: `
    @if (risk()) {
      <span [class]="'br-badge br-badge-' + badge()[1]">{{ text() }}</span>
    } @else {
      -
    }
  `,
})
export class ClientRiskStatusComponent {
  readonly risk = input<string | null>();
  /** Adds the word "risk", for places without a heading that says so. */
  readonly withLabel = input(false, { transform: booleanAttribute });

  protected readonly badge = computed(() => badgeOf(badges, this.risk()));
  protected readonly text = computed(() => {
    // "Out of appetite" does not read as a level, so it never gets the extra word: with the label
    // on, LOW becomes "Low risk", but OUT_OF_RISK_APPETITE stays "Out of appetite".
    const isLevel = this.risk() !== 'OUT_OF_RISK_APPETITE';
    return this.withLabel() && isLevel ? `${this.badge()[0]} risk` : this.badge()[0];
  });
}
