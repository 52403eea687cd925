/*
 * Corrects the identity details of an owner, who may be a person or a company. The fields edit a
 * deep copy, while the date of birth and the phone number have signals of their own, as their
 * inputs work with other formats than the record. Saving brings the original and the edited
 * details into the same form, compares them and sends only the differences with the owner's id.
 * With no differences it closes without a request.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, signal } from '@angular/core';

import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { TelephoneInputComponent } from '@app/core/forms/telephone-input.component';
import { dayOf } from '@app/core/format/read.date';
import { onlyChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { Utils } from '@app/core/helpers/utils';
import type { OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { EPostActionRq } from '@app/domain/onboarding/onboarding.record';
import { EShareholderType } from '@app/domain/onboarding/shareholder.type';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { today } from '@brio/now';
import { BrioPanelComponent } from '@brio/panel.component';
import { CompanyUnderReview } from '../company.under.review';
import { identityChanges, phoneOf } from './identity.changes';
import { OwnerSaver } from './owner.saver';

/** Corrects an owner's identity details. */
@Component({
  selector: 'app-edit-ubo-identity-modal',
  imports: [
    BrioButtonComponent,
    BrioDateComponent,
    BrioInputComponent,
    BrioPanelComponent,
    CountrySelectorComponent,
    TelephoneInputComponent,
  ],
  template: `
    @let owner = shareholderInfoCopy();
    <br-panel heading="Identity" [busy]="saving.busy()" [done]="isDone()">
      @if (isCompany()) {
        <br-input
          label="Company name"
          [value]="owner.businessName ?? ''"
          (valueChange)="change({ businessName: $event })"
        />
      } @else {
        <div class="grid gap-5 sm:grid-cols-2">
          <br-input label="First name" [value]="owner.firstName ?? ''" (valueChange)="change({ firstName: $event })" />
          <br-input label="Last name" [value]="owner.lastName ?? ''" (valueChange)="change({ lastName: $event })" />
        </div>
      }
      <br-input type="email" label="Email" [value]="owner.email ?? ''" (valueChange)="change({ email: $event })" />
      <v-country-selector
        label="Nationality"
        [countryName]="owner.nationality ?? ''"
        (onCountrySelected)="change({ nationality: $event })"
      />
      <br-input
        figure="share"
        suffix="%"
        label="Ownership"
        [value]="owner.percentOwnershipInCompany ?? null"
        (valueChange)="change({ percentOwnershipInCompany: $event ?? undefined })"
      />
      @if (!isCompany()) {
        <br-date label="Date of birth" [max]="today()" [value]="dob()" (valueChange)="setDob($event)" />
        <v-telephone-input
          label="Phone"
          [required]="false"
          [country]="review.record()?.company?.country"
          [(value)]="phoneNumberWithCode"
        />
      }
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="close()" />
        <br-button label="Save identity" [busy]="saving.busy()" (onClick)="updateShareholderDetails()" />
      </ng-container>
    </br-panel>
  `,
})
export class EditUboIdentityModalComponent implements OnInit {
  readonly companyId = input.required<number>();
  readonly shareholderInfo = input.required<OnboardingShareholder>();

  /**
   * Open to the template, which takes the company's country from it for the telephone input.
   */
  protected readonly review = inject(CompanyUnderReview);
  private readonly ownerSaver = inject(OwnerSaver);
  private readonly panel = inject(DialogRef);
  protected readonly saving = oneAtATime();
  protected readonly isDone = signal(false);
  protected readonly today = today;
  protected readonly shareholderInfoCopy = signal<Partial<OnboardingShareholder>>({});
  protected readonly dob = signal<Date | null>(null);
  protected readonly phoneNumberWithCode = signal('');
  /**
   * Reads the original owner and not the copy, as the type can't be edited here. It decides
   * between one business name and a first and last name, and whether the date of birth and phone
   * are shown.
   */
  protected readonly isCompany = computed(() => this.shareholderInfo().ownerType === EShareholderType.CORPORATE);

  /**
   * Fills all three signals from the same owner, which can only be read once the inputs are set.
   * The deep copy keeps nested values of the original untouched, which matters because the
   * original is compared with the copy when saving.
   */
  ngOnInit(): void {
    const owner = this.shareholderInfo();
    this.shareholderInfoCopy.set(Utils.deepCopy(owner));
    this.dob.set(dayOf(owner.dateOfBirth));
    this.phoneNumberWithCode.set(phoneOf(owner));
  }

  protected change(changes: Partial<OnboardingShareholder>): void {
    this.shareholderInfoCopy.update((owner) => ({ ...owner, ...changes }));
  }

  /**
   * Keeps two forms of the date in step: the Date for the input and the text for the record.
   * Changing just one would show a different day from the one that is saved. A cleared date is
   * stored as undefined.
   */
  protected setDob(day: Date | null): void {
    this.dob.set(day);
    this.change({ dateOfBirth: day ? Utils.formatDateToYYYYMMDD(day) : undefined });
  }

  async updateShareholderDetails(): Promise<void> {
    // Stops when the share isn't a readable number. An empty share is undefined, for which
    // Number.isNaN gives false, so it doesn't block the other corrections.
    if (Number.isNaN(this.shareholderInfoCopy().percentOwnershipInCompany)) return;
    return this.saving.run(async () => {
      const before = this.shareholderInfo();
      const after = identityChanges(this.shareholderInfoCopy(), this.phoneNumberWithCode());
      // Both sides pass through identityChanges, so a difference in how the record and the form
      // write the same detail isn't mistaken for an edit. The phone is passed separately as it
      // isn't part of the copy's edits.
      const changes = onlyChanges(identityChanges(before, phoneOf(before)), after);
      // The id is added to a new object, so it doesn't count as a change in the check below. If
      // only the email was edited, changes has one key and data has two: email and id.
      const data = { ...changes, id: before.id };
      const isSaved =
        !Object.keys(changes).length ||
        (await this.ownerSaver.saveShareholderAPI({ action: EPostActionRq.UPDATE, data }, this.companyId()));
      // Without a successful save the panel stays open, and the edits can be sent again.
      if (!isSaved) return;
      this.isDone.set(true);
      this.close();
    });
  }

  protected close(): void {
    this.panel.close();
  }
}
