import { Service, inject } from '@angular/core';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { NoticesService } from '@brio/notices.service';

interface FailureTexts {
  /** Shown if there is no such file. */
  missing: string;
  /** Replaces the server's message. */
  failed?: (failure: unknown) => string;
}

/**
 * Opens a file in a new tab. Browsers allow that for a few seconds after a click, and Safari only until the first network
 * response. If no tab opens, a notice shows the link.
 */
@Service()
export class NewTab {
  private readonly notices = inject(NoticesService);
  private readonly toaster = inject(ToasterService);

  open(address: string): void {
    // With `noopener`, there'd be no way to tell whether the tab opened.
    const tab = (navigator.userActivation?.isActive ?? true) ? window.open(address, '_blank') : null;
    if (tab) tab.opener = null;
    else
      this.notices.show({
        kind: 'info',
        text: 'Your file is ready.',
        link: { name: 'Open it', address },
        duration: 600_000,
      });
  }

  /** Requests the link of a file and opens it, or shows why it can't. */
  async openFile(
    requestLink: () => Promise<string | null | undefined>,
    { missing, failed = messageOf }: FailureTexts,
  ): Promise<void> {
    try {
      const link = await requestLink();
      if (link) this.open(link);
      else this.toaster.error(missing);
    } catch (failure) {
      this.toaster.error(failed(failure));
    }
  }
}
