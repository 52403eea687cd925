/*
 * Guides the user through ordering a card: currency, card user, delivery address for physical
 * cards, and confirmation. Each step stores its result in signals or forms, and `openStep` moves
 * on, while completed steps can be reopened. Because of that, `orderNow` checks everything again
 * before it builds the order from the current state. The card user is either a chosen officer or a
 * person added through `newCardUsers`, and `cardUser` hides that difference from the later steps.
 * An operator's order uses the client in `overrideUser` in place of the operator's own profile.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, TemplateRef, computed, inject, input, signal, viewChild } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { Store } from '@ngrx/store';
import { of } from 'rxjs';

import { Constants } from '@app/core/constants';
import { amountText } from '@app/core/format/amount';
import { CustomFormValidators } from '@app/core/forms/custom.form.validators';
import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { autoFill } from '@app/core/forms/auto.fill';
import { notBlank } from '@app/core/forms/not.blank';
import { REGEX_PATTERN } from '@app/core/forms/patterns';
import { TelephoneInputComponent } from '@app/core/forms/telephone-input.component';
import { fullNameOf } from '@app/core/helpers/full.name';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { getUserProfileData } from '@app/core/session/session.selector';
import type { UserRecord } from '@app/core/session/user.record';
import type { CardOrder } from '@app/domain/company-cards/corporate.card';
import { ECorporateCardType } from '@app/domain/company-cards/lumra.cards';
import { getCardsAvailableCurrencies } from '@app/domain/currencies/currencies.selector';
import { currencyOption } from '@app/domain/currencies/currency.option';
import type { Officer } from '@app/domain/onboarding/supplementary.users.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { AddressFieldsComponent, addressForm, emptyAddress } from '@app/domain/company-cards/address-fields.component';
import { CardWalletComponent } from '@app/domain/company-cards/card-wallet.component';
import { cardOrders } from '@app/domain/company-cards/card.orders';
import { cardUsers, homeAddressOf } from '@app/domain/company-cards/card.users';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { today } from '@brio/now';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioSelectComponent } from '@brio/select.component';
import { type BrioStep, BrioStepperComponent } from '@brio/stepper.component';
import { type KnownCardUser, newCardUsers } from './new.card.users';

type Step = 1 | 2 | 3 | 4;

const cardPrice = 120;
const fee = 20;
/**
 * 120 + 20 = 140. The same figure is shown as the total and sent as the order's `cardFee`, so the
 * two stay equal.
 */
const total = cardPrice + fee;
const priceText = (figure: number) => amountText(figure, Constants.PRICING_PLAN_CURRENCY);
/**
 * A function rather than a shared constant, as each field needs a control of its own. With
 * `nonNullable`, a reset returns to the empty text instead of null.
 */
const requiredField = () => new FormControl('', { nonNullable: true, validators: notBlank });

/** Orders a card for an officer of the company, or for a person who is added to the company first. */
@Component({
  selector: 'app-request-card',
  imports: [
    AddressFieldsComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioDateComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSelectComponent,
    BrioStepperComponent,
    CardWalletComponent,
    CountrySelectorComponent,
    ReactiveFormsModule,
    TelephoneInputComponent,
  ],
  templateUrl: './request-card.component.html',
})
export class RequestCardComponent {
  /** The client for whom an operator acts. */
  readonly overrideUser = input<UserRecord>();
  readonly type = input(ECorporateCardType.VIRTUAL);

  private readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly toaster = inject(ToasterService);
  private readonly permissions = inject(AppDataService);
  private readonly orders = cardOrders();
  private readonly newUsers = newCardUsers();
  /**
   * Covers both adding a person and sending the order, as either must block a second submission.
   */
  protected readonly busy = computed(() => this.orders.busy() || this.newUsers.busy());

  private readonly profile = this.store.selectSignal(getUserProfileData);
  private readonly companyId = computed(() => this.overrideUser()?.companyId ?? this.profile()?.company?.id);
  /**
   * Takes the whole record of the client if there is one, so a client without a country gives
   * undefined and not the operator's country.
   */
  protected readonly companyCountry = computed(() => (this.overrideUser() ?? this.profile())?.company?.country);
  protected readonly isPhysical = computed(() => this.type() === ECorporateCardType.PHYSICAL);
  protected readonly heading = computed(() => `Order a ${this.type().toLowerCase()} card`);

  // Currency
  private readonly currencies = this.store.selectSignal(getCardsAvailableCurrencies);
  protected readonly currencyOptions = computed(() => this.currencies().map(currencyOption));
  protected readonly selectedCurrency = signal<number | null>(null);
  /**
   * Undefined until a currency is chosen, and also while the chosen id isn't in the loaded list.
   */
  protected readonly currency = computed(() => this.currencies().find(({ id }) => id === this.selectedCurrency()));
  /** Missing for operators, who see the client's wallets elsewhere. */
  private readonly walletCheck = viewChild(CardWalletComponent);

  // The card user
  protected readonly userChoice = [
    { name: 'Yes, this user exists', value: 1 },
    { name: 'No, this user does not exist', value: 2 },
  ];
  protected readonly selectedUserChoice = signal(1);
  /** People who are added here join the team, which takes another permission. */
  protected readonly canAddUser = computed(() =>
    this.permissions.checkIfPermissionExist(
      this.overrideUser() ? CorePermission.userDetailsWrite : CorePermission.writeManageTeamMenu,
    ),
  );
  /**
   * Passed as a computed value because the profile or client may arrive or change later. For an
   * operator the query uses the client's record id and asks for shareholders only.
   */
  protected readonly users = cardUsers(
    computed(() => {
      const client = this.overrideUser();
      return { userRecordId: client?.id ?? this.profile()?.id, onlyShareholders: !!client };
    }),
  );
  protected readonly selectedUser = signal<Officer | null>(null);
  /**
   * Compares by id, since the same officer may be a different object after the list is loaded
   * again.
   */
  protected readonly isSameOfficer = (first: Officer, second: Officer) => first.id === second.id;
  protected readonly today = today;
  protected readonly personForm = new FormGroup({
    firstName: requiredField(),
    lastName: requiredField(),
    email: new FormControl('', {
      nonNullable: true,
      validators: [notBlank, Validators.pattern(REGEX_PATTERN.EMAIL)],
    }),
    telephone: new FormControl('', {
      nonNullable: true,
      validators: [notBlank, CustomFormValidators.validatePhone],
    }),
    dob: new FormControl<Date | null>(null, notBlank),
    country: requiredField(),
    homeAddress: addressForm(),
  });
  /** The person who was added here, or found in the company already. */
  protected readonly addedUser = signal<(KnownCardUser & { name: string; homeAddress: typeof emptyAddress }) | null>(
    null,
  );
  /**
   * Gives the later steps an `id` and a `name` whichever way the user was picked. It is null until
   * an officer is selected or, with choice 2, until the new person has been added.
   */
  protected readonly cardUser = computed(() => {
    if (this.selectedUserChoice() === 2) return this.addedUser();
    const officer = this.selectedUser();
    return officer && { id: officer.id, name: fullNameOf(officer) };
  });

  // The delivery address
  protected readonly deliveryForm = addressForm();
  /**
   * Whether a selected officer's card goes to their home address.
   */
  protected readonly sameAddresses = signal(false);
  /** Empty for operators, as their own addresses aren't the client's. */
  protected readonly availableAddress = computed(() => {
    const { address = [], country = '' } = (!this.overrideUser() && this.profile()?.company) || {};
    // The first address is labelled as the company's and the second as the operating one; further
    // ones are dropped. `emptyAddress` fills the remaining fields, because `setValue` on the form
    // needs a value for each control. The `??` also covers a null second line, which a
    // destructuring default would let through.
    return address.slice(0, 2).map(({ addressLine1 = '', addressLine2, zipcode = '' }, index) => ({
      label: index ? 'Operating Address' : 'Company Address',
      address: { ...emptyAddress, addressLine1, addressLine2: addressLine2 ?? '', zipcode, country },
    }));
  });

  protected readonly prices = [
    { name: 'Card', price: priceText(cardPrice) },
    { name: 'Fee', price: priceText(fee) },
    { name: 'Total', price: priceText(total) },
  ];

  // The steps
  protected readonly step = signal<Step>(1);
  /**
   * The furthest step opened so far. It doesn't go down when an earlier step is reopened.
   */
  private readonly lastReachedStep = signal<Step>(1);
  private readonly currencyView = viewChild.required<TemplateRef<unknown>>('currencyView');
  private readonly userView = viewChild.required<TemplateRef<unknown>>('userView');
  private readonly addressView = viewChild.required<TemplateRef<unknown>>('addressView');
  private readonly confirmationView = viewChild.required<TemplateRef<unknown>>('confirmationView');
  private readonly currencySummary = viewChild.required<TemplateRef<unknown>>('currencySummary');
  private readonly userSummary = viewChild.required<TemplateRef<unknown>>('userSummary');
  private readonly addressSummary = viewChild.required<TemplateRef<unknown>>('addressSummary');
  /**
   * Required view queries throw if they are read before the view exists, so they are read lazily
   * here. The address templates must be present for virtual cards too: step 3 is only hidden, and
   * its views are still read. If step 4 was reached and step 2 is reopened, steps 1 and 3 count as
   * completed and 2 is active.
   */
  protected readonly stepperContents = computed((): BrioStep[] =>
    [
      { id: 1, title: 'Base currency', open: this.currencyView(), summary: this.currencySummary() },
      { id: 2, title: 'Card user', open: this.userView(), summary: this.userSummary() },
      {
        id: 3,
        title: 'Delivery address',
        open: this.addressView(),
        summary: this.addressSummary(),
        hidden: !this.isPhysical(),
      },
      { id: 4, title: 'Confirmation', open: this.confirmationView() },
    ].map((step) => ({
      ...step,
      active: step.id === this.step(),
      completed: step.id < this.lastReachedStep() && step.id !== this.step(),
    })),
  );

  constructor() {
    // By default, a new person's card is sent to their home address. For others, this has to be selected.
    const defaultDeliveryAddress = () => {
      if (this.selectedUserChoice() === 2) return this.addedUser()?.homeAddress;
      const officer = this.sameAddresses() && this.selectedUser();
      return officer ? homeAddressOf(officer) : undefined;
    };
    // The key holds the user's id as well as the address, so it differs between two users who both
    // have no default address.
    autoFill(
      () => ({ user: this.cardUser()?.id, home: defaultDeliveryAddress() }),
      ({ home }) => of(home ? { home } : {}),
      {
        read: () => ({ home: this.deliveryForm.getRawValue() }),
        // An undefined `home` means there is no default, and whatever is in the form stays.
        // Otherwise a typed address would be wiped.
        write: ({ home }) =>
          home !== undefined && this.deliveryForm.setValue((home as typeof emptyAddress) || emptyAddress),
      },
    );
    // The result isn't used here, since the options are read from the store. A failure is shown as
    // a toast and the panel stays open.
    inject(WalletService)
      .getCurrencies()
      .catch((failure) => this.toaster.error(messageOf(failure)));
  }

  protected onCurrencySelect(currency: number | null): void {
    this.selectedCurrency.set(currency);
    // Clearing the selection keeps the user on this step.
    if (currency) this.openStep(2);
  }

  /** Reopens a completed step. */
  protected selectStepper({ id }: BrioStep): void {
    // Leaves `lastReachedStep` alone, so the steps after the reopened one remain completed.
    this.step.set(id as Step);
  }

  protected selectCardUser(officer: Officer | null): void {
    this.selectedUser.set(officer);
  }

  /** Completes the card user step. A new person is added to the company first. */
  protected async continueClicked(): Promise<void> {
    // Has to finish first, as the next line reads the id of the person it adds. A person who was
    // added earlier is kept, so going through this step again doesn't send them twice.
    if (this.selectedUserChoice() === 2 && !this.addedUser()) await this.createNewUser();
    // With an invalid form or a failed request there is still no id, and the step stays open.
    // Virtual cards skip from 2 to 4.
    if (this.cardUser()?.id) this.openStep(this.isPhysical() ? 3 : 4);
  }

  protected deliveryAddressChecked({ checked }: { checked: boolean }): void {
    this.sameAddresses.set(checked);
    // Only clearing is done here. Ticking the box changes the default address, and the autofill
    // set up in the constructor writes it.
    if (!checked) this.deliveryForm.setValue(emptyAddress);
  }

  protected useAddress(address: typeof emptyAddress): void {
    // Switched off first, so that the officer's home address is no longer the default that
    // competes with the chosen one.
    this.sameAddresses.set(false);
    this.deliveryForm.setValue(address);
  }

  protected saveDeliveryAddress(): void {
    if (this.deliveryForm.invalid) return this.deliveryForm.markAllAsTouched();
    this.openStep(4);
  }

  protected async orderNow(): Promise<void> {
    // Stops a second click from ordering another card while a request is under way.
    if (this.busy()) return;
    const incompleteStep = this.firstIncompleteStep();
    if (incompleteStep) {
      // Makes the errors of the address form visible in case step 3 is the one that opens.
      this.deliveryForm.markAllAsTouched();
      return this.step.set(incompleteStep);
    }
    // Null for a person who was added here. This decides `isShareholder`, the billing address and
    // the person passed along with the order.
    const officer = this.selectedUserChoice() === 1 ? this.selectedUser() : null;
    const order: CardOrder = {
      currencyId: this.selectedCurrency()!,
      type: this.type(),
      cardFee: total,
      cardUserId: this.cardUser()!.id,
      isShareholder: !!officer,
      deliveryAddress: this.deliveryForm.getRawValue(),
      billingAddress: officer ? homeAddressOf(officer) : this.personForm.controls.homeAddress.getRawValue(),
    };
    try {
      // The assertion holds because step 2 was found complete: without an officer, the id can only
      // have come from `addedUser`. A falsy result keeps the panel open.
      if (await this.orders.send(order, this.companyId(), officer ?? this.addedUser()!)) this.close();
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  /** Returns the first incomplete step, as one may have been reopened and left incomplete. */
  private firstIncompleteStep(): Step | undefined {
    // Operators have no wallet component, so their wallet isn't checked. For everyone else a
    // missing component counts as incomplete, just like a negative answer.
    if (!this.selectedCurrency() || !(this.overrideUser() || this.walletCheck()?.mayHaveWallet())) return 1;
    if (!this.cardUser()?.id) return 2;
    // A virtual card isn't held back by an empty address form.
    return this.isPhysical() && this.deliveryForm.invalid ? 3 : undefined;
  }

  protected close(): void {
    this.panel.close();
  }

  /**
   * Handles its own failures, so `continueClicked` carries on after it and has to look at
   * `cardUser` to learn whether it worked.
   */
  private async createNewUser(): Promise<void> {
    if (this.personForm.invalid) return this.personForm.markAllAsTouched();
    const person = this.personForm.getRawValue();
    try {
      const user = await this.newUsers.create({ ...person, deliveryAddress: person.homeAddress }, this.companyId()!);
      // The name is the one returned by `create`, which for someone already in the company comes
      // from their stored profile. The home address is the one typed here, and it becomes the
      // default delivery address.
      this.addedUser.set({ ...user, name: `${user.firstName} ${user.lastName}`, homeAddress: person.homeAddress });
    } catch (failure) {
      this.toaster.error(messageOf(failure));
    }
  }

  private openStep(step: Step): void {
    this.step.set(step);
    // Reopening step 1 after reaching 4 and choosing a currency opens step 2, but the maximum of 4
    // and 2 keeps 4 as the furthest step.
    this.lastReachedStep.update((previous) => Math.max(previous, step) as Step);
  }
}
