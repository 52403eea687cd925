/*
 * Sets or removes the fraud mark of an order or request, as `modalType` says. Both ways go through
 * `runAndClose`, which checks that the mark is still the one shown, sends the change, and can read
 * the mark back to see whether the change is already in place. Success and a mark that a colleague
 * has changed end in the same steps: set `isDone`, emit `onChanged`, close. Cancelling only closes
 * the panel.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, computed, inject, input, output, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Observable, firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { connectionErrorOr } from '@app/core/requests/failure';
import { matchesSent } from '@app/core/requests/find.created';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { type FraudMark, OrderService } from '@app/domain/orders/order.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioSelectComponent } from '@brio/select.component';
import { fraudLosses, fraudReasons } from './fraud.terms';

/** A whole number from 1 to 100. */
const percentage = /^([1-9]\d?|100)$/;

/** Marks an order or request as fraud, or removes the mark. */
@Component({
  selector: 'app-fraud-order-sidepanel',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSelectComponent,
    FormsModule,
  ],
  template: `
    <form (ngSubmit)="isMark() ? fraud() : revertFraud()">
      <br-panel [heading]="isMark() ? 'Mark as fraud' : 'Remove the fraud mark'" [busy]="busy()" [done]="isDone()">
        <p class="text-ink-soft">
          @if (isMark()) {
            Colleagues see the mark wherever <b class="text-ink">{{ reference() }}</b> is shown.
          } @else {
            <b class="text-ink">{{ reference() }}</b> will no longer be shown as fraud. No money will move.
          }
        </p>
        @if (isMark()) {
          <br-input
            required
            class="max-w-50"
            name="percentage"
            label="Fraud percentage"
            suffix="%"
            inputmode="numeric"
            maxlength="3"
            hint="How sure you are, from 1 to 100."
            [error]="fraudPercentageInvalidFormat()"
            [ngModel]="fraudPercentage()"
            (ngModelChange)="fraudPercentage.set($event); isFraudPercentageCorrect($event)"
          />
          <br-radio-group name="loss" label="Who bears the loss" [(ngModel)]="fraudLoss">
            @for (loss of losses; track loss.value) {
              <br-radio [value]="loss.value">{{ loss.name }}</br-radio>
            }
          </br-radio-group>
          <br-select name="reason" label="Reason" [options]="reasons" [(ngModel)]="fraudReason" />
        }
        <ng-container panelFooter>
          <br-button variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
          <br-button
            type="submit"
            [variant]="isMark() ? 'danger' : 'primary'"
            [label]="isMark() ? 'Mark as fraud' : 'Remove the mark'"
            [busy]="busy()"
          />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class FraudOrderSidepanelComponent {
  readonly reference = input.required<string>();
  readonly modalType = input.required<'mark-order-fraud' | 'revert-order-fraud'>();
  /** The mark that the operator was shown. */
  readonly mark = input<FraudMark | null>();
  /** Emits when the mark has changed, whether by this operator or a colleague. */
  readonly onChanged = output();

  private readonly orders = inject(OrderService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly panel = inject(DialogRef);
  private readonly destroyRef = inject(DestroyRef);
  private readonly action = onceOnly();
  protected readonly busy = this.action.busy;
  protected readonly isDone = signal(false);
  protected readonly isMark = computed(() => this.modalType() === 'mark-order-fraud');

  protected readonly losses = fraudLosses;
  protected readonly reasons = fraudReasons;
  /**
   * Kept as the typed text, so that the pattern can refuse "05" or "1.5", which `Number` would
   * accept.
   */
  protected readonly fraudPercentage = signal('');
  protected readonly fraudLoss = signal('client');
  protected readonly fraudReason = signal('fraud');
  protected readonly fraudPercentageInvalidFormat = signal<string | null>(null);

  isFraudPercentageCorrect(text: string): void {
    this.fraudPercentageInvalidFormat.set(percentage.test(text) ? null : 'Fraud Percentage is Invalid');
  }

  /**
   * Checks the percentage again, because a field that was never touched has not run the check, and
   * stops before anything is sent if it fails.
   */
  async fraud(): Promise<void> {
    this.isFraudPercentageCorrect(this.fraudPercentage());
    if (this.fraudPercentageInvalidFormat()) return;
    // Copies the form once. The same values are sent and later compared with the stored mark, even
    // if the operator edits the fields in the meantime. The text "25" becomes the number 25 here,
    // after the pattern has accepted it.
    const mark = { percentage: Number(this.fraudPercentage()), loss: this.fraudLoss(), reason: this.fraudReason() };
    const send = (reference: Seen<string>) =>
      this.orders.fraudOrder(reference, mark.percentage, mark.loss, mark.reason);
    await this.runAndClose(send, 'Order Marked Fraud successfully', mark);
  }

  /**
   * Passes no new mark, which is how `runAndClose` knows that the wanted result is the absence of
   * a mark.
   */
  async revertFraud(): Promise<void> {
    await this.runAndClose((reference) => this.orders.revertFraudOrder(reference), 'Order Reverted successfully');
  }

  close(): void {
    this.panel.close();
  }

  private async runAndClose(
    send: (reference: Seen<string>) => Observable<unknown>,
    message: string,
    newMark?: FraudMark,
  ): Promise<void> {
    // Stops a second submit while the first is running. It comes before `setBusy`, so that each
    // `setBusy` is matched by the one `unsetBusy` in `finally`.
    if (this.busy()) return;
    const reference = this.reference();
    this.loader.setBusy();
    try {
      await this.action.run({
        record: ['fraud mark', reference],
        check: () => this.check(reference),
        send: (seen) => firstValueFrom(send(seen)),
        // When marking, this is done only if a mark exists and matches what was sent; when
        // removing, only if there is none. A negative answer becomes `undefined`: if the mark is
        // still there during a removal, `!mark` is `false` and the result is `undefined`.
        resultIfDone: async () => {
          const { mark } = await this.read(reference);
          return (newMark ? !!mark && matchesSent(mark, newMark) : !mark) || undefined;
        },
        message,
      });
      this.isDone.set(true);
      // The panel may have been destroyed while the request ran, and emitting from an output of a
      // destroyed component throws. That would land in the `catch` below and report an error for a
      // change that succeeded.
      if (!this.destroyRef.destroyed) this.onChanged.emit();
      this.close();
      this.toaster.success(message);
    } catch (failure) {
      // The panel stays open with its fields as they were, unless `show` in `check` has already
      // closed it.
      this.toaster.error(connectionErrorOr(failure, 'Some error occurred'));
    } finally {
      this.loader.unsetBusy();
    }
  }

  /** If a colleague has changed the mark in the meantime, closes the panel and lets the page behind show the new state. */
  private check(reference: string): Promise<Seen<string>> {
    // Compares the mark that the operator was shown with the one stored now. `dependsOn` names the
    // three fields that count. A mark that is `null` and one that is `undefined` both give three
    // times `undefined`, so the two kinds of "no mark" are not taken for a change.
    return ensureUnchanged(reference, {
      recordLabel: 'fraud mark',
      shown: { mark: this.mark() },
      read: () => this.read(reference),
      dependsOn: ({ mark }) => [mark?.percentage, mark?.loss, mark?.reason],
      show: () => {
        this.isDone.set(true);
        if (!this.destroyRef.destroyed) this.onChanged.emit();
        this.close();
      },
    });
  }

  /**
   * Wraps the mark in an object of the same shape as `shown`, so that `dependsOn` can take its
   * fields from either.
   */
  private async read(reference: string): Promise<{ mark?: FraudMark | null }> {
    return { mark: (await firstValueFrom(this.orders.getFraudOrderById(reference))).fraudOrder };
  }
}
