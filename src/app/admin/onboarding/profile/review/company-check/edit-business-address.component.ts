/*
 * Lets an operator edit up to two addresses of a company in a panel and saves those that were
 * edited. The inputs stay as the version that was shown, while the form writes to a copy, and
 * comparing the two yields the edits. On saving, `entries` reads the company again and merges the
 * edits into it, then `CompanyUnderReview.save` sends them and puts the returned record in the
 * store. The panel closes if there was nothing to save or once a record has come back, and stays
 * open with an error message if a request fails.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, inject, input, signal } from '@angular/core';

import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { SentenceCasePipe } from '@app/core/format/sentence-case.pipe';
import { onlyChanges, mergeChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { Utils } from '@app/core/helpers/utils';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { Address } from '@app/core/session/address';
import { type BatchEntry, EPostActionRq, type OnboardingCompany } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { CompanyUnderReview } from '../company.under.review';
import { addressHeading } from './address.heading';

/**
 * Only these keys are sent for an address. `type` can't be edited in the form, but it goes along
 * because it tells which address is meant.
 */
const fields = ['addressLine1', 'addressLine2', 'city', 'state', 'country', 'zipcode', 'type'];

/** Corrects a company's registered and operating addresses. */
@Component({
  selector: 'app-edit-business-address',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent, CountrySelectorComponent, SentenceCasePipe],
  template: `
    <br-panel heading="Addresses" [busy]="saving.busy()" [done]="isDone()">
      @for (address of addresses(); track $index) {
        <fieldset class="flex flex-col gap-4 border-b border-line pb-6 last-of-type:border-0">
          <legend class="mb-3 font-bold">{{ addressNameFormatter(address.type) | sentencecase }}</legend>
          <br-input
            label="Address line 1"
            [value]="address.addressLine1 ?? ''"
            (valueChange)="change($index, { addressLine1: $event })"
          />
          <br-input
            optional
            label="Address line 2"
            [value]="address.addressLine2 ?? ''"
            (valueChange)="change($index, { addressLine2: $event })"
          />
          <div class="grid gap-4 sm:grid-cols-2">
            <br-input label="City" [value]="address.city ?? ''" (valueChange)="change($index, { city: $event })" />
            <br-input
              label="Postcode"
              [value]="address.zipcode ?? ''"
              (valueChange)="change($index, { zipcode: $event })"
            />
            <br-input
              optional
              label="State"
              [value]="address.state ?? ''"
              (valueChange)="change($index, { state: $event })"
            />
            <v-country-selector
              label="Country"
              [countryName]="address.country ?? ''"
              (onCountrySelected)="change($index, { country: $event })"
            />
          </div>
        </fieldset>
      }
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="close()" />
        <br-button label="Save addresses" [busy]="saving.busy()" (onClick)="updateCompanyAddress()" />
      </ng-container>
    </br-panel>
  `,
})
export class EditBusinessAddressComponent implements OnInit {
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
   * The copy being edited. Each address must keep its position, as `entries` finds its original by
   * index.
   */
  protected readonly addresses = signal<Address[]>([]);
  protected readonly addressNameFormatter = addressHeading;

  ngOnInit(): void {
    // Required inputs can't be read in field initializers, so the copy is made here. It has to be
    // deep, or the originals could change with it. Taking the first two keeps their indexes the
    // same as in the input.
    this.addresses.set(Utils.deepCopy(this.companyDetails().addresses ?? []).slice(0, 2));
  }

  /**
   * Builds a new array with a new object at `index`, so the signal notifies the template. For
   * example, `change(1, { city: 'Leeds' })` replaces the second address and leaves the first as
   * the same object.
   */
  protected change(index: number, changes: Partial<Address>): void {
    this.addresses.update((addresses) =>
      addresses.map((address, position) => (position === index ? { ...address, ...changes } : address)),
    );
  }

  updateCompanyAddress(): Promise<void> {
    return this.saving.run(async () => {
      const companyId = this.companyId();
      this.loader.setBusy();
      try {
        // This is inside the `try` because it may send a request of its own, whose failure is
        // reported like that of the save.
        const entries = await this.entries();
        // Nothing was edited, so the panel closes without an update. The `finally` block still
        // runs and releases the loader.
        if (!entries.length) return this.finish();
        const response = await this.review.save(companyId, () =>
          this.onboarding.updateCompanyAddress(companyId, entries),
        );
        if (response.onboardingData) this.finish();
      } catch (failure) {
        // `review.save` rethrows after arranging a reload for a lost response, so only the message
        // is left to do here. The edits stay in the form for another attempt.
        this.toaster.error(messageOf(failure));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }

  /** Addresses are saved as a whole, so the edits are merged into their current version. */
  private async entries(): Promise<BatchEntry<Address>[]> {
    const { addresses: shown = [] } = this.companyDetails();
    // Originals are paired before filtering, because filtering shifts the indexes. If only the
    // second address was edited, it still gets `shown[1]`, although it ends up first in the
    // result.
    const edited = this.addresses()
      .map((address, index) => ({ original: shown[index], address }))
      .filter(({ original, address }) => Object.keys(onlyChanges(original, address)).length);
    if (!edited.length) return [];
    // Read only once there is an edit, and as late as possible, so that a colleague's recent
    // changes are included.
    const { onboardingData } = await this.onboarding.getCompanyV4(this.companyId());
    const { addresses: current = [] } = onboardingData.company ?? {};
    return edited.map(({ original, address }) => {
      // Matched by type, as the current list may be in another order than the one shown. An
      // address that is no longer in it falls back to the version shown.
      const currentAddress = current.find(({ type }) => type === address.type) ?? original;
      return {
        action: EPostActionRq.UPDATE,
        data: Utils.pick(fields, mergeChanges(currentAddress, original, address)),
      };
    });
  }

  private finish(): void {
    this.isDone.set(true);
    this.close();
  }

  protected close(): void {
    this.panel.close();
  }
}
