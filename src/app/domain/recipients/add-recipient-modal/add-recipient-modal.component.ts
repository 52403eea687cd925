/*
 * Holds one form for a bank account and saves it as a new or a changed record. Signals keep the
 * choices made outside the form (currency, bank country, account format, kind of holder), and they
 * decide which controls are enabled and which rule validates each number. Submitting waits for the
 * bank lookups, then validates. Platform accounts are then saved directly, while other accounts
 * first go through a window that supplies a code. Both routes end in the same update step, which
 * builds the record, rechecks, saves, reports and closes the panel. Class fields are initialised
 * from top to bottom and later ones use earlier ones, so their order matters.
 */
import { DialogRef } from '@angular/cdk/dialog';
import {
  Component,
  DestroyRef,
  OnInit,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { AbstractControl, ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';

import { Utils } from '@app/core/helpers/utils';
import { isSameId } from '@app/core/lists/by.id';
import { getCompanyName } from '@app/core/session/session.selector';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioRadioGroupComponent } from '@brio/radio-group.component';
import { BrioRadioComponent } from '@brio/radio.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { type AccountOwner, type Recipient, clientIdOf } from '@app/domain/wallets/recipient';
import { type Currency, decimalsOf } from '@app/domain/currencies/currency';
import { CCValidationService } from '@app/domain/recipients/cc.validation';
import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { RegistrationService } from '@app/domain/people/registration.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import type { AccountControls } from '@app/domain/recipients/recipient.modal.service';
import { currencyLoader } from '@app/domain/wallets/currency.loader';
import { accountNumberText } from '@app/core/format/bank.text';
import { messageOf } from '@app/core/requests/failure';
import { compactIban, isIban } from '@app/domain/recipients/iban';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameQuery } from '@app/core/lists/paged.list';
import { otherCurrencyNotes, approvalNotes } from '../recipient.changes';
import { accountFormats } from './account.formats';
import { accountPlace } from './account.place';
import { formatByRule } from './format.by.rule';
import { IntermediaryBankComponent } from './intermediary-bank.component';
import { PlatformAccountComponent } from './platform-account.component';
import { recipientBank } from './recipient.bank';
import { definedFields, hasIntermediary, recipientForm } from './recipient.form';
import { bankCountryOf, hasOwnAddress, isHolderElsewhere, recordOf } from './recipient.record';
import { RecipientSaves } from './recipient.saves';

/**
 * The bank's address is handled as one unit: these names serve both to copy it and to test whether
 * any part of it is already filled in.
 */
const addressFields = [
  'beneficiaryAddress',
  'beneficiaryCity',
  'beneficiaryPostcode',
  'beneficiaryStateOrProvince',
] as const;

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
    BrioStateComponent,
    IntermediaryBankComponent,
    PlatformAccountComponent,
    ReactiveFormsModule,
  ],
  templateUrl: './add-recipient-modal.component.html',
})
export class AddRecipientModalComponent implements OnInit {
  readonly inEditMode = input(false, { transform: booleanAttribute });
  /**
   * Only the starting value of `kind`, which can be changed afterwards without affecting this
   * input.
   */
  readonly entity = input<'account' | 'recipient'>('recipient');
  /** The record to edit. */
  readonly account = input<Recipient>();
  /** The currency of a new account. */
  readonly currency = input<Currency>();
  /**
   * The code tests for two fixed values: 'platform' skips the code window, and 'own' adds approval
   * notes after saving.
   */
  readonly owner = input.required<AccountOwner>();
  /**
   * Awaited just before the record is sent. If it rejects, nothing is saved and the panel stays
   * open.
   */
  readonly recheck = input<AccountControls['recheck']>();
  /** The reference of the order that a new account is for. */
  readonly order = input<string>();
  readonly hideMyAccountSetting = input(false, { transform: booleanAttribute });
  /** Emitted when a new account has been saved. */
  readonly added = output();

  protected readonly panel = inject(DialogRef);
  private readonly names = inject(CCValidationService);
  private readonly saves = inject(RecipientSaves);
  private readonly destroyRef = inject(DestroyRef);
  private readonly codes = inject(OtpV2ModalService);
  private readonly toaster = inject(ToasterService);
  protected readonly loader = currencyLoader();
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;

  protected readonly companyName = inject(Store).selectSignal(getCompanyName);
  /**
   * Receives the component itself while it is still being built, so only the fields above this
   * line exist at this point.
   */
  protected readonly place = accountPlace(this);
  protected readonly decimalsOf = decimalsOf;
  protected readonly countryCode = this.place.countryCode;
  protected readonly isAdminAccount = computed(() => this.owner() === 'platform');
  /** The ID of the client that an operator is acting for. */
  protected readonly modalContextUserId = computed(() => clientIdOf(this.owner()));
  /** Whether this is a recipient or the holder's own account, which the user can change. */
  protected readonly kind = linkedSignal(() => this.entity());
  /**
   * Can be set by the user, but starts again from the record when `account` changes. An empty type
   * also counts as 'company', because of `||`.
   */
  protected readonly entityType = linkedSignal(() => this.account()?.beneficiaryEntityType || 'company');
  /** Whether the holder's country has a field of its own, as it differs from the bank's. */
  protected readonly hasHolderCountry = computed(() => isHolderElsewhere(this.account()));
  /** Whether payments go through an intermediary bank. */
  protected readonly hasFFCInfo = linkedSignal(() => hasIntermediary(this.account()));
  /**
   * Undefined while no intermediary bank is rendered, so callers have to allow for that.
   */
  private readonly intermediary = viewChild(IntermediaryBankComponent);

  /**
   * The place is undefined until both the currency and the country are known. Each computation
   * makes a new object, so `isSameQuery` rather than identity decides whether dependents see a
   * change.
   */
  protected readonly formats = accountFormats({
    place: computed(
      () => {
        const [currency, countryCode] = [this.place.activeCurrency(), this.countryCode()];
        return currency && countryCode ? { currencyName: currency.currencyName, countryCode } : undefined;
      },
      { equal: isSameQuery },
    ),
    entityType: this.entityType,
    saved: computed(() => this.account()?.ccValidationId),
  });
  /** `nationalId` is `undefined` for formats without a bank code: their account number also identifies the bank. */
  protected readonly labels = computed(() => {
    const rules = this.formats.rules();
    // Until the rules arrive both labels have a default, which keeps the bank code enabled. Once
    // they are there, a missing bank code label stays undefined and disables that control.
    if (!rules) return { accountNumber: 'Account number', nationalId: 'Bank code' };
    return {
      accountNumber: this.names.getAccountNumberLabel(rules, 'accountNumber') ?? 'Account number',
      nationalId: this.names.getAccountNumberLabel(rules, 'nationalId'),
    };
  });

  /**
   * The rules are passed as functions, not values, so that a validator can read the currency,
   * country and format of the moment it runs.
   */
  protected readonly form = recipientForm(
    (name) => this.ruleOf(name),
    () => this.labels().accountNumber === this.names.getFriendlyName('iban'),
  );
  protected readonly submitted = signal(false);
  protected readonly bank = recipientBank({
    form: this.form,
    intermediary: this.form.controls.ffc,
    countryCode: this.countryCode,
    nationalId: () => this.formattedNumber('nationalId'),
    account: this.account,
    valuesFromSaved: (account) => ({
      bankName: account.bankName,
      ...(!hasOwnAddress(account) && Utils.pick(addressFields, account)),
    }),
    // A found address is used only if all four address fields are empty, so that two addresses
    // never get mixed. With just a city filled in, for example, only `bankName` is returned.
    valuesFromBank: (bank) => {
      const isAddressKnown = Object.values(Utils.pick(addressFields, this.form.getRawValue())).some(Boolean);
      return { bankName: bank.bankName, ...(!isAddressKnown && Utils.pick(addressFields, bank)) };
    },
  });

  protected readonly accountLabel = computed(() => {
    if (this.isAdminAccount()) return 'platform account';
    return this.kind() === 'account' ? 'bank account' : 'recipient';
  });

  constructor() {
    inject(RegistrationService).getCountryISOCodes();
    // The effect first runs after the inputs are set. Reading the required `owner` directly in the
    // constructor would throw.
    effect(() => this.enableShownFields());
  }

  ngOnInit(): void {
    const account = definedFields(this.account() ?? {});
    // The whole record can go to the form and to both nested groups, because `patchValue` ignores
    // keys that have no control. No value change is emitted for this initial fill.
    this.form.patchValue({ ...account, ffc: account, platform: account }, { emitEvent: false });
  }

  /** Account and bank details don't carry over to another currency. What was saved returns with its own. */
  protected setCurrency(id: number): void {
    // Comes before the resets, because `isAsSaved` compares the current currency when a number's
    // rule is looked up.
    this.place.setCurrency(id);
    const saved = isSameId(id, this.place.savedCurrencyId()) ? definedFields(this.account()!) : {};
    const { accountNumber, bankName, nationalId, ffc } = this.form.controls;
    // A field missing from `saved` is passed as undefined, which resets the control to its default
    // value.
    accountNumber.reset(saved.accountNumber);
    bankName.reset(saved.bankName);
    nationalId.reset(saved.nationalId);
    ffc.reset(saved);
    this.hasFFCInfo.set(hasIntermediary(saved));
  }

  protected onSubmit(): void {
    this.submitted.set(true);
    if (!this.place.activeCurrency()) return this.toaster.warning('Please choose the currency.');
    if (!this.place.country()) return this.toaster.warning('Please choose the country of the bank.');
    void this.action.run(async () => {
      // Without an intermediary bank the second part is undefined, and since that isn't `false` it
      // counts as settled. The intermediary's lookup is awaited only if the main one has settled.
      const isSettled = (await this.bank.isSettled()) && (await this.intermediary()?.bank.isSettled()) !== false;
      this.form.markAllAsTouched();
      // Validity is read after the lookups. While the formats are still loading nothing is saved,
      // as the rules for the numbers aren't known yet.
      if (isSettled && this.form.valid && !this.formats.loading()) await this.save();
    });
  }

  private async save(): Promise<void> {
    // Platform accounts need no code, so failures are caught here and shown as a warning.
    // Otherwise `update` runs as the callback of the code window and receives the code from it.
    if (this.isAdminAccount()) await this.update().catch((failure) => this.toaster.warning(messageOf(failure)));
    else await this.codes.open({ authorises: this.authorisedAction(), callbackFn: (code) => this.update(code) });
  }

  private authorisedAction(): string {
    const { beneficiaryCompanyName, beneficiaryFirstName, beneficiaryLastName } = this.form.getRawValue();
    const name =
      this.entityType() === 'company' ? beneficiaryCompanyName : `${beneficiaryFirstName} ${beneficiaryLastName}`;
    // Describes the action that the code confirms. Without a saved record and with kind
    // 'recipient' it starts with "add the recipient"; with a record and kind 'account', with
    // "change the bank account".
    return `${this.account() ? 'change' : 'add'} the ${this.accountLabel()} ${name}, ${accountNumberText(this.formattedNumber('accountNumber'))}`;
  }

  private async update(code?: string): Promise<void> {
    const saved = this.account();
    // Built before the first `await`, so edits made while the recheck or the request is running
    // don't get into what is saved.
    const record = this.record(saved);
    const owner = this.owner();
    await this.recheck()?.();
    const account = await (saved ? this.saves.update(saved, record, owner, code) : this.saves.add(record, owner, code));
    // The panel may be gone by the time the request finishes, and emitting from an output of a
    // destroyed component throws.
    if (!saved && !this.destroyRef.destroyed) this.added.emit();
    const message = saved ? 'Your changes are saved.' : `The ${this.accountLabel()} has been added.`;
    this.toaster.success([message, ...this.notesAfterSaving(account)].join(' '));
    // Reached only after a successful save, so a failure leaves the panel open with what was
    // typed.
    this.panel.close();
  }

  private notesAfterSaving(account: Recipient): string[] {
    // Currency notes are for new accounts only, approval notes for the client's own accounts,
    // whether new or changed. Either list may be empty.
    return [
      ...(this.account() ? [] : otherCurrencyNotes(account, this.currency())),
      ...(this.owner() === 'own' ? approvalNotes(account, this.order()) : []),
    ];
  }

  private record(saved?: Recipient) {
    // The assertions here and on the next line rely on `onSubmit`, which stops early without a
    // country or a currency.
    const [country, bankCountryCode] = this.place.country()!;
    const { id: currencyId, currencyName: currency } = this.place.activeCurrency()!;
    // `form.value` leaves out disabled controls, so hidden fields such as the other holder type's
    // names aren't part of it.
    const typed = { ...this.form.value, accountNumber: this.formattedNumber('accountNumber') };
    // Without a label the control is disabled and missing from `typed`; setting it regardless
    // would bring a hidden value back.
    if (this.labels().nationalId) typed.nationalId = this.formattedNumber('nationalId');
    const choices = {
      isSelfAccount: this.kind() === 'account',
      isAdminAccount: this.isAdminAccount(),
      beneficiaryEntityType: this.entityType(),
      currency,
      currencyId,
      country,
      bankCountryCode,
      ccValidationId: this.formats.selected(),
      ...definedFields({ modalContextUserId: this.modalContextUserId()?.toString() }),
    };
    return recordOf(saved, typed, choices, this.bank.found());
  }

  private ruleOf(name: 'accountNumber' | 'nationalId'): unknown {
    // Without a rule an unchanged number passes, even if the current format would reject it.
    return this.isAsSaved(name) ? undefined : this.names.getPrimaryValidation(this.formats.rules(), name);
  }

  /** Whether a number is exactly as saved. If so, it isn't validated, so it can't block other changes. */
  private isAsSaved(name: 'accountNumber' | 'nationalId'): boolean {
    const saved = this.account();
    // The format is compared only if the saved one is still on offer. Say format 7 was saved and 9
    // is selected: with 7 among the choices the number counts as changed, without it the format is
    // ignored.
    const isFormatKnown = this.formats.choices().some(({ id }) => isSameId(id, saved?.ccValidationId));
    return (
      saved?.[name] === this.form.controls[name].value &&
      isSameId(saved.currency?.id ?? saved.currencyId, this.place.currencyId()) &&
      bankCountryOf(saved) === this.countryCode() &&
      (!isFormatKnown || isSameId(saved.ccValidationId, this.formats.selected()))
    );
  }

  /** The number in the format that its rule expects, without spaces if it's an IBAN. */
  private formattedNumber(name: 'accountNumber' | 'nationalId'): string {
    const { value } = this.form.controls[name];
    // An IBAN is recognised by its value, whatever the selected format, and takes precedence over
    // the rule. Other numbers stay as typed if the rule gives no result.
    if (name === 'accountNumber' && isIban(value)) return compactIban(value);
    return formatByRule(value, this.ruleOf(name)) ?? value;
  }

  /** Disables hidden fields, so that they can't make the form invalid. Another format validates the rest again. */
  private enableShownFields(): void {
    const { controls } = this.form;
    const isCompany = this.entityType() === 'company';
    // Building the whole list reads every signal on each run, so the effect keeps tracking all of
    // them. The account number is always shown, but is listed because `enable` also validates a
    // control again, which is needed when the rules change.
    const shown: [AbstractControl, boolean][] = [
      [controls.beneficiaryCompanyName, isCompany],
      [controls.beneficiaryFirstName, !isCompany],
      [controls.beneficiaryLastName, !isCompany],
      [controls.accountNumber, true],
      [controls.nationalId, !!this.labels().nationalId],
      [controls.beneficiaryCountryCode, this.hasHolderCountry()],
      [controls.ffc, this.hasFFCInfo()],
      [controls.platform, this.isAdminAccount()],
    ];
    // `emitEvent: false` keeps this switching from reaching subscribers as if the user had edited
    // a value.
    for (const [control, isShown] of shown) control[isShown ? 'enable' : 'disable']({ emitEvent: false });
  }
}
