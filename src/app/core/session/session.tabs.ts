import { Service } from '@angular/core';
import { Subject } from 'rxjs';

/** Tells the other tabs of this browser that a session has ended, and listens for the same from them. */
@Service()
export class SessionTabs {
  /** Emits the token of a session that has ended in another tab. */
  readonly ended = new Subject<string>();
  private readonly tabs = new BroadcastChannel('ended sessions');

  constructor() {
    this.tabs.onmessage = ({ data }) => this.ended.next(data);
  }

  notify(token: string): void {
    this.tabs.postMessage(token);
  }
}
