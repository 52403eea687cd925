import { Service, inject } from '@angular/core';

import type { PanelHandle } from '@brio/panel.service';
import type { CompanyBasics } from './company.basics';
import { SharedPanels } from '@app/core/panels/shared.panels';

/** Opens the panels about a company's onboarding. */
@Service()
export class OnboardingModalService {
  bsModalRef?: PanelHandle;
  private readonly panels = inject(SharedPanels);

  /** Hands on what the user has corrected; saving it is the caller's. */
  showChangeCompanyModal(
    company: Partial<CompanyBasics>,
    onUpdate: (company: CompanyBasics) => void,
  ): PanelHandle | undefined {
    this.bsModalRef = this.panels.open('ChangeCompanyModalComponent', { inputs: { company }, outputs: { onUpdate } });
    return this.bsModalRef;
  }
}
