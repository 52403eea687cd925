/*
 * Shows a help card beside the order form, driven by the store. Another component dispatches the
 * topic and the open flag, the computed signals here turn them into a heading and a visible state,
 * and the template picks the matching list. Closing goes back through the store as well, so the
 * panel keeps no state of its own.
 */
import { Component, ElementRef, afterRenderEffect, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';

import { ToggleAdditionalHelpNav } from '@app/core/state/config.action';
import { getConfig } from '@app/core/state/config.state';
import { environment } from '@env';
import { BrioCardComponent } from '@brio/card.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';

/** Shows the help that a form on the page has requested. */
@Component({
  selector: 'app-additional-help-panel',
  imports: [BrioCardComponent, BrioIconButtonComponent],
  host: { class: 'block', '[hidden]': '!showSidePanel()' },
  template: `
    @if (showSidePanel()) {
      <br-card [heading]="heading()" role="status">
        <br-icon-button cardTools size="sm" label="Close help" icon="close" (onClick)="close()" />
        <ul class="list-disc space-y-2 pl-5 text-ink-soft">
          @switch (topic()) {
            @case ('feeInfo') {
              <li>Lumra does not charge any fees when sending at Lumra Rate.</li>
            }
            @case ('estimatedDelivery') {
              <li>
                Lumra executes your transfers as fast as we can within this time frame, but the delivery date is not a
                guarantee.
              </li>
              <li>
                Cut-off times, clearing times and both your and your recipient’s bank can affect the speed of the
                transfer. The sooner we receive your money, the faster your recipient will receive the funds.
              </li>
              <li>
                Contact our customer success team (<a class="br-link" [href]="'mailto:' + mailbox">{{ mailbox }}</a
                >) if you have any additional queries.
              </li>
            }
            @default {
              <li>
                Exchange rates are constantly changing during trading hours, Lumra strives to convert your money at the
                best rate available.
              </li>
              <li>
                Our rates are typically guaranteed for up to 4 hours (sometimes shorter/longer at our discretion). If
                the rate changes by more than 2% before your money arrives, we reserve the right to give you a new rate.
              </li>
              <li>Make sure you transfer the money as soon as you place your order.</li>
              <li>
                You can put funds into your wallet prior to making an exchange. Simply click “add money” in your
                “E-WALLET” and follow the on-screen instruction.
              </li>
            }
          }
        </ul>
      </br-card>
    }
  `,
})
export class AdditionalHelpPanelComponent {
  /** Keeps the panel hidden, whatever is requested, once the page has moved on. */
  readonly hide = input(false);

  private readonly store = inject(Store);
  /**
   * The source of both the topic and the open flag, so a dispatch from elsewhere updates the panel
   * without an input.
   */
  private readonly config = this.store.selectSignal(getConfig);
  protected readonly mailbox = environment.mailboxes.platform;
  protected readonly topic = computed(() => this.config().additionalHelpType);
  /**
   * The cast only satisfies the compiler. A topic without an entry, or none at all, finds nothing
   * and gets 'Live rate', in line with the template's default case.
   */
  protected readonly heading = computed(
    () => ({ feeInfo: 'Fees', estimatedDelivery: 'Delivery' })[`${this.topic()}` as 'feeInfo'] ?? 'Live rate',
  );
  /**
   * `hide` overrides the flag but doesn't reset it: if `hide` turns false while the flag is still
   * set, the panel shows again.
   */
  protected readonly showSidePanel = computed(() => this.config().isAdditionHelpNavOpen && !this.hide());

  constructor() {
    // Injected in the constructor, as `inject` needs an injection context, and kept for the
    // callback below, which runs later.
    const { nativeElement: host } = inject<ElementRef<HTMLElement>>(ElementRef);
    // The panel may open below the visible part of the page.
    afterRenderEffect(() => this.showSidePanel() && host.scrollIntoView?.({ block: 'nearest' }));
  }

  /**
   * Changes nothing locally. The card goes once the flag in the store is false.
   */
  protected close(): void {
    this.store.dispatch(ToggleAdditionalHelpNav(false));
  }
}
