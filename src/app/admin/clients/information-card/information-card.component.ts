/*
 * Shows the rows of a record and saves the ones an operator has edited. Displayed values come in
 * layers: the host's `data`, over it the values saved since, and over those the unsaved edits.
 * `update` takes the edited rows through the number check, `formatData`, the score warnings and,
 * for a client, the confirmation code before `send` picks the service for the mode. Saving is
 * asynchronous and the host may switch to another record meanwhile, so the subject is compared
 * again before the card's own state is changed.
 */
import {
  Component,
  DestroyRef,
  booleanAttribute,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  signal,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { countryOption } from '@app/core/countries/country.names';
import { amountText, readTypedAmount } from '@app/core/format/amount';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { dayOf } from '@app/core/format/read.date';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { Utils } from '@app/core/helpers/utils';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { connectionErrorOr, isForbidden, messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { UserRecord } from '@app/core/session/user.record';
import type { Currency } from '@app/domain/currencies/currency';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { SupplementaryUsersService } from '@app/domain/onboarding/supplementary.users.service';
import { UpdateUser } from '@app/domain/people/admin.action';
import { AdminService } from '@app/domain/people/admin.service';
import { signInCode } from '@app/domain/people/sign.in.code';
import type { CountryEntry } from '@app/domain/people/registration.service';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioInputComponent } from '@brio/input.component';
import { today } from '@brio/now';
import { BrioSelectComponent } from '@brio/select.component';
import { EditPanelComponent } from '../details/edit-panel.component';
import { POLICIES_SAVED, policySaver } from '../policy.saver';
import { NOT_KNOWN, scoreWarning } from '../risk.scores';
import {
  type CardControl,
  type CardMode,
  type CardValue,
  type InformationRow,
  answerOptions,
  displayRiskAnswer,
  displayValue,
  fieldOf,
  figureOf,
  findInvalidNumber,
  formatData,
  withLimits,
} from './card.fields';
import { asOptions, fixedOptions } from './card.options';
import { currencySaver } from './currency.saver';

/**
 * Keyed by the label of the row, so labels have to be unique within a card.
 */
type Edits = Record<string, CardValue>;

/** Permission to edit each kind of card. Personal details in a client's record need `userDetailsWrite` instead. */
const editPermissions: Record<CardMode, string[]> = {
  client: CorePermission.companyDetailsWrite,
  shareholder: CorePermission.companyDetailsWrite,
  risk: CorePermission.companyDetailsWrite,
  policy: CorePermission.adminActionsWrite,
  currency: CorePermission.spreadRateWrite,
};

const SAME_DETAILS = 'Sorry, a user with these details already exists. Please try again';
/**
 * Compared with the message of a failed request in `reasonOf`, so it has to match the server's
 * text exactly.
 */
const COUNTRY_TOO = 'Please change the country also';
const FREQUENT = ' 12 +';
const datePipe = new FormatDatePipe();

/**
 * Shows one record row by row, and lets operators edit it in place. The inputs decide what is saved: a client's record, a
 * shareholder, risk scores, policies, or the limits of a currency.
 */
@Component({
  selector: 'app-information-card',
  imports: [
    BrioCheckboxComponent,
    BrioDateComponent,
    BrioIconComponent,
    BrioInputComponent,
    BrioSelectComponent,
    EditPanelComponent,
    FormsModule,
  ],
  host: { class: 'block' },
  templateUrl: './information-card.component.html',
})
export class InformationCardComponent {
  readonly data = input.required<readonly InformationRow[]>();
  /**
   * More than a heading: `warningOf` compares it with two fixed titles to decide which scores to
   * check, so rewording those titles switches the check off.
   */
  readonly title = input.required<string>();
  /** The client's user record, or the shareholder. Without it, only a card with a `currency` can be edited. */
  readonly record = input<{ id?: number | string } | null>();
  readonly currency = input<Currency | null>();
  /** Countries with their dialling codes. */
  readonly countryCodes = input<readonly CountryEntry[]>([]);
  readonly isUBO = input(false, { transform: booleanAttribute });
  readonly isRisk = input(false, { transform: booleanAttribute });
  readonly isBlockPolicy = input(false, { transform: booleanAttribute });
  /** Shows the values large and side by side, for key figures at the top of a page. */
  readonly headline = input(false, { transform: booleanAttribute });
  /**
   * Emitted after risk scores or a shareholder are saved, but not for the other modes.
   */
  readonly onUpdateUser = output<boolean>();
  /** Emits the client's updated record. */
  readonly userSaved = output<UserRecord>();

  private readonly session = inject(AuthenticatorService);
  private readonly admin = inject(AdminService);
  private readonly officers = inject(SupplementaryUsersService);
  private readonly onboarding = inject(OnboardingService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly signInCode = signInCode();
  private readonly store = inject(Store);
  private readonly permissions = inject(AppDataService);
  protected readonly saving = oneAtATime();
  private readonly inTurn = inTurn();
  private readonly savePolicies = policySaver();
  private readonly currencySaver = currencySaver();

  /**
   * The order matters if several inputs are set: a currency wins over `isUBO`, that over `isRisk`,
   * and `isBlockPolicy` comes last. With none of them the card is about a client.
   */
  private readonly mode = computed<CardMode>(() => {
    if (this.currency()) return 'currency';
    if (this.isUBO()) return 'shareholder';
    if (this.isRisk()) return 'risk';
    return this.isBlockPolicy() ? 'policy' : 'client';
  });
  /** When this changes, unsaved edits are discarded. */
  private readonly subject = computed(() => `${this.mode()}/${(this.currency() ?? this.record())?.id}`);
  /**
   * The source is a string such as 'client/17', so a refreshed record with the same id keeps edit
   * mode and the edits, while another id or mode resets both.
   */
  readonly isEditMode = linkedSignal({ source: this.subject, computation: () => false });
  protected readonly edits = linkedSignal<string, Edits>({ source: this.subject, computation: () => ({}) });
  /** Values saved since the host last changed `data`. */
  private readonly savedValues = linkedSignal<unknown, Edits>({ source: this.data, computation: () => ({}) });

  /**
   * Tests with `in` instead of the value itself, so that a saved `false` or empty string also
   * replaces the host's value.
   */
  private readonly savedRows = computed(() =>
    this.data().map((row) => (row.key in this.savedValues() ? { ...row, value: this.savedValues()[row.key] } : row)),
  );
  /**
   * The 'isEmailVerified' row is left out because it only carries a flag, which the next signal
   * reads from `data`.
   */
  protected readonly rows = computed(() =>
    this.savedRows()
      .filter(({ key }) => key !== 'isEmailVerified')
      .map((row) => (row.key in this.edits() ? { ...row, value: this.edits()[row.key] } : row)),
  );
  protected readonly isEmailVerified = computed(() =>
    this.data().some(({ key, value }) => key === 'isEmailVerified' && value === 'true'),
  );
  /**
   * A card without a single row that this operator may edit can't be edited at all, even if it has
   * a record.
   */
  protected readonly canEdit = computed(() => {
    const hasRecord = !!this.currency() || !!this.record()?.id;
    return hasRecord && this.data().some((row) => this.controlOf(row));
  });

  protected readonly today = today;
  protected readonly figureOf = figureOf;
  /**
   * `null` means not loaded yet. An empty array counts as loaded, so `loadOnce` doesn't request it
   * again.
   */
  private readonly industries = signal<string[] | null>(null);
  private readonly transactionsPerMonth = signal<string[] | null>(null);
  private readonly totalTransactions = signal<string[] | null>(null);
  /**
   * Countries and dialling codes stay `undefined` until the host has supplied countries, so
   * `optionsOf` returns no list for them and doesn't take the stored value for an obsolete one.
   */
  private readonly options = computed(() => {
    const countries = this.countryCodes().filter(([name]) => name);
    return {
      ...fixedOptions,
      country: countries.length ? countries.map(([name]) => countryOption(name, name)) : undefined,
      diallingCode: countries.length
        ? countries
            .filter(([, code]) => code)
            .map(([name, code]) => ({ ...countryOption(name, `${code}`), name: `${code}`, detail: name }))
        : undefined,
      industry: asOptions(this.industries() ?? []),
      transactionsPerMonth: asOptions(this.transactionsPerMonth() ?? []),
      paymentPerMonth: asOptions(this.totalTransactions() ?? []),
    };
  });

  /**
   * Returns `null` both for a row without a field and for one the operator may not edit. In a
   * client's card, 'Email' lies under `profile` and needs `userDetailsWrite`, while 'Website' lies
   * under `company` and needs `companyDetailsWrite`.
   */
  protected controlOf(row: InformationRow): CardControl | null {
    const [mode, field] = [this.mode(), fieldOf(this.mode(), row)];
    const isPersonal = mode === 'client' && field?.path[0] === 'profile';
    const permission = isPersonal ? CorePermission.userDetailsWrite : editPermissions[mode];
    return field && this.permissions.checkIfPermissionExist(permission) ? field.control : null;
  }

  protected optionsOf({ key, value }: InformationRow): { name: string; value: unknown }[] | undefined {
    const control = this.controlOf({ key, value });
    if (control === 'answer') return answerOptions(key);
    const options = this.options()[control as keyof typeof fixedOptions];
    // The stored value can be kept even if it's no longer an option.
    const isObsolete = options && value && value !== NOT_KNOWN && !options.some((option) => option.value === value);
    // For example, a company type that has since been dropped from the list is put first, so the
    // select can still show it.
    return isObsolete ? [{ name: `${displayValue(value)}`, value: value as string }, ...options] : options;
  }

  protected isKnown({ value }: InformationRow): boolean {
    return value !== NOT_KNOWN;
  }

  protected textOf(row: InformationRow): CardValue {
    const { key, value } = row;
    // A value that can't be read as a day falls through to the cases below and is shown as it's
    // stored.
    const day = fieldOf(this.mode(), row)?.control === 'date' && this.dayOf(value);
    if (day) return datePipe.transform(day);
    const monthlyOptions = this.transactionsPerMonth();
    // Until the options are loaded there's nothing to compare with, so the stored value itself is
    // shown.
    const isFrequent =
      key === 'Transaction per month' && monthlyOptions && value !== NOT_KNOWN && !monthlyOptions.includes(`${value}`);
    if (isFrequent) return FREQUENT;
    if (this.controlOf({ key, value }) === 'limit') return amountText(`${value}`, this.currency()?.currencyName);
    // Outside a risk card, or for a score without "Yes" and "No", the ordinary text is used.
    return (this.isRisk() && displayRiskAnswer(key, value)) || displayValue(value);
  }

  /**
   * Looks beneath the unsaved edits, so it gives the earlier value while a row is being changed.
   * The key must belong to an existing row, as the result of `find` isn't checked.
   */
  protected savedText(key: string): CardValue {
    return this.textOf(this.savedRows().find((row) => row.key === key)!) || 'empty';
  }

  protected numberOf({ value }: InformationRow): number | null {
    return typeof value === 'number' ? value : (readTypedAmount(`${value ?? ''}`) ?? null);
  }

  /**
   * The call inside goes to the imported function of the same name, not to this method. Booleans
   * are turned into `null` first.
   */
  protected dayOf(value: CardValue): Date | null {
    return dayOf(typeof value === 'boolean' ? null : value);
  }

  /** Setting a row back to its saved value removes the edit. */
  protected setValue({ key }: InformationRow, value: CardValue): void {
    // Takes the row's earlier edit out, so that `others` is the right result when the value is
    // back to what was saved.
    const { [key]: previous, ...others } = this.edits();
    const saved = this.savedRows().find((row) => row.key === key)?.value;
    // An emptied input also counts as unchanged if the saved value was empty or unknown. `false`
    // and NaN are exempt: `false` is a real choice for a switch, and NaN has to remain an edit so
    // that `update` can warn about it.
    const isSame =
      value === saved || (!value && value !== false && !Number.isNaN(value) && (saved === NOT_KNOWN || !saved));
    this.edits.set(isSame ? others : { ...others, [key]: value });
  }

  /**
   * The three requests run side by side. Their promises can be ignored because `loadOnce` catches
   * failures and shows them itself.
   */
  protected loadOptions(): void {
    void this.getIndustries();
    void this.getNoOfTransactions();
    void this.getTotalTransactions();
  }

  getIndustries(): Promise<void> {
    return this.loadOnce(this.industries, 'Category', async () => {
      const { industries } = await this.onboarding.getIndustries();
      // Several industries can share a category, and the row stores the category, so duplicates
      // are removed.
      return [...new Set(industries.map(({ category }) => category))];
    });
  }

  getNoOfTransactions(): Promise<void> {
    return this.loadOnce(
      this.transactionsPerMonth,
      'Transaction per month',
      async () => (await this.onboarding.getNumberOfTransactionsPerMonth()).noOfTransactions,
    );
  }

  getTotalTransactions(): Promise<void> {
    return this.loadOnce(
      this.totalTransactions,
      'Average payment per month',
      async () => (await this.onboarding.getAveragePaymentPerMonth()).totalTransactions,
    );
  }

  update(): Promise<void> {
    return this.saving.run(async () => {
      // Captured before the first `await`, because the host can change the inputs while the code
      // is asked for or the request is running.
      const [mode, subject, edits] = [this.mode(), this.subject(), this.edits()];
      if (!Object.keys(edits).length) return this.isEditMode.set(false);
      // Only edited rows are checked and sent, so an odd value stored elsewhere in the card can't
      // block the save.
      const rows = this.rows().filter(({ key }) => key in edits);
      const unreadable = findInvalidNumber(mode, rows);
      if (unreadable) return this.toaster.warning(`Enter a number for "${unreadable}".`);
      const body = formatData(mode, rows);
      const warning = this.warningOf(mode, body);
      if (warning) return this.toaster.warning(warning);
      // Asks for the code before the page becomes busy, as a busy page blocks clicks.
      const [profileBefore, profileAfter] = [this.record(), body].map(
        (record) => (record as Partial<UserRecord> | null)?.profile,
      );
      const code = mode === 'client' ? await this.signInCode(profileBefore, profileAfter) : null;
      // `undefined` ends the update without saving, while `null` goes on without a code, as in the
      // modes other than 'client'. The edits are kept, unless the subject has changed and
      // discarded them itself.
      if (code === undefined || subject !== this.subject()) return;
      this.loader.setBusy();
      try {
        const message = await this.send(mode, body, rows, code);
        this.toaster.success(message);
        // The save has succeeded, but the card now shows something else, whose edits and values
        // mustn't be touched.
        if (subject !== this.subject()) return;
        // Keeps the new values on display after the edits are cleared, until the host passes new
        // `data`. It uses the captured `edits`, which are the ones that were sent.
        this.savedValues.update((saved) => ({ ...saved, ...edits }));
        this.leaveEditMode();
      } catch (failure) {
        this.toaster.warning(this.reasonOf(mode, failure));
        // A policy that wasn't saved must not look as if it were in force.
        if (mode === 'policy' && subject === this.subject()) this.leaveEditMode();
      } finally {
        this.loader.unsetBusy();
      }
    });
  }

  private warningOf(mode: CardMode, body: Record<string, unknown>): string | undefined {
    if (mode !== 'risk') return undefined;
    const scores = (body['riskScores'] ?? {}) as Record<string, number>;
    // Checks all edited scores under this title, but only `UBORisk` under the next one. Scores
    // that weren't edited are missing from the body.
    if (this.title() === 'User Risk Information') return scoreWarning(scores);
    return this.title() === 'Admin Risk Information' ? scoreWarning({ UBORisk: scores['UBORisk'] }) : undefined;
  }

  /** Returns the success message. */
  private async send(
    mode: CardMode,
    body: Record<string, unknown>,
    rows: readonly InformationRow[],
    code: ConfirmationCode | null,
  ): Promise<string> {
    if (mode === 'currency') {
      const currency = this.currency()!;
      // The limits are normalised on the merged currency, then only the edited names are kept.
      // Clearing just the daily limit therefore sends `dailyLimit: null` and nothing else.
      const changes = Utils.pick(Object.keys(body), withLimits({ ...currency, ...body }));
      await this.currencySaver.save(currency, changes);
      return 'Currency updated';
    }
    // Relies on `canEdit`, which requires a record with an id for every mode but 'currency'.
    const id = this.record()!.id!;
    if (mode === 'policy') {
      await this.savePolicies(Number(id), body);
      return POLICIES_SAVED;
    }
    const isShareholder = mode === 'shareholder';
    // The list is read again and saved within the same turn for this record, so another save
    // queued here under the same key can't come between the two and be overwritten.
    const { user } = await this.inTurn([isShareholder ? 'shareholder' : 'client', id], async () => {
      const completeBody = await this.withLists(mode, id, body, rows);
      // Risk scores take the second branch too, as they're part of the client's user record; their
      // `code` is `null`.
      return isShareholder
        ? this.officers.updateOfficer({ id, ...completeBody })
        : firstValueFrom(this.session.updateUserDetails({ id: Number(id), ...completeBody }, code));
    });
    if (user) {
      // The store outlives the card and is updated in any case. The outputs are guarded because
      // Angular throws an error when a destroyed component emits.
      this.store.dispatch(UpdateUser(user));
      if (!this.destroyRef.destroyed) this.userSaved.emit(user);
    }
    if (mode === 'client') return 'Profile updated successfully';
    if (!this.destroyRef.destroyed) this.onUpdateUser.emit(true);
    return mode === 'risk' ? 'Risk Scores updated successfully' : 'Shareholder data updated successfully';
  }

  /** Lists are saved as a whole, and a colleague may have changed another value in this one. */
  private async withLists(
    mode: CardMode,
    id: number | string,
    body: Record<string, unknown>,
    rows: readonly InformationRow[],
  ): Promise<object> {
    // A path such as ['company', 'items', 2] changes one entry of a list, so the current list is
    // needed to build the whole. Without a number in any path the body is already complete, and
    // the extra request is saved.
    if (!rows.some(({ field }) => field?.some((name) => typeof name === 'number'))) return body;
    const current =
      mode === 'shareholder'
        ? await this.officers.getOfficerDetail(id)
        : (await firstValueFrom(this.admin.getUserDetails(Number(id)))).user;
    // Builds the body again from the same rows, this time with the fresh record as the source of
    // the lists. Only the edited entries differ from what the server has now.
    return formatData(mode, rows, current);
  }

  private reasonOf(mode: CardMode, failure: unknown): string {
    // For a currency the message is shown as it is, since it may be the limit warning thrown by
    // `currencySaver`. Other modes show the server's words only for a refusal or the country
    // message; what isn't a connection error then reads as `SAME_DETAILS`.
    const showsServerMessage = mode === 'currency' || isForbidden(failure) || messageOf(failure) === COUNTRY_TOO;
    return showsServerMessage ? messageOf(failure) : connectionErrorOr(failure, SAME_DETAILS);
  }

  /**
   * Clearing the edits brings back the saved values, so after a success `savedValues` has to be
   * updated first.
   */
  private leaveEditMode(): void {
    this.edits.set({});
    this.isEditMode.set(false);
  }

  /** Loads a list of options if a row needs it. After a failure, the next call tries again. */
  private async loadOnce(list: ReturnType<typeof signal<string[] | null>>, key: string, load: () => Promise<string[]>) {
    // Cards without the matching row make no request.
    if (list() || !this.data().some((row) => row.key === key)) return;
    this.loader.setBusy();
    try {
      // Set only on success: after a failure the list stays `null`, which is what allows another
      // attempt.
      list.set(await load());
    } catch (failure) {
      this.toaster.warning(messageOf(failure));
    } finally {
      this.loader.unsetBusy();
    }
  }
}
