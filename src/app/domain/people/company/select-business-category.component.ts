/*
 * Offers the store's industries in a searchable list and acts as a form control whose value is an
 * industry with its name and category. Creating the component requests the industries, and the
 * options follow the store once they arrive. Values from the form and selections by the user take
 * the same path into the control.
 */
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

/** Selects a company's industry. */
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
      [error]="shownError()"
      [state]="hasError() ? 'ERROR' : 'DEFAULT'"
      [required]="required()"
      [disabled]="isDisabled()"
      [loading]="loading()"
      [options]="options()"
      [value]="selectedIndustry()"
      (opened)="loadOnboardingIndustries()"
      (valueChange)="select($event)"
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
  /**
   * Shows the list's entry for the current value, so Textiles under Goods appears as Textiles
   * under Wholesale if the list says so. Until a match is available the value itself is shown. The
   * control's value stays as it was.
   */
  protected readonly selectedIndustry = computed(() => {
    const value = this.value();
    return value && (industryOf(this.industries$(), value) ?? value);
  });

  constructor() {
    super();
    this.loadOnboardingIndustries();
  }

  /** The store loads the industries only if it has none. */
  protected loadOnboardingIndustries(): void {
    // Runs on creation and again whenever the list is opened, so opening it can make up for an
    // earlier load that failed.
    this.store.dispatch(loadOnboardingIndustries());
  }

  /** A value from the form is reported like a user's selection if it differs from the current one. */
  override writeValue(industry: Industry | null): void {
    // Compares name and category, not identity, as the form may pass a new object with the same
    // contents.
    const current = this.value();
    if (industry?.name && !(industry.name === current?.name && industry.category === current.category))
      this.enter(industry);
  }

  protected select(industry: Industry): void {
    // Selecting the current industry again enters nothing, but `onInput` still emits.
    this.writeValue(industry);
    this.onInput.emit(industry);
  }
}
