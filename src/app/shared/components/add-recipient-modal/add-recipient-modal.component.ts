/*
 * Runs the panel in which a bank account is entered or edited. Currency, country, entity type and
 * way of payment are signals; from them follow the account formats, and from those the labels, the
 * validation rules and the fields that are enabled. Typed bank codes and IBANs are looked up, and
 * the findings flow back into the form and the country. On submit the choices are checked first,
 * then the form; the record is built and saved, after a code has been asked for unless it is a
 * platform account.
 */
import { DialogRef } from '@angular/cdk/dialog';
import {
  Component,
  ElementRef,
  Injector,
  OnInit,
  afterNextRender,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { AbstractControl, ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';
import { filter } from 'rxjs';

import { isSameId } from '@app/store/by.id';
import { getCompanyName, getCountries, getCurrencyData } from '@app/store/index.selector';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import type { PaymentMode } from '../../data/beneficiary.data';
import type { IBankAccount } from '../../models/bank.account';
import type { Currency } from '../../models/currency';
import { CCValidationService } from '../../services/cc.validation';
import { OtpV2ModalService } from '../../services/otp.v2.modal.service';
import { RegistrationService } from '../../services/registration.service';
import { ToasterService } from '../../services/toaster.service';
import type { BankDetails } from '../../services/validator.service';
import { WalletService } from '../../services/wallet.service';
import { messageOf } from '../../utilities/failure';
import { isIban } from '../../utilities/iban';
import { oneAtATime } from '../../utilities/one.at.a.time';
import { isSame } from '../../utilities/paged.list';
import { accountFormats } from './account.formats';
import { bankFields, bankOf } from './bank.fields';
import { bankLookUp } from './bank.look.up';
import { fitting } from './fitting';
import { IntermediaryBankComponent } from './intermediary-bank.component';
import { paymentModes } from './payment.modes';
import { PlatformAccountComponent } from './platform-account.component';
import { RecipientAddressComponent } from './recipient-address.component';
import { known, recipientForm } from './recipient.form';
import { recordOf } from './recipient.record';
import { RecipientSaves } from './recipient.saves';

/** The back end's id of the Australian dollar: a new account starts with it when nobody names a currency. */
const FIRST_CURRENCY = 17;

/** Adds or edits a bank account: a recipient's, the client's own, or one of the platform's. */
@Component({
  selector: 'app-add-recipient-modal',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSelectComponent,
    BrioSkeletonComponent,
    IntermediaryBankComponent,
    PlatformAccountComponent,
    ReactiveFormsModule,
    RecipientAddressComponent,
  ],
  templateUrl: './add-recipient-modal.component.html',
})
export class AddRecipientModalComponent implements OnInit {
  readonly inEditMode = input(false, { transform: booleanAttribute });
  /**
   * Only the first value of `owner`, which can be changed in the panel afterwards.
   */
  readonly entity = input<'account' | 'recipient'>('recipient');
  /** The record to edit. */
  readonly account = input<IBankAccount>();
  /** The currency of a new account. */
  readonly currency = input<Currency>();
  /** The same by its id, for those who know no more. */
  readonly preselectedCurrencyId = input<number>();
  /** An operator keeps one of the platform's own accounts. */
  readonly isAdminAccount = input(false, { transform: booleanAttribute });
  /** The client for whom an operator acts. */
  readonly modalContextUserId = input<string>();
  readonly hideMyAccountSetting = input(false, { transform: booleanAttribute });
  /** The way of payment is chosen too, and decides on countries, names and addresses. */
  readonly byPaymentMode = input(false, { transform: booleanAttribute });

  protected readonly panel = inject(DialogRef);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly wallet = inject(WalletService);
  private readonly names = inject(CCValidationService);
  private readonly saves = inject(RecipientSaves);
  private readonly codes = inject(OtpV2ModalService);
  private readonly toaster = inject(ToasterService);
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  protected readonly companyName = inject(Store).selectSignal(getCompanyName);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  private readonly countries = inject(Store).selectSignal(getCountries);
  /**
   * A currency given as an object wins over one given by id. The id can be resolved only when the
   * list of currencies has arrived, so this can be undefined at first and change later.
   */
  private readonly given = computed(
    () => this.currency() ?? this.currencies().find(({ id }) => isSameId(id, this.preselectedCurrencyId())),
  );
  protected readonly currencyOptions = computed(() =>
    this.currencies().map(({ id, currencyName: name, countryName: detail }) => ({ name, detail, value: id })),
  );
  protected readonly countryOptions = computed(() => this.countries().map(([name, value]) => ({ name, value })));
  protected readonly bankCountries = computed(() => this.modes.countries() ?? this.countryOptions());

  /**
   * Starts from the input and can be overwritten; another value of the input sets it anew.
   */
  protected readonly owner = linkedSignal(() => this.entity());
  /**
   * An empty type in a saved account also becomes "company", which is why this is not a `??`.
   */
  protected readonly entityType = linkedSignal(() => this.account()?.beneficiaryEntityType || 'company');
  // Lists that load anew must not take back what the user has chosen, so only another first choice counts.
  private readonly firstCurrency = computed(() => this.currencyToStart());
  private readonly firstCountry = computed(() => this.countryToStart());
  protected readonly currencyId = linkedSignal(() => this.firstCurrency());
  /**
   * Undefined until the loaded list contains the id, even if an id is already set. Submitting is
   * refused in that state.
   */
  protected readonly activeCurrency = computed(() => this.currencies().find(({ id }) => id === this.currencyId()));
  /**
   * Without byPaymentMode the currency name is withheld, so no ways of payment are looked for in
   * the ordinary form.
   */
  protected readonly modes = paymentModes(
    computed(() => (this.byPaymentMode() ? this.activeCurrency()?.currencyName : undefined)),
    computed(() => this.account()?.['paymentMode']),
  );
  protected readonly countryCode = linkedSignal(() => this.firstCountry());
  /** Name and code; nothing while the code is a guess that no country has. */
  protected readonly country = computed(() => this.countries().find(([, code]) => code === this.countryCode()));
  /** Payments go through an intermediary bank. */
  protected readonly hasFFCInfo = linkedSignal(() => {
    // One filled field of the four is enough to switch the section on for a saved account. A new
    // account has none and starts without it.
    const { ffcBankName, ffcBankAddress, ffcAccountNumber, ffcRoutingNumber } = this.account() ?? {};
    return !!(ffcBankName || ffcBankAddress || ffcAccountNumber || ffcRoutingNumber);
  });

  protected readonly formats = accountFormats({
    place: computed(
      () => {
        // There is nothing to ask for until both currency and country are known. Each run builds a
        // new object, so isSame compares the places; by identity, every run would look like
        // another place.
        const [currency, countryCode] = [this.activeCurrency(), this.countryCode()];
        return currency && countryCode ? { currencyName: currency.currencyName, countryCode } : undefined;
      },
      { equal: isSame },
    ),
    entityType: this.entityType,
    saved: computed(() => this.account()?.ccValidationId),
  });
  /** Some formats have no code of the bank: there the account number names it too. */
  protected readonly labels = computed(() => {
    const rules = this.formats.rules();
    if (!rules) return { accountNumber: 'Account number', nationalId: 'Bank code' };
    // A missing label for the account number is replaced, but a missing one for the bank code
    // stays undefined on purpose: that is the sign by which the field is disabled and left out of
    // the record.
    return {
      accountNumber: this.names.getAccountNumberLabel(rules, 'accountNumber') ?? 'Account number',
      nationalId: this.names.getAccountNumberLabel(rules, 'nationalId'),
    };
  });

  protected readonly needsAddress = computed(() => this.modes.needsAddress(this.countryCode()));
  protected readonly form = recipientForm({
    // Wrapped in a function so that the rule is looked up when a value is judged; formats and way
    // of payment can change after the form has been built.
    ruleOf: (name) => this.ruleOf(name),
    isPlain: this.byPaymentMode,
    needsAddress: this.needsAddress,
  });
  protected readonly submitted = signal(false);
  /**
   * The look-up hands each bank it finds to fillIn, whose result tells whether the bank could be
   * placed.
   */
  protected readonly bank = bankLookUp((bank) => this.fillIn(bank));
  /** What the bank can take, as it was found. */
  private readonly capabilities = signal<unknown>(undefined);

  protected readonly noun = computed(() => {
    if (this.isAdminAccount()) return 'platform account';
    return this.owner() === 'account' ? 'bank account' : 'recipient';
  });

  constructor() {
    inject(RegistrationService).getCountryISOCodes();
    // The panel stays usable after a failure, but without a list there is no active currency and
    // onSubmit refuses to save.
    this.wallet.getCurrencies().catch((failure) => this.toaster.warning(messageOf(failure)));
    // Runs again whenever a signal read inside changes, for example when the user switches from
    // company to person or the formats arrive.
    effect(() => this.askForWhatIsShown());
    const { accountNumber, nationalId } = this.form.controls;
    // Looks up a bank by its code, but only with a country and a valid code. When the account
    // number is an IBAN this one stands back, as the look-up below already covers the bank.
    this.bank.follow(nationalId.valueChanges, () => {
      const countryCode = this.countryCode();
      if (!countryCode || !nationalId.valid || this.hasIban()) return undefined;
      return { countryCode, nationalId: this.written('nationalId') };
    });
    // Only IBANs pass the filter. The country may still be open here, hence the empty text: the
    // IBAN carries its own, and fillIn sets the country from the answer.
    this.bank.follow(accountNumber.valueChanges.pipe(filter(() => this.hasIban())), () => ({
      countryCode: this.countryCode() ?? '',
      nationalId: nationalId.value,
      accountNumber: accountNumber.value,
    }));
  }

  ngOnInit(): void {
    // Done here and not in the constructor, because inputs have no values there yet.
    const account = known(this.account() ?? {});
    const bank = this.byPaymentMode() ? bankOf(account) : {};
    // The whole record is offered to the form and to each nested group, and patchValue ignores
    // keys without a control. The bank's fields come after the account's and win over them. No
    // event is emitted, since the saved numbers would otherwise start a look-up that could
    // overwrite saved details.
    this.form.patchValue({ ...account, ...bank, home: account, ffc: account, platform: account }, { emitEvent: false });
  }

  /** Another currency has other accounts, as a rule in another country. */
  protected setCurrency(id: number): void {
    // Has to come first: activeCurrency in the next line is derived from this id.
    this.currencyId.set(id);
    const home = this.homeOf(this.activeCurrency());
    // If no country bears the currency's country name, the present country stays. A chosen way of
    // payment has the last word, as the next line replaces the country by the first that it
    // allows.
    if (home) this.countryCode.set(home);
    if (this.modes.chosen()) this.countryCode.set(this.modes.firstCountry());
    const { accountNumber, bankName, nationalId } = this.form.controls;
    // Numbers of the former currency would be judged by the wrong rules. A reset also takes back
    // the touched mark, so the emptied fields start afresh.
    for (const control of [accountNumber, bankName, nationalId]) control.reset();
  }

  protected setMode(mode: PaymentMode['mode']): void {
    // Set before the country, so that firstCountry answers for the new way of payment and not for
    // the former one.
    this.modes.chosen.set(mode);
    this.countryCode.set(this.modes.firstCountry());
  }

  /**
   * The checks run from the choices to the fields, and only the first missing choice is reported.
   * The tests for currency and country also guarantee what record() takes for granted. While the
   * formats are loading nothing is saved, because the rules for the numbers are not settled yet.
   */
  protected onSubmit(): void {
    this.submitted.set(true);
    this.form.markAllAsTouched();
    if (!this.activeCurrency()) this.toaster.warning('Please choose the currency.');
    else if (this.modes.choices().length && !this.modes.chosen()) this.toaster.warning('Please choose how to pay.');
    else if (!this.country()) this.toaster.warning('Please choose the country of the bank.');
    else if (this.form.valid && !this.formats.loading()) void this.action.run(() => this.save());
    this.showFirstError();
  }

  /**
   * A platform account is saved at once, and a failure is shown as a warning. In the other cases
   * the save is handed to the code dialog as a callback, so nothing is stored before a code has
   * been entered there, and the promise of update() goes back to that dialog.
   */
  private async save(): Promise<void> {
    // Why no code could be sent has been told by then.
    if (!this.isAdminAccount())
      return this.codes.open({ callbackFn: (code) => this.update(code) }).catch(() => undefined);
    await this.update().catch((failure) => this.toaster.warning(messageOf(failure)));
  }

  private async update(code?: string): Promise<void> {
    // The presence of a saved account decides between changing and adding; inEditMode has no say
    // here. A rejected save skips the message and the closing, so the panel stays open with
    // everything that was typed.
    const saved = this.account();
    const record = this.record(saved);
    await (saved ? this.saves.update({ ...record, id: saved.id }, code) : this.saves.add(record, code));
    this.toaster.success(saved ? 'Your changes are saved.' : `The ${this.noun()} has been added.`);
    this.panel.close();
  }

  private record(saved?: IBankAccount) {
    // The assertions hold because onSubmit goes on only with a country and an active currency.
    // Call this from nowhere else without the same checks.
    const [country, beneficiaryCountryCode] = this.country()!;
    const { id: currencyId, currencyName: currency } = this.activeCurrency()!;
    // The form's value leaves out disabled controls, so fields that are not shown do not get into
    // `typed`. The account number is then replaced by its form that fits the rule.
    const typed = { ...this.form.value, accountNumber: this.written('accountNumber') };
    // Without a label the bank code is disabled and absent from the value; writing it regardless
    // would bring a hidden entry back into the record.
    if (this.labels().nationalId) typed.nationalId = this.written('nationalId');
    return recordOf(saved, typed, {
      isSelfAccount: this.owner() === 'account',
      isAdminAccount: this.isAdminAccount(),
      beneficiaryEntityType: this.entityType(),
      currency,
      currencyId,
      country,
      beneficiaryCountryCode,
      ccValidationId: this.formats.chosen(),
      ...known({
        modalContextUserId: this.modalContextUserId(),
        paymentMode: this.modes.chosen(),
        paymentCapabilities: this.capabilities(),
      }),
    });
  }

  private currencyToStart(): number | undefined {
    const account = this.account();
    // A saved account keeps its own currency, whatever the inputs say. The last step turns a null
    // id into undefined.
    if (account) return account.currency?.id ?? account.currencyId ?? undefined;
    const currencies = this.currencies();
    // With ways of payment no currency is guessed: the user has to choose one unless it was given.
    if (this.byPaymentMode()) return this.given()?.id;
    // Falls back step by step: the given currency, the usual first one, then the head of the list.
    // If nothing is given and the list holds only the ids 3 and 9, the result is 3; an empty list
    // gives undefined.
    return (this.given() ?? currencies.find(({ id }) => id === FIRST_CURRENCY) ?? currencies[0])?.id;
  }

  /** While the countries are on their way, nobody can tell where a currency is at home. */
  private countryToStart(): string | undefined {
    const [account, currency] = [this.account(), this.given()];
    // With ways of payment the bank's own country comes first, and an empty code falls through to
    // the beneficiary's country.
    if (account) return (this.byPaymentMode() && account['bankCountryCode']) || account.beneficiaryCountryCode;
    // A currency known only by its id counts as missing until the list has arrived. The ordinary
    // form shows AU until then, and the country follows when the currency is found.
    if (!currency) return this.byPaymentMode() ? undefined : 'AU';
    if (!this.countries().length) return undefined;
    // The two letters are a last resort. If the countries have no entry named "Europe", a currency
    // with that country name gets "EU", for which `country` finds nothing, so the user has to
    // choose before saving.
    return this.homeOf(currency) ?? currency.countryName?.slice(0, 2).toUpperCase();
  }

  private homeOf(currency?: Currency): string | undefined {
    // Compares the full names exactly and returns the code: a currency of "New Zealand" finds the
    // entry with that name and gives "NZ". Without a currency or a match the result is undefined.
    return this.countries().find(([name]) => name === currency?.countryName)?.[1];
  }

  private ruleOf(name: 'accountNumber' | 'nationalId'): unknown {
    // The rule of the chosen account format comes before the general one of the way of payment,
    // which serves while there are no format rules.
    return this.names.getPrimaryValidation(this.formats.rules(), name) ?? this.modes.ruleOf(name);
  }

  private hasIban(): boolean {
    // In the ordinary form an IBAN gets no special treatment, so there the bank is looked up by
    // its code alone.
    return this.byPaymentMode() && isIban(this.form.controls.accountNumber.value);
  }

  /** An IBAN names the bank's code and country as well. */
  private fillIn(bank: BankDetails): boolean {
    const { bankName, beneficiaryAddress, beneficiaryCity, beneficiaryPostcode } = bank;
    // The ordinary form takes over name and address and leaves country and bank code as the user
    // set them.
    if (!this.byPaymentMode()) {
      this.form.patchValue(known({ bankName, beneficiaryAddress, beneficiaryCity, beneficiaryPostcode }));
      return true;
    }
    // Set even when the bank reports nothing, so that the capabilities of a bank found earlier are
    // not saved with this one.
    this.capabilities.set(bank.paymentCapabilities);
    this.form.patchValue(known(bankFields(bank, this.countryCode())));
    if (!this.hasIban()) return true;
    // This change reaches the look-up by bank code as well, but that one asks for nothing while
    // the account number is an IBAN, so the two do not set each other off.
    this.form.patchValue(known({ nationalId: bank.bic }));
    // The bank's country comes as a name and is compared without regard to case. Only countries on
    // offer for the way of payment count; if there is no match, the country stays as it was and
    // the result is false.
    const country = this.bankCountries().find(({ name }) => name.toLowerCase() === bank.country?.toLowerCase());
    if (country) this.countryCode.set(country.value);
    return !!country;
  }

  /** The number as its rule wants it. */
  private written(name: 'accountNumber' | 'nationalId'): string {
    const { value } = this.form.controls[name];
    // Where no fitting form is found, the text goes on as typed, and judging it is left to the
    // validation.
    return fitting(value, this.ruleOf(name)) ?? value;
  }

  /** A field that is not shown cannot hold the form back, and a new format judges anew. */
  private askForWhatIsShown(): void {
    const { controls } = this.form;
    const isCompany = this.entityType() === 'company';
    // Every signal is read on each run, so the effect that calls this follows all of them. A new
    // field that is shown only at times belongs in this list, or its validators would block the
    // form while it is hidden.
    const shown: [AbstractControl, boolean][] = [
      [controls.beneficiaryCompanyName, isCompany],
      [controls.beneficiaryFirstName, !isCompany],
      [controls.beneficiaryLastName, !isCompany],
      [controls.accountNumber, true],
      [controls.nationalId, !!this.labels().nationalId],
      [controls.home, this.byPaymentMode()],
      [controls.ffc, this.hasFFCInfo()],
      [controls.platform, this.isAdminAccount()],
    ];
    // Enabling and disabling check the validity again, which is how a new format reaches numbers
    // already typed. Without emitEvent: false they would also report a change of value and start
    // bank look-ups.
    for (const [control, isShown] of shown) control[isShown ? 'enable' : 'disable']({ emitEvent: false });
  }

  private showFirstError(): void {
    // The mark for invalid fields is in the page only after the submit has been rendered, so the
    // search waits for that. The injector is passed because this runs from an event, outside an
    // injection context. If no field is marked, the focus stays where it is.
    afterNextRender(() => this.host.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus(), {
      injector: this.injector,
    });
  }
}
