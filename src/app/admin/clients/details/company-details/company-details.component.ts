import { Component, booleanAttribute, computed, inject, input, resource } from '@angular/core';

import type { UserRecord } from '@app/core/session/user.record';
import { BUSINESS_TYPE } from '@app/domain/onboarding/business-type';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { platformUses, purposeOfUsingLumraServices } from '@app/domain/onboarding/older.onboarding';
import { BaseDetailsComponent } from '../base-details.component';
import { RecordFieldsComponent } from '../record-fields.component';
import {
  type RecordField,
  addressFields,
  choicesField,
  countryChoice,
  dayField,
  field,
  named,
  telephoneField,
} from '../record.fields';

/** The client's company. */
@Component({
  selector: 'app-company-details',
  imports: [RecordFieldsComponent],
  host: { class: 'flex flex-col gap-6' },
  template: `
    <app-record-fields heading="Company" [of]="this" [fields]="company()" [allowEdit]="allowEdit()" />
    <app-record-fields heading="Registered address" [of]="this" [fields]="registered" [allowEdit]="allowEdit()" />
    <app-record-fields heading="Trading address" [of]="this" [fields]="trading" [allowEdit]="allowEdit()" />
    <app-record-fields heading="Use of Lumra" [of]="this" [fields]="uses" [allowEdit]="allowEdit()" />
  `,
})
export class CompanyDetailsComponent extends BaseDetailsComponent {
  readonly allowEdit = input(false, { transform: booleanAttribute });

  private readonly onboarding = inject(OnboardingService);
  /** Without them, the stored one still shows. */
  private readonly industries = resource({
    loader: () => this.onboarding.getIndustriesForAdmin().catch(() => undefined),
  });

  private readonly industry = computed<RecordField>(() => ({
    label: 'Industry',
    kind: 'choice',
    options: (this.industries.value() ?? []).map(({ name, category }) => ({ name, detail: category, value: name })),
    read: (client) => client.company?.companySubCategory,
    write: (client, name) => this.withIndustry(client, name as string | null),
  }));
  protected readonly company = computed(() => [
    field('company', 'companyName', 'Name', { required: true }),
    field('company', 'companyNumber', 'Company number'),
    field('company', 'companyType', 'Type', named(BUSINESS_TYPE)),
    field('company', 'country', 'Registered in', countryChoice),
    dayField('company', 'incorporationDate', 'Incorporated on'),
    this.industry(),
    field('company', 'companyCategory', 'Industry category', { fixed: true }),
    field('company', 'companyNumberOfEmployees', 'Employees', { kind: 'figure', figure: 'count' }),
    field('company', 'companyWebsite', 'Website'),
    field('company', 'email', 'Email', { kind: 'email' }),
    telephoneField('company', 'Phone'),
  ]);
  protected readonly registered = addressFields('company', 0);
  protected readonly trading = addressFields('company', 1);
  protected readonly uses = [
    choicesField('onboardingData', 'platformUseCase', 'Use cases', platformUses),
    choicesField('onboardingData', 'purposeOfUsingLumraServices', 'Purposes', purposeOfUsingLumraServices),
  ];

  /** A sub-category brings its category along; none changes nothing. */
  private withIndustry(client: UserRecord, name: string | null): UserRecord {
    if (!name) return client;
    const category = this.industries.value()?.find((one) => one.name === name)?.category;
    const company = { ...client.company!, companySubCategory: name, ...(category && { companyCategory: category }) };
    return { ...client, company };
  }
}
