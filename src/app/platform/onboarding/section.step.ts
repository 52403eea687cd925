import { Directive, inject, input, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { companySaves } from '@app/domain/onboarding/company.saves';

/** A section of the onboarding by its key, such as "company_documents", and which of its steps. */
export interface SectionChange {
  item: string;
  subItem?: number;
}

/** What all steps of the onboarding share: where they lead, and how they save. */
@Directive({ host: { class: 'contents' } })
export abstract class SectionStep {
  /** Which step of the section is shown. */
  readonly activeStep = input(1);
  readonly onChangeState = output<SectionChange>();
  readonly onContinue = output<void>();
  readonly routeToDashboard = output<void>();

  protected readonly store = inject(Store);
  protected readonly saves = companySaves();

  changeState(item: string, subItem = 1): void {
    this.onChangeState.emit({ item, subItem });
  }
}
