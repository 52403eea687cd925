import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input } from '@angular/core';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { readAmount } from '@app/core/format/amount';
import { rateFigure } from '@app/domain/currencies/rate.text';
import type { CurrencyRate } from './currency.rates.service';
import { changeText, isSafeLimitExceeded } from './rate.change';

/** A last look at a rate, beside the one that it replaces. Closes with whether it is to hold. */
@Component({
  selector: 'v-currency-rate-confirmation',
  imports: [BrioBannerComponent, BrioButtonComponent, BrioPanelComponent],
  template: `
    <br-panel [heading]="isNew() ? 'Add this rate?' : 'Change this rate?'">
      <dl class="grid grid-cols-[auto_1fr] items-baseline gap-x-8 gap-y-3">
        <dt class="text-ink-soft">{{ isNew() ? 'Market' : 'Before' }}</dt>
        <dd class="text-lg">{{ isKnown() ? text(oldRate()) : 'Not known now' }}</dd>
        <dt class="text-ink-soft">{{ isNew() ? 'Yours' : 'After' }}</dt>
        <dd class="text-lg font-black">{{ text(newRate()) }}</dd>
        <dt class="text-ink-soft">{{ isNew() ? 'Difference' : 'Change' }}</dt>
        <dd>{{ change() || '-' }}</dd>
      </dl>
      @if (!isKnown()) {
        <br-banner kind="warning" text="Nothing can be compared with this rate now. Check each digit." />
      } @else if (isSafeLimitExceeded()) {
        <br-banner kind="warning" [text]="'This is a large ' + noun() + ', of 5% or more. Check each digit.'" />
      }
      <br-button
        panelFooter
        variant="secondary"
        [label]="isNew() ? 'Keep editing' : 'Keep old rate'"
        (onClick)="closeModal()"
      />
      <br-button panelFooter [label]="isNew() ? 'Add rate' : 'Change rate'" (onClick)="acceptRate()" />
    </br-panel>
  `,
})
export class CurrencyRateConfirmationComponent {
  readonly newRate = input.required<Omit<CurrencyRate, 'id'>>();
  readonly oldRate = input.required<Omit<CurrencyRate, 'id'>>();
  /** The pair has followed the market until now, whose rate is the old one. */
  readonly isNew = input(false);
  /** "GBP" and "NGN" */
  readonly pair = input.required<readonly [from: string, to: string]>();

  private readonly panel = inject<DialogRef<boolean>>(DialogRef);
  protected readonly noun = computed(() => (this.isNew() ? 'difference' : 'change'));
  protected readonly isKnown = computed(() => readAmount(this.oldRate().overriddenRate) > 0);
  protected readonly isSafeLimitExceeded = computed(() =>
    isSafeLimitExceeded(this.oldRate().overriddenRate, this.newRate().overriddenRate),
  );
  protected readonly change = computed(() => changeText(this.oldRate().overriddenRate, this.newRate().overriddenRate));

  protected text({ overriddenRate }: Omit<CurrencyRate, 'id'>): string {
    const [from, to] = this.pair();
    return `1 ${from} = ${rateFigure(overriddenRate)} ${to}`;
  }

  protected acceptRate(): void {
    this.panel.close(true);
  }

  protected closeModal(): void {
    this.panel.close(false);
  }
}
