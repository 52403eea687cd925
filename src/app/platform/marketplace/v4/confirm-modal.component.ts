/*
 * Asks the user a question in a dialog and runs the caller's action once it is confirmed.
 * MarketplaceConfirmation opens the dialog through PanelService, handing over the question's
 * fields as inputs and the decline callback as an output handler. Confirming and cancelling each
 * report an analytics event first. The fromComponent value decides whether cancelling counts as
 * declining a rate or just closes the dialog.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, Service, computed, inject, input, output } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { type PanelHandle, PanelService } from '@brio/panel.service';
import { Page, UserJourney, UserSubJourney } from '@app/core/analytics/mparticle.events';
import { Mparticle } from '@app/core/analytics/mparticle';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';

type MarketplaceAction =
  | 'new-order-placed'
  | 'new-order-lumra-rate'
  | 'order-details'
  | 'my-order-details-bid-accept-negotiate'
  | 'my-order-details-bid-reject'
  | 'my-order-details-archive'
  | 'my-bid-details';

/**
 * The result is discarded, so the buttons act at once and don't wait for analytics.
 */
const track = (event: string) =>
  void Mparticle.track(UserJourney.FX_CONVERSIONS, UserSubJourney.OTC_TRADES, Page.MARKETPLACE, event);

/** Asks for confirmation before a marketplace action commits money or ends something. */
@Component({
  selector: 'v-confirm-modal',
  imports: [BrioButtonComponent, BrioDialogComponent],
  template: `
    <br-dialog [heading]="heading()" [busy]="running.busy()">
      <p class="text-ink-soft">{{ content() }}</p>
      <ng-container dialogFooter>
        <br-button
          [variant]="buttonVariant()"
          [label]="cancelButtonLabel()"
          [disabled]="running.busy()"
          (onClick)="close()"
        />
        <br-button [label]="buttonLabel()" [busy]="running.busy()" (onClick)="confirm()" />
      </ng-container>
    </br-dialog>
  `,
})
export class ConfirmModalComponent {
  readonly heading = input('Confirmation');
  readonly content = input.required<string>();
  readonly buttonLabel = input('Confirm');
  readonly fromComponent = input.required<MarketplaceAction>();
  /** The action to confirm. The dialog then closes, unless the action resolves to `false`: it can then be confirmed again. */
  readonly action = input.required<() => Promise<unknown>>();
  /** Emitted if the better Lumra rate is declined. Cancelling any other question only closes the dialog. */
  readonly cancelLumraRate = output<void>();

  private readonly dialog = inject(DialogRef);
  protected readonly running = oneAtATime();
  private readonly isBetterRate = computed(() => this.fromComponent() === 'new-order-lumra-rate');
  protected readonly cancelButtonLabel = computed(() => (this.isBetterRate() ? 'Decline' : 'Cancel'));
  protected readonly buttonVariant = computed(() => (this.isBetterRate() ? 'danger' : 'secondary'));

  protected async confirm(): Promise<void> {
    // Reported before the action runs, so an attempt whose action resolves to false is counted
    // too.
    track('NEW_TRADE_BOOK_ORDER_ACCEPT');
    await this.running.run(async () => {
      // The first call reads the input, the second runs the action. The comparison is strict: an
      // action that resolves to undefined, null or 0 still closes the dialog. If the action
      // rejects, the close is skipped.
      if ((await this.action()()) !== false) this.dialog.close(true);
    });
  }

  protected close(): void {
    track('NEW_TRADE_BOOK_ORDER_DECLINE');
    // Emitted before the dialog closes, because Angular throws if an output emits after its
    // component is destroyed.
    if (this.isBetterRate()) this.cancelLumraRate.emit();
    this.dialog.close();
  }
}

/**
 * The field names must match the inputs of ConfirmModalComponent, as the whole object is passed on
 * without mapping.
 */
interface Question {
  fromComponent: MarketplaceAction;
  content: string;
  heading?: string;
  buttonLabel?: string;
  action: () => Promise<unknown>;
}

@Service()
export class MarketplaceConfirmation {
  private readonly panels = inject(PanelService);

  /**
   * onDecline is wired only to the declined Lumra rate, so for other values of fromComponent it
   * isn't called on cancel.
   */
  confirm(question: Question, onDecline: () => void = () => undefined): PanelHandle {
    return this.panels.openDialog(async () => ConfirmModalComponent, {
      inputs: question,
      outputs: { cancelLumraRate: onDecline },
    });
  }
}
