import { DestroyRef, Directive, Service, inject, input, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { companySaves } from '@app/domain/onboarding/company.saves';
import { Unsaved } from '@brio/unsaved';

/** A section of the onboarding by its key, such as "company_documents", and which of its steps. */
export interface SectionChange {
  item: string;
  subItem?: number;
}

/** Knows the step on the screen, so that what was typed there is saved before another section opens. */
@Service({ autoProvided: false })
export class OpenStep {
  private step?: SectionStep;

  take(step: SectionStep): void {
    this.step = step;
  }

  release(step: SectionStep): void {
    if (this.step === step) this.step = undefined;
  }

  /** Gives whether it can be left; else a notice has told why not. */
  async keep(): Promise<boolean> {
    return this.step?.keep() ?? true;
  }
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
  protected readonly life = inject(DestroyRef);

  constructor() {
    const open = inject(OpenStep, { optional: true });
    open?.take(this);
    this.life.onDestroy(() => open?.release(this));
    Unsaved.watch(() => this.hasTyped());
  }

  /** Whether something was typed that is not saved yet. */
  protected hasTyped(): boolean {
    return false;
  }

  /** Saves what was typed, if anything was, and gives whether that worked. */
  async keep(): Promise<boolean> {
    return true;
  }

  changeState(item: string, subItem = 1): void {
    if (!this.life.destroyed) this.onChangeState.emit({ item, subItem });
  }
}
