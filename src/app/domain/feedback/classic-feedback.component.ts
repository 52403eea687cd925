/*
 * Collects a rating and a comment, both required, and posts them with the user's ID from the
 * store. A submit passes the form's validity check and then the sending guard, whose busy signal
 * also drives the panel and its buttons. The outcome is shown as a toast. After sending or
 * cancelling, the component emits an event and leaves the closing to its opener.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, inject, output } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { connectionErrorOr } from '@app/core/requests/failure';
import { ToasterService } from '@app/core/notices/toaster.service';
import { getUserProfileData } from '@app/core/session/session.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRatingComponent } from '@brio/rating.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { FeedbackService } from './feedback.service';

/** The feedback panel of the classic menu: a rating and a comment. */
@Component({
  selector: 'app-feedback',
  imports: [BrioButtonComponent, BrioPanelComponent, BrioRatingComponent, BrioTextareaComponent, FormsModule],
  template: `
    <br-panel heading="Share your feedback" [busy]="busy()">
      <form id="classic-feedback" class="flex flex-col gap-6" #feedbackForm="ngForm" (ngSubmit)="submit(feedbackForm)">
        <br-rating
          name="rating"
          required
          label="How do you like using Lumra?"
          [error]="{ required: 'Choose one of the faces.' }"
          [(ngModel)]="feedback.rating"
        />
        <br-textarea
          name="text"
          required
          label="What would you like to tell us?"
          rows="5"
          [error]="{ required: 'Write a few words.' }"
          [(ngModel)]="feedback.text"
        />
      </form>
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="cancel()" />
      <br-button panelFooter type="submit" form="classic-feedback" label="Send feedback" [busy]="busy()" />
    </br-panel>
  `,
})
export class FeedbackComponent {
  /** Asks the opener to close the panel. */
  readonly emitCloseEvent = output<boolean>();

  private readonly panel = inject(DialogRef);
  private readonly service = inject(FeedbackService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly user = inject(Store).selectSignal(getUserProfileData);
  private readonly sending = oneAtATime();

  protected readonly busy = this.sending.busy;
  /**
   * ngModel writes straight into this object. Submitting spreads it into a new one, so the request
   * carries the values of that moment.
   */
  protected readonly feedback = { rating: '', text: '' };

  protected async submit({ invalid }: NgForm): Promise<void> {
    // An empty rating or comment makes the form invalid, so nothing is sent and the fields show
    // their own errors.
    if (invalid) return;
    await this.sending.run(async () => {
      try {
        // firstValueFrom rejects if the request fails, which leads to the catch below.
        const response = await firstValueFrom(
          this.service.add({ ...this.feedback, userId: `${this.user()?.profile?.id}` }),
        );
        // Emitting from a destroyed component throws. Without this check, a panel closed during
        // the request would end in the catch and report an error for feedback that was saved.
        if (response && !this.destroyRef.destroyed) this.emitCloseEvent.emit(true);
        this.toaster.success('Thank you for your feedback.');
      } catch (failure) {
        const text = 'Some error occurred while saving feedback, please try again after some time.';
        this.toaster.error(connectionErrorOr(failure, text));
      }
    });
  }

  /**
   * Emits the same value as a successful send, so the opener can't tell the two apart by it.
   */
  protected cancel(): void {
    this.emitCloseEvent.emit(true);
  }

  /**
   * Closes the dialog directly through its reference, without emitting the event.
   */
  close(): void {
    this.panel.close();
  }
}
