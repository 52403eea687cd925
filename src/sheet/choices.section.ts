/*
 * Shows the selects, checkboxes, switches and radio buttons in their various states, together with
 * a small form that needs an account. Most controls have fixed values in the template; a few are
 * bound to signals, so that their changes can be seen. The company select is the only one with a
 * search of its own: it calls the class, which imitates a server with a delay and a short list of
 * names.
 */
import { Component, signal } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioNeededComponent } from '@brio/needed.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { countries, currencies, wallets } from './samples';

/**
 * The form prevents its own submission, as the browser would otherwise load the page again and
 * lose every choice made on it. Only the first company select is connected to the search; the
 * second has a fixed loading state and no options, to show how waiting looks.
 */
@Component({
  selector: 'sheet-choices',
  imports: [
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioNeededComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSelectComponent,
    BrioSwitchComponent,
  ],
  template: `
    <h2 class="mt-8 mb-6 border-t border-line pt-8 text-xl font-black">Choices</h2>
    <div class="grid gap-8 lg:grid-cols-3">
      <div class="flex flex-col gap-5">
        <br-select label="Country" placeholder="Choose a country" clearable [options]="countries" />
        <br-select label="Country" disabled [options]="countries" value="United Kingdom" />
        <br-select
          label="Country"
          placeholder="Choose a country"
          error="Choose where the company is registered."
          [options]="countries"
        />
        <br-select label="Wallet" [options]="wallets" [(value)]="wallet" />
      </div>
      <div class="flex flex-col gap-5">
        <br-select label="Currencies" multiple searchable [options]="currencies" [value]="['GBP', 'EUR']">
          <ng-template #option let-option>
            <span
              class="inline-flex size-6 items-center justify-center rounded-full bg-sunken text-xs font-black text-ink-soft"
              aria-hidden="true"
              >{{ option.symbol }}</span
            >
            <b>{{ option.name }}</b><span class="-ml-1 text-ink-soft">{{ option.detail }}</span>
          </ng-template>
        </br-select>
        <br-select
          label="Company"
          remote
          clearable
          placeholder="Type a name"
          hint="Answers after a moment, as a server does."
          [loading]="searching()"
          [options]="companies()"
          (searched)="search($event)"
        />
        <br-select label="Company" remote loading placeholder="Type a name" [options]="[]" />
      </div>
      <div class="grid grid-cols-2 gap-4 sm:grid-cols-3">
        <div class="flex flex-col items-start gap-3">
          <br-checkbox label="Off" />
          <br-checkbox label="On" [(checked)]="isOn" />
          <br-checkbox label="Some" indeterminate />
          <br-checkbox label="Disabled" checked disabled />
          <br-checkbox label="Disabled" disabled />
          <br-checkbox label="Error" state="ERROR" />
        </div>
        <div class="flex flex-col items-start gap-3">
          <br-switch label="Off" />
          <br-switch label="On" [(checked)]="isOn" />
          <br-switch label="Disabled" disabled />
          <br-switch label="Disabled" checked disabled />
          <br-switch label="Busy" checked busy />
        </div>
        <div class="flex flex-col items-start gap-5">
          <br-radio-group label="Statement" [(value)]="statement">
            <br-radio label="Every month" value="month" />
            <br-radio label="Every year" value="year" />
            <br-radio label="Disabled" value="never" disabled />
          </br-radio-group>
          <br-radio-group label="Risk" error="Choose one.">
            <br-radio label="Low" value="low" />
            <br-radio label="High" value="high" />
          </br-radio-group>
        </div>
        <br-radio-group class="col-span-full" label="Channel" inline disabled value="sms">
          <br-radio label="Text message" value="sms" />
          <br-radio label="Email" value="email" />
        </br-radio-group>
        <br-checkbox class="col-span-full" required error="Accept the terms to go on.">
          I have read the <a class="br-link" href="kit">terms of business</a> and accept them for the company that I
          register here.
        </br-checkbox>
        <form class="col-span-full flex items-start gap-3" (submit)="$event.preventDefault()">
          <br-needed text="Choose an account." [missing]="!isAccountSelected()">
            <br-button variant="secondary" label="Main account" (onClick)="isAccountSelected.set(true)" />
          </br-needed>
          <br-button type="submit" label="Continue" />
        </form>
      </div>
    </div>
  `,
})
export class ChoicesSectionComponent {
  /**
   * The name doubles as the value, because the disabled select sets its choice by name, as "United
   * Kingdom". With another kind of value it would no longer find that option.
   */
  protected readonly countries = countries.map(({ name, alias }) => ({ name, alias, value: name }));
  /**
   * A template sees only members of its class, so the imported samples are assigned to fields. The
   * option template in the currency select reads symbol, name and detail from each of these.
   */
  protected readonly currencies = currencies;
  protected readonly wallets = wallets;
  /**
   * Bound in both directions: a choice in the wallet select is written back here. The initial 1 is
   * compared with the values of the wallet options, so it has to change along with them.
   */
  protected readonly wallet = signal(1);
  /**
   * Has to equal the value of one of the radio buttons; "month" preselects "Every month".
   */
  protected readonly statement = signal('month');
  /**
   * Shared by the checkbox and the switch labelled "On", so turning off one turns off the other as
   * well.
   */
  protected readonly isOn = signal(true);
  /**
   * Starts as false, so the account counts as missing until "Main account" is clicked. Nothing
   * sets it back while the component exists.
   */
  protected readonly isAccountSelected = signal(false);

  /**
   * Empty until the first search has finished, as a remote select gets its options only in answer
   * to a text.
   */
  protected readonly companies = signal<{ name: string; value: string }[]>([]);
  protected readonly searching = signal(false);

  /**
   * Looks for the text anywhere in a name, ignoring case. "north" finds Northgate Trading and
   * Northern Foods, "FOODS" finds Northern Foods and Brightwater Foods, an empty text finds all
   * four, and "xyz" leaves the list empty. The names appear 600 ms after the call, and the select
   * shows that it is loading until then.
   */
  protected search(text: string): void {
    this.searching.set(true);
    setTimeout(() => {
      const names = ['Northgate Trading', 'Northern Foods', 'Brightwater Foods', 'Harbour Freight'];
      this.companies.set(
        names.filter((name) => name.toLowerCase().includes(text.toLowerCase())).map((name) => ({ name, value: name })),
      );
      // Set in the same callback as the companies, so the loading state ends together with the
      // arrival of the new options.
      this.searching.set(false);
    }, 600);
  }
}
