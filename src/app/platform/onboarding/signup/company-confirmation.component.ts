import { Component, DestroyRef, OnInit, booleanAttribute, inject, input, output, signal } from '@angular/core';
import { Store } from '@ngrx/store';

import { DateUtils } from '@app/core/format/date.utils';
import { dayOf } from '@app/core/format/read.date';
import { type Address, EAddressType } from '@app/core/session/address';
import { companySaves } from '@app/domain/onboarding/company.saves';
import { EPostActionRq } from '@app/domain/onboarding/onboarding.record';
import { type RegistryCompany, OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { getOnboardingCompany } from '@app/domain/onboarding/onboarding.v4.selector';
import { OnboardingSheetComponent } from '@app/platform/onboarding/onboarding-sheet.component';
import { BrioIconComponent } from '@brio/icon.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';

/** Finds the company in the register, so that the client doesn't have to type what's recorded there. */
@Component({
  selector: 'v-company-confirmation',
  imports: [BrioIconComponent, BrioSelectComponent, BrioSkeletonComponent, OnboardingSheetComponent],
  host: { class: 'contents' },
  template: `
    <v-onboarding-sheet
      heading="Which of these is your company?"
      lead="The register lists these under your company's name. If yours is not among them, continue without choosing."
      note=""
      [nextLabel]="selectedCompany() || searching() ? 'Continue' : 'None of these'"
      [busy]="saves.busy()"
      [isNextDisabled]="searching()"
      (back)="onPrevious.emit()"
      (next)="updateCompanyAddress()"
    >
      @if (searching()) {
        <div role="status" aria-label="Searching the register" class="flex flex-col gap-3">
          @for (placeholder of [1, 2, 3]; track placeholder) {
            <br-skeleton class="h-18" />
          }
        </div>
      } @else {
        @if (searchedCompanies().length > 5) {
          <br-select
            searchable
            class="mb-4"
            label="Find it by name"
            placeholder="Search the matches"
            [options]="options()"
            [value]="foundCompany()"
            (valueChange)="scrollToSelected($event)"
          />
        }
        <ul class="flex flex-col gap-3" aria-label="Companies in the register">
          @for (company of searchedCompanies(); track company.identificationNumber) {
            @let isSelected = checkForSelectedCompany(company);
            <li>
              <button
                type="button"
                class="flex w-full items-center gap-4 rounded-lg border bg-raised p-4 text-left transition-colors duration-quick hover:border-line-strong"
                [class]="isSelected ? 'border-brand' : 'border-line'"
                [attr.aria-pressed]="isSelected"
                (click)="selectCompany(company)"
              >
                <span class="min-w-0 flex-1">
                  <b class="block">{{ company.name }}</b>
                  <span class="block text-sm text-ink-soft">{{ getFullAddress(company) }}</span>
                </span>
                <span class="text-sm text-ink-soft">{{ company.identificationNumber }}</span>
                <br-icon
                  [name]="isSelected ? 'check_circle-fill' : 'chevron_right'"
                  [class]="isSelected ? 'text-brand' : 'text-ink-soft'"
                />
              </button>
            </li>
          }
        </ul>
      }
    </v-onboarding-sheet>
  `,
})
export class CompanyConfirmationComponent implements OnInit {
  /** Searches even if a company was selected before. */
  readonly searchAgain = input(false, { transform: booleanAttribute });
  readonly onContinue = output<void>();
  readonly onPrevious = output<void>();

  private readonly onboarding = inject(OnboardingService);
  private readonly panels = inject(PanelService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly company = inject(Store).selectSignal(getOnboardingCompany)();
  protected readonly saves = companySaves();

  protected readonly searching = signal(true);
  protected readonly searchedCompanies = signal<readonly RegistryCompany[]>([]);
  /** Selected once its address is confirmed. */
  protected readonly selectedCompany = signal<RegistryCompany | undefined>(undefined);
  /** The company in the search field: while its address is being confirmed, it isn't selected yet. */
  protected readonly foundCompany = signal<RegistryCompany | undefined>(undefined);
  private companyAddress: Address[] = [];

  async ngOnInit(): Promise<void> {
    if (!this.company?.identificationNumber || this.searchAgain()) await this.searchCompanies();
    // If there's nothing to choose from, the step is skipped.
    if (!this.searchedCompanies().length && !this.destroyRef.destroyed) this.onContinue.emit();
  }

  protected options() {
    return this.searchedCompanies().map((company) => ({
      name: company.name,
      detail: company.identificationNumber,
      value: company,
    }));
  }

  /** Moves a company that was found by name to the top of the list. */
  protected scrollToSelected(company: RegistryCompany): void {
    this.searchedCompanies.update((companies) => [
      company,
      ...companies.filter(({ identificationNumber }) => identificationNumber !== company.identificationNumber),
    ]);
    this.foundCompany.set(company);
    this.selectCompany(company);
  }

  protected selectCompany(company: RegistryCompany): void {
    const address = { ...addressOf(company), country: this.company?.country };
    const registeredAddress = [EAddressType.COMPANY_ADDRESS, EAddressType.OPERATING_ADDRESS].map((type) => ({
      ...address,
      type,
    }));
    const panel = this.panels.open(
      () =>
        lazy(import('./confirm-company-address-modal.component')).then((m) => m.ConfirmCompanyAddressModalComponent),
      {
        inputs: {
          company,
          companyAddress: this.checkForSelectedCompany(company) ? this.companyAddress : registeredAddress,
        },
        outputs: {
          confirmAddress: (addresses) => {
            this.selectedCompany.set(company);
            this.companyAddress = addresses;
          },
        },
      },
    );
    panel.closed.subscribe(() => this.foundCompany.set(this.selectedCompany()));
  }

  protected checkForSelectedCompany(company: RegistryCompany): boolean {
    return company === this.selectedCompany();
  }

  protected getFullAddress(company: RegistryCompany): string {
    if (!company.addresses?.length) return '';
    const { addressLine1, city, country, zipcode } = addressOf(company);
    return `${addressLine1}, ${city}, ${country} - ${zipcode}`.trim();
  }

  /** Continues even if no company is selected. */
  protected async updateCompanyAddress(): Promise<void> {
    const selected = this.selectedCompany();
    if (!selected || ((await this.save(selected)) && !this.destroyRef.destroyed)) this.onContinue.emit();
  }

  private save({ name, identificationNumber, incorporationDate: date }: RegistryCompany): Promise<boolean> {
    const isDifferentCompany = identificationNumber !== this.company?.identificationNumber;
    // The previous company's incorporation date doesn't apply to this one.
    const clearedDate = isDifferentCompany && this.company?.incorporationDate && { incorporationDate: null };
    const incorporationDate = date ? { incorporationDate: DateUtils.convertToUTCISO(dayOf(date)) } : clearedDate;
    const action = this.company?.addresses?.length ? EPostActionRq.UPDATE : EPostActionRq.ADD;
    return this.saves.save({
      company: { name, identificationNumber, ...incorporationDate },
      companyAddresses: this.companyAddress.map((data) => ({ action, data })),
    });
  }

  private async searchCompanies(): Promise<void> {
    const { name: companyName, country = '' } = this.company ?? {};
    try {
      const countryCode = await this.onboarding.getCountryIsoCode(country);
      const { companies } = await this.onboarding.searchCompanies({ companyName, countryCode });
      this.searchedCompanies.set(companies ?? []);
    } catch (failure) {
      console.error(failure);
    }
    this.searching.set(false);
  }
}

/** Details that the register doesn't know may be `null`. */
function addressOf({ addresses }: RegistryCompany) {
  const { addressLine1, zipcode, city, state, country } = addresses?.[0] ?? {};
  return {
    addressLine1: addressLine1 ?? '',
    zipcode: zipcode ?? '',
    city: city ?? '',
    state: state ?? '',
    country: country ?? '',
  };
}
