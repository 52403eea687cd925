/*
 * Builds the forms for a company's owners and turns their values back into owner records. A person
 * and a corporate owner each have a form class with the same use: construct it from a record, call
 * `check` before saving, then read `owner`. The getter doesn't validate anything itself. Stored
 * values are reshaped on the way in, such as the phone number joined into one field, and split or
 * converted again on the way out. `mergeOwnerChanges` uses this round trip to bring records into
 * the same form before comparing them.
 */
import { FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';

import { dayOf } from '@app/core/format/read.date';
import { notBlank } from '@app/core/forms/not.blank';
import { EMAIL_REGEX } from '@app/core/forms/patterns';
import { FormUtils } from '@app/core/forms/form.utils';
import { mergeChanges } from '@app/core/helpers/changes';
import { Utils } from '@app/core/helpers/utils';
import type { EBusinessEntityType } from '@app/domain/onboarding/business.entity.type';
import type { OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { type EOwnershipTopology, EShareholderType } from '@app/domain/onboarding/shareholder.type';

type Owner = Partial<OnboardingShareholder>;

/**
 * Only null and undefined become an empty control. A share of 0 stays 0, which `||` would have
 * discarded.
 */
const requiredControl = <T>(value: T | null | undefined, ...validators: ValidatorFn[]) =>
  new FormControl<T | null>(value ?? null, [notBlank, ...validators]);
const emailControl = (value?: string) => requiredControl(value, Validators.pattern(EMAIL_REGEX));
/**
 * Both limits are allowed, so 0 and 100 are valid shares.
 */
const shareControl = (value?: number) => requiredControl(value, Validators.min(0), Validators.max(100));

/** Form for a person who owns part of the company. */
export class PersonForm {
  readonly person;
  readonly address;
  readonly bvn;
  /** The stored address, including fields that the form doesn't ask for, such as the second line. */
  private readonly storedAddress: Owner['address'];

  constructor(owner: Owner) {
    const { countryCode, telephone, dateOfBirth, address } = owner;
    this.storedAddress = address;
    // Joined only if both parts exist, since half a number couldn't be split again. '234' and
    // '8000000000' become '234-8000000000', which fits the pattern below: up to five digits, a
    // hyphen, then 7 to 14 digits.
    const phone = countryCode && telephone ? `${countryCode}-${telephone}` : '';
    this.person = FormUtils.createTypedFormGroup({
      firstName: requiredControl(owner.firstName),
      lastName: requiredControl(owner.lastName),
      email: emailControl(owner.email),
      telephone: requiredControl(phone, Validators.pattern(/^\+?\d{1,5}-\d{7,14}$/)),
      dateOfBirth: requiredControl(dayOf(dateOfBirth)),
      nationality: requiredControl(owner.nationality),
      percentOwnershipInCompany: shareControl(owner.percentOwnershipInCompany),
      isControllingOfficer: new FormControl(!!owner.isControllingOfficer, { nonNullable: true }),
    });
    this.address = FormUtils.createTypedFormGroup({
      addressLine1: requiredControl(address?.addressLine1),
      city: requiredControl(address?.city),
      country: requiredControl(address?.country),
      zipcode: requiredControl(address?.zipcode),
    });
    // Created for every owner, but checked and returned only while the country is Nigeria. The
    // user can therefore change the country back and forth without losing the number.
    this.bvn = FormUtils.createTypedFormGroup({
      bvn: requiredControl(owner.bvnNumber, Validators.pattern(/^\d{11}$/)),
    });
  }

  /** Residents of Nigeria are identified by their bank verification number. */
  get isFromNigeria(): boolean {
    // Read from the form, not from the stored record, so it follows the country as the user
    // changes it.
    return this.address.value.country === 'Nigeria';
  }

  /**
   * The bank verification number is left out for other countries; its empty required field would
   * otherwise keep the form invalid for good.
   */
  private get parts(): FormGroup[] {
    return [this.person, this.address, ...(this.isFromNigeria ? [this.bvn] : [])];
  }

  /** Whether the form is complete and valid. Marks all fields as touched, so that errors appear. */
  check(): boolean {
    // Done for all parts before validity is tested, because `every` stops at the first invalid
    // part and the later ones would show no errors.
    this.parts.forEach((part) => part.markAllAsTouched());
    return this.parts.every(({ valid }) => valid);
  }

  get owner(): Owner {
    // The three fields taken out here need converting; the rest are passed on under their own
    // names.
    const { telephone, dateOfBirth, percentOwnershipInCompany, ...person } = this.person.getRawValue();
    // Reverses the joining in the constructor. The pattern allows exactly one hyphen, so a valid
    // value always gives two parts.
    const [countryCode, number] = telephone?.split('-') ?? [];
    return {
      ...(person as Owner),
      ownerType: EShareholderType.INDIVIDUAL,
      dateOfBirth: Utils.formatDateToYYYYMMDD(dateOfBirth!),
      countryCode,
      telephone: number,
      percentOwnershipInCompany: Number(percentOwnershipInCompany),
      address: { ...this.storedAddress, ...this.address.getRawValue() } as Owner['address'],
      bvnNumber: this.isFromNigeria ? this.bvn.value.bvn : null,
    };
  }
}

/** Form for a company that owns part of the company. */
export class CorporateForm {
  readonly company;

  constructor(owner: Owner) {
    this.company = new FormGroup({
      businessEntityType: requiredControl<EBusinessEntityType>(owner.businessEntityType),
      businessName: requiredControl(owner.businessName),
      email: emailControl(owner.email),
      businessRegistrationNumber: requiredControl(owner.businessRegistrationNumber),
      percentOwnershipInCompany: shareControl(owner.percentOwnershipInCompany),
      ownershipTopology: requiredControl<EOwnershipTopology>(owner.ownershipTopology),
      nationality: requiredControl(owner.nationality),
    });
  }

  /**
   * Same contract as in `PersonForm`: shows the errors and returns whether `owner` may be used.
   */
  check(): boolean {
    this.company.markAllAsTouched();
    return this.company.valid;
  }

  get owner(): Owner {
    // The share is converted with `Number`, as an input field may deliver it as text.
    const { percentOwnershipInCompany, ...company } = this.company.getRawValue();
    return {
      ...(company as Owner),
      ownerType: EShareholderType.CORPORATE,
      percentOwnershipInCompany: Number(percentOwnershipInCompany),
    };
  }
}

/**
 * Passes a record through its form so that it has the same shape and formats as an edited one.
 * Otherwise a share stored as '30' could look like a change next to the number 30. An owner
 * without a type is treated as a person.
 */
const formValueOf = (owner: Owner): Owner =>
  (owner.ownerType === EShareholderType.CORPORATE ? new CorporateForm(owner) : new PersonForm(owner)).owner;

/** Returns the complete form, with the changes made since `before` applied to the owner's current record. */
export const mergeOwnerChanges = (current: Owner, before: Owner, edited: Owner): Owner =>
  mergeChanges(formValueOf(current), formValueOf(before), edited);
