import { Directive, computed, input } from '@angular/core';

/** The template of all share buttons. */
export const shareTemplate = `
  <a brButton variant="secondary" target="_blank" rel="noopener" [href]="url()">
    {{ network }}<span class="sr-only">: share your referral link</span>
  </a>
`;

/** Opens a social network's own share page, with the referral link filled in. */
@Directive()
export abstract class ShareButton {
  /** Already encoded for use in a URL. */
  readonly link = input.required<string>();
  protected abstract readonly network: string;
  protected readonly url = computed(() => this.urlFor(this.link()));

  protected abstract urlFor(link: string): string;
}

/** A share button that also passes on a message. */
@Directive()
export abstract class ShareButtonWithText extends ShareButton {
  readonly customMessage = input('');
  protected readonly text = computed(() => encodeURIComponent(this.customMessage()));
}
