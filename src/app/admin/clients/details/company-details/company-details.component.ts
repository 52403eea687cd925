/*
 * Presents a client's company, its two addresses and its stated use of the platform as four groups
 * of editable fields. The component passes itself to each group as the holder of the record,
 * relying on BaseDetailsComponent for the editable copy and for saving. Industry is the special
 * case: one choice on screen stands for two stored fields, so it is converted to text for display
 * and back again by withIndustry.
 */
import { Component, booleanAttribute, computed, inject, input, resource } from '@angular/core';

import type { Company } from '@app/core/session/company';
import type { UserRecord } from '@app/core/session/user.record';
import { BUSINESS_TYPE } from '@app/domain/onboarding/business-type';
import type { Industry } from '@app/domain/onboarding/industries';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { platformUseName, platformUses, purposeOfUsingLumraServices } from '@app/domain/onboarding/older.onboarding';
import { BaseDetailsComponent } from '../base-details.component';
import { RecordFieldsComponent } from '../record-fields.component';
import {
  type RecordField,
  addressFields,
  choiceOf,
  choicesField,
  countryChoice,
  dayField,
  field,
  telephoneField,
} from '../record.fields';

/**
 * Brings the stored pair into the shape of a loaded industry, so both can be turned into text and
 * compared in the same way.
 */
const industryOf = (company?: Company): Partial<Industry> => ({
  name: company?.companySubCategory,
  category: company?.companyCategory,
});
/** Includes the category, as several categories can contain the same name. */
const industryText = ({ name, category }: Partial<Industry>) =>
  name && category ? `${name} (${category})` : name || category || '';

@Component({
  selector: 'app-company-details',
  imports: [RecordFieldsComponent],
  host: { class: 'flex flex-col gap-6' },
  template: `
    <app-record-fields heading="Company" [holder]="this" [fields]="company()" [allowEdit]="allowEdit()" />
    <app-record-fields
      heading="Registered address"
      [holder]="this"
      [fields]="registeredAddress"
      [allowEdit]="allowEdit()"
    />
    <app-record-fields heading="Trading address" [holder]="this" [fields]="tradingAddress" [allowEdit]="allowEdit()" />
    <app-record-fields heading="Use of Lumra" [holder]="this" [fields]="platformUseFields" [allowEdit]="allowEdit()" />
  `,
})
export class CompanyDetailsComponent extends BaseDetailsComponent {
  readonly allowEdit = input(false, { transform: booleanAttribute });

  private readonly onboarding = inject(OnboardingService);
  /** If the industries don't load, the stored one is still shown. */
  private readonly industries = resource({
    // A failed request becomes undefined instead of an error, which leaves the list of options
    // empty and the rest of the panel usable.
    loader: () => this.onboarding.getIndustriesForAdmin().catch(() => undefined),
  });

  /**
   * Computed, because the options arrive later than the panel. The text serves as both label and
   * value: the name Retail in the category Trade becomes "Retail (Trade)".
   */
  private readonly industry = computed<RecordField>(() => ({
    label: 'Industry',
    kind: 'choice',
    options: (this.industries.value() ?? []).map(industryText).map((text) => ({ name: text, value: text })),
    read: ({ company }) => industryText(industryOf(company)),
    write: (client, text) => this.withIndustry(client, text),
  }));
  protected readonly company = computed(() => [
    field('company', 'companyName', 'Name', { required: true }),
    field('company', 'companyNumber', 'Company number'),
    field('company', 'companyType', 'Type', choiceOf(BUSINESS_TYPE)),
    field('company', 'country', 'Registered in', countryChoice),
    dayField('company', 'incorporationDate', 'Incorporated on'),
    this.industry(),
    field('company', 'companyNumberOfEmployees', 'Employees', { kind: 'figure', figure: 'count' }),
    field('company', 'companyWebsite', 'Website'),
    field('company', 'email', 'Email', { kind: 'email' }),
    telephoneField('company', 'Phone'),
  ]);
  /**
   * The numbers are places in the company's list of addresses: the registered one comes first, the
   * trading one second.
   */
  protected readonly registeredAddress = addressFields('company', 0);
  protected readonly tradingAddress = addressFields('company', 1);
  protected readonly platformUseFields = [
    choicesField('onboardingData', 'platformUseCase', 'Use cases', platformUses, platformUseName),
    choicesField('onboardingData', 'purposeOfUsingLumraServices', 'Purposes', purposeOfUsingLumraServices),
  ];

  /** Sets a sub-category together with its category. Clearing the field changes nothing. */
  private withIndustry(client: UserRecord, text: unknown): UserRecord {
    const stored = this.original()?.company;
    // The stored industry is added at the end, so its text can still be matched if the list failed
    // to load or no longer contains it.
    const industries = [...(this.industries.value() ?? []), industryOf(stored)];
    const selected = text === null ? undefined : industries.find((industry) => industryText(industry) === text);
    if (!selected) return client;
    const { name: companySubCategory, category: companyCategory } = selected;
    // Both fields are replaced together, so the sub-category can't end up under the wrong
    // category. The client passed in is copied, not altered.
    return { ...client, company: { ...client.company!, companySubCategory, companyCategory } };
  }
}
