import { Clipboard } from '@angular/cdk/clipboard';
import { Service, inject } from '@angular/core';
import { Subject } from 'rxjs';

/** Copies text. The root component shows a notice for each copy. */
@Service()
export class ClipboardService {
  readonly copied = new Subject<string>();
  private readonly clipboard = inject(Clipboard);

  copy(text: string): void {
    if (this.clipboard.copy(text)) this.copied.next(text);
  }
}
