import { Component, OnInit, input, signal } from '@angular/core';
import { type FormGroup, ReactiveFormsModule } from '@angular/forms';
import { object, string } from 'zod';

import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { FormHandler } from '@app/core/forms/form.handler';
import { mergeChanges } from '@app/core/helpers/changes';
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
  private held: Record<'registered' | 'operating', Address> = { registered: {}, operating: {} };
  protected registered!: FormGroup;
  protected operating!: FormGroup;

  ngOnInit(): void {
    const [registered, operating] = [this.stored(COMPANY_ADDRESS), this.stored(OPERATING_ADDRESS)];
    const differs = !!registered && !!operating && !Utils.areObjectsEqual(placeOf(registered), placeOf(operating));
    this.showPhysicalAddress.set(differs);

    const { addressLine1 = '', city = '', zipcode = '', country } = registered ?? {};
    this.registered = FormHandler.formControlsV2({
      addressLine1,
      city,
      zipcode,
      country: country || this.company().country || '',
    });
    const other: Address = (differs && operating) || {};
    this.operating = FormHandler.formControlsV2({
      operatingAddressLine1: other.addressLine1 ?? '',
      operatingCity: other.city ?? '',
      operatingZipcode: other.zipcode ?? '',
      operatingCountry: other.country ?? '',
    });
    const rules = object({
      addressLine1: text('Business Address', 2),
      country: text('Country'),
      city: text('City', 2),
      zipcode: text('Postcode', 2),
    });
    const otherRules = object({
      operatingAddressLine1: text('Business Address', 2),
      operatingCity: text('City', 2),
      operatingZipcode: text('Postcode', 2),
      operatingCountry: string().nullish(),
    });
    this.registered.addValidators(FormHandler.validate(rules));
    this.operating.addValidators(FormHandler.validate(otherRules));
    this.registered.updateValueAndValidity();
    this.operating.updateValueAndValidity();
    this.held = this.typed();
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

  protected override hasTyped(): boolean {
    return this.registered.dirty || this.operating.dirty;
  }

  override async keep(): Promise<boolean> {
    return !this.hasTyped() || this.updateBusinessAddress();
  }

  protected async handleSaveForLater(): Promise<void> {
    if ((await this.updateBusinessAddress()) && !this.life.destroyed) this.routeToDashboard.emit();
  }

  /** Addresses are saved as a whole, so the edits are merged into the current ones. */
  private async updateBusinessAddress(): Promise<boolean> {
    const [before, typed] = [this.held, this.typed()];
    const isSaved = await this.saves.save(({ company }) => {
      const entry = (type: EAddressType, edited: Address, shown: Address) => {
        const now = company?.addresses?.find((one) => one.type === type);
        const address = now ? mergeChanges(placeOf(now), shown, edited) : edited;
        return { action: now ? EPostActionRq.UPDATE : EPostActionRq.ADD, data: { ...address, type } };
      };
      return {
        companyAddresses: [
          entry(COMPANY_ADDRESS, typed.registered, before.registered),
          entry(OPERATING_ADDRESS, typed.operating, before.operating),
        ],
      };
    });
    if (!isSaved) return false;
    this.held = typed;
    this.registered.markAsPristine();
    this.operating.markAsPristine();
    return true;
  }

  private typed(): { registered: Address; operating: Address } {
    const registered: Address = this.registered.value;
    const { operatingAddressLine1, operatingCountry, operatingCity, operatingZipcode } = this.operating.value;
    const typed: Address = {
      addressLine1: operatingAddressLine1,
      country: operatingCountry,
      city: operatingCity,
      zipcode: operatingZipcode,
    };
    // Ticking the box without filling in the form keeps the stored address.
    const elsewhere = (!this.operating.dirty && this.stored(OPERATING_ADDRESS)) || typed;
    return { registered, operating: this.showPhysicalAddress() ? placeOf(elsewhere) : registered };
  }

  private stored(wanted: EAddressType): Address | undefined {
    return this.addresses().find(({ type }) => type === wanted);
  }
}

/** An address without its type, and without the ID that the back end may have added. */
function placeOf(address: Address): Address {
  return Utils.omit(['type', 'id'], address);
}
