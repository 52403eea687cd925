import { Service } from '@angular/core';
import { Subject } from 'rxjs';

/** Tells the other tabs of this browser that a session has ended, and hears it from them. */
@Service()
export class SessionTabs {
  /** The token of the session that has ended elsewhere. */
  readonly ended = new Subject<string>();
  private readonly tabs = new BroadcastChannel('ended sessions');

  constructor() {
    this.tabs.onmessage = ({ data }) => this.ended.next(data);
  }

  tell(token: string): void {
    this.tabs.postMessage(token);
  }
}
