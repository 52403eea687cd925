/*
 * Shows the old and new rate for one currency pair with the change between them, worked out by the
 * functions in `rate.change`. It sends nothing: the answer goes back through the dialog's close
 * value, and the opener does the update when that value is `true`.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input } from '@angular/core';

import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { rateFigure } from '@app/domain/currencies/rate.text';
import type { CurrencyRate } from './currency.rates.service';
import { changeText, isSafeLimitExceeded } from './rate.change';

/** Asks to confirm a changed rate. Closes with `true` if it's accepted. */
@Component({
  selector: 'v-currency-rate-confirmation',
  imports: [BrioBannerComponent, BrioButtonComponent, BrioPanelComponent],
  template: `
    <br-panel heading="Change this rate?">
      <dl class="grid grid-cols-[auto_1fr] items-baseline gap-x-8 gap-y-3">
        <dt class="text-ink-soft">Before</dt>
        <dd class="text-lg">{{ rateText(oldRate()) }}</dd>
        <dt class="text-ink-soft">After</dt>
        <dd class="text-lg font-black">{{ rateText(newRate()) }}</dd>
        <dt class="text-ink-soft">Change</dt>
        <dd>{{ change() || '-' }}</dd>
      </dl>
      @if (isSafeLimitExceeded()) {
        <br-banner kind="warning" text="This is a large change, of 5% or more. Check each digit." />
      }
      <br-button panelFooter variant="secondary" label="Keep old rate" (onClick)="closeModal()" />
      <br-button panelFooter label="Change rate" (onClick)="acceptRate()" />
    </br-panel>
  `,
})
export class CurrencyRateConfirmationComponent {
  readonly newRate = input.required<CurrencyRate>();
  readonly oldRate = input.required<CurrencyRate>();
  /** The currency codes, such as "GBP" and "NGN". */
  readonly pair = input.required<readonly [from: string, to: string]>();

  private readonly panel = inject<DialogRef<boolean>>(DialogRef);
  /**
   * Inside the arrow the bare name is the imported function, not this signal. From 100 to 95, the
   * change of 5 times 100 is 500, which reaches 100 times 5, so the warning shows; at 95.01 it's
   * 499 against 500 and doesn't.
   */
  protected readonly isSafeLimitExceeded = computed(() =>
    isSafeLimitExceeded(this.oldRate().overriddenRate, this.newRate().overriddenRate),
  );
  /**
   * Empty when the old rate is 0, as a percentage of zero has no meaning; the template then shows
   * a dash.
   */
  protected readonly change = computed(() => changeText(this.oldRate().overriddenRate, this.newRate().overriddenRate));

  protected rateText({ overriddenRate }: CurrencyRate): string {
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
