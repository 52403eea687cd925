import { Service, inject } from '@angular/core';

import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { NoticesService } from '@brio/notices.service';

interface WhyNot {
  /** There is no such file. */
  missing: string;
  /** In place of the server's words. */
  failed?: (failure: unknown) => string;
}

/**
 * Opens a file in a tab of its own. Browsers allow that for a few seconds after a press, and Safari only until the first
 * answer from the network: where no tab comes, a notice holds the link.
 */
@Service()
export class NewTab {
  private readonly notices = inject(NoticesService);
  private readonly toaster = inject(ToasterService);

  open(address: string): void {
    // With `noopener`, nobody could tell whether it came.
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

  /** Asks for the link of a file and opens it, or says why not. */
  async openFile(
    ask: () => Promise<string | null | undefined>,
    { missing, failed = messageOf }: WhyNot,
  ): Promise<void> {
    try {
      const link = await ask();
      if (link) this.open(link);
      else this.toaster.error(missing);
    } catch (failure) {
      this.toaster.error(failed(failure));
    }
  }
}
