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

const shownFields = ['addressLine1', 'city', 'zipcode', 'country'] as const;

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
          <div class="grid gap-5 sm:grid-cols-2">
            <br-input label="City" formControlName="city" required />
            <br-input label="Postcode" formControlName="zipcode" required />
          </div>
          <v-country-selector label="Country" formControlName="country" required />
          <br-checkbox label="It operates from another address" [(checked)]="showPhysicalAddress" />
        </div>
      </ng-template>
      <ng-template typeformScreen="Where does it operate?" lead="The address where you can be visited.">
        <div class="flex max-w-lg flex-col gap-5" [formGroup]="operating">
          <br-input label="Business address" formControlName="operatingAddressLine1" required />
          <div class="grid gap-5 sm:grid-cols-2">
            <br-input label="City" formControlName="operatingCity" required />
            <br-input label="Postcode" formControlName="operatingZipcode" required />
          </div>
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
  protected readonly currentScreenIndex = signal(0);
  /** The addresses as first shown or last saved, to tell what was edited. */
  private savedAddresses: Record<'registered' | 'operating', Address> = { registered: {}, operating: {} };
  protected registered!: FormGroup;
  protected operating!: FormGroup;
  /** The stored addresses with the fields that the forms don't show. The tick decides which operating address is edited. */
  private storedAddresses: Record<'registered' | 'operatingIfSame' | 'operatingIfOther', Address> = {
    registered: {},
    operatingIfSame: {},
    operatingIfOther: {},
  };

  ngOnInit(): void {
    const [registered, operating] = [this.storedAddress(COMPANY_ADDRESS), this.storedAddress(OPERATING_ADDRESS)];
    const operatesElsewhere =
      !!registered &&
      !!operating &&
      hasChanges(Utils.pick(shownFields, registered), Utils.pick(shownFields, operating));
    this.showPhysicalAddress.set(operatesElsewhere);
    this.storedAddresses = {
      registered: registered ?? {},
      operatingIfSame: (!operatesElsewhere && operating) || registered || {},
      operatingIfOther: (operatesElsewhere && operating) || {},
    };

    const { addressLine1 = '', city = '', zipcode = '', country } = registered ?? {};
    this.registered = FormHandler.formControlsV2({
      addressLine1,
      city,
      zipcode,
      country: country || this.company().country || '',
    });
    const operatingAddress = this.storedAddresses.operatingIfOther;
    this.operating = FormHandler.formControlsV2({
      operatingAddressLine1: operatingAddress.addressLine1 ?? '',
      operatingCity: operatingAddress.city ?? '',
      operatingZipcode: operatingAddress.zipcode ?? '',
      operatingCountry: operatingAddress.country ?? '',
    });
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
    this.registered.updateValueAndValidity();
    this.operating.updateValueAndValidity();
    this.savedAddresses = this.typedAddresses();
  }

  /** The first screen is only saved here if it's also the last. */
  protected async handleNextScreen({ screenIndex, callback }: StepRequest): Promise<void> {
    const form = screenIndex === 0 ? this.registered : this.operating;
    if (form.invalid) return form.markAllAsTouched();
    if (screenIndex === 0 && this.showPhysicalAddress()) {
      this.currentScreenIndex.set(1);
      return callback();
    }
    if (await this.updateBusinessAddress()) this.changeState('business_questionnaire', 1);
  }

  protected handlePrevScreen({ callback }: StepRequest): void {
    if (this.currentScreenIndex() === 0) return this.changeState('business_information', 1);
    this.currentScreenIndex.set(0);
    callback();
  }

  protected override hasUnsavedInput(): boolean {
    const typed = this.typedAddresses();
    return (
      hasChanges(this.savedAddresses.registered, typed.registered) ||
      hasChanges(this.savedAddresses.operating, typed.operating)
    );
  }

  override async saveTypedInput(): Promise<boolean> {
    return !this.hasUnsavedInput() || this.updateBusinessAddress();
  }

  protected async handleSaveForLater(): Promise<void> {
    if ((await this.updateBusinessAddress()) && !this.destroyRef.destroyed) this.routeToDashboard.emit();
  }

  /** Addresses are saved as a whole, so the edits are merged into the current ones. */
  private async updateBusinessAddress(): Promise<boolean> {
    const [saved, typed] = [this.savedAddresses, this.typedAddresses()];
    const isSaved = await this.saves.save(({ company }) => {
      const entry = (type: EAddressType, typedAddress: Address, savedAddress: Address) => {
        const current = company?.addresses?.find((companyAddress) => companyAddress.type === type);
        const address = current ? mergeChanges(withoutTypeAndId(current), savedAddress, typedAddress) : typedAddress;
        return { action: current ? EPostActionRq.UPDATE : EPostActionRq.ADD, data: { ...address, type } };
      };
      return {
        companyAddresses: [
          entry(COMPANY_ADDRESS, typed.registered, saved.registered),
          entry(OPERATING_ADDRESS, typed.operating, saved.operating),
        ],
      };
    });
    if (!isSaved) return false;
    this.savedAddresses = typed;
    this.operating.markAsPristine();
    return true;
  }

  private typedAddresses(): { registered: Address; operating: Address } {
    const { registered, operatingIfSame } = this.storedAddresses;
    const typed: Address = this.registered.value;
    return {
      registered: { ...registered, ...typed },
      operating: this.showPhysicalAddress() ? this.typedOperatingAddress() : { ...operatingIfSame, ...typed },
    };
  }

  private typedOperatingAddress(): Address {
    const { operatingAddressLine1, operatingCountry, operatingCity, operatingZipcode } = this.operating.value;
    const typed: Address = {
      addressLine1: operatingAddressLine1,
      country: operatingCountry,
      city: operatingCity,
      zipcode: operatingZipcode,
    };
    // Ticking the box without filling in the form keeps the stored address.
    if (this.operating.pristine && !Object.values(typed).some(Boolean)) return this.savedAddresses.operating;
    return { ...this.storedAddresses.operatingIfOther, ...typed };
  }

  private storedAddress(addressType: EAddressType): Address | undefined {
    const address = this.addresses().find(({ type }) => type === addressType);
    return address && withoutTypeAndId(address);
  }
}

/** An address without its type, and without the ID that the back end may have added. */
function withoutTypeAndId(address: Address): Address {
  return Utils.omit(['type', 'id'], address);
}

const hasChanges = (before: Address, after: Address) => Object.keys(onlyChanges(before, after)).length > 0;
