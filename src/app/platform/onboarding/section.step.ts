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

  take(step: SectionStep): void {
    this.step = step;
  }

  release(step: SectionStep): void {
    if (this.step === step) this.step = undefined;
  }

  /** Saves the step and returns whether it can be left. If not, a notice has said why. */
  async keep(): Promise<boolean> {
    return this.step?.keep() ?? true;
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

  /** Saves any unsaved input and returns whether that worked. */
  async keep(): Promise<boolean> {
    return true;
  }

  changeState(item: string, subItem = 1): void {
    if (!this.life.destroyed) this.onChangeState.emit({ item, subItem });
  }
}
