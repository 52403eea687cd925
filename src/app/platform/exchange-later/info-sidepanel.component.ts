/*
 * Lists the stages of a trade as numbered steps in a side panel, from posting it to payment or
 * expiry. The template loops over a constant list, so both the wording and the order come from
 * there. The panel takes no input and hands back no result.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';

/**
 * Each entry is a pair read by position: step[0] is the heading and step[1] the text. The number
 * shown is the index plus one, so moving an entry renumbers the list.
 */
const steps = [
  ['Post your trade', 'Say what you’re selling, what you want for it, and how long your offer is valid.'],
  ['Others answer', 'A business takes your rate, or bids with its own. You accept, counter or reject each bid.'],
  ['Both sides pay', 'A share of the amount is locked while the trade is open. Once you agree, the money moves.'],
  ['Nobody answers', 'Your trade expires, and the locked amount is released.'],
];

/** Explains how trades at the client's own rate work. */
@Component({
  selector: 'app-info-sidepanel',
  imports: [BrioButtonComponent, BrioPanelComponent],
  template: `
    <br-panel heading="How it works">
      <ol class="flex flex-col gap-5">
        @for (step of steps; track $index) {
          <li class="flex gap-4">
            <span
              class="flex size-8 shrink-0 items-center justify-center rounded-full bg-brand-soft font-bold text-brand-strong"
              aria-hidden="true"
              >{{ $index + 1 }}</span
            >
            <div>
              <h3 class="font-bold">{{ step[0] }}</h3>
              <p class="text-ink-soft">{{ step[1] }}</p>
            </div>
          </li>
        }
      </ol>
      <br-button panelFooter label="Got it" (onClick)="close()" />
    </br-panel>
  `,
})
export class InfoSidepanelComponent {
  /**
   * Comes from the CDK dialog that hosts the component, so the component has to be opened through
   * one.
   */
  private readonly panel = inject(DialogRef);
  protected readonly steps = steps;

  protected close(): void {
    this.panel.close();
  }
}
