/*
 * Shows one owner's record in a panel, with two badges above a set of cards. All the content is
 * derived from the `shareholder` input through computed signals, so a new record updates the
 * title, the badges and the cards together.
 */
import { Component, computed, input } from '@angular/core';

import type { OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { factsOf, missingDetailsText, enumLabel } from '@app/domain/onboarding/owners/owner.view';
import { BrioCardComponent } from '@brio/card.component';
import { BrioPanelComponent } from '@brio/panel.component';

/** An owner's record, read-only. */
@Component({
  selector: 'v-shareholder-details-modal',
  imports: [BrioCardComponent, BrioPanelComponent],
  template: `
    <br-panel [heading]="title()">
      <div class="flex flex-wrap gap-2">
        <span class="br-badge br-badge-light">{{ enumLabel(shareholder().kycStatus) }}</span>
        <span class="br-badge" [class]="missingDetails() ? 'br-badge-warning' : 'br-badge-success'">{{
          missingDetails() || 'Complete'
        }}</span>
      </div>
      @for (card of cards(); track card.heading) {
        <br-card [heading]="card.heading">
          <dl class="grid grid-cols-[minmax(0,1fr)_minmax(0,1.5fr)] gap-x-4 gap-y-2.5">
            @for (row of card.rows; track row[0]) {
              <dt class="text-ink-soft">{{ row[0] }}</dt>
              <dd class="wrap-anywhere">{{ row[1] || '-' }}</dd>
            }
          </dl>
        </br-card>
      }
    </br-panel>
  `,
})
export class ShareholderDetailsModalComponent {
  readonly shareholder = input.required<OnboardingShareholder>();

  /**
   * Templates can only reach members of the class, so the imported function is exposed as one.
   */
  protected readonly enumLabel = enumLabel;
  protected readonly title = computed(() => `${enumLabel(this.shareholder().ownerType)} owner info`);
  /**
   * An empty result means that nothing is missing: the badge then reads "Complete" in the success
   * style. Otherwise this text appears in the warning style.
   */
  protected readonly missingDetails = computed(() => missingDetailsText(this.shareholder()));
  /**
   * The template tracks cards by heading and rows by their first entry, so headings should be
   * unique in the record and labels within a card.
   */
  protected readonly cards = computed(() => factsOf(this.shareholder()));
}
