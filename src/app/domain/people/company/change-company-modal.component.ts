/*
 * Lets an operator correct a company's basics in a panel and hands the result to the opener
 * through an output. The company given as input fills the form once, on initialisation; from then
 * on a signal of the form's values is compared with that input to decide whether saving is
 * possible. On submission the chosen industry is looked up in the store's list, the result is
 * emitted and the panel closes.
 */
import { notBlank } from '@app/core/forms/not.blank';
import type { CompanyBasics } from '@app/domain/onboarding/company.basics';
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, output } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';

import { Industry, getOnboardingIndustries, industryOf } from '@app/domain/onboarding/industries';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { SelectBusinessCategoryComponent } from './select-business-category.component';

/** Form to correct a company's name, country and business category. The opener saves the result. */
@Component({
  selector: 'app-change-company-modal',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    CountrySelectorComponent,
    ReactiveFormsModule,
    SelectBusinessCategoryComponent,
  ],
  template: `
    <form [formGroup]="changeCompanyForm" (ngSubmit)="updateCompanyDetails()">
      <br-panel heading="Change company">
        <br-input
          required
          label="Company name"
          formControlName="companyName"
          [error]="{ required: 'Enter the name of the company.' }"
        />
        <v-country-selector
          required
          label="Country"
          formControlName="country"
          [error]="{ required: 'Choose a country.' }"
        />
        <v-select-business-category
          required
          formControlName="companySubCategory"
          [error]="{ required: 'Choose a category.' }"
        />
        <ng-container panelFooter>
          <br-button variant="secondary" label="Cancel" (onClick)="closeModal()" />
          <br-button type="submit" label="Save company" [disabled]="!updated()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class ChangeCompanyModalComponent implements OnInit {
  readonly company = input.required<Partial<CompanyBasics>>();
  readonly onUpdate = output<CompanyBasics>();

  readonly changeCompanyForm = new FormGroup({
    companyName: new FormControl('', { nonNullable: true, validators: notBlank }),
    country: new FormControl('', { nonNullable: true, validators: notBlank }),
    companySubCategory: new FormControl<Industry | null>(null, notBlank),
  });

  /** Whether the form differs from the company it was opened with. */
  readonly updated = computed(() => {
    // Fields declared further down can be read here because a computed signal runs only when it is
    // first read, after construction. A missing industry and a missing category both count as
    // empty text, so a company without either doesn't look changed on that account.
    const { companyName, country, companySubCategory } = this.formValue();
    const company = this.company();
    return (
      companyName !== company.name ||
      country !== company.country ||
      (companySubCategory?.name ?? '') !== (company.subCategory ?? '') ||
      (companySubCategory?.category ?? '') !== (company.category ?? '')
    );
  });

  /**
   * `valueChanges` emits nothing on subscription, so the signal needs the form's current value to
   * start with.
   */
  private readonly formValue = toSignal(this.changeCompanyForm.valueChanges, {
    initialValue: this.changeCompanyForm.value,
  });
  private readonly industries = inject(Store).selectSignal(getOnboardingIndustries);
  private readonly panel = inject(DialogRef);

  /**
   * A required input can't be read in the constructor, so the form is filled here.
   */
  ngOnInit(): void {
    const { name = '', country = '', category = '', subCategory } = this.company();
    const companySubCategory = subCategory ? { name: subCategory, category } : null;
    // `setValue` throws if a control is left out, hence the defaults for missing details.
    this.changeCompanyForm.setValue({ companyName: name, country, companySubCategory });
  }

  updateCompanyDetails(): void {
    // The save button is disabled only while nothing has changed, so an incomplete form can still
    // be submitted and has to be stopped here. Past this line an industry is present, which the
    // `!` below rely on.
    if (this.changeCompanyForm.invalid) return;
    const { companyName: name, country, companySubCategory } = this.changeCompanyForm.getRawValue();
    // The list's category wins over the one in the form: Textiles stored under Goods is saved
    // under Wholesale if the list has it there. Without a match, such as when the list hasn't
    // loaded, the form's own pair is kept.
    const { name: subCategory, category } = industryOf(this.industries(), companySubCategory!) ?? companySubCategory!;
    // Emits before closing, because an output can't emit once its component is destroyed.
    this.onUpdate.emit({ name, country, category, subCategory });
    this.panel.close();
  }

  closeModal(): void {
    this.panel.close();
  }
}
