/*
 * Renders a fixed accordion of four questions. The answers on fees and delivery are the same for
 * both kinds of rate, while those on the next steps and on urgent requests switch with
 * `isOwnRate`. There is no other state and nothing is emitted, so the parent only has to pass the
 * kind of rate, and the texts follow if it changes.
 */
import { Component, computed, input } from '@angular/core';

import { environment } from '@env';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';

/** Answers common questions about converting at the platform's rate, or at the client's own. */
@Component({
  selector: 'app-conversion-help',
  imports: [BrioAccordionComponent, BrioAccordionItemComponent],
  host: { class: 'block' },
  template: `
    <br-accordion>
      <br-accordion-item heading="Fees">
        <p class="text-ink-soft">Lumra does not charge any fees when sending at Lumra Rate.</p>
      </br-accordion-item>
      <br-accordion-item heading="Delivery date">
        <ul class="list-disc space-y-1 pl-5 text-ink-soft">
          <li>The delivery date is not guaranteed. We do our best to meet it.</li>
          <li>The sooner your money reaches us, the sooner your recipient is paid.</li>
          <li>Cut-off times, clearing and the processing times of the recipient’s bank can change it.</li>
          <li>
            Questions? Write to our customer success team:
            <a class="br-link" [href]="'mailto:' + mailbox">{{ mailbox }}</a>
          </li>
        </ul>
      </br-accordion-item>
      <br-accordion-item heading="What happens next?">
        <div class="text-ink-soft">
          <p>Once the trade is submitted:</p>
          <ul class="mt-1 list-disc space-y-1 pl-5">
            @if (isOwnRate()) {
              <li>It is added to your <b>Active Orders</b> and to the <b>Marketplace</b>.</li>
              <li>From there you can negotiate rates and amounts with other businesses.</li>
            } @else {
              <li>
                Choose between sending to a beneficiary and adding the funds to your wallet. With the beneficiary’s
                email address, they can track the payment. You can still cancel the trade.
              </li>
              <li>Choose whether to pay from your Lumra wallet or from a bank account elsewhere.</li>
              <li>
                By bank transfer, send the exact amount with the unique reference that starts with “EN”, and tell us
                that you have sent it.
              </li>
              <li>It is added to your transaction history, where you can track it and download its receipt.</li>
              <li>We process the payment by the fastest route there is.</li>
            }
          </ul>
        </div>
      </br-accordion-item>
      <br-accordion-item heading="Is this an urgent request?">
        @if (isOwnRate()) {
          <p class="text-ink-soft">
            For urgent transactions, send <b>at lumra rate</b>. It is quick, fast and 9x cheaper than your local bank.
          </p>
        } @else {
          <p class="text-ink-soft">
            Is your payment still pending after 3 hours? Write to
            <a class="br-link" [href]="'mailto:' + mailbox">{{ mailbox }}</a>
          </p>
        }
      </br-accordion-item>
    </br-accordion>
  `,
})
export class ConversionHelpComponent {
  /**
   * Required, so a parent that leaves it out fails to compile. The fees answer doesn't depend on
   * it and describes the platform's rate in both cases.
   */
  readonly rate = input.required<'platform' | 'own'>();
  protected readonly isOwnRate = computed(() => this.rate() === 'own');
  /**
   * Used both as the link text and after `mailto:`, so it has to be a bare address. It appears
   * under the delivery date for both kinds of rate, but under urgent requests only at the
   * platform's rate.
   */
  protected readonly mailbox = environment.mailboxes.platform;
}
