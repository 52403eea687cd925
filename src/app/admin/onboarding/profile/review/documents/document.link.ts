/*
 * Opens a document's file by one of two routes. A link that `registerAddress` turns into an
 * address opens directly; for any other, `NewTab` is given a function that asks the onboarding
 * service for a download link.
 */
import { Service, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { LoaderService } from '@app/core/notices/loader.service';
import { registerAddress } from '@app/domain/documents/register.address';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';

/** Opens the file of a document in a new tab. */
@Service()
export class DocumentLink {
  private readonly onboarding = inject(OnboardingService);
  private readonly loader = inject(LoaderService);
  private readonly tabs = inject(NewTab);

  async open(companyId: number, link = ''): Promise<void> {
    const address = registerAddress(link);
    // A register address needs no download link, so this returns before the loader is set busy.
    if (address) return void window.open(address, '_blank', 'noopener');
    this.loader.setBusy();
    await this.tabs.openFile(
      async () => (await firstValueFrom(this.onboarding.generateFileDownloadLink(companyId, link))).url,
      { missing: 'This document has no file.' },
    );
    this.loader.unsetBusy();
  }
}
