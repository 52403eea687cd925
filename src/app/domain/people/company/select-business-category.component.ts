import { Component, computed, inject, input, model, output } from '@angular/core';
import { Store } from '@ngrx/store';

import {
  Industry,
  areIndustriesLoading,
  getOnboardingIndustries,
  industryOf,
  loadOnboardingIndustries,
} from '@app/domain/onboarding/industries';
import { BrioControl, provideControl } from '@brio/control';
import { BrioSelectComponent } from '@brio/select.component';

/** Chooses what a business does. */
@Component({
  selector: 'v-select-business-category',
  imports: [BrioSelectComponent],
  providers: [provideControl(() => SelectBusinessCategoryComponent)],
  host: { class: 'block', '(focusout)': 'leave($event)' },
  template: `
    <br-select
      searchable
      placeholder="Select a category"
      [label]="label()"
      [hint]="hint()"
      [error]="problem()"
      [state]="wrong() ? 'ERROR' : 'DEFAULT'"
      [required]="required()"
      [disabled]="inactive()"
      [loading]="loading()"
      [options]="options()"
      [value]="held()"
      (opened)="loadOnboardingIndustries()"
      (valueChange)="choose($event)"
    />
  `,
})
export class SelectBusinessCategoryComponent extends BrioControl<Industry | null> {
  override readonly label = input('Business category');
  readonly value = model<Industry | null>(null);
  readonly onInput = output<Industry>();

  private readonly store = inject(Store);
  protected readonly loading = this.store.selectSignal(areIndustriesLoading);
  private readonly industries$ = this.store.selectSignal(getOnboardingIndustries);
  protected readonly options = computed(() =>
    this.industries$().map((industry) => ({ name: industry.name, detail: industry.category, value: industry })),
  );
  protected readonly held = computed(() => {
    const value = this.value();
    return value && (industryOf(this.industries$(), value) ?? value);
  });

  constructor() {
    super();
    this.loadOnboardingIndustries();
  }

  /** Asks the store, which loads them only while it has none. */
  protected loadOnboardingIndustries(): void {
    this.store.dispatch(loadOnboardingIndustries());
  }

  /** A form that writes another record is told of it as of a choice. */
  override writeValue(industry: Industry | null): void {
    const held = this.value();
    if (industry?.name && !(industry.name === held?.name && industry.category === held.category)) this.enter(industry);
  }

  protected choose(industry: Industry): void {
    this.writeValue(industry);
    this.onInput.emit(industry);
  }
}
