/*
 * Opens three panels: one by name through `SharedPanels`, the other two through `PanelService`
 * with components imported on demand. Their classes are imported above as types only, which keeps
 * their code out of this module. Results come back through callbacks that the caller supplies.
 */
import { Service, inject } from '@angular/core';

import { lazy } from '@brio/lazy';
import { type PanelHandle, type PanelInputs, PanelService } from '@brio/panel.service';
import type { CompanyBasics } from './company.basics';
import { SharedPanels } from '@app/core/panels/shared.panels';
import type { BatchEntry, OnboardingShareholder } from './onboarding.record';
import type { SaveShareholderComponent } from './owners/save-shareholder.component';
import type { OnboardingDocumentUploaderComponent } from './uploader/onboarding-document-uploader.component';

/** Opens the panels for a company's onboarding. */
@Service()
export class OnboardingModalService {
  /**
   * Handle of the latest change-company panel, undefined until one is opened. The other two
   * methods leave it alone.
   */
  bsModalRef?: PanelHandle;
  private readonly panels = inject(SharedPanels);
  private readonly panelService = inject(PanelService);

  /** Passes the corrected details to `onUpdate`. Saving them is up to the caller. */
  showChangeCompanyModal(company: Partial<CompanyBasics>, onUpdate: (company: CompanyBasics) => void): PanelHandle {
    this.bsModalRef = this.panels.open('ChangeCompanyModalComponent', { inputs: { company }, outputs: { onUpdate } });
    return this.bsModalRef;
  }

  /** Asks for an owner's details. `save` resolves to whether it worked; if not, the panel stays open. */
  showShareholderForm(
    inputs: PanelInputs<SaveShareholderComponent>,
    save: (entry: BatchEntry<OnboardingShareholder>) => Promise<boolean>,
  ): void {
    const panel = this.panelService.open(
      () => lazy(import('./owners/save-shareholder.component')).then((m) => m.SaveShareholderComponent),
      {
        inputs,
        outputs: {
          // Runs after `open` has returned, so `panel` is already assigned when it is used here.
          onSave: async (entry) => {
            panel.set({ busy: true });
            // `save` has to report failure by resolving to false. A rejection would skip both
            // branches below and leave the panel busy.
            const isSaved = await save(entry);
            if (isSaved) panel.close();
            else panel.set({ busy: false });
          },
        },
      },
    );
  }

  showDocumentUploader(inputs: PanelInputs<OnboardingDocumentUploaderComponent>): void {
    this.panelService.open(
      () =>
        lazy(import('./uploader/onboarding-document-uploader.component')).then(
          (m) => m.OnboardingDocumentUploaderComponent,
        ),
      { inputs },
    );
  }
}
