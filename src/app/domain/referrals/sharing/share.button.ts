import { Directive, computed, input } from '@angular/core';

/** Template of every share button. */
export const shareTemplate = `
  <a brButton variant="secondary" target="_blank" rel="noopener" [href]="address()">
    {{ network }}<span class="sr-only">: share your referral link</span>
  </a>
`;

/** Opens a network's own page for sharing, with the referral link filled in. */
@Directive()
export abstract class ShareButton {
  /** Ready for the address of another page. */
  readonly link = input.required<string>();
  protected abstract readonly network: string;
  protected readonly address = computed(() => this.addressFor(this.link()));

  protected abstract addressFor(link: string): string;
}

/** One that takes words of its own too. */
@Directive()
export abstract class ShareButtonWithText extends ShareButton {
  readonly customMessage = input('');
  protected readonly text = computed(() => encodeURIComponent(this.customMessage()));
}
