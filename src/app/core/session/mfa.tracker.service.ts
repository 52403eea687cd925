import { Service, signal } from '@angular/core';
import { BehaviorSubject } from 'rxjs';

/** Tells the pieces that deal with an operator's multi-factor code of each other; the code is in the session holder. */
@Service()
export class MFATrackerService {
  /** The tracker panel is open. */
  readonly actionStream = new BehaviorSubject(false);
  /** A code has been armed: trackers are to start counting, also one whose frame comes later. */
  readonly reloadStream = new BehaviorSubject(false);
  /** A valid code is held. */
  readonly currentStateStream = new BehaviorSubject(false);
  /** How long the held code stays valid, in whole minutes. */
  readonly minutesLeft = signal(0);

  toggle(isOpen: boolean): void {
    this.actionStream.next(isOpen);
  }

  reload(): void {
    this.reloadStream.next(true);
  }

  setState(state: boolean): void {
    this.currentStateStream.next(state);
  }
}
