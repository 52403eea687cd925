import { Component, computed, inject, input } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import type { checkedRecipient } from '@app/domain/recipients/checked.recipient';
import { warningOf } from '@app/domain/recipients/recipient.changes';
import { BrioBannerComponent } from '@brio/banner.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';

/** Explains what prevents a payout to its recipient, and offers the next step. */
@Component({
  selector: 'app-recipient-check',
  imports: [BrioBannerComponent],
  host: { class: 'flex flex-col gap-3 empty:hidden' },
  template: `
    @if (recipient().isDeleted()) {
      <br-banner kind="warning" role="alert" [text]="deletedText()" />
    } @else if (recipient().failed()) {
      <br-banner
        kind="warning"
        text="The recipient’s account did not load, so nothing can be paid to it now."
        action="Try again"
        (onAction)="recipient().reload()"
      />
    } @else if (warning(); as text) {
      <br-banner
        kind="warning"
        role="alert"
        [text]="text"
        [action]="recipient().awaitsReview() ? 'Review account' : ''"
        (onAction)="review()"
      />
    }
  `,
})
export class RecipientCheckComponent {
  readonly recipient = input.required<ReturnType<typeof checkedRecipient>>();
  /** The client that the recipient belongs to. */
  readonly client = input<Partial<UserRecord>>();
  /** What this operator can do with the money if the recipient was deleted. */
  readonly alternative = input('');

  private readonly panels = inject(PanelService);

  protected readonly deletedText = computed(() =>
    `This recipient was deleted, so nothing can be paid to it. ${this.alternative()}`.trim(),
  );
  protected readonly warning = computed(() => warningOf(this.recipient().changes(), this.recipient().awaitsReview()));

  /** Opens the recipient's details, even for operators who may not review it. */
  protected review(): void {
    const account = { ...this.recipient().account()!, userRecord: this.client() };
    const load = () => lazy(import('../transactions/beneficiaries/options.component')).then((m) => m.OptionsComponent);
    this.panels.open(load, { inputs: { account } }).closed.subscribe(() => this.recipient().reload());
  }
}
