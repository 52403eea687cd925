/*
 * Lays out text, amount, telephone, code and rich text fields in conditions such as plain, with an
 * error, busy, read-only and disabled, with the buttons section above and the choices section
 * below. Fixed samples sit in the template. Fields bound to a signal work both ways: an edit
 * updates the signal, and setting the signal updates the field. A single currency picker, declared
 * once as a template, is drawn into the three amount fields.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';

import { BrioAmountInputComponent } from '@brio/amount-input.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioOtpInputComponent } from '@brio/otp-input.component';
import { BrioRichTextComponent } from '@brio/rich-text.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioTelephoneComponent } from '@brio/telephone.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { ButtonsSectionComponent } from './buttons.section';
import { ChoicesSectionComponent } from './choices.section';
import { countries, currencies } from './samples';

/**
 * `ngTemplateOutlet` draws `picker` with a context object, from which `let-code` takes `code` and
 * `let-disabled` takes `disabled`. The first two amounts pass only `{ code: 'GBP' }`, so
 * `disabled` is undefined there; the third passes true, which locks the picker along with its
 * field. Inside, `let-option` has no name assigned and so reads the `$implicit` value handed over
 * by the select, which needs a `symbol` and a `name`.
 */
@Component({
  selector: 'sheet-fields',
  host: { class: 'mb-8 block border-b border-line pb-8' },
  imports: [
    ButtonsSectionComponent,
    ChoicesSectionComponent,
    BrioAmountInputComponent,
    BrioInputComponent,
    BrioOtpInputComponent,
    BrioRichTextComponent,
    BrioSelectComponent,
    BrioTelephoneComponent,
    BrioTextareaComponent,
    FormsModule,
    NgTemplateOutlet,
  ],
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
      <br-input label="Spread" figure="rate" suffix="%" [(value)]="spread" />
      <br-input label="Password" type="password" value="correct-horse">
        <a labelSide href="kit" class="text-brand underline-offset-4 hover:underline">Forgotten it?</a>
      </br-input>
      <br-input label="Search" type="search" [(value)]="search" placeholder="Name, reference or amount" />
      <br-input
        label="Email"
        name="email"
        type="email"
        email
        required
        [error]="{ required: 'Enter your email address.', email: 'Enter an email address like name@company.com.' }"
        [(ngModel)]="email"
      />
    </div>
    <div class="mt-6 grid gap-6 lg:grid-cols-2">
      <br-textarea label="Reference" rows="1" maxlength="140" value="Invoice 20611, June order" />
      <br-textarea label="Reason" placeholder="What happened, and when" optional />
    </div>
    <div class="mt-8 grid gap-6 lg:grid-cols-3">
      <br-amount-input [decimals]="2" label="You send" hint="62,480.35 GBP available" value="12500">
        <ng-container currency [ngTemplateOutlet]="picker" [ngTemplateOutletContext]="{ code: 'GBP' }" />
      </br-amount-input>
      <br-amount-input [decimals]="2" label="You send" error="This wallet holds 62,480.35 GBP." value="80,000.00">
        <ng-container currency [ngTemplateOutlet]="picker" [ngTemplateOutletContext]="{ code: 'GBP' }" />
      </br-amount-input>
      <br-amount-input
        [decimals]="2"
        label="Recipient gets"
        hint="Follows the amount you send."
        value="14,552.50"
        disabled
      >
        <ng-container
          currency
          [ngTemplateOutlet]="picker"
          [ngTemplateOutletContext]="{ code: 'EUR', disabled: true }"
        />
      </br-amount-input>
    </div>
    <br-rich-text class="mt-8" label="Letter" [(value)]="markup" />
    <ng-template #picker let-code="code" let-disabled="disabled">
      <br-select
        borderless
        hideLabel
        searchable
        class="mt-2 -ml-1 w-28"
        label="Currency"
        [disabled]="disabled"
        [options]="currencies"
        [value]="code"
      >
        <ng-template #chosen let-option>
          <span
            class="inline-flex size-8 items-center justify-center rounded-full bg-sunken text-sm font-black text-ink-soft"
            aria-hidden="true"
            >{{ option.symbol }}</span
          >
          <b>{{ option.name }}</b>
        </ng-template>
      </br-select>
    </ng-template>
    <div class="mt-8 grid gap-6 lg:grid-cols-3">
      <br-telephone label="Mobile phone" country="United Kingdom" [countries]="countries" [(value)]="telephone" />
      <br-telephone label="Mobile phone" value="+48-501" error="This number is too short." [countries]="countries" />
      <br-telephone label="Mobile phone" value="+1-2123433355" disabled [countries]="countries" />
    </div>
    <div class="mt-8 grid gap-6 lg:grid-cols-3">
      <br-otp-input label="One-time code" hint="Sent to +44 •••• 218. New code in 24 s." value="481" />
      <br-otp-input
        label="One-time code, wrong"
        value="481902"
        error="This code is not right. Check your latest message."
      />
      <br-otp-input label="One-time code, disabled" value="481902" disabled />
    </div>
    <sheet-choices />
  `,
})
export class FieldsSectionComponent {
  /**
   * Imported constants are out of a template's reach, so they are published as members. The three
   * telephone fields share this one list.
   */
  protected readonly countries = countries;
  /**
   * Each drawn picker gets this same array, so a change made to it in place would touch all three.
   */
  protected readonly currencies = currencies;
  /**
   * Dialling code and number form one string joined by a hyphen, `+44` and then `7700900123`. The
   * fixed samples of the other two telephone fields have the same shape.
   */
  protected readonly telephone = signal('+44-7700900123');
  /**
   * The type is spelled out because `signal(0.45)` would be inferred as a plain number and refuse
   * null. The number stands for the percentage as displayed: 0.45 next to the `%` suffix, not the
   * fraction 0.0045.
   */
  protected readonly spread = signal<number | null>(0.45);
  protected readonly search = signal('');
  /**
   * Bound through `ngModel`, so Angular's own `required` and `email` validators run on it. An
   * empty value fails only `required`, since the email validator lets it pass, while `abc` fails
   * only `email`. The error map therefore has one text for each key, and the keys must keep the
   * validators' names.
   */
  protected readonly email = signal('');
  /**
   * Two literals joined into one string of HTML: two paragraphs, then a table with a single row.
   * Whoever reads this signal has to treat it as markup, not as plain text.
   */
  protected readonly markup = signal(
    '<p>Dear Mara,</p><p>We still need <strong>one document</strong> before you can send money.</p>' +
      '<table cellpadding="8"><tr><td>Certificate of incorporation</td><td>Missing</td></tr></table>',
  );
}
