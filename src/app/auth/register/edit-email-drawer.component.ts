/*
 * Asks for a new email address in a panel and checks its domain while it is typed. Submitting and
 * cancelling are inherited from `EditDrawer`, which emits the value only if `field` is valid and
 * no save is running. The panel stays open after that, so a `problem` passed in by the opener can
 * appear at the input.
 */
import { Component } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormsModule, ReactiveFormsModule } from '@angular/forms';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BlockedDomainComponent } from './blocked-domain.component';
import { EditDrawer } from './edit-drawer';
import { email, fieldRule } from './registration.rules';

@Component({
  selector: 'v-edit-email-drawer',
  imports: [
    BlockedDomainComponent,
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    FormsModule,
    ReactiveFormsModule,
  ],
  template: `
    <form (ngSubmit)="onSubmit()">
      <br-panel heading="Change email address" [busy]="busy()">
        <br-input
          label="Company email"
          type="email"
          autocomplete="email"
          hint="We’ll send a new code there."
          required
          [error]="problem()"
          [formControl]="field"
        />
        <app-blocked-domain #domain [address]="address()" />
        <ng-container panelFooter>
          <br-button label="Cancel" variant="secondary" [disabled]="busy()" (onClick)="handleCancel()" />
          <br-button label="Send code" type="submit" [busy]="busy()" [disabled]="domain.blocked()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class EditEmailDrawerComponent extends EditDrawer {
  /**
   * `nonNullable` gives the control the plain `string` type that the base class requires.
   */
  protected readonly field = new FormControl('', { nonNullable: true, validators: fieldRule(email('Company Email')) });
  /**
   * Feeds the domain check, which takes a string. `valueChanges` doesn't emit the control's
   * starting value, hence the initial one.
   */
  protected readonly address = toSignal(this.field.valueChanges, { initialValue: '' });
}
