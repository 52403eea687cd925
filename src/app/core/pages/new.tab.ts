import { Service, inject } from '@angular/core';

import { NoticesService } from '@brio/notices.service';

/**
 * Opens a file in a tab of its own. Browsers allow that for a few seconds after a press: where the link took longer, a
 * notice holds it.
 */
@Service()
export class NewTab {
  private readonly notices = inject(NoticesService);

  open(address: string): void {
    if (navigator.userActivation?.isActive ?? true) window.open(address, '_blank', 'noopener');
    else
      this.notices.show({
        kind: 'info',
        text: 'Your file is ready.',
        link: { name: 'Open it', address },
        duration: 600_000,
      });
  }
}
