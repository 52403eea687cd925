/*
 * Adds, edits or deletes one channel of a processor through a validated form. Every action goes
 * through `runAndClose`, which shows the loader, reports failures and closes the panel on success.
 * Before an edit or a deletion, `recheck` reads the channel again. If it has changed, the form
 * shows the new values merged with what was typed, and `latestChannel` becomes the basis of the
 * next attempt. An edit is sent as changes on top of the current record, so that a colleague's
 * work on other fields survives.
 */
import { DialogRef } from '@angular/cdk/dialog';
import {
  Component,
  DestroyRef,
  OnInit,
  computed,
  inject,
  input,
  linkedSignal,
  output,
  resource,
  signal,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';
import { number, object, string } from 'zod';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { countryOption } from '@app/core/countries/country.names';
import { readTypedAmount } from '@app/core/format/amount';
import { FormHandler } from '@app/core/forms/form.handler';
import { mergeChangedFields, onlyChanges, mergeChanges, mergeKeepingTheirs } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { connectionErrorOr } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { currencyCodeOption } from '@app/domain/currencies/currency.option';
import { decimalsByCode } from '@app/domain/currencies/decimals.by.code';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { RegistrationService } from '@app/domain/people/registration.service';
import { type FxChannelRecord, LiquidityService } from '@app/admin/treasury/liquidity.service';
import { UPDATE_FAILED } from './liquidity-provider-management.component';

type NumberField = 'marginInBP' | 'settlementDays' | 'maximumAmount';
/**
 * Leaves out what the form doesn't edit. The three figures may be `null`, as they're empty until
 * something is typed.
 */
type ChannelForm = Omit<FxChannelRecord, 'id' | 'fxProcessorId' | 'type' | 'enabled' | 'enableCurrency' | NumberField> &
  Record<NumberField, number | null>;

/**
 * Besides the starting values, this defines which fields `recheck` and `update` compare, because
 * `fieldNames` is taken from its keys. A new form field has to be added here to be noticed.
 */
const blankForm: ChannelForm = {
  deliveringCurrency: '',
  marginInBP: null,
  settlementDays: null,
  startTime: '',
  cutoffTime: '',
  maximumAmount: null,
  originatingCurrencies: [],
  countryRestrictions: [],
  industryRestrictions: [],
  destinationCountryRestriction: [],
};
const fieldNames = Object.keys(blankForm) as (keyof ChannelForm)[];
/**
 * An empty field fails `number` and a figure that is too small fails `min`, both with the same
 * message.
 */
const atLeast = (min: number, message: string) => number(message).min(min, message);
/**
 * Needs two digits on both sides: '08:00' and '23:59' pass, while '8:00' and '24:00' don't.
 */
const timeRule = string().regex(/^([01]\d|2[0-3]):[0-5]\d$/, 'Enter a time such as 08:00.');

/**
 * The four restriction lists are optional and have no rule. Margin and days may be 0, but the
 * amount has to be at least 0.01.
 */
const channelSchema = object({
  deliveringCurrency: string().min(1, 'Choose a currency.'),
  marginInBP: atLeast(0, 'Enter the margin in basis points.'),
  settlementDays: atLeast(0, 'Enter a number of days.'),
  startTime: timeRule,
  cutoffTime: timeRule,
  maximumAmount: atLeast(0.01, 'Enter an amount above 0.'),
});

/**
 * What `recheck` returns and `send` receives: the checked id together with the record that the
 * changes are applied to.
 */
interface SeenChannel {
  id: Seen<FxChannelRecord['id']>;
  /** The channel as just read. */
  current: FxChannelRecord;
}

/** Panel to add, edit or delete a processor's channel for one currency. */
@Component({
  selector: 'app-channel-form',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent, BrioSelectComponent, ReactiveFormsModule],
  template: `
    <form [formGroup]="form" (ngSubmit)="onSubmit()">
      <br-panel [heading]="channel() ? 'Edit channel' : 'Add channel'" [busy]="busy()" [done]="isDone()">
        <br-select formControlName="deliveringCurrency" label="Delivers" [options]="currencyOptions()" />
        <div class="grid items-start gap-5 sm:grid-cols-2">
          <br-input formControlName="marginInBP" figure="share" label="Margin" suffix="bp" />
          <br-input formControlName="settlementDays" figure="count" label="Settles in" suffix="days" />
          <br-input formControlName="startTime" label="Opens at" placeholder="08:00" />
          <br-input formControlName="cutoffTime" label="Cut-off time" placeholder="16:30" />
        </div>
        <br-input
          formControlName="maximumAmount"
          [figure]="decimalsOf(form.value.deliveringCurrency)"
          label="Largest amount"
          [suffix]="form.value.deliveringCurrency || ''"
        />
        <br-select
          optional
          multiple
          formControlName="originatingCurrencies"
          label="Only from these currencies"
          [options]="currencyOptions()"
        />
        <br-select
          optional
          multiple
          formControlName="countryRestrictions"
          label="Not for clients in"
          [options]="countries()"
        />
        <br-select
          optional
          multiple
          formControlName="industryRestrictions"
          label="Not for these industries"
          [options]="industries()"
        />
        <br-select
          optional
          multiple
          formControlName="destinationCountryRestriction"
          label="Not to"
          [options]="countries()"
        />
        <ng-container panelFooter>
          @if (channel()) {
            <br-button
              class="mr-auto"
              variant="quiet-danger"
              label="Delete channel"
              [disabled]="busy()"
              (onClick)="deleteProvider()"
            />
          }
          <br-button variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="close()" />
          <br-button type="submit" [label]="channel() ? 'Save channel' : 'Add channel'" [busy]="busy()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class ChannelFormComponent implements OnInit {
  /** `undefined` for a new channel. */
  readonly channel = input<FxChannelRecord>();
  readonly fxProcessorId = input.required<number>();
  readonly type = input.required<string>();
  /**
   * Also emitted when a recheck finds a changed or deleted channel, even though nothing was saved.
   */
  readonly changed = output<void>();

  private readonly panel = inject(DialogRef);
  private readonly liquidity = inject(LiquidityService);
  private readonly confirmation = inject(ConfirmationModalService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly onboarding = inject(OnboardingService);
  private readonly registration = inject(RegistrationService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  private readonly saving = onceOnly();
  private readonly action = oneAtATime();
  protected readonly busy = this.action.busy;
  protected readonly isDone = signal(false);
  protected readonly decimalsOf = decimalsByCode();
  /** The channel as last read, in case it has changed since the form was opened. */
  private readonly latestChannel = linkedSignal(() => this.channel());
  protected readonly form = FormHandler.formControlsV2<ChannelForm>(blankForm);

  /** Includes the stored currency even if it's no longer listed. */
  protected readonly currencyOptions = computed(() => {
    const listed = this.currencies().map(currencyCodeOption);
    const stored = this.channel()?.deliveringCurrency;
    const isMissing = stored && !listed.some(({ value }) => value === stored);
    return isMissing ? [{ name: stored, value: stored }, ...listed] : listed;
  });
  private readonly countryNames = resource({
    // If the countries don't load, the list is empty and the form stays usable with the names
    // stored in the channel.
    loader: () => this.registration.getCountries().catch(() => []),
    defaultValue: [],
  });
  private readonly industryNames = resource({
    loader: async () => {
      const { industries } = await this.onboarding.getIndustries().catch(() => ({ industries: [] }));
      return industries.map(({ name }) => name).toSorted((a, b) => a.localeCompare(b));
    },
    defaultValue: [],
  });
  protected readonly countries = computed(() => {
    const { countryRestrictions = [], destinationCountryRestriction = [] } = this.channel() ?? {};
    // Adds the channel's own restrictions, so that stored names remain selectable even if they are
    // no longer listed or the list didn't load. The set removes names that occur in several
    // sources.
    const names = new Set([...this.countryNames.value(), ...countryRestrictions, ...destinationCountryRestriction]);
    return [...names].map((name) => countryOption(name, name));
  });
  protected readonly industries = computed(() =>
    optionsOf([...this.industryNames.value(), ...(this.channel()?.industryRestrictions ?? [])]),
  );

  /**
   * Inputs aren't available in the constructor yet, so the form is filled here.
   */
  ngOnInit(): void {
    const channel = this.channel();
    if (channel) this.fill(channel);
    this.form.setValidators(FormHandler.validate(channelSchema));
    // `setValidators` doesn't validate by itself. Without this call, a blank form would count as
    // valid until its first change.
    this.form.updateValueAndValidity();
  }

  private fill(channel: FxChannelRecord): void {
    // The order of the names has to match the order of the figures in the array. A figure that
    // can't be read becomes `null`, which the schema then rejects.
    const [marginInBP, settlementDays, maximumAmount] = [
      channel.marginInBP,
      channel.settlementDays,
      channel.maximumAmount,
    ].map((figure) => readTypedAmount(figure) ?? null);
    // The converted figures come after the spread so that they replace the stored ones.
    // `patchValue` ignores properties without a control, such as the id.
    this.form.patchValue({ ...channel, marginInBP, settlementDays, maximumAmount });
  }

  protected async onSubmit(): Promise<void> {
    if (this.form.invalid) return;
    // Despite the cast, this holds the form's fields only. The id and the processor are added
    // separately.
    const fields = this.form.getRawValue() as FxChannelRecord;
    // Uses the version last read, not the input, so that a second attempt after a recheck compares
    // with what the form was refilled from.
    const channel = this.latestChannel();
    // Read before the request starts, so the action key and the request use the same values.
    const [fxProcessorId, type] = [this.fxProcessorId(), this.type()];
    await this.runAndClose(UPDATE_FAILED, () =>
      channel
        ? this.update(channel, fields)
        : this.saving.run<unknown>({
            actionKey: ['add a channel', fxProcessorId, type, fields],
            send: () => firstValueFrom(this.liquidity.createFxChannel({ ...fields, fxProcessorId, enabled: 0, type })),
            sent: fields,
            // Supplies the processor's channels of this type from all pages, as a basis for
            // telling whether the channel in `sent` already exists.
            existing: () => {
              const query = { listAll: false, providerId: fxProcessorId, type };
              return fetchAllRows((page) => this.liquidity.getFxProcessorsChannel({ ...page, ...query }));
            },
            message: 'Channel added',
          }),
    );
  }

  /** Keeps list entries that a colleague has added in the meantime. */
  private update(channel: FxChannelRecord, fields: Partial<FxChannelRecord>): Promise<unknown> {
    const edited = { ...channel, ...fields };
    const changes = onlyChanges(channel, edited);
    // Only single values that the admin changed have to be unchanged on the server. Lists are left
    // out because additions from both sides can be merged. Raising the margin from 20 to 25 and
    // adding a country gives just `['marginInBP']`.
    const changedFields = fieldNames.filter((name) => name in changes && !Array.isArray(edited[name]));
    return this.saving.run<unknown, SeenChannel>({
      record: ['channel', channel.id],
      check: () => this.recheck(channel, changedFields),
      // Applies the changes to the record just read instead of sending the whole form, which could
      // undo a colleague's edit of another field.
      send: ({ id, current }) =>
        firstValueFrom(this.liquidity.updateFxChannel({ ...mergeChangedFields(current, channel, edited), id })),
      // Applies the changes to the current record once more: if that makes no difference, they're
      // already stored. With a margin changed from 20 to 25, a stored 25 gives `true` and a stored
      // 20 gives `undefined`, meaning no result. A deleted channel gives `undefined` too.
      resultIfDoneByAnyone: async () => {
        const current = await this.liquidity.getFxChannel(channel);
        return (
          (!!current && !Object.keys(onlyChanges(current, mergeChanges(current, channel, edited))).length) || undefined
        );
      },
      message: 'Channel changed',
    });
  }

  /** If the channel has changed, shows the new values and keeps what was typed in other fields. */
  private async recheck(channel: FxChannelRecord, fields = fieldNames): Promise<SeenChannel> {
    let current = channel;
    const id = await ensureUnchanged(channel.id, {
      recordLabel: 'channel',
      shown: channel,
      read: async () => {
        const latest = await this.liquidity.getFxChannel(channel);
        // Keeps the record for the caller, as `ensureUnchanged` only returns the id.
        if (latest) current = latest;
        return latest;
      },
      // Limits the comparison to the given fields, so a change elsewhere in the channel doesn't
      // hold up the action.
      dependsOn: (version) => fields.map((field) => version[field]),
      show: (latest) => {
        if (!this.destroyRef.destroyed) this.changed.emit();
        // Without a latest version the channel has been deleted, so there is nothing left to edit
        // and the panel closes.
        if (!latest) return this.finish();
        // The next attempt has to be compared with this version, or it would find the same
        // difference again.
        this.latestChannel.set(latest);
        this.fill(mergeKeepingTheirs(latest, channel, { ...channel, ...(this.form.getRawValue() as FxChannelRecord) }));
      },
    });
    return { id, current };
  }

  protected deleteProvider(): void {
    // The assertion holds because the delete button is rendered only for an existing channel.
    const channel = this.latestChannel()!;
    this.confirmation.show(`delete the ${channel.deliveringCurrency} channel`, () =>
      this.runAndClose('Error occurred while deleting channel', () =>
        this.saving.run<unknown, SeenChannel>({
          record: ['channel', channel.id],
          // Without a list of fields, all form fields are compared, lists included, so the admin
          // doesn't delete a channel that looks different by now.
          check: () => this.recheck(channel),
          send: ({ id }) => firstValueFrom(this.liquidity.deleteFxChannel(id)),
          // The deletion counts as done once the channel can't be found. A channel that still
          // exists gives `undefined`, not `false`.
          resultIfDoneByAnyone: async () => !(await this.liquidity.getFxChannel(channel)) || undefined,
          message: 'Channel deleted',
        }),
      ),
    );
  }

  /**
   * Marks the panel as done before closing it, whereas Cancel closes it without that mark.
   */
  private finish(): void {
    this.isDone.set(true);
    this.close();
  }

  protected close(): void {
    this.panel.close();
  }

  private runAndClose(errorMessage: string, task: () => Promise<unknown>): Promise<void> {
    return this.action.run(async () => {
      this.loader.setBusy();
      try {
        await task();
        // Comes before `finish`, because an output can't emit any more once closing has destroyed
        // the component. The check covers a panel that was closed while the task ran.
        if (!this.destroyRef.destroyed) this.changed.emit();
        this.finish();
      } catch (failure) {
        // The panel stays open after a failure, so what was typed isn't lost.
        this.toaster.error(connectionErrorOr(failure, errorMessage));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }
}

/**
 * Removes duplicates and uses each name as both label and value. It's defined after the class,
 * which works because the `industries` signal calls it only when read, long after the module has
 * loaded.
 */
const optionsOf = (names: string[]) => [...new Set(names)].map((name) => ({ name, value: name }));
