/*
 * Collects the details of an owner and adds them to a client's list of officers. Each field writes
 * its part into one signal, and nothing is sent until all of them are filled in. Sending goes
 * through a guard against adding the same owner twice, which is given the officers already listed
 * to compare with. The panel closes only after a confirmed success, so a failure keeps what was
 * typed.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, inject, input, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { Utils } from '@app/core/helpers/utils';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import type { UserRecord } from '@app/core/session/user.record';
import { SupplementaryUsersService } from '@app/domain/onboarding/supplementary.users.service';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { today } from '@brio/now';
import { BrioPanelComponent } from '@brio/panel.component';

/**
 * Every field starts as an empty string, which is what the check for missing details looks for. It
 * also fixes which keys can be changed and the order in which missing ones are reported.
 */
const emptyOfficer = { fullName: '', country: '', email: '', telephone: '', dob: '', designation: '' };

/** Adds an owner to the client's list of officers by hand. */
@Component({
  selector: 'app-add-shareholder',
  imports: [BrioButtonComponent, BrioDateComponent, BrioInputComponent, BrioPanelComponent, CountrySelectorComponent],
  template: `
    <br-panel heading="Add to officer list" [busy]="saving.busy()" [done]="isDone()">
      <br-input required label="Full name" [value]="ubo().fullName" (valueChange)="change({ fullName: $event })" />
      <v-country-selector required label="Country" countryName="" (onCountrySelected)="change({ country: $event })" />
      <br-input required type="email" label="Email" [value]="ubo().email" (valueChange)="change({ email: $event })" />
      <br-input
        required
        inputmode="tel"
        label="Phone number"
        [value]="ubo().telephone"
        (valueChange)="change({ telephone: $event })"
      />
      <br-date required label="Date of birth" [max]="today()" (valueChange)="change({ dob: dateText($event) })" />
      <br-input required label="Position" [value]="ubo().designation" (valueChange)="change({ designation: $event })" />
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="closeModal()" />
        <br-button label="Add owner" [busy]="saving.busy()" (onClick)="addOfficer()" />
      </ng-container>
    </br-panel>
  `,
})
export class AddShareholderComponent {
  readonly user = input.required<UserRecord>();

  private readonly admin = inject(AdminService);
  private readonly officers = inject(SupplementaryUsersService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly panel = inject(DialogRef);
  protected readonly saving = onceOnly();
  protected readonly isDone = signal(false);
  protected readonly today = today;
  protected readonly ubo = signal(emptyOfficer);

  /**
   * Copies the object instead of changing it. The signal starts with the shared emptyOfficer,
   * which would otherwise keep one owner's details for the next.
   */
  protected change(changes: Partial<typeof emptyOfficer>): void {
    this.ubo.update((ubo) => ({ ...ubo, ...changes }));
  }

  /**
   * A cleared date becomes an empty string, so it counts as missing again.
   */
  protected dateText(day: Date | null): string {
    return day ? Utils.formatDateToYYYYMMDD(day) : '';
  }

  async addOfficer(): Promise<void> {
    const { id } = this.user();
    const officer = { ...this.ubo(), userRecordId: Number(id), isManual: true, isShareholder: true };
    // Finds the first empty value, in the order of emptyOfficer. With only the name and country
    // filled in, the message is "Please enter email". An id that is zero or not a number is caught
    // too, under the name userRecordId. Returning here happens before the loader is set, so there
    // is nothing to clear.
    const missing = Object.entries(officer).find(([, value]) => !value);
    if (missing) return this.toaster.error(`Please enter ${missing[0]}`);
    this.loader.setBusy();
    try {
      // The key contains the client and all the details, so a corrected form counts as a different
      // action from the first attempt.
      const { success } = await this.saving.run<{ success: boolean }>({
        actionKey: ['add a shareholder to', id, officer],
        send: () => firstValueFrom(this.admin.addOfficer(officer)),
        // Officers already listed are given success: true, so that one of them can stand in for
        // the reply of the request and pass the check below.
        existing: async () =>
          (await this.officers.listOfficers(id, true)).items.map((existing) => ({ ...existing, success: true })),
        sent: officer,
        message: 'Shareholder Added Successfully',
      });
      // A request can succeed while its reply says that nothing was added. The panel then stays
      // open for another attempt.
      if (!success) return this.toaster.error('This owner was not added. Please try again.');
      this.toaster.success('Shareholder Added Successfully');
      this.isDone.set(true);
      this.closeModal();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    } finally {
      // Runs on every way out of the try, including the early return above, so the loader never
      // stays on.
      this.loader.unsetBusy();
    }
  }

  closeModal(): void {
    this.panel.close();
  }
}
