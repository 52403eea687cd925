/*
 * Lets a reviewer correct an owner's home address. The fields edit a copy, and saving hands the
 * owner saver a function that combines the edits with the owner's current address. An address that
 * wasn't changed needs no request and just closes the panel. If the save reports no success, the
 * panel stays open with the edits.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, inject, input, signal } from '@angular/core';

import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { isSame, mergeChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { type Address, EAddressType } from '@app/core/session/address';
import type { OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { OwnerSaver } from './owner.saver';

const { HOME_ADDRESS } = EAddressType;

/** Corrects an owner's home address. */
@Component({
  selector: 'app-edit-ubo-address-modal',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent, CountrySelectorComponent],
  template: `
    @let home = address();
    <br-panel heading="Address" [busy]="saving.busy()" [done]="isDone()">
      <br-input label="Address" [value]="home.addressLine1 ?? ''" (valueChange)="change({ addressLine1: $event })" />
      <div class="grid gap-5 sm:grid-cols-2">
        <br-input label="City" [value]="home.city ?? ''" (valueChange)="change({ city: $event })" />
        <br-input label="Postcode" [value]="home.zipcode ?? ''" (valueChange)="change({ zipcode: $event })" />
      </div>
      <v-country-selector
        label="Country"
        [countryName]="home.country ?? ''"
        (onCountrySelected)="change({ country: $event })"
      />
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="close()" />
        <br-button label="Save address" [busy]="saving.busy()" (onClick)="updateShareholderDetails()" />
      </ng-container>
    </br-panel>
  `,
})
export class EditUboAddressModalComponent implements OnInit {
  readonly companyId = input.required<number>();
  readonly shareholderInfo = input.required<OnboardingShareholder>();

  private readonly ownerSaver = inject(OwnerSaver);
  private readonly panel = inject(DialogRef);
  protected readonly saving = oneAtATime();
  protected readonly isDone = signal(false);
  /**
   * Empty until ngOnInit, as the owner can't be read from a required input during construction.
   */
  protected readonly address = signal<Address>({});

  ngOnInit(): void {
    // A copy, so that edits stay in the panel until they are saved. An owner without an address
    // gives an empty object, and the template shows empty fields.
    this.address.set({ ...this.shareholderInfo().address });
  }

  protected change(changes: Partial<Address>): void {
    this.address.update((address) => ({ ...address, ...changes }));
  }

  /**
   * Runs through oneAtATime, whose busy state also disables "Cancel" while the save is under way.
   */
  updateShareholderDetails(): Promise<void> {
    return this.saving.run(async () => {
      const owner = this.shareholderInfo();
      // Spreading the owner's address turns a missing one into an empty object, so opening and
      // saving an untouched form counts as the same. The "||" then skips the request, and the
      // result is treated as saved.
      const isSaved =
        isSame({ ...owner.address }, this.address()) ||
        (await this.ownerSaver.saveEdit(this.companyId(), owner, (current) => ({
          address: { ...mergeChanges(current.address ?? {}, { ...owner.address }, this.address()), type: HOME_ADDRESS },
        })));
      if (!isSaved) return;
      this.isDone.set(true);
      this.close();
    });
  }

  protected close(): void {
    this.panel.close();
  }
}
