/*
 * Collects the registered address of a business and, if the box on the first screen is ticked, a
 * separate operating address on a second screen. ngOnInit builds both forms from the stored
 * addresses and keeps a snapshot in savedAddresses, against which later input is compared to find
 * edits. Continuing and saving for later both end in updateBusinessAddress, which merges the edits
 * into the current company record and renews the snapshot on success. While the box is unticked,
 * the registered address is used for both.
 */
import { Component, OnInit, input, signal } from '@angular/core';
import { type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { object, string } from 'zod';

import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { FormHandler } from '@app/core/forms/form.handler';
import { mergeChanges, onlyChanges } from '@app/core/helpers/changes';
import { Utils } from '@app/core/helpers/utils';
import { type Address, EAddressType } from '@app/core/session/address';
import { EPostActionRq, type OnboardingCompany } from '@app/domain/onboarding/onboarding.record';
import { SectionStep } from '@app/platform/onboarding/section.step';
import { text } from '@app/platform/onboarding/step.rules';
import {
  type StepRequest,
  TypeformScreenDirective,
  TypeformWrapperComponent,
} from '@app/platform/onboarding/typeform-wrapper.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioInputComponent } from '@brio/input.component';

const { COMPANY_ADDRESS, OPERATING_ADDRESS } = EAddressType;

/** The fields of an address that the forms show. */
const shownFields = ({
  addressLine1 = '',
  addressLine2 = '',
  city = '',
  state = '',
  zipcode = '',
  country = '',
}: Address = {}) => ({ addressLine1, addressLine2, city, state, zipcode, country });

/** The company's registered address, and its operating address if that's different. */
@Component({
  selector: 'v-onboarding-business-address',
  imports: [
    BrioCheckboxComponent,
    BrioInputComponent,
    CountrySelectorComponent,
    ReactiveFormsModule,
    TypeformScreenDirective,
    TypeformWrapperComponent,
  ],
  template: `
    <v-typeform-wrapper
      [busy]="saves.busy()"
      (onNextClick)="handleNextScreen($event)"
      (onContinueClick)="handleNextScreen($event)"
      (onPreviousClick)="handlePrevScreen($event)"
      (onSaveForLaterClick)="handleSaveForLater()"
    >
      <ng-template typeformScreen="Where is the business registered?">
        <div class="flex max-w-lg flex-col gap-5" [formGroup]="registered">
          <br-input label="Business address" formControlName="addressLine1" required />
          <br-input label="Second line" formControlName="addressLine2" optional />
          <div class="grid gap-5 sm:grid-cols-2">
            <br-input label="City" formControlName="city" required />
            <br-input label="Postcode" formControlName="zipcode" required />
          </div>
          <br-input label="State or region" formControlName="state" optional />
          <v-country-selector label="Country" formControlName="country" required />
          <br-checkbox label="It operates from another address" [(checked)]="showPhysicalAddress" />
        </div>
      </ng-template>
      <ng-template typeformScreen="Where does it operate?" lead="The address where you can be visited.">
        <div class="flex max-w-lg flex-col gap-5" [formGroup]="operating">
          <br-input label="Business address" formControlName="operatingAddressLine1" required />
          <br-input label="Second line" formControlName="operatingAddressLine2" optional />
          <div class="grid gap-5 sm:grid-cols-2">
            <br-input label="City" formControlName="operatingCity" required />
            <br-input label="Postcode" formControlName="operatingZipcode" required />
          </div>
          <br-input label="State or region" formControlName="operatingState" optional />
          <v-country-selector label="Country" formControlName="operatingCountry" />
        </div>
      </ng-template>
    </v-typeform-wrapper>
  `,
})
export class OnboardingBusinessAddressComponent extends SectionStep implements OnInit {
  readonly company = input.required<OnboardingCompany>();
  readonly addresses = input.required<readonly Address[]>();

  protected readonly showPhysicalAddress = signal(false);
  /**
   * Has to change together with each callback that moves the wrapper, because handlePrevScreen
   * relies on it to tell the first screen from the second.
   */
  protected readonly currentScreenIndex = signal(0);
  /** The addresses as first shown or last saved, to tell what was edited. */
  private savedAddresses: Record<'registered' | 'operating', Address> = { registered: {}, operating: {} };
  protected registered!: FormGroup;
  protected operating!: FormGroup;

  ngOnInit(): void {
    const [registered, operating] = [COMPANY_ADDRESS, OPERATING_ADDRESS].map((addressType) =>
      this.addresses().find(({ type }) => type === addressType),
    );
    // Only the shown fields are compared, so a different ID or type doesn't make two equal
    // addresses look different. If either address is missing, the box stays unticked.
    const operatesElsewhere =
      !!registered && !!operating && hasChanges(shownFields(registered), shownFields(operating));
    this.showPhysicalAddress.set(operatesElsewhere);

    const registeredAddress = shownFields(registered);
    // Also replaces an empty string, which the default values in shownFields let through. It's
    // done before the snapshot is taken, so a prefilled country isn't an unsaved edit.
    registeredAddress.country ||= this.company().country ?? '';
    this.registered = FormHandler.formControlsV2(registeredAddress);
    // If both addresses are the same, the second form starts blank instead of repeating the first
    // one.
    const operatingAddress = shownFields(operatesElsewhere ? operating : undefined);
    this.operating = FormHandler.formControlsV2({
      operatingAddressLine1: operatingAddress.addressLine1,
      operatingAddressLine2: operatingAddress.addressLine2,
      operatingCity: operatingAddress.city,
      operatingState: operatingAddress.state,
      operatingZipcode: operatingAddress.zipcode,
      operatingCountry: operatingAddress.country,
    });
    // The second line and the state have no rule, since both are optional.
    const registeredRules = object({
      addressLine1: text('Business Address', 2),
      country: text('Country'),
      city: text('City', 2),
      zipcode: text('Postcode', 2),
    });
    const operatingRules = object({
      operatingAddressLine1: text('Business Address', 2),
      operatingCity: text('City', 2),
      operatingZipcode: text('Postcode', 2),
      operatingCountry: string().nullish(),
    });
    this.registered.addValidators(FormHandler.validate(registeredRules));
    this.operating.addValidators(FormHandler.validate(operatingRules));
    // Adding validators doesn't run them. Without these two calls, a blank form would count as
    // valid until its first change, and the user could continue with it.
    this.registered.updateValueAndValidity();
    this.operating.updateValueAndValidity();
    // Has to come last, as typedAddresses reads both forms and the checkbox.
    this.savedAddresses = this.typedAddresses();
  }

  /** The first screen is only saved here if it's also the last. */
  protected async handleNextScreen({ screenIndex, callback }: StepRequest): Promise<void> {
    const form = screenIndex === 0 ? this.registered : this.operating;
    // Marks every field as touched so that the errors can show, and stays on the screen.
    if (form.invalid) return form.markAllAsTouched();
    // With the box ticked, the first screen only moves on, and both addresses are saved together
    // from the second.
    if (screenIndex === 0 && this.showPhysicalAddress()) {
      this.currentScreenIndex.set(1);
      return callback();
    }
    // The next section opens only after a successful save, so a failure leaves the input on the
    // screen.
    if (await this.updateBusinessAddress()) this.changeState('business_questionnaire', 1);
  }

  protected handlePrevScreen({ callback }: StepRequest): void {
    // From the first screen, going back leaves this step. From the second it returns to the first
    // without saving, and the typed values stay in the form.
    if (this.currentScreenIndex() === 0) return this.changeState('business_information', 1);
    this.currentScreenIndex.set(0);
    callback();
  }

  /**
   * Compares values, not dirty flags, so text that was typed and then restored isn't unsaved.
   * Unticking the box does count if the addresses differed, because the operating address then
   * becomes the registered one.
   */
  protected override hasUnsavedInput(): boolean {
    const typed = this.typedAddresses();
    return (
      hasChanges(this.savedAddresses.registered, typed.registered) ||
      hasChanges(this.savedAddresses.operating, typed.operating)
    );
  }

  /**
   * Resolves to true if there's nothing to save. It doesn't check the rules of the forms, so
   * half-filled addresses can be kept for later.
   */
  override async saveTypedInput(): Promise<boolean> {
    return !this.hasUnsavedInput() || this.updateBusinessAddress();
  }

  protected async handleSaveForLater(): Promise<void> {
    // The component may be destroyed while the save runs, and emitting after that would throw.
    if ((await this.saveTypedInput()) && !this.destroyRef.destroyed) this.routeToDashboard.emit();
  }

  /** Addresses are saved as a whole, so the edits are merged into the current ones. */
  private async updateBusinessAddress(): Promise<boolean> {
    // Both are read before the request starts, so anything typed while it runs still differs from
    // the new snapshot and counts as unsaved.
    const [saved, typed] = [this.savedAddresses, this.typedAddresses()];
    const isSaved = await this.saves.save(({ company }) => {
      // If only the city differs between the snapshot and the form, say Leeds and York, the merge
      // sets York and keeps the other fields of the current record, even those changed elsewhere.
      const entry = (type: EAddressType, typedAddress: Address, savedAddress: Address) => {
        const current = company?.addresses?.find((companyAddress) => companyAddress.type === type);
        // The back end may have added an ID.
        const address = current ? Utils.omit(['id'], mergeChanges(current, savedAddress, typedAddress)) : typedAddress;
        // An address type that the company doesn't have yet is added as typed. The type is set
        // here because the forms don't hold it.
        return { action: current ? EPostActionRq.UPDATE : EPostActionRq.ADD, data: { ...address, type } };
      };
      // Both entries are sent, even if just one was edited. With the box unticked, edits to the
      // registered address therefore reach the operating one too.
      return {
        companyAddresses: [
          entry(COMPANY_ADDRESS, typed.registered, saved.registered),
          entry(OPERATING_ADDRESS, typed.operating, saved.operating),
        ],
      };
    });
    // The old snapshot stays, so the edits still count as unsaved and can be sent again.
    if (!isSaved) return false;
    this.savedAddresses = typed;
    // Only this form is reset, as typedOperatingAddress is where the pristine state matters.
    this.operating.markAsPristine();
    return true;
  }

  private typedAddresses(): { registered: Address; operating: Address } {
    const registered: Address = this.registered.value;
    return { registered, operating: this.showPhysicalAddress() ? this.typedOperatingAddress() : registered };
  }

  /**
   * Turns the prefixed control names back into the field names of an address, so that both forms
   * can be compared and saved alike.
   */
  private typedOperatingAddress(): Address {
    const {
      operatingAddressLine1: addressLine1,
      operatingAddressLine2: addressLine2,
      operatingCity: city,
      operatingState: state,
      operatingZipcode: zipcode,
      operatingCountry: country,
    } = this.operating.value;
    const typed: Address = { addressLine1, addressLine2, city, state, zipcode, country };
    // Ticking the box without filling in the form keeps the stored address.
    return this.operating.pristine && !Object.values(typed).some(Boolean) ? this.savedAddresses.operating : typed;
  }
}

/**
 * Declared below the class that uses it, which works because it's first called when a component is
 * initialised, after the module has loaded.
 */
const hasChanges = (before: Address, after: Address) => Object.keys(onlyChanges(before, after)).length > 0;
