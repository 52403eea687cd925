/*
 * Shows a company's shareholders in two accordions, individuals first and businesses second, each
 * filled by its own store selector. The template reads the owner signals through `groups`, skips a
 * group without owners, and falls back to an empty state when both lists are empty. For each
 * owner, `nameOf` supplies the accordion heading and `factsOf` the rows inside. Both look at
 * `businessName` to tell a business from a person.
 */
import { Component, inject } from '@angular/core';
import { Store } from '@ngrx/store';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatDayPipe } from '@app/core/format/format-date.pipe';
import type { OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import {
  getOnboardingBusinessShareholders,
  getOnboardingIndividualShareholders,
} from '@app/domain/onboarding/onboarding.v4.selector';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioStateComponent } from '@brio/state.component';
import { CompanyDetails } from './company.details';
import { DetailsSectionComponent } from './details-section.component';

/**
 * Constructed by hand and called through `transform`, because the rows are put together in
 * `factsOf` and not in the template.
 */
const enumPipe = new EnumFormatterPipe();

/**
 * One row of the description list. A null, undefined or empty `value` is displayed as '-'. `name`
 * is also the tracking key of the loop, so it has to be unique among the rows of one owner.
 */
interface Fact {
  name: string;
  value?: string | null;
}

/** The people and businesses that own a company. */
@Component({
  selector: 'v-shareholder-details',
  imports: [BrioAccordionComponent, BrioAccordionItemComponent, BrioStateComponent, DetailsSectionComponent],
  host: { class: 'flex flex-1 flex-col md:min-h-0' },
  template: `
    <app-details-section heading="Shareholder information" [details]="details">
      <div class="max-w-3xl">
        @for (group of groups; track group.name) {
          @if (group.owners().length) {
            <h2 class="mb-2 text-lg font-black not-first:mt-8">{{ group.name }}</h2>
            <br-accordion>
              @for (owner of group.owners(); track owner.id) {
                <br-accordion-item [heading]="nameOf(owner)">
                  <span itemStatus class="text-ink-soft">{{ owner.percentOwnershipInCompany ?? 0 }}%</span>
                  <dl class="grid gap-x-10 gap-y-3 sm:grid-cols-2">
                    @for (fact of factsOf(owner); track fact.name) {
                      <div>
                        <dt class="text-sm text-ink-soft">{{ fact.name }}</dt>
                        <dd class="wrap-anywhere">{{ fact.value || '-' }}</dd>
                      </div>
                    }
                  </dl>
                </br-accordion-item>
              }
            </br-accordion>
          }
        }
        @if (!people().length && !businesses().length) {
          <br-state icon="groups" heading="No data available" text="You haven’t named any shareholders." />
        }
      </div>
    </app-details-section>
  `,
})
export class ShareholderDetailsComponent {
  protected readonly details = new CompanyDetails();
  private readonly store = inject(Store);
  protected readonly people = this.store.selectSignal(getOnboardingIndividualShareholders);
  protected readonly businesses = this.store.selectSignal(getOnboardingBusinessShareholders);
  /**
   * Holds the signals themselves, not their current lists, so this array is built once and the
   * template still follows the store.
   */
  protected readonly groups = [
    { name: 'People', owners: this.people },
    { name: 'Businesses', owners: this.businesses },
  ];

  /**
   * A business name wins over personal names. With only a last name 'Okoro', the joined ' Okoro'
   * is trimmed to 'Okoro'; with no name at all the trimmed result is empty and 'Shareholder' is
   * used.
   */
  protected nameOf({ businessName, firstName, lastName }: OnboardingShareholder): string {
    return businessName || `${firstName ?? ''} ${lastName ?? ''}`.trim() || 'Shareholder';
  }

  protected factsOf(owner: OnboardingShareholder): Fact[] {
    const common = [
      { name: 'Email address', value: owner.email },
      { name: 'Nationality', value: owner.nationality },
    ];
    // A filled business name selects the business rows and returns early; a null or empty one
    // falls through to the personal rows.
    if (owner.businessName)
      return [
        ...common,
        { name: 'Registration number', value: owner.businessRegistrationNumber },
        { name: 'Legal form', value: enumPipe.transform(owner.businessEntityType) },
        { name: 'Owned by', value: enumPipe.transform(owner.ownershipTopology) },
      ];
    const { address, countryCode = '', telephone } = owner;
    // Without a telephone the phone row stays empty, even if a country code is known. Missing
    // address parts are dropped before joining, so a city and country alone give 'Lagos, Nigeria'
    // with no stray commas. The bank verification row is left out entirely when there is no
    // number, instead of showing '-'.
    return [
      ...common,
      { name: 'Date of birth', value: new FormatDayPipe().transform(owner.dateOfBirth) },
      { name: 'Phone', value: telephone && `${countryCode} ${telephone}`.trim() },
      {
        name: 'Address',
        value: [address?.addressLine1, address?.city, address?.zipcode, address?.country].filter(Boolean).join(', '),
      },
      { name: 'Controls the company', value: owner.isControllingOfficer ? 'Yes' : 'No' },
      ...(owner.bvnNumber ? [{ name: 'Bank verification number', value: owner.bvnNumber }] : []),
    ];
  }
}
