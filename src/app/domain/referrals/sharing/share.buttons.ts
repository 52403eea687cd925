/*
 * Provides the share buttons for the individual networks. Each one supplies a name and an address,
 * while the base classes supply the inputs and the shared template. The link arrives already
 * encoded and the text is encoded by the base class, so urlFor inserts both as they are; encoding
 * again would turn "%20" into "%2520".
 */
import { Component } from '@angular/core';

import { BrioButtonDirective } from '@brio/button.directive';
import { ShareButton, ShareButtonWithText, shareTemplate } from './share.button';

@Component({ selector: 'app-facebook-icon', imports: [BrioButtonDirective], template: shareTemplate })
export class FacebookIconComponent extends ShareButton {
  protected readonly network = 'Facebook';

  protected urlFor(link: string): string {
    return `https://www.facebook.com/sharer/sharer.php?u=${link}`;
  }
}

@Component({ selector: 'app-linkedin-icon', imports: [BrioButtonDirective], template: shareTemplate })
export class LinkedinIconComponent extends ShareButtonWithText {
  protected readonly network = 'LinkedIn';

  protected urlFor(link: string): string {
    return `https://www.linkedin.com/shareArticle?mini=true&url=${link}&summary=${this.text()}`;
  }
}

@Component({ selector: 'app-twitter-icon', imports: [BrioButtonDirective], template: shareTemplate })
export class TwitterIconComponent extends ShareButtonWithText {
  protected readonly network = 'Twitter';

  protected urlFor(link: string): string {
    return `https://twitter.com/intent/tweet?url=${link}&text=${this.text()}`;
  }
}

@Component({ selector: 'app-whatsapp-icon', imports: [BrioButtonDirective], template: shareTemplate })
export class WhatsappIconComponent extends ShareButtonWithText {
  protected readonly network = 'WhatsApp';

  /**
   * The link has no parameter of its own here, so it goes into the text after an encoded space:
   * "Join us" becomes "Join%20us%20" followed by the link.
   */
  protected urlFor(link: string): string {
    return `https://wa.me/?text=${this.text()}%20${link}`;
  }
}
