/*
 * Shows a labelled value with a button that copies it through the CDK clipboard and then tells
 * whether that worked.
 */
import { Clipboard } from '@angular/cdk/clipboard';
import { Component, inject, input, signal } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';

/** A secret to copy. It appears only on the page: no notice repeats it, and session replay leaves it out. */
@Component({
  selector: 'app-secret',
  imports: [BrioButtonComponent],
  host: { class: 'flex flex-wrap items-center gap-x-4 gap-y-2 rounded-lg bg-sunken p-4' },
  template: `
    <div class="min-w-0 flex-1 basis-56">
      <p class="text-sm text-ink-soft">{{ label() }}</p>
      <code class="font-bold wrap-anywhere select-all" data-openreplay-hidden data-openreplay-obscured>{{
        value()
      }}</code>
    </div>
    <br-button
      variant="secondary"
      size="sm"
      [icon]="isCopied() ? 'check' : 'content_copy'"
      [label]="isCopied() ? 'Copied' : 'Copy'"
      (onClick)="copy()"
    />
  `,
})
export class SecretComponent {
  readonly label = input.required<string>();
  readonly value = input.required<string>();

  protected readonly isCopied = signal(false);
  private readonly clipboard = inject(Clipboard);

  protected copy(): void {
    // `copy` returns false if the browser refuses, and the button then keeps or regains its label
    // "Copy". No timer resets the signal, so "Copied" stays until a later attempt fails or the
    // component is created anew.
    this.isCopied.set(this.clipboard.copy(this.value()));
  }
}
