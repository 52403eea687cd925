import { Service } from '@angular/core';

/** A half-typed note, kept by a page with several fields for notes: the next one about the same record goes on with it. */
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
