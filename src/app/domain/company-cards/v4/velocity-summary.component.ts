/*
 * Fetches the usage counts of the selected card and shows them against the permitted counts. Both
 * triples come from the same response, so they load, fail and reload together, and the card
 * supplies nothing but its reference. The section's retry repeats the request.
 */
import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';

import { messageOf } from '@app/core/requests/failure';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CorporateCard } from '@app/domain/company-cards/corporate.card';
import { CardUsageComponent } from '@app/domain/company-cards/card-usage.component';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { CardSectionComponent } from './card-section.component';

/** How often a card has been used, compared with how often it can be. */
@Component({
  selector: 'v-velocity-summary',
  imports: [BrioButtonComponent, BrioSkeletonComponent, CardSectionComponent, CardUsageComponent],
  host: { class: 'block' },
  template: `
    <v-card-section heading="Velocity" [failure]="failure()" (retry)="response.reload()">
      <br-button
        sectionTools
        disabled
        class="-mr-3"
        variant="quiet"
        size="sm"
        label="Edit velocity"
        (onClick)="edit()"
      />
      @if (response.status() === 'loading') {
        <br-skeleton rows="2" />
      } @else {
        <app-card-usage [used]="used()" [allowed]="allowed()" />
      }
    </v-card-section>
  `,
})
export class VelocitySummaryComponent {
  /**
   * A plain input, as nothing here changes the card.
   */
  readonly selectedCard = input.required<CorporateCard>();

  private readonly service = inject(LumraCardsService);
  private readonly panels = inject(PanelService);
  protected readonly response = rxResource({
    params: () => this.selectedCard().reference,
    stream: ({ params: reference }) => this.service.getCardVelocity(reference),
  });
  /**
   * Guards value(), which can throw on a failed resource, and leaves undefined for the two triples
   * to handle.
   */
  private readonly velocity = computed(() => (this.response.hasValue() ? this.response.value() : undefined));
  /**
   * Stays undefined without an error; otherwise it holds the message that the section shows beside
   * its retry.
   */
  protected readonly failure = computed(() => this.response.error() && messageOf(this.response.error()));
  /**
   * Ordered day, week, month. Counts that are missing from the response become 0.
   */
  protected readonly used = computed(() => {
    const { todayUsage = 0, weeklyUsage = 0, monthlyUsage = 0 } = this.velocity() ?? {};
    return [todayUsage, weeklyUsage, monthlyUsage] as const;
  });
  /**
   * Must keep the order of the used counts, since the two are matched by position: a todayUsage of
   * 3 and a todayVelocity of 10 both sit at index 0.
   */
  protected readonly allowed = computed(() => {
    const { todayVelocity = 0, weeklyVelocity = 0, monthlyVelocity = 0 } = this.velocity() ?? {};
    return [todayVelocity, weeklyVelocity, monthlyVelocity] as const;
  });

  protected edit(): void {
    this.panels.open(() =>
      lazy(import('./edit-velocity-sidepanel.component')).then((m) => m.EditVelocitySidepanelComponent),
    );
  }
}
