/*
 * Searches the register for the stored company name, lets the client pick a match and stores it
 * once its addresses are confirmed. Picking a company opens a panel, and its `confirmAddress`
 * output sets the selected company and its addresses together. Whether there is something to save
 * is decided by comparing the current address array with the last saved one by reference, so these
 * arrays are replaced and not changed in place. The step moves on by itself if the search isn't
 * needed, fails or finds nothing.
 */
import { Component, OnInit, booleanAttribute, inject, input, linkedSignal, output, signal } from '@angular/core';

import { DateUtils } from '@app/core/format/date.utils';
import { dayOf } from '@app/core/format/read.date';
import { type Address, EAddressType } from '@app/core/session/address';
import { EPostActionRq } from '@app/domain/onboarding/onboarding.record';
import { type RegistryCompany, OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { getOnboardingCompany } from '@app/domain/onboarding/onboarding.v4.selector';
import { OnboardingSheetComponent } from '@app/platform/onboarding/onboarding-sheet.component';
import { SectionStep } from '@app/platform/onboarding/section.step';
import { saveOrAskToLeave } from '@app/platform/save.before.leaving';
import { BrioIconComponent } from '@brio/icon.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { Unsaved } from '@brio/unsaved';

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
      (back)="goBack()"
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
export class CompanyConfirmationComponent extends SectionStep implements OnInit {
  /** Searches even if a company was selected before. */
  readonly searchAgain = input(false, { transform: booleanAttribute });
  readonly onPrevious = output<void>();

  private readonly onboarding = inject(OnboardingService);
  private readonly panels = inject(PanelService);
  private readonly unsaved = inject(Unsaved);
  /**
   * Read once at creation: later changes in the store don't reach this field, so the search and
   * the default country use the company as it was when the step opened.
   */
  private readonly company = this.store.selectSignal(getOnboardingCompany)();

  /**
   * Starts as true so that the placeholders show until the search has finished. If the search is
   * skipped it stays true, as the step is left at once.
   */
  protected readonly searching = signal(true);
  protected readonly searchedCompanies = signal<readonly RegistryCompany[]>([]);
  /** Selected once its address is confirmed. */
  protected readonly selectedCompany = signal<RegistryCompany | undefined>(undefined);
  /** The company in the search field: while its address is being confirmed, it isn't selected yet. */
  protected readonly foundCompany = linkedSignal(() => this.selectedCompany());
  private companyAddress: Address[] = [];
  /**
   * Starts as the same array as `companyAddress`, which means nothing is unsaved yet.
   */
  private savedAddress = this.companyAddress;

  async ngOnInit(): Promise<void> {
    // A stored number means that the company was already identified, so the search is skipped
    // unless it is asked for.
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
    // Reorders the list without copying the company objects, because the selection is recognised
    // by reference.
    this.searchedCompanies.update((companies) => [
      company,
      ...companies.filter(({ identificationNumber }) => identificationNumber !== company.identificationNumber),
    ]);
    // Shows the company in the search field while its panel is open, ahead of any confirmation.
    this.foundCompany.set(company);
    this.selectCompany(company);
  }

  protected selectCompany(company: RegistryCompany): void {
    // The country from the register is replaced by the one stored for the company. If none is
    // stored, the panel's form starts with an empty country.
    const address = { ...addressOf(company), country: this.company?.country };
    // Confirmed addresses are offered again only for the company they belong to. For another one,
    // the panel starts from the register, so nothing of the previous company's address is carried
    // over.
    const confirmed = this.checkForSelectedCompany(company) ? this.companyAddress : [];
    // Builds the registered address first and the operating one second, the order the panel
    // expects. A type missing from the confirmed addresses falls back to the register: with just a
    // company address confirmed, that one is kept and the operating address is the register's.
    const companyAddress = [EAddressType.COMPANY_ADDRESS, EAddressType.OPERATING_ADDRESS].map(
      (addressType) => confirmed.find(({ type }) => type === addressType) ?? { ...address, type: addressType },
    );
    const panel = this.panels.open(
      () =>
        lazy(import('./confirm-company-address-modal.component')).then((m) => m.ConfirmCompanyAddressModalComponent),
      {
        inputs: { company, companyAddress },
        outputs: {
          confirmAddress: (addresses) => {
            // Runs before the panel closes, so the handler for `closed` below already sees the new
            // selection. The panel emits a new array each time, so even an unchanged confirmation
            // counts as unsaved.
            this.selectedCompany.set(company);
            this.companyAddress = addresses;
          },
        },
      },
    );
    // Needed when the panel is closed without confirming: `selectedCompany` hasn't changed then,
    // so the linked signal wouldn't reset itself and the field would keep showing the rejected
    // company.
    panel.closed.subscribe(() => this.foundCompany.set(this.selectedCompany()));
  }

  protected checkForSelectedCompany(company: RegistryCompany): boolean {
    // Compares references, so a selected company must be an object from `searchedCompanies` and
    // not an equal copy.
    return company === this.selectedCompany();
  }

  protected getFullAddress(company: RegistryCompany): string {
    // Without this, a company that has no address would show bare commas and a dash.
    if (!company.addresses?.length) return '';
    const { addressLine1, city, country, zipcode } = addressOf(company);
    return `${addressLine1}, ${city}, ${country} - ${zipcode}`.trim();
  }

  /** Continues even if no company is selected. */
  protected async updateCompanyAddress(): Promise<void> {
    // With nothing selected there is nothing to save, and `saveSelection` returns true. A failed
    // save returns false and keeps the client on the step, and nothing is emitted if the component
    // was destroyed while saving.
    if ((await this.saveSelection()) && !this.destroyRef.destroyed) this.onContinue.emit();
  }

  protected async goBack(): Promise<void> {
    if ((await saveOrAskToLeave(this, this.unsaved)) && !this.destroyRef.destroyed) this.onPrevious.emit();
  }

  protected override hasUnsavedInput(): boolean {
    // Compares the arrays themselves, not their contents.
    return this.companyAddress !== this.savedAddress;
  }

  /**
   * Only saves the selection after "Change company", as the new name is stored by then. Otherwise, the client may be leaving to
   * choose again.
   */
  override async saveTypedInput(): Promise<boolean> {
    return !this.searchAgain() || this.saveSelection();
  }

  private async saveSelection(): Promise<boolean> {
    // The assertion holds because the two address arrays differ only after `confirmAddress`, which
    // sets the company too. Restoring a saved company assigns both arrays at once.
    return !this.hasUnsavedInput() || this.save(this.selectedCompany()!);
  }

  /** What the register doesn't know about the company is cleared, as it belongs to the previous one. */
  private async save({ name, identificationNumber, incorporationDate: date }: RegistryCompany): Promise<boolean> {
    // Kept in a constant so that the addresses marked as saved below are the ones that were sent,
    // even if others are confirmed while the save is running.
    const addresses = this.companyAddress;
    // Passes a function, so the changes are worked out from the onboarding data it receives and
    // not from the `company` field read at creation.
    const isSaved = await this.saves.save(({ company: current = {} }) => {
      // Without a number there is no proof that it's the same company, so it counts as a different
      // one.
      const isDifferentCompany = !identificationNumber || identificationNumber !== current.identificationNumber;
      // Becomes `{ incorporationDate: null }` only if a different company would inherit a stored
      // date. Otherwise the value is falsy, spreading it adds no key, and the stored date is left
      // out of the changes.
      const clearedDate = isDifferentCompany && current.incorporationDate && { incorporationDate: null };
      const incorporationDate = date ? { incorporationDate: DateUtils.convertToUTCISO(dayOf(date)) } : clearedDate;
      // Depends on whether the stored company has addresses at all, even those of a previous
      // company, and applies to both addresses alike.
      const action = current.addresses?.length ? EPostActionRq.UPDATE : EPostActionRq.ADD;
      return {
        company: { name, identificationNumber: identificationNumber || null, ...incorporationDate },
        companyAddresses: addresses.map((data) => ({ action, data })),
      };
    });
    // After a failure the arrays still differ, so the next "Continue" tries to save again.
    if (isSaved) this.savedAddress = addresses;
    return isSaved;
  }

  private async searchCompanies(): Promise<void> {
    const { name: companyName, identificationNumber, country = '', addresses = [] } = this.company ?? {};
    try {
      const countryCode = await this.onboarding.getCountryIsoCode(country);
      const { companies } = await this.onboarding.searchCompanies({ companyName, countryCode });
      this.searchedCompanies.set(companies ?? []);
    } catch (failure) {
      // A failed search leaves the list empty, which makes `ngOnInit` go on to the next step
      // instead of showing an error.
      console.error(failure);
    }
    // After "Back", the client returns to the company that was saved.
    const savedCompany = this.searchedCompanies().find(
      (company) => company.name === companyName && company.identificationNumber === identificationNumber,
    );
    // A matching name isn't enough to restore a selection: the number must be present, and so must
    // the addresses, as a selected company is one whose address was confirmed. Otherwise the
    // client selects it again through the panel.
    if (savedCompany && identificationNumber && addresses.length) {
      this.selectedCompany.set(savedCompany);
      // Both fields get the same array, so the restored selection doesn't count as unsaved.
      this.companyAddress = this.savedAddress = addresses;
    }
    // Comes last, so that the list first appears with any restored company already marked.
    this.searching.set(false);
  }
}

/** Details that the register doesn't know may be `null`. */
function addressOf({ addresses }: RegistryCompany) {
  // Uses the first address alone. A missing list, or an empty one, gives empty strings throughout.
  const { addressLine1, zipcode, city, state, country } = addresses?.[0] ?? {};
  return {
    addressLine1: addressLine1 ?? '',
    zipcode: zipcode ?? '',
    city: city ?? '',
    state: state ?? '',
    country: country ?? '',
  };
}
