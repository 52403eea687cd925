import { DestroyRef, Directive, Service, inject, input, output } from '@angular/core';
import { Store } from '@ngrx/store';

import { companySaves } from '@app/domain/onboarding/company.saves';
import { Unsaved } from '@brio/unsaved';

/** The key of an onboarding section, such as "company_documents", and the number of the step in it. */
export interface SectionChange {
  item: string;
  subItem?: number;
}

/** Keeps track of the step on screen, so that its input is saved before another section opens. */
@Service({ autoProvided: false })
export class OpenStep {
  private step?: SectionStep;

  register(step: SectionStep): void {
    this.step = step;
  }

  release(step: SectionStep): void {
    if (this.step === step) this.step = undefined;
  }

  /** Saves the step and returns whether it can be left. If not, a notice has said why. */
  async saveTypedInput(): Promise<boolean> {
    return this.step?.saveTypedInput() ?? true;
  }
}

/** What all onboarding steps share: navigation and saving. */
@Directive({ host: { class: 'contents' } })
export abstract class SectionStep {
  /** The number of the step to show. */
  readonly activeStep = input(1);
  readonly onChangeState = output<SectionChange>();
  readonly onContinue = output<void>();
  readonly routeToDashboard = output<void>();

  protected readonly store = inject(Store);
  protected readonly saves = companySaves();
  protected readonly destroyRef = inject(DestroyRef);

  constructor() {
    const openStep = inject(OpenStep, { optional: true });
    openStep?.register(this);
    this.destroyRef.onDestroy(() => openStep?.release(this));
    Unsaved.register(() => this.hasUnsavedInput());
  }

  /** Whether something was typed that is not saved yet. */
  protected hasUnsavedInput(): boolean {
    return false;
  }

  /** Saves any unsaved input and returns whether that worked. */
  async saveTypedInput(): Promise<boolean> {
    return true;
  }

  changeState(item: string, subItem = 1): void {
    if (!this.destroyRef.destroyed) this.onChangeState.emit({ item, subItem });
  }
}
