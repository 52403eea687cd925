/*
 * Asks for a new mobile number in a panel and puts the cursor in the field as soon as it opens.
 * The inherited `country` is handed to the phone input, and the inherited `onSubmit` emits the
 * number once `field` passes the telephone rule.
 */
import { Component, afterNextRender, viewChild } from '@angular/core';
import { FormControl, FormsModule, ReactiveFormsModule } from '@angular/forms';

import { TelephoneInputComponent } from '@app/core/forms/telephone-input.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { EditDrawer } from './edit-drawer';
import { fieldRule, telephone } from './registration.rules';

@Component({
  selector: 'v-edit-phone-drawer',
  imports: [BrioButtonComponent, BrioPanelComponent, FormsModule, ReactiveFormsModule, TelephoneInputComponent],
  template: `
    <form (ngSubmit)="onSubmit()">
      <br-panel heading="Change mobile number" [busy]="busy()">
        <v-telephone-input
          label="Mobile number"
          hint="We’ll send a new code there."
          [country]="country()"
          [error]="problem()"
          [formControl]="field"
        />
        <ng-container panelFooter>
          <br-button label="Cancel" variant="secondary" [disabled]="busy()" (onClick)="handleCancel()" />
          <br-button label="Send code" type="submit" [busy]="busy()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class EditPhoneDrawerComponent extends EditDrawer {
  protected readonly field = new FormControl('', { nonNullable: true, validators: fieldRule(telephone()) });
  /**
   * A required query throws if it is read before the view exists.
   */
  private readonly number = viewChild.required(TelephoneInputComponent);

  constructor() {
    super();
    // Waits for the first render, when the phone input is there to take the focus.
    afterNextRender(() => this.number().focus());
  }
}
