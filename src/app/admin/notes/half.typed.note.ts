import { Service } from '@angular/core';

/** Keeps an unfinished note on a page with several note fields, so that the next field for the same record continues it. */
@Service({ autoProvided: false })
export class HalfTypedNote {
  private draft?: { recordKey: string; content: Node[]; isForAll: boolean };

  keep(recordKey: string, content: Node[], isForAll: boolean): void {
    this.draft = { recordKey, content, isForAll };
  }

  take(recordKey: string) {
    const draft = this.draft;
    this.draft = undefined;
    return draft?.recordKey === recordKey ? draft : undefined;
  }
}
