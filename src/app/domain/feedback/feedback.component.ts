/*
 * Collects a required rating, a score from 1 to 10 and an optional comment in signals, then posts
 * them with the user's ID from the store. Submitting checks the form first and only then starts
 * the sending step inside a guard, whose busy signal also drives the panel and its buttons.
 * Success and failure both end in a toast. Closing is left to the opener, which is told by an
 * event.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, inject, output, signal } from '@angular/core';
import { FormsModule, NgForm } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { FeedbackService } from './feedback.service';
import { connectionErrorOr } from '@app/core/requests/failure';
import { ToasterService } from '@app/core/notices/toaster.service';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { getUserProfileData } from '@app/core/session/session.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRatingComponent } from '@brio/rating.component';
import { BrioTextareaComponent } from '@brio/textarea.component';

/** Feedback on the platform: a rating, a recommendation score and a comment. */
@Component({
  selector: 'v-feedback',
  imports: [BrioButtonComponent, BrioPanelComponent, BrioRatingComponent, BrioTextareaComponent, FormsModule],
  template: `
    <br-panel heading="Share your feedback" [busy]="busy()">
      <form id="feedback" class="flex flex-col gap-6" #feedbackForm="ngForm" (ngSubmit)="submit(feedbackForm)">
        <br-rating
          name="rating"
          required
          label="How are you finding Lumra?"
          [error]="{ required: 'Choose one of the faces.' }"
          [(ngModel)]="rating"
        />
        <fieldset>
          <legend class="mb-1.5 text-sm font-bold">How likely are you to recommend us?</legend>
          <div class="grid grid-cols-5 gap-1.5">
            @for (score of scores; track score) {
              <label
                class="grid h-control cursor-pointer place-items-center rounded-md border has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-focus"
                [class]="
                  recommend() === score
                    ? 'border-brand bg-brand-soft font-bold text-brand-strong'
                    : 'border-line text-ink-soft hover:border-line-strong hover:text-ink'
                "
              >
                <input
                  type="radio"
                  name="recommend"
                  class="sr-only"
                  [checked]="recommend() === score"
                  (change)="recommend.set(score)"
                />
                {{ score }}
              </label>
            }
          </div>
          <p class="mt-1.5 flex justify-between text-sm text-ink-soft">
            <span>Not likely</span><span>Very likely</span>
          </p>
        </fieldset>
        <br-textarea name="text" label="What could we do better?" optional rows="4" [(ngModel)]="text" />
      </form>
      <br-button panelFooter variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="cancel()" />
      <br-button panelFooter type="submit" form="feedback" label="Send feedback" [busy]="busy()" />
    </br-panel>
  `,
})
export class FeedbackComponent {
  /** Asks the opener to close the panel. */
  readonly emitCloseEvent = output<boolean>();

  private readonly panel = inject(DialogRef);
  private readonly feedback = inject(FeedbackService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * A signal of the stored profile, so sending reads whatever the store holds at that time.
   */
  private readonly user = inject(Store).selectSignal(getUserProfileData);
  private readonly sending = oneAtATime();

  protected readonly busy = this.sending.busy;
  /**
   * Index 0 to 9 plus 1 gives the scores 1 to 10, which the template lays out in two lines of
   * five.
   */
  protected readonly scores = Array.from({ length: 10 }, (_, index) => index + 1);
  /**
   * Null until a face is chosen, which the required rule of the form rejects.
   */
  protected readonly rating = signal<string | null>(null);
  /**
   * 0 is none of the scores, so no option starts out selected. The radio buttons set this signal
   * themselves without ngModel, so the form's validity doesn't depend on it, and 0 is sent if no
   * score is chosen.
   */
  protected readonly recommend = signal(0);
  protected readonly text = signal('');

  /**
   * Returns undefined for an invalid form, without touching the guard, so busy doesn't change.
   */
  protected submit({ invalid }: NgForm): Promise<void> | undefined {
    return invalid ? undefined : this.sending.run(() => this.send());
  }

  protected cancel(): void {
    this.emitCloseEvent.emit(true);
  }

  /**
   * Bypasses the event and closes the dialog through its own reference.
   */
  close(): void {
    this.panel.close();
  }

  /**
   * Call it only through submit, which provides both the validity check and the guard.
   */
  private async send(): Promise<void> {
    // The signals are read before the request starts, so later edits don't change what is sent.
    // The non-null assertion on the rating holds because submit has already turned away a form
    // without one.
    const body = {
      recommend: this.recommend(),
      rating: this.rating()!,
      text: this.text(),
      userId: `${this.user()?.profile?.id}`,
    };
    try {
      const response = await firstValueFrom(this.feedback.add(body));
      // The component may be gone by the time the response arrives, and emitting then would throw
      // and show the error toast after a successful save. The thank-you toast doesn't depend on
      // this condition.
      if (response && !this.destroyRef.destroyed) this.emitCloseEvent.emit(true);
      this.toaster.success('Thank you for your feedback.');
    } catch (failure) {
      const text = 'Some error occurred while saving feedback, please try again after some time.';
      this.toaster.error(connectionErrorOr(failure, text));
    }
  }
}
