/*
 * Renders the settings of a platform account: its use, the payments it accepts, its limits, a
 * narration and two checkboxes. The component keeps no state and saves nothing. Its controls are
 * bound by name to the group that the parent passes in, so entries land directly in the parent's
 * form. The validators belong to that form too, and the template only supplies the messages for
 * `required` and `min` errors.
 */
import { Component, input } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';

import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import type { RecipientForm } from './recipient.form';

/** How clients use one of the platform's own accounts. */
@Component({
  selector: 'app-platform-account',
  imports: [
    BrioCheckboxComponent,
    BrioInputComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    ReactiveFormsModule,
  ],
  host: { class: 'flex flex-col gap-5' },
  template: `
    <ng-container [formGroup]="form()">
      <div class="grid gap-5 sm:grid-cols-2">
        <br-radio-group
          label="Clients use it for"
          formControlName="fundType"
          [error]="{ required: 'Choose what clients use it for.' }"
        >
          <br-radio value="wallets" label="Their wallets" />
          <br-radio value="exchange" label="Exchange orders" />
        </br-radio-group>
        <br-radio-group label="Accepts" formControlName="incoming_capability">
          <br-radio value="all" label="All payments" />
          <br-radio value="local" label="Local payments" />
        </br-radio-group>
        <br-input
          label="Smallest payment"
          [figure]="decimals()"
          formControlName="rangeMinimumAmount"
          [error]="{ min: 'Enter 0 or more.' }"
        />
        <br-input
          label="Largest payment"
          [figure]="decimals()"
          hint="0 for no limit."
          formControlName="rangeMaximumAmount"
          [error]="{ min: 'Enter 0 or more.' }"
        />
      </div>
      <br-input optional label="Narration" formControlName="customLabel" hint="Clients see it with the account." />
      <br-checkbox label="Smart wallets can use it" formControlName="smartWalletEnabled" />
      <br-checkbox label="Clients can pay into it now" formControlName="isAccountActive" />
    </ng-container>
  `,
})
export class PlatformAccountComponent {
  /**
   * The `platform` group of `recipientForm`. The template finds its controls by string, so a
   * control that is renamed there has to be renamed here too. A new group has `null` as `fundType`
   * and 'all' as `incoming_capability`: the first radio group opens without a choice, the second
   * with "All payments".
   */
  readonly form = input.required<RecipientForm['controls']['platform']>();
  /** The number of decimals in the account's currency. */
  readonly decimals = input.required<number>();
}
