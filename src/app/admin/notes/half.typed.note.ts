import { Service } from '@angular/core';

/** Keeps an unfinished note on a page with several note fields, so that the next field for the same record continues it. */
@Service({ autoProvided: false })
export class HalfTypedNote {
  private kept?: { about: string; content: Node[]; forAll: boolean };

  keep(about: string, content: Node[], forAll: boolean): void {
    this.kept = { about, content, forAll };
  }

  take(about: string) {
    const kept = this.kept;
    this.kept = undefined;
    return kept?.about === about ? kept : undefined;
  }
}
