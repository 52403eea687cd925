/*
 * Collects the details of one owner in a dialog and hands them to the opener as a batch entry. The
 * inputs decide once, on initialisation, whether a person form or a corporate form is built, and
 * the rest of the class works with whichever exists. Submitting checks that form and emits its
 * owner, but neither saves nor closes the dialog. The opener reports through `busy` that it is
 * saving, which blocks further submissions.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, booleanAttribute, computed, inject, input, output } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';

import { DateUtils } from '@app/core/format/date.utils';
import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { TelephoneInputComponent } from '@app/core/forms/telephone-input.component';
import { ToasterService } from '@app/core/notices/toaster.service';
import { BUSINESS_TYPE } from '@app/domain/onboarding/business-type';
import { type BatchEntry, EPostActionRq, type OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { getOnboardingCompany } from '@app/domain/onboarding/onboarding.v4.selector';
import { EOwnershipTopology, EShareholderType } from '@app/domain/onboarding/shareholder.type';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioSelectComponent } from '@brio/select.component';
import { CorporateForm, PersonForm } from './owner.form';

/** Form for an owner of the company: a person or another company. The opener saves the result. */
@Component({
  selector: 'v-save-shareholder',
  imports: [
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioDateComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSelectComponent,
    CountrySelectorComponent,
    ReactiveFormsModule,
    TelephoneInputComponent,
  ],
  templateUrl: './save-shareholder.component.html',
})
export class SaveShareholderComponent implements OnInit {
  readonly action = input<EPostActionRq>(EPostActionRq.ADD);
  /**
   * Read for the form only in ngOnInit, so a later change would alter the title but not the form.
   */
  readonly shareholderType = input<EShareholderType>(EShareholderType.INDIVIDUAL);
  /** The owner to edit. */
  readonly shareholder = input<OnboardingShareholder>();
  /** The company's country, if an operator enters the owner. */
  readonly country = input<string>();
  /** Whether the opener is saving. */
  readonly busy = input(false, { transform: booleanAttribute });
  readonly onSave = output<BatchEntry<OnboardingShareholder>>();

  private readonly panel = inject(DialogRef);
  private readonly toaster = inject(ToasterService);

  protected readonly isNew = computed(() => this.action() === EPostActionRq.ADD);
  /**
   * With the default inputs this gives 'Add individual owner'. Actions other than ADD read as
   * 'Update'.
   */
  protected readonly modalTitle = computed(() => {
    const kind = this.shareholderType() === EShareholderType.INDIVIDUAL ? 'individual' : 'corporate';
    return `${this.isNew() ? 'Add' : 'Update'} ${kind} owner`;
  });
  /**
   * Both limits are computed once, when the component is created.
   */
  protected readonly minDob = DateUtils.minus({ years: 110 });
  protected readonly maxDob = DateUtils.minus({ years: 18 });
  protected readonly companyTypes = BUSINESS_TYPE.map((name) => ({ name, value: name }));
  protected readonly topology = EOwnershipTopology;
  /**
   * The keys are those of Angular's pattern, min and max validators. The last two share a text
   * because it states the whole range.
   */
  protected readonly errors = {
    pattern: 'Enter a valid email address.',
    min: 'Enter a share from 0 to 100.',
    max: 'Enter a share from 0 to 100.',
  };
  protected readonly dateOfBirthErrors = {
    date: 'Invalid date of birth.',
    dateMin: 'Invalid date of birth.',
    dateMax: 'Age must be at least 18 years.',
  };

  /** Its country is the default for phone numbers, as most owners have one from there. */
  protected readonly company = inject(Store).selectSignal(getOnboardingCompany);
  /**
   * After ngOnInit exactly one of these two forms is set, and the other stays undefined.
   */
  protected personForm?: PersonForm;
  protected corporateForm?: CorporateForm;

  ngOnInit(): void {
    // Inputs have no values yet in the constructor, so the form is built here. Without an owner it
    // starts from an empty record.
    const owner = this.shareholder() ?? {};
    if (this.shareholderType() === EShareholderType.INDIVIDUAL) this.personForm = new PersonForm(owner);
    else this.corporateForm = new CorporateForm(owner);
  }

  protected get form(): PersonForm | CorporateForm {
    // The assertion holds only from ngOnInit on; before that there is no form to return.
    return (this.personForm ?? this.corporateForm)!;
  }

  /**
   * False for a corporate form, as only a person form knows this.
   */
  protected get isShareholderFromNigeria(): boolean {
    return !!this.personForm?.isFromNigeria;
  }

  protected submit(): void {
    // Checking `busy` first means that a second click during saving emits nothing and doesn't run
    // the form's check again.
    if (this.busy() || !this.form.check()) return;
    const [action, id] = [this.action(), this.shareholder()?.id];
    // An update without an id would not say which owner it concerns, so it ends with a message and
    // nothing is emitted.
    if (!this.isNew() && !id) return this.toaster.error('Shareholder ID not present.');
    // The form's owner has no id, so updates add it back from the input, while new owners are sent
    // without one.
    this.onSave.emit({ action, data: this.isNew() ? this.form.owner : { ...this.form.owner, id } });
  }

  protected closeModal(): void {
    this.panel.close();
  }
}
