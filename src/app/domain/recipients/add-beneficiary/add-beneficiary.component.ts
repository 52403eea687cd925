/*
 * Runs the panel in which a recipient or own account is entered in three steps and then saved. The
 * type, currency and payment mode are held in signals, the rest in one form with the groups
 * details, ffc and address, and bank look-ups fill in parts of that form. Going on waits for open
 * look-ups, checks the steps so far in order and, after the last, asks for a code; with it the
 * record is built, sent, and the panel closes. Fields are initialised from top to bottom and use
 * earlier ones, so their order matters.
 */
import { DialogRef } from '@angular/cdk/dialog';
import {
  Component,
  OnInit,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { AbstractControl, ReactiveFormsModule } from '@angular/forms';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { accountNumberText } from '@app/core/format/bank.text';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { RegistrationService } from '@app/domain/people/registration.service';
import { formatByRule } from '@app/domain/recipients/add-recipient-modal/format.by.rule';
import { IntermediaryBankComponent } from '@app/domain/recipients/add-recipient-modal/intermediary-bank.component';
import { recipientBank } from '@app/domain/recipients/add-recipient-modal/recipient.bank';
import { definedFields, hasIntermediary } from '@app/domain/recipients/add-recipient-modal/recipient.form';
import { RecipientSaves } from '@app/domain/recipients/add-recipient-modal/recipient.saves';
import { compactIban, isIban } from '@app/domain/recipients/iban';
import { type AccountOwner, type Recipient, clientIdOf } from '@app/domain/wallets/recipient';
import { currencyLoader } from '@app/domain/wallets/currency.loader';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioStepperComponent } from '@brio/stepper.component';
import { otherCurrencyNotes, approvalNotes } from '../recipient.changes';
import { bankFields } from './bank.fields';
import { beneficiaryForm } from './beneficiary.form';
import { beneficiaryPlace } from './beneficiary.place';
import { beneficiaryRecord } from './beneficiary.record';
import { beneficiaryTypes, typeOf } from './beneficiary.types';
import { RecipientAddressComponent } from './recipient-address.component';

/**
 * The index in this array is the step's id; validateStep and showErrors use the same numbers, so a
 * new or moved step has to change there as well.
 */
const stepTitles = ['Type', 'Bank details', 'Address'];
const BANK_STEP = 1;
/**
 * The fields that belong to the bank account and not to its holder. The holder's names are left
 * out, so they stay when the currency changes.
 */
const bankFieldNames = [
  ...(['accountNumber', 'nationalId', 'bankName', 'bankAddress', 'bankCity'] as const),
  ...(['bankPostcode', 'bankStateOrProvince'] as const),
];
const LAST_STEP = stepTitles.length - 1;

/** Adds or edits a recipient, or a bank account of the client's organisation, in three steps. */
@Component({
  selector: 'v-add-beneficiary',
  imports: [
    BrioButtonComponent,
    BrioCheckboxComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioRadioComponent,
    BrioRadioGroupComponent,
    BrioSelectComponent,
    BrioStateComponent,
    BrioStepperComponent,
    IntermediaryBankComponent,
    ReactiveFormsModule,
    RecipientAddressComponent,
  ],
  templateUrl: './add-beneficiary.component.html',
})
export class AddBeneficiaryComponent implements OnInit {
  readonly inEditMode = input(false, { transform: booleanAttribute });
  readonly entity = input<'account' | 'recipient'>('recipient');
  /** The record to edit. */
  readonly account = input<Recipient>();
  readonly preSelectedCurrencyId = input<number>();
  readonly owner = input.required<AccountOwner>();
  /** The reference of the order that a new account is for. */
  readonly order = input<string>();

  protected readonly panel = inject(DialogRef);
  private readonly saves = inject(RecipientSaves);
  private readonly codes = inject(OtpV2ModalService);
  private readonly toaster = inject(ToasterService);
  protected readonly loader = currencyLoader();
  private readonly stepChange = oneAtATime();
  /**
   * Separate from stepChange, because the save starts inside a run of that one.
   */
  private readonly action = oneAtATime();
  protected readonly busy = computed(() => this.stepChange.busy() || this.action.busy());

  protected readonly types = beneficiaryTypes;
  /**
   * An edited record gives its own type. For a new one, only the own account is preselected; a new
   * recipient starts undefined, so the user has to choose. The user's choice is overwritten if
   * account or entity changes.
   */
  protected readonly beneficiaryTypeSelected = linkedSignal(() => {
    const saved = this.account();
    if (saved) return typeOf(saved);
    return this.entity() === 'account' ? beneficiaryTypes.find((type) => type.accountType === 'account') : undefined;
  });
  protected readonly place = beneficiaryPlace(this);
  protected readonly modes = this.place.modes;
  /** Whether payments go through an intermediary bank. */
  protected readonly hasFFCInfo = linkedSignal(() => hasIntermediary(this.account()));
  private readonly intermediary = viewChild(IntermediaryBankComponent);
  protected readonly isAddressRequired = computed(() => this.modes.needsAddress(this.place.bankCountryCode()));
  protected readonly form = beneficiaryForm({
    ruleOf: this.modes.ruleOf,
    needsAddress: this.isAddressRequired,
    takesIban: this.modes.takesIban,
  });
  protected readonly bank = recipientBank({
    form: this.form.controls.details,
    intermediary: this.form.controls.ffc,
    countryCode: this.place.bankCountryCode,
    nationalId: () => this.formattedNumber('nationalId'),
    account: this.account,
    // The bank's country comes from the saved record only if the number is an IBAN, as that's the
    // case in which the look-up decides the country.
    valuesFromSaved: ({ bankName, bankAddress, bankCity, bankPostcode, bankStateOrProvince, bankCountryCode }) => ({
      bankName,
      bankAddress,
      bankCity,
      bankPostcode,
      bankStateOrProvince,
      ...(this.hasIban() && { bankCountryCode }),
    }),
    // An IBAN look-up names the country, which countryNamed turns into a code; for other numbers
    // the country is the one already chosen. Without a country, nothing is filled in. Values set
    // from code don't make a control dirty in Angular, so bankAddress is marked by hand.
    valuesFromBank: (bank) => {
      const country = this.hasIban() ? this.place.countryNamed(bank.country) : this.place.bankCountryCode();
      if (!country) return undefined;
      this.form.controls.details.controls.bankAddress.markAsDirty();
      return { ...bankFields(bank, country), ...(this.hasIban() && { bankCountryCode: country }) };
    },
  });

  protected readonly selectedStepper = signal(0);
  /** Whether the user has tried to leave the type or the bank step before it was complete. */
  protected readonly showTypeErrors = signal(false);
  protected readonly showCountryError = signal(false);
  protected readonly nameCharacters = 'Use A to Z and spaces only, such as Mueller for Müller.';
  protected readonly steps = computed(() =>
    stepTitles.map((title, id) => ({
      id,
      title,
      active: id === this.selectedStepper(),
      completed: id < this.selectedStepper(),
    })),
  );
  protected readonly isLast = computed(() => this.selectedStepper() === LAST_STEP);
  protected readonly accountLabel = computed(() => {
    const kind = this.beneficiaryTypeSelected()?.accountType ?? this.entity();
    return kind === 'account' ? 'bank account' : 'recipient';
  });
  protected readonly nextLabel = computed(() => {
    if (!this.isLast()) return 'Continue';
    return this.inEditMode() ? 'Save changes' : `Add ${this.accountLabel()}`;
  });
  protected readonly currencyProblem = computed(() => {
    if (!this.place.currency()) return this.showTypeErrors() ? 'Choose the currency.' : '';
    return this.modes.choices().length ? '' : 'We cannot pay into accounts in this currency yet.';
  });
  protected readonly labels = computed(() => {
    if (this.modes.selected() === 'INTERNATIONAL')
      return { accountNumber: 'Account number or IBAN', nationalId: 'SWIFT / BIC' };
    return {
      accountNumber: this.modes.takesIban() ? 'IBAN' : 'Account number',
      nationalId: this.place.currency()?.nationalId || 'Bank code',
    };
  });
  /**
   * No type yet counts as a company, so the company name is the field enabled until an individual
   * is chosen.
   */
  protected readonly isCompany = computed(() => this.beneficiaryTypeSelected()?.beneficiaryType !== 'individual');

  constructor() {
    inject(RegistrationService).getCountryISOCodes();
    effect(() => this.enableShownFields());
    // The step is read untracked, so that moving between steps doesn't show an old problem again;
    // a change of the error is what runs this.
    effect(() => {
      const problem = this.bank.error();
      // On the bank step, the problem is shown at its field.
      if (problem && untracked(this.selectedStepper) !== BANK_STEP) this.toaster.error(problem);
    });
  }

  ngOnInit(): void {
    // The host's inputs aren't set yet in the constructor, so the form is filled here. patchValue
    // skips names that a group doesn't have, which lets the same record go to all three groups.
    const account = definedFields(this.account() ?? {});
    this.form.patchValue({ details: account, ffc: account, address: account }, { emitEvent: false });
  }

  /** Account and bank details don't carry over to another currency. What was saved returns with its own. */
  protected selectCurrency(id: number): void {
    this.place.setCurrency(id);
    // The comparison is with the currency of the saved record. For a euro account, choosing pounds
    // gives an empty object and clears the fields, and choosing euros again gives the saved
    // values.
    const saved = isSameId(id, this.place.savedCurrencyId()) ? definedFields(this.account()!) : {};
    const { details, ffc } = this.form.controls;
    for (const name of bankFieldNames) details.controls[name].reset(saved[name]);
    ffc.reset(saved);
    this.hasFFCInfo.set(hasIntermediary(saved));
  }

  /** Goes to any step. The look-up of the intermediary bank would end with its fields. */
  protected openStep(id: number): void {
    void this.stepChange.run(async () => {
      await this.intermediary()?.bank.isSettled();
      this.selectStepper(id);
    });
  }

  private selectStepper(id: number): void {
    // Only a new record gets the bank's country, and only until the user edits the field. setValue
    // leaves the control pristine, so a bank country that is changed later is taken over on the
    // next visit.
    const country = this.form.controls.address.controls.beneficiaryCountryCode;
    // Most people have their bank account in the country where they live.
    if (id === LAST_STEP && !this.account() && country.pristine) country.setValue(this.place.bankCountryCode() ?? '');
    this.selectedStepper.set(id);
  }

  /** Goes to the next step, or saves after the last one, once all steps so far are complete. */
  protected next(): void {
    void this.stepChange.run(async () => {
      // Waits for the look-up, whose values the checks below need. False keeps the user on this
      // step, for example to read that the bank wasn't found.
      if (!(await this.bank.isSettled())) return;
      // Without an intermediary bank on screen this is undefined, which must not stop the user;
      // only false does.
      if ((await this.intermediary()?.bank.isSettled()) !== false) this.continueOrSave();
    });
  }

  private continueOrSave(): void {
    const step = this.selectedStepper();
    // Steps before the current one are checked too, since openStep can skip ahead. On step 2 with
    // step 1 incomplete, this gives 1: its errors are switched on and the panel goes back to it.
    const firstIncomplete = stepTitles.findIndex((_, id) => id <= step && this.validateStep(id));
    if (firstIncomplete === -1) return this.isLast() ? this.skipAdditionalDetails() : this.selectStepper(step + 1);
    this.showErrors(firstIncomplete);
    if (firstIncomplete !== step) this.selectStepper(firstIncomplete);
  }

  /** Whether a step is still incomplete. */
  private validateStep(id: number): boolean {
    // A disabled control or group is never invalid in Angular, so a hidden ffc group doesn't hold
    // up the bank step.
    const { details, ffc, address } = this.form.controls;
    if (id === 0) return !this.place.currency() || !this.beneficiaryTypeSelected() || !this.modes.selected();
    if (id === 1) return details.invalid || ffc.invalid || !this.place.bankCountry();
    return address.invalid;
  }

  private showErrors(id: number): void {
    // The type and the bank country aren't controls of the form, so signals switch on their
    // errors; form fields are marked as touched instead.
    const { details, address } = this.form.controls;
    if (id === 0) return this.showTypeErrors.set(true);
    if (id === 1) this.showCountryError.set(true);
    (id === 1 ? details : address).markAllAsTouched();
  }

  private skipAdditionalDetails(): void {
    void this.action.run(() =>
      this.codes.open({ authorises: this.authorisedAction(), callbackFn: (code) => this.submit(code) }),
    );
  }

  private authorisedAction(): string {
    const { beneficiaryCompanyName, beneficiaryFirstName, beneficiaryLastName } = this.form.getRawValue().details;
    const name = this.isCompany() ? beneficiaryCompanyName : `${beneficiaryFirstName} ${beneficiaryLastName}`;
    return `${this.account() ? 'change' : 'add'} the ${this.accountLabel()} ${name}, ${accountNumberText(this.formattedNumber('accountNumber'))}`;
  }

  private async submit(code: string): Promise<void> {
    const [saved, record, owner] = [this.account(), this.record(), this.owner()];
    // If saving fails, the await throws: the success notice isn't shown and this method doesn't
    // close the panel.
    const account = await (saved ? this.saves.update(saved, record, owner, code) : this.saves.add(record, owner, code));
    const notes = [
      ...(saved ? [] : otherCurrencyNotes(account, this.place.currencyOf(this.preSelectedCurrencyId()))),
      ...(owner === 'own' ? approvalNotes(account, saved ? undefined : this.order()) : []),
    ];
    this.toaster.success(['Account added successfully', notes.join(' ')].filter(Boolean).join('. '));
    this.panel.close();
  }

  private record() {
    // The assertions hold because continueOrSave lets a save start only after step 0 has a type
    // and a currency, and step 1 a bank country.
    const { accountType, beneficiaryType } = this.beneficiaryTypeSelected()!;
    const { id: currencyId, currencyName: currency } = this.place.currency()!;
    // Unlike getRawValue, value leaves out disabled controls, so hidden names and a switched-off
    // intermediary bank aren't passed on from the form.
    const { details, ...rest } = this.form.value;
    const numbers = {
      accountNumber: this.formattedNumber('accountNumber'),
      nationalId: this.formattedNumber('nationalId'),
    };
    const bankCountryCode = this.place.bankCountryCode()!;
    // The formatted numbers come last, so they replace the typed ones: 20-44-17 goes out as
    // 204417. The country's name is null if the list has no entry for the code.
    return beneficiaryRecord(
      this.account(),
      { ...rest, details: { ...details, ...numbers } },
      {
        isSelfAccount: accountType === 'account',
        beneficiaryEntityType: beneficiaryType,
        currency,
        currencyId,
        paymentMode: this.modes.selected(),
        bankCountryCode,
        country: this.place.allCountries().find(({ value }) => value === bankCountryCode)?.name ?? null,
        ...definedFields({
          modalContextUserId: clientIdOf(this.owner())?.toString(),
          paymentCapabilities: this.bank.found()?.paymentCapabilities,
        }),
      },
    );
  }

  private hasIban(): boolean {
    // Goes by the number itself and not by its label, so an IBAN typed for an international
    // payment counts too.
    return isIban(this.form.controls.details.controls.accountNumber.value);
  }

  /** The number in the format that its rule expects, without spaces if it's an IBAN. */
  private formattedNumber(name: 'accountNumber' | 'nationalId'): string {
    // 'DE89 3704 0044 0532 0130 00' becomes 'DE89370400440532013000'. Other numbers follow the
    // rule for the field, and stay as typed if formatByRule gives null or undefined.
    const { value } = this.form.controls.details.controls[name];
    if (name === 'accountNumber' && isIban(value)) return compactIban(value);
    return formatByRule(value, this.modes.ruleOf(name)) ?? value;
  }

  /** Disables hidden fields, so that they can't make the form invalid. Another payment mode validates the rest again. */
  private enableShownFields(): void {
    const { details, ffc, address } = this.form.controls;
    const { accountNumber, nationalId, ...names } = details.controls;
    const isCompany = this.isCompany();
    // These two results aren't used: reading them makes the effect run again when they change, and
    // enabling a control runs its validators again.
    this.modes.selected();
    this.isAddressRequired();
    const shown: [AbstractControl, boolean][] = [
      [names.beneficiaryCompanyName, isCompany],
      [names.beneficiaryFirstName, !isCompany],
      [names.beneficiaryLastName, !isCompany],
      [accountNumber, true],
      [nationalId, true],
      [ffc, this.hasFFCInfo()],
      [address, true],
    ];
    for (const [control, isShown] of shown) control[isShown ? 'enable' : 'disable']({ emitEvent: false });
  }
}
