import { Service, inject } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { NewTab } from '@app/core/pages/new.tab';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { registerAddress } from '@app/domain/documents/register.address';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';

/** Opens the file of a document in a tab of its own. */
@Service()
export class DocumentLink {
  private readonly onboarding = inject(OnboardingService);
  private readonly loader = inject(LoaderService);
  private readonly tabs = inject(NewTab);
  private readonly toaster = inject(ToasterService);

  async open(companyId: number, link = ''): Promise<void> {
    const address = registerAddress(link);
    if (address) return void window.open(address, '_blank', 'noopener');
    this.loader.setBusy();
    try {
      const { url } = await firstValueFrom(this.onboarding.generateFileDownloadLink(companyId, link));
      this.tabs.open(url);
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }
}
