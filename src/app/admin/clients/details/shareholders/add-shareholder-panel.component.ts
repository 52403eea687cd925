/*
 * Collects a shareholder's details in a form, partly filled in from a register, and adds the
 * person to the client. The form's values are merged from three layers: empty defaults, what the
 * register returned and what was typed, with the later ones winning. Entering a complete BVN
 * starts a look-up that replaces the middle layer, so typed values are never lost to a late
 * response. Submitting sends the merged values, then tells the opener and closes the dialog.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, computed, inject, input, output, signal } from '@angular/core';
import { FormsModule, type NgForm } from '@angular/forms';
import { firstValueFrom } from 'rxjs';

import { DateUtils } from '@app/core/format/date.utils';
import { dayOf } from '@app/core/format/read.date';
import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import type { UserRecord } from '@app/core/session/user.record';
import { SupplementaryUsersService } from '@app/domain/onboarding/supplementary.users.service';
import { AdminService } from '@app/domain/people/admin.service';
import { type BvnDetails, RegistrationService } from '@app/domain/people/registration.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { today } from '@brio/now';
import { BrioPanelComponent } from '@brio/panel.component';

/**
 * Gives every field a value, so that the merged form is complete before anything is typed or
 * found. The cast on `dob` is needed because the form's type is derived from this object and would
 * otherwise allow nothing but null.
 */
const emptyForm = {
  fullName: '',
  firstName: '',
  lastName: '',
  designation: '',
  bvn: '',
  email: '',
  telephone: '',
  addressLine1: '',
  addressLine2: '',
  country: '',
  zipcode: '',
  dob: null as Date | null,
};
type Form = typeof emptyForm;

/** Adds a shareholder by hand, with details from the register of bank verification numbers (BVN) if available. */
@Component({
  selector: 'app-add-shareholder-panel',
  imports: [
    BrioButtonComponent,
    BrioDateComponent,
    BrioInputComponent,
    BrioPanelComponent,
    CountrySelectorComponent,
    FormsModule,
  ],
  template: `
    <form #form="ngForm" novalidate (ngSubmit)="addShareholder(form)">
      <br-panel heading="Add shareholder" [busy]="adding.busy()" [done]="isDone()">
        <br-input
          optional
          name="bvn"
          label="BVN"
          inputmode="numeric"
          hint="For Nigerian citizens: the 11 digits fill in the details from the register."
          [busy]="searching()"
          [ngModel]="officer().bvn"
          (ngModelChange)="updateForm({ bvn: $event }); searchBVNDetails()"
        />
        <br-input
          required
          name="fullName"
          label="Full name"
          [error]="{ required: 'Enter the name.' }"
          [ngModel]="officer().fullName"
          (ngModelChange)="updateForm({ fullName: $event })"
        />
        <br-input
          required
          name="designation"
          label="Position"
          [error]="{ required: 'Enter the position.' }"
          [ngModel]="officer().designation"
          (ngModelChange)="updateForm({ designation: $event })"
        />
        <br-input
          required
          email
          name="email"
          type="email"
          label="Email"
          [error]="{ required: 'Enter the email address.', email: 'Enter a valid email address.' }"
          [ngModel]="officer().email"
          (ngModelChange)="updateForm({ email: $event })"
        />
        <br-input
          optional
          name="telephone"
          label="Phone"
          [ngModel]="officer().telephone"
          (ngModelChange)="updateForm({ telephone: $event })"
        />
        <br-date
          required
          name="dob"
          label="Date of birth"
          [max]="today()"
          [error]="{ required: 'Enter the date of birth.' }"
          [ngModel]="officer().dob"
          (ngModelChange)="updateForm({ dob: $event })"
        />
        <br-input
          required
          name="addressLine1"
          label="Address line 1"
          [error]="{ required: 'Enter the address.' }"
          [ngModel]="officer().addressLine1"
          (ngModelChange)="updateForm({ addressLine1: $event })"
        />
        <br-input
          optional
          name="addressLine2"
          label="Address line 2"
          [ngModel]="officer().addressLine2"
          (ngModelChange)="updateForm({ addressLine2: $event })"
        />
        <div class="grid gap-4 sm:grid-cols-2">
          <br-input
            optional
            name="zipcode"
            label="Postcode"
            [ngModel]="officer().zipcode"
            (ngModelChange)="updateForm({ zipcode: $event })"
          />
          <v-country-selector
            name="country"
            label="Country"
            [ngModel]="officer().country"
            (ngModelChange)="updateForm({ country: $event })"
          />
        </div>
        <ng-container panelFooter>
          <br-button variant="secondary" label="Cancel" [disabled]="adding.busy()" (onClick)="panel.close()" />
          <br-button type="submit" label="Add shareholder" [busy]="adding.busy()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class AddShareholderPanelComponent {
  readonly user = input.required<UserRecord>();
  readonly added = output<void>();

  protected readonly panel = inject(DialogRef);
  private readonly admin = inject(AdminService);
  private readonly officers = inject(SupplementaryUsersService);
  private readonly registration = inject(RegistrationService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  protected readonly adding = onceOnly();
  protected readonly isDone = signal(false);
  protected readonly today = today;

  /**
   * Contains only the fields that were edited. A field that is absent here lets the register's
   * value through, while an emptied one is present as an empty value and hides it.
   */
  private readonly typed = signal<Partial<Form>>({});
  /** Details found by the last BVN look-up; cleared when the next one starts. */
  private readonly registerDetails = signal<Partial<Form>>({});
  /**
   * If the register gives a phone number and the user types another, the typed one is shown and
   * sent. If neither layer has a field, the value from `emptyForm` remains.
   */
  protected readonly officer = computed((): Form => ({ ...emptyForm, ...this.registerDetails(), ...this.typed() }));
  /**
   * The BVN being looked up, or empty if none is. It serves as the busy state and also tells a
   * running look-up whether a newer one has replaced it.
   */
  private readonly searchedBvn = signal('');
  protected readonly searching = computed(() => !!this.searchedBvn());

  /**
   * Expects exactly one field per call, since only the first entry is compared with the current
   * value.
   */
  protected updateForm(change: Partial<Form>): void {
    const [[name, value]] = Object.entries(change) as [keyof Form, unknown][];
    // The form also reports values that haven't changed.
    if (value === this.officer()[name]) return;
    // Once the full name is edited, the register's first and last names no longer apply.
    const clearedNames = name === 'fullName' ? { firstName: '', lastName: '' } : {};
    // The cleared names are stored as typed values because that is the layer that hides the
    // register's. If the register gave first name A and last name B, editing the full name to "A
    // C" leaves both parts empty and sends "A C" as `fullName`.
    this.typed.update((typed) => ({ ...typed, ...clearedNames, ...change }));
  }

  /**
   * Runs on every change of the BVN field, after `updateForm` has stored the value, and reads it
   * back from the merged form.
   */
  protected async searchBVNDetails(): Promise<void> {
    const { bvn } = this.officer();
    // Checks the length alone, so a value of 10 or 12 characters starts nothing. The second
    // condition keeps a repeated report of the same number from starting another request while the
    // first is running.
    if (`${bvn}`.length !== 11 || this.searchedBvn() === bvn) return;
    // Set before the request, so that an older look-up still waiting for its response can see that
    // it has been replaced.
    this.searchedBvn.set(bvn);
    this.registerDetails.set({});
    try {
      const { data } = await firstValueFrom(this.registration.getBVNDetails(bvn));
      // If number A is still being looked up when number B is entered, `searchedBvn` is B by the
      // time A's response arrives, and A's details are dropped.
      if (this.searchedBvn() !== bvn) return;
      if (data) this.registerDetails.set(formValuesOf(data));
      else this.toaster.warning('Could not fetch details. Please check your BVN ID.');
    } catch (failure) {
      if (this.searchedBvn() === bvn) this.toaster.warning(messageOf(failure));
    } finally {
      // This also runs after the early return above. Without the condition, A's late response
      // would end the busy state while B is still being looked up.
      if (this.searchedBvn() === bvn) this.searchedBvn.set('');
    }
  }

  /**
   * An invalid form is reported and nothing is sent. If sending fails, the dialog stays open with
   * everything that was entered.
   */
  protected async addShareholder({ valid }: NgForm): Promise<void> {
    if (!valid) return this.toaster.warning('Please enter all the required fields');
    // The date is taken out because it is sent as text, while the other fields go out as they are,
    // including the BVN and the separate names.
    const { dob, ...person } = this.officer();
    const { id } = this.user();
    const officer = {
      ...person,
      dob: DateUtils.convertToUTCISO(dob),
      userRecordId: Number(id),
      isManual: true,
      isShareholder: true,
    };
    try {
      await this.adding.run<object>({
        actionKey: ['add a shareholder to', id, officer],
        send: () => firstValueFrom(this.admin.addOfficer(officer)),
        existing: async () => (await this.officers.listOfficers(id, true)).items,
        sent: officer,
        message: 'Shareholder added',
      });
      this.isDone.set(true);
      // The dialog may have been closed while the request was running. Angular throws when a
      // destroyed component emits, and the `catch` below would then report an error although the
      // shareholder was added.
      if (!this.destroyRef.destroyed) this.added.emit();
      this.panel.close();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }
}

/** Converts the register's data about a person into the fields of the form. */
export function formValuesOf({ user, middleName, company, dob, address }: BvnDetails): Partial<Form> {
  // The register can send the word "null" as text, which would otherwise become part of the name.
  const middle = middleName && middleName !== 'null' ? middleName : '';
  // Leaves out empty parts so that no stray spaces remain. A first name A with a middle name M
  // gives "A M", and with the last name B the full name becomes "A M B".
  const firstName = [user?.firstName, middle].filter(Boolean).join(' ');
  const lastName = user?.lastName ?? '';
  // The phone number is cut to its last ten characters, so 12345678901 becomes 2345678901. The
  // dashes in the date are replaced because JavaScript reads a day such as 1990-01-05 as midnight
  // UTC, which is still the day before in zones west of it. Without a usable address the spread
  // adds no key, and `addressLine1` keeps its default.
  return {
    firstName,
    lastName,
    fullName: [firstName, lastName].filter(Boolean).join(' '),
    telephone: company?.telephone?.slice(-10) ?? '',
    dob: dob ? dayOf(new Date(dob.replaceAll('-', ' '))) : null,
    ...(address && address !== 'Not Available' && { addressLine1: address }),
  };
}
