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
import { CardBlockComponent } from './card-block.component';

/** How often a card has been used, compared with how often it can be. */
@Component({
  selector: 'v-velocity-summary',
  imports: [BrioButtonComponent, BrioSkeletonComponent, CardBlockComponent, CardUsageComponent],
  host: { class: 'block' },
  template: `
    <v-card-block heading="Velocity" [failure]="failure()" (retry)="answer.reload()">
      <br-button blockTools disabled class="-mr-3" variant="quiet" size="sm" label="Edit velocity" (onClick)="edit()" />
      @if (answer.status() === 'loading') {
        <br-skeleton rows="2" />
      } @else {
        <app-card-usage [used]="used()" [allowed]="allowed()" />
      }
    </v-card-block>
  `,
})
export class VelocitySummaryComponent {
  readonly selectedCard = input.required<CorporateCard>();

  private readonly service = inject(LumraCardsService);
  private readonly panels = inject(PanelService);
  protected readonly answer = rxResource({
    params: () => this.selectedCard().reference,
    stream: ({ params: reference }) => this.service.getCardVelocity(reference),
  });
  private readonly velocity = computed(() => (this.answer.hasValue() ? this.answer.value() : undefined));
  protected readonly failure = computed(() => this.answer.error() && messageOf(this.answer.error()));
  protected readonly used = computed(() => {
    const { todayUsage = 0, weeklyUsage = 0, monthlyUsage = 0 } = this.velocity() ?? {};
    return [todayUsage, weeklyUsage, monthlyUsage] as const;
  });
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
