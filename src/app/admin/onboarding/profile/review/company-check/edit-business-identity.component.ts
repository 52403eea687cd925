/*
 * Lets an operator edit a company's own details in a panel and sends only the fields that differ.
 * `ngOnInit` copies the input into signals, the form controls write to that copy through `change`,
 * and `updateCompanyDetails` compares it with the untouched input. The save goes through
 * `CompanyUnderReview`, which updates the record in the store. The date and the business category
 * also have signals of their own, because their controls need other types than the company holds.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, inject, input, signal } from '@angular/core';

import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { dayOf } from '@app/core/format/read.date';
import { onlyChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { Utils } from '@app/core/helpers/utils';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { BUSINESS_TYPE } from '@app/domain/onboarding/business-type';
import type { Industry } from '@app/domain/onboarding/industries';
import type { OnboardingCompany } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { SelectBusinessCategoryComponent } from '@app/domain/people/company/select-business-category.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { today } from '@brio/now';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { CompanyUnderReview } from '../company.under.review';

/**
 * The only keys that can be sent, so other differences in the copy are dropped. `as const` keeps
 * the names as literal types instead of widening them to `string`.
 */
const fields = [
  ...(['name', 'country', 'website', 'identificationNumber', 'description'] as const),
  ...(['category', 'subCategory', 'type', 'incorporationDate'] as const),
];

/** Corrects the details that a company has provided about itself. */
@Component({
  selector: 'app-edit-business-identity',
  imports: [
    BrioButtonComponent,
    BrioDateComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    BrioTextareaComponent,
    CountrySelectorComponent,
    SelectBusinessCategoryComponent,
  ],
  template: `
    @let company = applicantCompanyCopy();
    <br-panel heading="Business identity" [busy]="saving.busy()" [done]="isDone()">
      <br-input label="Company name" [value]="company.name ?? ''" (valueChange)="change({ name: $event })" />
      <v-country-selector
        label="Country"
        [countryName]="company.country ?? ''"
        (onCountrySelected)="change({ country: $event })"
      />
      <div class="grid gap-5 sm:grid-cols-2">
        <br-input
          label="Registration number"
          [value]="company.identificationNumber ?? ''"
          (valueChange)="change({ identificationNumber: $event })"
        />
        <br-date
          label="Incorporated"
          [max]="today()"
          [value]="incorporated()"
          (valueChange)="incorporated.set($event); change({ incorporationDate: dateText($event) })"
        />
      </div>
      <br-select
        label="Legal form"
        [options]="businessTypes"
        [value]="company.type"
        (valueChange)="change({ type: $event })"
      />
      <v-select-business-category [value]="selectedBusinessCategory()" (onInput)="categoryChange($event)" />
      <br-input label="Website" [value]="company.website ?? ''" (valueChange)="change({ website: $event })" />
      <br-textarea
        label="Description"
        [value]="company.description ?? ''"
        (valueChange)="change({ description: $event })"
      />
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="close()" />
        <br-button label="Save identity" [busy]="saving.busy()" (onClick)="updateCompanyDetails()" />
      </ng-container>
    </br-panel>
  `,
})
export class EditBusinessIdentityComponent implements OnInit {
  readonly companyId = input.required<number>();
  readonly companyDetails = input.required<OnboardingCompany>();

  private readonly onboarding = inject(OnboardingService);
  private readonly review = inject(CompanyUnderReview);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly panel = inject(DialogRef);
  protected readonly saving = oneAtATime();
  protected readonly isDone = signal(false);
  /**
   * Templates reach only members of the class, so the imported function is exposed here. It is the
   * latest date that can be chosen.
   */
  protected readonly today = today;
  protected readonly businessTypes = BUSINESS_TYPE.map((name) => ({ name, value: name }));
  /**
   * Empty until `ngOnInit`, as required inputs can't be read in a field initializer.
   */
  protected readonly applicantCompanyCopy = signal<OnboardingCompany>({});
  /**
   * The date control works with a `Date`, while the company stores text. The template sets this
   * signal and `incorporationDate` together, and only the text is saved.
   */
  protected readonly incorporated = signal<Date | null>(null);
  protected readonly selectedBusinessCategory = signal<Industry | null>(null);

  ngOnInit(): void {
    const { subCategory: name, category = '', incorporationDate } = this.companyDetails();
    // The copy must not share objects with the input, which is what the edits are compared with
    // when saving.
    this.applicantCompanyCopy.set(Utils.deepCopy(this.companyDetails()));
    this.incorporated.set(dayOf(incorporationDate));
    // Without a subcategory nothing is preselected, even if the company has a category. With a
    // subcategory but no category, the category is an empty string.
    this.selectedBusinessCategory.set(name ? { name, category } : null);
  }

  /**
   * Keys in `changes` win even when their value is `undefined`, which is how clearing the date
   * removes the text from the copy.
   */
  protected change(changes: OnboardingCompany): void {
    this.applicantCompanyCopy.update((company) => ({ ...company, ...changes }));
  }

  protected dateText(day: Date | null): string | undefined {
    return day ? Utils.formatDateToYYYYMMDD(day) : undefined;
  }

  /**
   * The chosen item's `name` is the company's subcategory. Both fields are set in one update, so
   * they can't get out of step.
   */
  categoryChange({ category, name: subCategory }: Industry): void {
    this.change({ category, subCategory });
  }

  updateCompanyDetails(): Promise<void> {
    return this.saving.run(async () => {
      const companyId = this.companyId();
      // If just the name was changed from "A" to "B", this is `{ name: 'B' }`. Unlike addresses,
      // these details are sent field by field, so they needn't be merged into a newly loaded
      // version first.
      const changes = Utils.pick(fields, onlyChanges(this.companyDetails(), this.applicantCompanyCopy()));
      // Returns before the loader is set to busy, since the `finally` that releases it belongs to
      // the `try` below.
      if (!Object.keys(changes).length) return this.finish();
      this.loader.setBusy();
      try {
        // Stores the returned record, or reloads it after a lost response. A rejection still
        // arrives here and is reported below.
        const response = await this.review.save(companyId, () =>
          this.onboarding.updateCompanyDetails(companyId, changes),
        );
        // The panel closes before the documents are loaded again. That load isn't awaited, so it
        // doesn't delay the end of the save, and `loadDocuments` reports its own failures.
        if (response.onboardingData) this.finish();
        // The legal form decides which documents are requested.
        if ('type' in changes) void this.review.loadDocuments(companyId);
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }

  /**
   * Marks the panel as done before closing it. Cancel calls `close` directly, so `isDone` stays
   * false then.
   */
  private finish(): void {
    this.isDone.set(true);
    this.close();
  }

  protected close(): void {
    this.panel.close();
  }
}
