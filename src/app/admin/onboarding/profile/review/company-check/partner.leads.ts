/*
 * Looks up the partner behind a verified company's reference and reports the onboarding through
 * `ScaleUtils` if that partner is "scale".
 */
import { Service, inject } from '@angular/core';

import { ScaleUtils } from '@app/core/analytics/scale.utils';
import { ToasterService } from '@app/core/notices/toaster.service';
import { sha1Hex } from '@app/core/requests/digest';
import { messageOf } from '@app/core/requests/failure';
import type { Company } from '@app/core/session/company';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';

/** Notifies a partner of companies that it has referred, once they're verified. */
@Service()
export class PartnerLeads {
  private readonly onboarding = inject(OnboardingService);
  private readonly toaster = inject(ToasterService);
  private readonly notified = new Set<string>();

  async checkForPartnerLeads({ reference, email = '', isKYBDone }: Company): Promise<void> {
    if (!isKYBDone || !reference || this.notified.has(reference)) return;
    // Added before the first `await`, so a second call during the lookup returns early. References
    // of other partners stay in the set too and aren't looked up again.
    this.notified.add(reference);
    try {
      const { data } = await this.onboarding.getPartnerLeadUser(reference);
      if (data?.partnerName !== 'scale') return;
      const customerEmail = sha1Hex(email);
      ScaleUtils.onboarding({ orderId: reference, clickid: data.trackId, customerId: reference, customerEmail });
    } catch (failure) {
      // Allows another attempt, as the lookup or the report failed.
      this.notified.delete(reference);
      this.toaster.error(messageOf(failure));
    }
  }
}
