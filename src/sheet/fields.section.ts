import { Component, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';

import { BrioInputComponent } from '@brio/input.component';
import { BrioOtpInputComponent } from '@brio/otp-input.component';
import { ButtonsSectionComponent } from './buttons.section';

@Component({
  selector: 'sheet-fields',
  host: { class: 'mb-8 block border-b border-line pb-8' },
  imports: [ButtonsSectionComponent, BrioInputComponent, BrioOtpInputComponent, FormsModule],
  template: `
    <sheet-buttons />
    <h2 class="mt-8 mb-6 border-t border-line pt-8 text-xl font-black">Fields</h2>
    <div class="grid gap-6 sm:grid-cols-2 lg:grid-cols-4">
      <br-input label="Company name" placeholder="As registered" />
      <br-input label="Company name" hint="As it stands in the register." value="Northgate Trading" />
      <br-input label="Company name" hint="Set by your registration." value="Northgate Trading" disabled />
      <br-input label="Company name" hint="To look at only." value="Northgate Trading" readonly />
      <br-input label="IBAN" error="Six digits are missing." value="DE89 3704 0044 0532" />
      <br-input label="IBAN" hint="Looking up the bank." value="DE89 3704 0044 0532 0130 00" busy />
      <br-input label="Website" prefix="https://" value="northgate.example" optional />
      <br-input label="Spread" type="number" suffix="%" [value]="0.45" />
      <br-input label="Password" type="password" value="correct-horse">
        <a labelSide href="kit" class="text-brand underline-offset-4 hover:underline">Forgotten it?</a>
      </br-input>
      <br-input label="Search" type="search" placeholder="Name, reference or amount" />
      <br-input
        label="Email"
        name="email"
        type="email"
        email
        required
        [error]="{ required: 'Enter your email address.', email: 'An email address looks like name@company.com.' }"
        [(ngModel)]="email"
      />
    </div>
    <div class="mt-8 grid gap-6 lg:grid-cols-3">
      <br-otp-input label="One-time code" hint="Sent to +44 •••• 218. New code in 24 s." value="481" />
      <br-otp-input
        label="One-time code, wrong"
        value="481902"
        error="This code is not right. Check the newest message."
      />
      <br-otp-input label="One-time code, disabled" value="481902" disabled />
    </div>
  `,
})
export class FieldsSectionComponent {
  protected readonly email = signal('');
}
