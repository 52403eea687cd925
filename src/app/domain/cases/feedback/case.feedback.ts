/*
 * Sends a client's rating, feedback or request to reopen, then passes the saved change to the
 * `case` input if there is one. Ratings appear before they're saved and wait in a queue, while
 * feedback and reopening share `send`, which handles the busy state and errors. What the user has
 * entered lives in signals that start afresh when the id of the case changes. As requests can
 * outlast the case on screen, each action holds on to the case it began with.
 */
import { Directive, computed, inject, input, linkedSignal, untracked } from '@angular/core';
import { Store } from '@ngrx/store';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { ActiveCase } from '@app/domain/cases/active.case';
import type { SupportCase } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { clientStamp } from '@app/domain/cases/person.stamp';

/** The changed fields of a case, with its id. */
export type ChangedCase = Pick<SupportCase, 'id'> & Partial<SupportCase>;

/**
 * The reason with this id also marks the case as escalated.
 */
const ESCALATION = 1;

/** Lets a client rate the support for a case, and reopen the case. */
@Directive()
export abstract class CaseFeedback {
  readonly ticket = input.required<SupportCase>();
  /** Receives the saved changes, even if another case is open by then. */
  readonly case = input<ActiveCase>();

  private readonly cases = inject(CaseManagementService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly user = inject(Store).selectSignal(getUserProfileData);
  private readonly sending = oneAtATime();
  /**
   * Kept apart from `sending`, so a rating doesn't make the buttons busy.
   */
  private readonly inTurn = inTurn();
  protected readonly busy = this.sending.busy;

  protected readonly ratingOptions = [
    { rating: 5, face: '😍' },
    { rating: 4, face: '😁' },
    { rating: 3, face: '🙂' },
    { rating: 2, face: '🙁' },
    { rating: 1, face: '😭' },
  ];
  protected readonly reopenReason = [
    { id: ESCALATION, text: 'Escalate my case' },
    { id: 2, text: 'Not happy with outcome' },
    { id: 3, text: 'Issue has not been resolved' },
  ];

  /**
   * Has to be declared before the signals below, because their initialisers pass it to
   * `linkedSignal`. Being computed, it stays the same when a new object for the same case arrives.
   */
  private readonly id = computed(() => this.ticket().id);
  /** 1 to 5, or 0 if there's no rating. */
  protected readonly rating = this.resetWithCase(() => savedRating(this.ticket()));
  protected readonly feedback = this.resetWithCase(() => '');
  protected readonly reopen = this.resetWithCase(() => false);
  protected readonly reopenReasonSelected = this.resetWithCase(() => 0);

  /** Shows the rating at once. Each click is sent, and the last one counts. */
  protected async rate(rating: number): Promise<void> {
    // Captured because the input may hold another case once the request is done.
    const ticket = this.ticket();
    this.rating.set(rating);
    try {
      // The key contains the id, so ratings of the same case go out in the order of the clicks.
      await this.inTurn(['case', ticket.id], () =>
        this.cases.updateCase(ticket.id, { rating, author: clientStamp(this.user()) }),
      );
      this.case()?.change({ id: ticket.id, rating });
    } catch (failure) {
      // Restores the saved rating only if this case is still shown and no other rating has been
      // picked since. If 1 is refused after the user went on to 5, `rating()` is 5 and stays.
      if (this.ticket().id === ticket.id && this.rating() === rating) this.rating.set(savedRating(this.ticket()));
      this.toaster.error(messageOf(failure));
    }
  }

  protected addFeedback(): Promise<void> {
    const feedback = this.feedback().trim();
    return this.send(async ({ id }) => {
      // Text of only spaces is empty after `trim`, and nothing is sent.
      if (!feedback) return;
      await this.cases.updateCase(id, { feedback, author: clientStamp(this.user()) });
      this.case()?.change({ id, feedback });
    });
  }

  protected reopenIssue(): Promise<void> {
    // Nothing is selected at first, which is 0. No reason has that id, so `reason` is `undefined`
    // and the action ends without a request.
    const reason = this.reopenReason.find(({ id }) => id === this.reopenReasonSelected());
    return this.send(async ({ id }) => {
      if (!reason) return;
      const change = {
        isReopen: true,
        reopenReason: reason.text,
        ...(reason.id === ESCALATION && { isEscalated: true }),
      };
      await this.cases.updateCase(id, { ...change, author: clientStamp(this.user()) });
      // The status isn't part of the request; it's added to the local copy so that the case shows
      // as pending.
      this.case()?.change({ id, status: 'pending', ...change });
      this.toaster.success('Your case is reopened and is now pending');
      // Another case has had its form reset already, and clearing it now would discard what the
      // user has chosen there.
      if (this.ticket().id !== id) return;
      this.reopen.set(false);
      this.reopenReasonSelected.set(0);
    });
  }

  private send(action: (ticket: SupportCase) => Promise<void>): Promise<void> {
    return this.sending.run(async () => {
      this.loader.setBusy();
      try {
        await action(this.ticket());
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }

  /** Creates a signal that resets when another case is shown. */
  private resetWithCase<T>(initialValue: () => T) {
    // Only the id triggers a reset. Without `untracked`, the ticket read by `savedRating` would be
    // a dependency too, and a new object for the same case could overwrite a rating that is still
    // being sent.
    return linkedSignal({ source: this.id, computation: () => untracked(initialValue) });
  }
}

function savedRating({ rating }: SupportCase): number {
  // "4" becomes 4. A missing rating gives `NaN`, which falls back to 0.
  return Number(rating) || 0;
}
