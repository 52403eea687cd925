/*
 * Collects a card order in a stepper and sends it. Choosing a user fills the detail and address
 * forms, changeStepper checks the open step before moving on, and createCard checks all earlier
 * steps again because any of them can be reopened and changed. The fee depends on the company's
 * card count, the card type and the country in the form, and nothing is sent until it's known. The
 * order itself is put together in payload from the signals and both forms.
 */
import { DialogRef } from '@angular/cdk/dialog';
import {
  Component,
  TemplateRef,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  viewChild,
} from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import { Store } from '@ngrx/store';
import { map } from 'rxjs';

import { environment } from '@env';
import { Constants } from '@app/core/constants';
import { amountText } from '@app/core/format/amount';
import { DateUtils } from '@app/core/format/date.utils';
import { CountrySelectorComponent } from '@app/core/forms/country-selector.component';
import { CustomFormValidators } from '@app/core/forms/custom.form.validators';
import { notBlank } from '@app/core/forms/not.blank';
import { REGEX_PATTERN } from '@app/core/forms/patterns';
import { TelephoneInputComponent } from '@app/core/forms/telephone-input.component';
import { fullNameOf } from '@app/core/helpers/full.name';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { getUserProfileData } from '@app/core/session/session.selector';
import { familyStatuses, genders, titles } from '@app/domain/company-cards/card.holder.options';
import { feeOfCard } from '@app/domain/company-cards/cards.utils';
import { LumraCardsService } from '@app/domain/company-cards/cards.service';
import type { CardOrder } from '@app/domain/company-cards/corporate.card';
import { ECorporateCardType } from '@app/domain/company-cards/lumra.cards';
import { getCardsAvailableCurrencies } from '@app/domain/currencies/currencies.selector';
import { currencyOption } from '@app/domain/currencies/currency.option';
import type { Officer } from '@app/domain/onboarding/supplementary.users.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import {
  AddressFieldsComponent,
  type CardPostalAddress,
  addressForm,
  emptyAddress,
} from '@app/domain/company-cards/address-fields.component';
import { CardWalletComponent } from '@app/domain/company-cards/card-wallet.component';
import { cardOrders } from '@app/domain/company-cards/card.orders';
import { cardUsers, homeAddressOf, personalDetailsOf } from '@app/domain/company-cards/card.users';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioInputComponent } from '@brio/input.component';
import { today } from '@brio/now';
import { BrioPanelComponent } from '@brio/panel.component';
import { type BrioOption, BrioSelectComponent } from '@brio/select.component';
import { type BrioStep, BrioStepperComponent } from '@brio/stepper.component';

/**
 * Positions matter: step numbers are the index plus one, and the views in stepperContents, the
 * forms in changeStepper and the checks in createCard follow the same order. Adding or moving a
 * step means changing all of them.
 */
const steps = [
  { title: 'Base Currency', detail: 'Please select the base currency you wish to use for this card' },
  { title: 'Select a user', detail: 'Please select the shareholder for whom you want to issue this card' },
  { title: 'User details', detail: "Please provide the cardholder's information" },
  { title: 'Address details', detail: "Please provide the cardholder's default address" },
  { title: 'Confirmation', detail: 'Please ensure all information has been entered correctly.' },
];

/**
 * The city is taken out separately because it's also used as the state.
 */
const { city, ...street } = environment.CARD_OFFICE;
/** The delivery address for virtual cards is our own office. */
const office: CardPostalAddress = { ...emptyAddress, ...street, city, state: city, country: 'United Kingdom' };

/**
 * Being non-nullable, the control returns to its initial value on a reset without a value, instead
 * of to null.
 */
const requiredField = <T>(value: T) => new FormControl(value, { nonNullable: true, validators: notBlank });

/** Orders a card for a shareholder, in five steps. */
@Component({
  selector: 'v-order-card',
  imports: [
    AddressFieldsComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioDateComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    BrioStepperComponent,
    CardWalletComponent,
    CountrySelectorComponent,
    ReactiveFormsModule,
    TelephoneInputComponent,
  ],
  templateUrl: './order-card.component.html',
})
export class OrderCardComponent {
  readonly cardType = input<ECorporateCardType>();
  /** The client for whom an operator acts. */
  readonly overrideUser = input<{ id: number; companyId: number }>();

  private readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly toaster = inject(ToasterService);
  private readonly service = inject(LumraCardsService);
  private readonly orders = cardOrders();
  protected readonly busy = this.orders.busy;

  protected readonly type = computed(() => this.cardType() ?? ECorporateCardType.VIRTUAL);
  protected readonly isPhysical = computed(() => this.type() === ECorporateCardType.PHYSICAL);
  /**
   * Reads the input rather than type, so without a given type the heading stays neutral while the
   * order falls back to a virtual card.
   */
  protected readonly heading = computed(() => {
    const type = this.cardType();
    return type ? `Add ${type.toLowerCase()} card` : 'Add card';
  });

  private readonly profile = this.store.selectSignal(getUserProfileData);
  /**
   * The client's company comes before that of the logged-in user, both for the card count and for
   * sending the order.
   */
  private readonly companyId = computed(() => this.overrideUser()?.companyId ?? this.profile()?.company?.id);
  protected readonly companyCountry = computed(() => this.profile()?.company?.country);
  private readonly finalisedUserId = computed(() => this.overrideUser()?.id ?? this.profile()?.id);

  // Currency and user
  private readonly currencies = this.store.selectSignal(getCardsAvailableCurrencies);
  protected readonly currencyOptions = computed(() => this.currencies().map(currencyOption));
  /** Keeps the selected currency as long as it's still offered. */
  protected readonly selectedCurrency = linkedSignal<number[], number | null>({
    source: computed(() => this.currencies().map(({ id }) => id)),
    // With 7 selected, a change of ids from [3, 7] to [7, 9] keeps 7, while [3, 9] selects 3. An
    // empty list gives null, and the first id is selected once there is one.
    computation: (ids, previous) =>
      previous?.value && ids.includes(previous.value) ? previous.value : (ids[0] ?? null),
  });
  /**
   * Undefined while no currency is selected. isDisabled checks this, so the button isn't disabled
   * just because there are no currencies yet.
   */
  protected readonly currency = computed(() => this.currencies().find(({ id }) => id === this.selectedCurrency()));
  /** Missing for operators, who see the client's wallets elsewhere. */
  private readonly walletCheck = viewChild(CardWalletComponent);
  /**
   * An operator acting for a client needs only a currency. For others, the wallet component must
   * also be rendered and agree.
   */
  private readonly mayHaveWallet = computed(
    () => !!this.selectedCurrency() && (!!this.overrideUser() || !!this.walletCheck()?.mayHaveWallet()),
  );
  protected readonly users = cardUsers(
    computed(() => ({ userRecordId: this.finalisedUserId(), onlyShareholders: true })),
  );
  protected readonly selectedUser = signal<Officer | null>(null);
  protected readonly userName = computed(() => this.selectedUser() && fullNameOf(this.selectedUser()!));
  /**
   * Compares ids, so two objects for the same officer count as one choice.
   */
  protected readonly isSameOfficer = (first: Officer, second: Officer) => first.id === second.id;

  // Details and addresses
  protected readonly titles = titles;
  protected readonly familyStatuses = familyStatuses;
  protected readonly genders = genders;
  /**
   * Finds the label for a stored value by strict equality, and gives undefined if no option
   * matches.
   */
  protected readonly nameIn = (options: readonly BrioOption<unknown>[], value: unknown) =>
    options.find((option) => option.value === value)?.name;
  protected readonly today = today;
  /** The officer's number on record, which is accepted as it is. */
  private knownNumber = '';
  /**
   * The control names are part of the request: payload copies all of them except email,
   * mobileNumber and dob straight into the card user, so renaming one changes what is sent.
   */
  protected readonly detailForm = new FormGroup({
    title: requiredField(titles[0].value),
    firstName: requiredField(''),
    lastName: requiredField(''),
    email: new FormControl('', {
      nonNullable: true,
      validators: [notBlank, Validators.pattern(REGEX_PATTERN.EMAIL)],
    }),
    mobileNumber: new FormControl('', {
      nonNullable: true,
      validators: [
        notBlank,
        (control) => (control.value === this.knownNumber ? null : CustomFormValidators.validatePhone(control)),
      ],
    }),
    dob: new FormControl<Date | null>(null, notBlank),
    familyStatus: requiredField(familyStatuses[0].value),
    gender: requiredField(genders[0].value),
    country: requiredField(''),
  });
  protected readonly addressForm = new FormGroup({ deliveryAddress: addressForm(), homeAddress: addressForm() });
  /**
   * Undefined until the form first reports a country, so feeOfCard may be called without one.
   */
  private readonly country = toSignal(this.detailForm.controls.country.valueChanges);

  // The fee
  protected readonly cardCount = rxResource({
    // While the company id is undefined, the resource stays idle and sends no request.
    params: () => this.companyId(),
    // Only the total is used, so a single row is enough.
    stream: ({ params: companyId }) =>
      this.service
        .getAllCards({ companyId, page: 1, customPageSize: 1, listAll: false })
        .pipe(map(({ metadata }) => metadata.total)),
  });
  protected readonly feeFailure = computed(() => this.cardCount.error() && messageOf(this.cardCount.error()));
  /**
   * hasValue has to come first, because reading the value of a failed resource throws. It also
   * lets a count of 0 through, which a truthiness test wouldn't.
   */
  protected readonly fee = computed(() =>
    this.cardCount.hasValue() ? feeOfCard(this.cardCount.value(), this.type(), this.country()) : undefined,
  );
  /**
   * Compares with undefined so that a fee of 0 is still formatted. An empty string means that the
   * fee isn't known, and createCard then does nothing.
   */
  protected readonly feeAmount = computed(() =>
    this.fee() === undefined ? '' : amountText(this.fee()!, Constants.PRICING_PLAN_CURRENCY),
  );

  // The steps
  protected readonly step = signal(1);
  /**
   * The furthest step opened so far. It never goes down, so going back doesn't lose the marks on
   * later steps.
   */
  private readonly lastReachedStep = signal(1);
  /**
   * The required view queries throw if read before the view exists, so read them lazily, as
   * stepperContents does, and not in the constructor.
   */
  private readonly currencyView = viewChild.required<TemplateRef<unknown>>('currencyView');
  private readonly userView = viewChild.required<TemplateRef<unknown>>('userView');
  private readonly detailView = viewChild.required<TemplateRef<unknown>>('detailView');
  private readonly addressView = viewChild.required<TemplateRef<unknown>>('addressView');
  private readonly confirmationView = viewChild.required<TemplateRef<unknown>>('confirmationView');
  private readonly currencySummary = viewChild.required<TemplateRef<unknown>>('currencySummary');
  private readonly userSummary = viewChild.required<TemplateRef<unknown>>('userSummary');
  private readonly detailSummary = viewChild.required<TemplateRef<unknown>>('detailSummary');
  private readonly addressSummary = viewChild.required<TemplateRef<unknown>>('addressSummary');
  /**
   * If step 2 is reopened after step 4 was reached, 1 and 3 are completed, 2 is active, and 4 is
   * neither, since 4 < 4 is false. The last step has no summary, so its summary is undefined.
   */
  protected readonly stepperContents = computed((): BrioStep[] => {
    const views = [
      [this.currencyView(), this.currencySummary()],
      [this.userView(), this.userSummary()],
      [this.detailView(), this.detailSummary()],
      [this.addressView(), this.addressSummary()],
      [this.confirmationView()],
    ];
    return steps.map(({ title, detail }, index) => ({
      id: index + 1,
      title,
      active: index + 1 === this.step(),
      completed: index + 1 < this.lastReachedStep() && index + 1 !== this.step(),
      detail: index + 1 === this.step() ? detail : undefined,
      open: views[index][0],
      summary: views[index][1],
    }));
  });
  /** The reason why the step can't be completed is shown above it. */
  protected readonly isDisabled = computed(() => this.step() === 1 && !!this.currency() && !this.mayHaveWallet());

  constructor() {
    // A disabled group is left out of its parent's validity, so an incomplete delivery address
    // can't hold up a virtual card.
    effect(() => this.addressForm.controls.deliveryAddress[this.isPhysical() ? 'enable' : 'disable']());
    // The result isn't used here, since the options are read from the store. Only a failure is
    // handled.
    inject(WalletService)
      .getCurrencies()
      .catch((failure) => this.toaster.error(messageOf(failure)));
  }

  /** Moves on to the next step if the open one is complete. */
  protected changeStepper(): void {
    const step = this.step();
    // The other steps have no form and are checked through signals below.
    const form = step === 3 ? this.detailForm : step === 4 ? this.addressForm : undefined;
    // Touching every control lets the fields show their errors, including those the user hasn't
    // visited.
    if (form?.invalid) return form.markAllAsTouched();
    const isIncomplete = (step === 1 && !this.mayHaveWallet()) || (step === 2 && !this.selectedUser());
    // The last step has no successor, and sending the order is left to createCard.
    if (isIncomplete || step === steps.length) return;
    this.step.set(step + 1);
    // Going from a reopened step 2 to 3 after reaching 4 gives max(4, 3), so 4 stays the furthest
    // step.
    this.lastReachedStep.update((previous) => Math.max(previous, step + 1));
  }

  /**
   * Moves without checking the step being left, so a form may be invalid at this point.
   */
  protected reopenStep({ id }: BrioStep): void {
    this.step.set(Number(id));
  }

  /**
   * Replaces anything typed in both forms with the officer's data. Clearing the selection leaves
   * the forms as they are.
   */
  protected updateCardUser(officer: Officer | null): void {
    this.selectedUser.set(officer);
    if (!officer) return;
    const person = personalDetailsOf(officer);
    // Must come before the reset, which runs the mobile number validator: it compares with
    // knownNumber and would otherwise still use the previous officer's.
    this.knownNumber = person.mobileNumber;
    this.detailForm.reset(person);
    const { addressLine1 = '', addressLine2, zipcode = '' } = this.profile()?.company?.address?.[0] ?? {};
    // The country is only filled in along with a street, so an address is never prefilled with a
    // country alone.
    const country = addressLine1 ? (this.profile()?.company?.country ?? '') : '';
    this.addressForm.reset({
      homeAddress: homeAddressOf(officer),
      deliveryAddress: { ...emptyAddress, addressLine1, addressLine2: addressLine2 ?? '', zipcode, country },
    });
  }

  protected async createCard(): Promise<void> {
    // Does nothing while the fee is unknown or an order is already being sent, so a second click
    // can't send another.
    if (!this.feeAmount() || this.busy()) return;
    const { detailForm, addressForm } = this;
    // The checks are in step order. If only the details are invalid, the index is 2 and step 3 is
    // opened. If all is complete, indexOf gives -1.
    const incompleteIndex = [
      !this.mayHaveWallet(),
      !this.selectedUser(),
      detailForm.invalid,
      addressForm.invalid,
    ].indexOf(true);
    if (incompleteIndex >= 0) {
      // Marks both forms, so errors are also visible in the one that isn't opened first.
      for (const form of [detailForm, addressForm]) form.markAllAsTouched();
      return this.step.set(incompleteIndex + 1);
    }
    try {
      // The panel closes only if send gives a truthy result. Otherwise, or after a failure, it
      // stays open with everything the user entered.
      if (await this.orders.send(this.payload(), this.companyId())) this.cancel();
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    }
  }

  protected cancel(): void {
    this.panel.close();
  }

  /**
   * Call it only after the checks in createCard, which make sure that a currency is selected.
   */
  private payload(): CardOrder {
    const { email: email1, mobileNumber, dob, ...person } = this.detailForm.getRawValue();
    // getRawValue includes disabled controls, so deliveryAddress is present for virtual cards too,
    // although the office address is sent instead.
    const { deliveryAddress, homeAddress } = this.addressForm.getRawValue();
    // The number is split at the hyphen: '44-123456' gives '44' and '123456'. Without a hyphen,
    // the whole text becomes the first part and the phone number is ''.
    const [nationalityCode, phoneNumber1 = ''] = mobileNumber.split('-');
    return {
      currencyId: this.selectedCurrency()!,
      type: this.type(),
      cardUser: {
        ...person,
        email1,
        phoneNumber1,
        nationalityCode,
        dateOfBirth: DateUtils.convertToUTCISO(dob),
        addressData: [
          { addressCategory: 'DA', ...(this.isPhysical() ? deliveryAddress : office) },
          { addressCategory: 'HA', ...homeAddress },
        ],
      },
      isShareholder: true,
    };
  }
}
