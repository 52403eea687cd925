/*
 * Shows the company's referral link with a button that copies it. The link is read from the store
 * as a signal; while it is empty, a dash is shown and the button is disabled.
 */
import { Component, inject, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { ClipboardService } from '@app/core/helpers/clipboard.service';
import { BrioButtonComponent } from '@brio/button.component';
import { getReferralRawLink } from './referral.link';

/** The client's referral link. Businesses that register with it count as referred. */
@Component({
  selector: 'app-referral-link',
  imports: [BrioButtonComponent],
  host: { class: 'flex items-center gap-2 rounded-lg border border-line py-2 pr-2 pl-4' },
  template: `
    <span class="min-w-0 flex-1">
      <span class="block text-sm text-ink-soft">Your referral link</span>
      <span class="block truncate font-bold">{{ link() || '-' }}</span>
    </span>
    <br-button variant="secondary" icon="content_copy" label="Copy link" [disabled]="!link()" (onClick)="copy()" />
  `,
})
export class ReferralLinkComponent {
  /**
   * Lets a parent react to the button, for example to track the click. It says nothing about
   * whether the copy succeeded, as it is emitted before the clipboard is called.
   */
  readonly copied = output<void>();

  private readonly clipboard = inject(ClipboardService);
  protected readonly link = inject(Store).selectSignal(getReferralRawLink);

  protected copy(): void {
    this.copied.emit();
    this.clipboard.copy(this.link());
  }
}
