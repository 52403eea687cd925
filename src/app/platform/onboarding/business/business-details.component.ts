/*
 * Asks for the company's details on three screens, each with a form of its own, and saves them
 * whenever the user moves on or leaves. On init the forms are filled from the company input, given
 * their rules and copied into a snapshot. Moving on, saving for later and saveTypedInput share one
 * save, which sends nothing unless a form is dirty, and otherwise combines the stored company, the
 * snapshot and the typed values. Two tick boxes live outside the forms: they enable or disable
 * their field at once, but it's cleared only when saving.
 */
import { Component, OnInit, booleanAttribute, effect, input, signal } from '@angular/core';
import { type AbstractControl, type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { literal, object, string } from 'zod';

import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { FormHandler } from '@app/core/forms/form.handler';
import { mergeChanges } from '@app/core/helpers/changes';
import { Utils } from '@app/core/helpers/utils';
import { BUSINESS_TYPE } from '@app/domain/onboarding/business-type';
import type { Industry } from '@app/domain/onboarding/industries';
import type { OnboardingCompany } from '@app/domain/onboarding/onboarding.record';
import { SelectBusinessCategoryComponent } from '@app/domain/people/company/select-business-category.component';
import { SectionStep } from '@app/platform/onboarding/section.step';
import { WEB_ADDRESS, text, withDigit } from '@app/platform/onboarding/step.rules';
import {
  type StepRequest,
  TypeformScreenDirective,
  TypeformWrapperComponent,
} from '@app/platform/onboarding/typeform-wrapper.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTextareaComponent } from '@brio/textarea.component';

/** The company's name, what it does, and what it will use the platform for. */
@Component({
  selector: 'v-onboarding-business-details',
  imports: [
    BrioCheckboxComponent,
    BrioInputComponent,
    BrioSelectComponent,
    BrioTextareaComponent,
    CountrySelectorComponent,
    ReactiveFormsModule,
    SelectBusinessCategoryComponent,
    TypeformScreenDirective,
    TypeformWrapperComponent,
  ],
  template: `
    <v-typeform-wrapper
      [busy]="saves.busy()"
      [isFirstElement]="currentScreenIndex() === 0"
      (onNextClick)="handleNextScreen($event)"
      (onContinueClick)="handleNextScreen($event)"
      (onPreviousClick)="handlePrevScreen($event)"
      (onSaveForLaterClick)="handleSaveForLater()"
    >
      <ng-template typeformScreen="What is the business called?" lead="Enter it as it appears in the register.">
        <div class="flex max-w-lg flex-col gap-5" [formGroup]="nameForm">
          <br-input label="Company name" formControlName="name" required />
          <br-input
            label="Company number"
            hint="Sole traders enter their tax reference."
            formControlName="identificationNumber"
            required
          />
          <br-checkbox label="It trades under another name" [(checked)]="showTradingName" />
          @if (showTradingName()) {
            <br-input label="Trading name" formControlName="tradingName" required />
          }
        </div>
      </ng-template>
      <ng-template typeformScreen="What kind of business is it?">
        <div class="flex max-w-lg flex-col gap-5" [formGroup]="typeForm">
          <br-select label="Company type" formControlName="type" required [options]="companyTypes" />
          <v-select-business-category
            label="Company category"
            required
            [error]="{ required: 'Choose the category.' }"
            [value]="selectedBusinessCategory"
            (onInput)="categoryChange($event)"
          />
          <br-input
            label="Tax ID or EIN"
            formControlName="taxIdOrEin"
            [required]="isTaxIdRequired()"
            [optional]="!isTaxIdRequired()"
          />
        </div>
      </ng-template>
      <ng-template typeformScreen="What will the account be for?">
        <div class="flex max-w-lg flex-col gap-5" [formGroup]="purposeForm">
          <br-textarea
            label="Purpose of business"
            hint="What you sell, to whom, and what you pay for abroad. At least 50 characters."
            formControlName="description"
            required
          />
          <br-input label="Company website" formControlName="website" optional />
          <br-checkbox label="It needs a licence to operate" [(checked)]="showOperatingLicense" />
          @if (showOperatingLicense()) {
            <v-country-selector label="Licensed country" formControlName="licensedCountry" required />
          }
        </div>
      </ng-template>
    </v-typeform-wrapper>
  `,
})
export class OnboardingBusinessDetailsComponent extends SectionStep implements OnInit {
  readonly company = input.required<OnboardingCompany>();
  readonly isTaxIdRequired = input(false, { transform: booleanAttribute });

  /**
   * Index into the three forms, which therefore have to be listed in the order of the screens in
   * the template.
   */
  protected readonly currentScreenIndex = signal(0);
  /** Whether the company has a trading name, and whether it needs a licence. */
  protected readonly showTradingName = signal(false);
  protected readonly showOperatingLicense = signal(false);
  protected readonly companyTypes = BUSINESS_TYPE.map((name) => ({ name, value: name }));
  /**
   * What the category picker shows. It's no form control, so categoryChange has to copy each
   * choice to typeForm.
   */
  protected selectedBusinessCategory: Industry | null = null;
  /**
   * The forms are built in ngOnInit, because a required input such as company can't be read in the
   * constructor.
   */
  protected nameForm!: FormGroup;
  protected typeForm!: FormGroup;
  protected purposeForm!: FormGroup;

  constructor() {
    super();
    // Effects run later than the constructor, once ngOnInit has built the forms, and again each
    // time the box changes.
    effect(() => enableIf(this.showTradingName(), this.nameForm.get('tradingName')!));
    effect(() => enableIf(this.showOperatingLicense(), this.purposeForm.get('licensedCountry')!));
  }

  /** The details as first shown or last saved, to tell what was edited. */
  private savedDetails: Details = {};

  ngOnInit(): void {
    // These defaults replace undefined but not null, so a field stored as null reaches its form as
    // null. That's why the optional fields below accept null as well as an empty string.
    const { name = '', tradingName = '', identificationNumber, type = null, ...otherDetails } = this.company();
    const { category = '', subCategory = '', taxIdOrEin = '', website = '', licensedCountry = '' } = otherDetails;
    const { description = '' } = otherDetails;
    const taxId = withDigit('Tax ID or EIN', this.isTaxIdRequired() ? 2 : undefined);

    // The picker's name is the subcategory. A company with a category but no subcategory starts
    // with nothing selected.
    if (subCategory) this.selectedBusinessCategory = { name: subCategory, category };
    this.showTradingName.set(!!tradingName);
    this.showOperatingLicense.set(!!licensedCountry);
    this.nameForm = FormHandler.formControlsV2({ name, tradingName, identificationNumber: identificationNumber ?? '' });
    this.typeForm = FormHandler.formControlsV2({ type, category, subCategory, taxIdOrEin });
    this.purposeForm = FormHandler.formControlsV2({ website, licensedCountry, description });
    setRules(this.nameForm, {
      name: text('Company Name', 2),
      tradingName: text('Trading Name'),
      identificationNumber: withDigit('Company Number'),
    });
    // An optional tax ID may be empty or null, but once something is typed it has to pass the
    // digit rule too.
    setRules(this.typeForm, {
      type: text('Company Type'),
      category: text('Company Category'),
      subCategory: text('Company Category'),
      taxIdOrEin: this.isTaxIdRequired() ? taxId : taxId.or(literal('')).or(literal(null)),
    });
    setRules(this.purposeForm, {
      website: string().regex(WEB_ADDRESS, 'Enter correct url').or(literal('')).or(literal(null)),
      licensedCountry: text('Licensed Country'),
      description: text('Purpose of Business', 50),
    });
    // Taken from the filled forms, not from the input, so that defaults don't look like edits: a
    // missing website is an empty string both here and in typedDetails.
    this.savedDetails = this.typedDetails();
  }

  protected categoryChange({ category, name: subCategory }: Industry): void {
    this.selectedBusinessCategory = { category, name: subCategory };
    this.typeForm.patchValue({ category, subCategory });
    // patchValue leaves the form pristine, so without this a new category alone would never be
    // saved.
    this.typeForm.markAsDirty();
  }

  /**
   * Checks just the form on screen, saves, then moves. With three screens, index 0 leads to 1,
   * while index 2 hands over to step 2 of the section, the addresses. The wrapper's callback is
   * called only for moves between the screens here.
   */
  protected async handleNextScreen({ screenIndex, totalScreens, callback }: StepRequest): Promise<void> {
    const form = [this.nameForm, this.typeForm, this.purposeForm][this.currentScreenIndex()];
    if (form.invalid) return form.markAllAsTouched();
    // After a failed save the user stays on this screen, with the input still in the form.
    if (!(await this.updateBusinessDetails())) return;
    if (screenIndex === totalScreens - 1) return this.changeState('business_information', 2);
    this.currentScreenIndex.set(screenIndex + 1);
    callback();
  }

  protected handlePrevScreen({ callback }: StepRequest): void {
    // Going back neither checks nor saves. The edits stay in their dirty form and go out with the
    // next save.
    this.currentScreenIndex.update((index) => Math.max(0, index - 1));
    callback();
  }

  protected override hasUnsavedInput(): boolean {
    return [this.nameForm, this.typeForm, this.purposeForm].some(({ dirty }) => dirty);
  }

  override saveTypedInput(): Promise<boolean> {
    // Unlike handleNextScreen, this doesn't check the rules, so incomplete input is sent as well.
    return this.updateBusinessDetails();
  }

  /** Saves the answers even if they're incomplete. */
  protected async handleSaveForLater(): Promise<void> {
    // The component may be destroyed while the save is running, and an output of a destroyed
    // component mustn't emit.
    if ((await this.updateBusinessDetails()) && !this.destroyRef.destroyed) this.routeToDashboard.emit();
  }

  /** Returns whether everything is saved, including when nothing was changed. */
  private async updateBusinessDetails(): Promise<boolean> {
    // Both calls have to come before the check for unsaved input. Unticking a box changes a signal
    // and no form, so it's the clearing that makes the form dirty and gets the removal saved.
    clearUnless(this.showTradingName(), this.nameForm, 'tradingName');
    clearUnless(this.showOperatingLicense(), this.purposeForm, 'licensedCountry');
    if (!this.hasUnsavedInput()) return true;

    const [saved, typed] = [this.savedDetails, this.typedDetails()];
    const isSaved = await this.saves.save(
      ({ company = {} }) => {
        // Takes from the stored company just the fields that the forms hold, so that others, such
        // as the country, stay out of the merge.
        const current = Utils.pick(Object.keys(typed), company);
        return { company: this.companyToSave(mergeChanges<Details>(current, saved, typed)) };
      },
      { refresh: true },
    );
    // The snapshot and the dirty marks are left as they were, so the next attempt sends the same
    // edits again.
    if (!isSaved) return false;
    this.savedDetails = typed;
    for (const form of [this.nameForm, this.typeForm, this.purposeForm]) form.markAsPristine();
    return true;
  }

  private typedDetails(): Details {
    // getRawValue includes disabled fields, which form.value would omit. The forms are flattened
    // into one object, so a field name may be used in only one of them.
    return Object.assign({}, ...[this.nameForm, this.typeForm, this.purposeForm].map((form) => form.getRawValue()));
  }

  /** The form is saved as a whole, not only its edits. */
  private companyToSave(details: Details): OnboardingCompany {
    const { tradingName, website, licensedCountry, taxIdOrEin } = details;
    // Sent even if empty, so that the back end clears them.
    const clearable = { tradingName, website, licensedCountry };
    // The order of the spreads matters: the first drops empty fields, the later ones put back
    // those that must be sent even so. A stored tax ID of 12-3456 that was emptied is sent as
    // null. For a company outside the United States that had none, the last spread adds nothing,
    // though a newly typed one still goes out through the first.
    return {
      ...Utils.removeEmptyProps(details),
      ...clearable,
      ...((this.company().country === 'United States' || this.company().taxIdOrEin) && {
        taxIdOrEin: taxIdOrEin || null,
      }),
    } as OnboardingCompany;
  }
}

type Details = Record<string, unknown>;

function setRules(form: FormGroup, rules: Parameters<typeof object>[0]): void {
  // The rules form one schema that checks the group as a whole, so its keys have to match the
  // names of the controls.
  form.addValidators(FormHandler.validate(object(rules)));
  // Adding a validator doesn't run it. Without this call the form would keep the validity it had
  // before.
  form.updateValueAndValidity();
}

/** Disables the field of an unticked box, as it isn't on screen and mustn't make the form invalid. */
function enableIf(isTicked: boolean, field: AbstractControl): void {
  if (isTicked) field.enable();
  else field.disable();
}

/** Clears the field of an unticked box. */
function clearUnless(isTicked: boolean, form: FormGroup, control: string): void {
  const field = form.get(control)!;
  // A field that's already empty doesn't make the form dirty, so saving without changes still
  // sends nothing.
  if (isTicked || !field.value) return;
  field.setValue(null);
  // setValue doesn't do this by itself, and the save looks only at dirty forms.
  form.markAsDirty();
}
