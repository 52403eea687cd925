/*
 * Adds, edits or deletes a client's limits in one currency. The form works on `currencyId` and
 * `amounts`, which both start from `currentLimit` and are compared with it to find what the user
 * has changed. Submitting and deleting share `runAndClose`, which checks that the saved limit is
 * still the one shown, sends the request, reports the result and closes the panel. If the check
 * finds another version, `currentLimit` moves on to it and the form stays open with the typed
 * values.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { FormsModule, type NgForm } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom, map } from 'rxjs';

import { moneyText, readTypedAmount } from '@app/core/format/amount';
import { mergeChanges } from '@app/core/helpers/changes';
import { Utils } from '@app/core/helpers/utils';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { currencyOption } from '@app/domain/currencies/currency.option';
import { decimalsByCode } from '@app/domain/currencies/decimals.by.code';
import { AdminService } from '@app/domain/people/admin.service';
import type { FxLimit } from '@app/domain/people/operator.records';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { confirmationPrompt } from '../confirmation.prompt';

/**
 * Drives the form fields, the hints, the comparison with the saved version and the request, so the
 * names must be keys of `FxLimit`. `as const` keeps them literal, which `LimitName` relies on.
 */
const fields = [
  { name: 'minimumTransactionAmount', label: 'Smallest transaction' },
  { name: 'maximumTransactionAmount', label: 'Largest transaction' },
  { name: 'dailyLimit', label: 'Daily limit' },
] as const;
type LimitName = (typeof fields)[number]['name'];

/**
 * Brings saved amounts into the shape the form uses, with `null` for an empty field. Without a
 * limit all three start from an empty string. `??` replaces only missing values, so a saved zero
 * is still passed on.
 */
const amountsOf = (limit?: FxLimit) =>
  Object.fromEntries(fields.map(({ name }) => [name, readTypedAmount(limit?.[name] ?? '') ?? null])) as Record<
    LimitName,
    number | null
  >;

/** Edits a client's FX limits in one currency. An empty field sets no limit of the client's own. */
@Component({
  selector: 'app-fx-limit-panel',
  imports: [BrioButtonComponent, BrioInputComponent, BrioPanelComponent, BrioSelectComponent, FormsModule],
  template: `
    <form #form="ngForm" novalidate (ngSubmit)="submit(form)">
      <br-panel
        [heading]="limit() ? limit()!.currencyName + ' limits' : 'Add limits'"
        [busy]="saving.busy()"
        [done]="isDone()"
      >
        <p class="text-ink-soft">These apply to {{ company() }} immediately, in place of the platform’s own.</p>
        <br-select
          required
          name="currency"
          label="Currency"
          [options]="currencyOptions()"
          [hint]="hasNewCurrency() ? 'Was ' + currentLimit()!.currencyName : ''"
          [error]="{ required: 'Choose a currency.' }"
          [(ngModel)]="currencyId"
        />
        @for (field of fields; track field.name) {
          <br-input
            optional
            [figure]="decimalsOf(currencyCode())"
            autocomplete="off"
            [name]="field.name"
            [label]="field.label"
            [suffix]="currencyCode()"
            [hint]="changeHint(field.name)"
            [ngModel]="amounts()[field.name]"
            (ngModelChange)="setAmount(field.name, $event)"
          />
        }
        <ng-container panelFooter>
          @if (limit()) {
            <br-button
              variant="quiet-danger"
              class="mr-auto"
              label="Delete limits"
              [disabled]="saving.busy()"
              (onClick)="deleteFxLimit()"
            />
          }
          <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="panel.close()" />
          <br-button type="submit" [label]="limit() ? 'Save limits' : 'Add limits'" [busy]="saving.busy()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class FxLimitPanelComponent {
  readonly companyId = input.required<number>();
  readonly company = input('');
  /** The limits to edit; if unset, new ones are added. */
  readonly limit = input<FxLimit>();
  readonly changed = output<void>();

  protected readonly panel = inject(DialogRef);
  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly confirm = confirmationPrompt();
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly saving = onceOnly();
  protected readonly isDone = signal(false);
  protected readonly fields = fields;
  protected readonly decimalsOf = decimalsByCode();

  protected readonly currencyOptions = computed(() => this.currencies().map(currencyOption));
  /** The latest known version, including a colleague's changes. */
  protected readonly currentLimit = linkedSignal(() => this.limit());
  /**
   * A limit without a `currencyId` is matched by name: one with only `currencyName: 'EUR'` takes
   * the ID of EUR in the currency list. Until that list is there, the result is `undefined`, and
   * it is worked out again once the currencies arrive.
   */
  private readonly savedCurrencyId = computed(
    () =>
      this.currentLimit()?.currencyId ??
      this.currencies().find((currency) => currency.currencyName === this.currentLimit()?.currencyName)?.id,
  );
  /**
   * Holds the user's choice until the saved ID changes. A newer version of the limit in the same
   * currency yields the same ID, so the choice survives it.
   */
  protected readonly currencyId = linkedSignal(() => this.savedCurrencyId() ?? null);
  /**
   * Stays false while adding, since there is no earlier currency to differ from.
   */
  protected readonly hasNewCurrency = computed(
    () => !!this.currentLimit() && !isSameId(this.currencyId(), this.savedCurrencyId()),
  );
  /**
   * The limit's own name stands in while the chosen ID isn't in the currency list.
   */
  protected readonly currencyCode = computed(
    () =>
      this.currencies().find(({ id }) => id === this.currencyId())?.currencyName ??
      this.currentLimit()?.currencyName ??
      '',
  );
  /**
   * Setting `currentLimit` recomputes this and discards what was typed, which `recheck` has to
   * allow for.
   */
  protected readonly amounts = linkedSignal(() => amountsOf(this.currentLimit()));

  protected setAmount(name: LimitName, amount: number | null): void {
    // Needs a new object: a signal compares by reference, so changing the old one in place would
    // notify nobody.
    this.amounts.update((amounts) => ({ ...amounts, [name]: amount }));
  }

  /**
   * Also serves as the test for an edited field, because `submit` takes an empty hint to mean
   * unchanged. If 500 is saved and 750 typed, the hint names 500; if nothing was saved, it reads
   * "Was empty"; typing 500 again clears it.
   */
  protected changeHint(name: LimitName): string {
    const savedAmount = amountsOf(this.currentLimit())[name];
    return this.currentLimit() && savedAmount !== this.amounts()[name]
      ? `Was ${savedAmount === null ? 'empty' : moneyText('', savedAmount)}`
      : '';
  }

  protected async submit({ valid }: NgForm): Promise<void> {
    // Taken before the first wait, so that what is sent, checked and looked for afterwards stays
    // the same even if the form changes meanwhile.
    const [amounts, currencyId] = [this.amounts(), this.currencyId()];
    if (!valid || !currencyId) return;
    const [current, hasNewCurrency] = [this.currentLimit(), this.hasNewCurrency()];
    // When adding, all three names count as edited. When editing, only those with a hint do: if
    // just the daily limit goes from 500 to 750, the update carries the ID and `dailyLimit`, and
    // leaves the other two amounts out.
    const edited = fields.map(({ name }) => name).filter((name) => !current || this.changeHint(name));
    // Compares as text, since saved amounts may be strings: 750 equals '750'. `null` and a missing
    // value both become an empty string, so a cleared field matches a limit without that amount,
    // while zero stays distinct as '0'.
    const matches = (limit: FxLimit) =>
      isSameId(limit.currencyId, currencyId) &&
      edited.every((name) => `${limit[name] ?? ''}` === `${amounts[name] ?? ''}`);
    // Adding has no earlier version to check, so its check yields `undefined`. `send` then finds
    // no ID and creates the limit instead of updating one.
    await this.runAndClose(
      current ? 'Currency Limit Updated Successfully' : 'Currency Limit Set Successfully',
      current ? () => this.recheck(current, edited) : async () => undefined,
      (id) =>
        id
          ? this.admin.updateClientFxLimit({
              id,
              ...(hasNewCurrency && { currencyId }),
              ...Utils.pick(edited, amounts),
            })
          : this.admin.setClientFxLimit({ companyId: this.companyId(), currencyId, ...amounts }),
      (limits) => limits.some(matches),
    );
  }

  protected async deleteFxLimit(): Promise<void> {
    // Delete is offered only if `limit` is set, and `currentLimit` starts from that. The version
    // is kept from before the question, so a change made while the question is open is noticed
    // too.
    const current = this.currentLimit()!;
    const { id, currencyName } = current;
    const isConfirmed = await this.confirm({
      heading: `Delete the ${currencyName} limits?`,
      text: `${this.company()} will then have the platform’s own limits in ${currencyName}.`,
      confirmLabel: 'Delete limits',
      cancelLabel: 'Keep limits',
    });
    if (isConfirmed)
      await this.runAndClose(
        'Currency Deleted Successfully',
        () => this.recheck(current),
        (seen) => this.admin.deleteClientFxLimit(seen),
        (limits) => !limits.some((limit) => isSameId(limit.id, id)),
      );
  }

  /** If a colleague has changed the limits, shows their values and keeps what was typed. */
  private recheck(
    shown: FxLimit,
    names: readonly LimitName[] = fields.map(({ name }) => name),
  ): Promise<Seen<FxLimit['id']>> {
    return ensureUnchanged(shown.id, {
      recordLabel: 'limit',
      shown,
      // Finds the limit by ID in the full list; `undefined` means that it has been deleted.
      read: async () => (await this.readLimits()).find(({ id }) => isSameId(id, shown.id)),
      // Only these values count as a conflict. An update of the daily limit isn't stopped by a
      // colleague's change to the largest transaction, but a deletion passes no names and so
      // depends on all three amounts.
      dependsOn: (limit) => [limit.currencyName, ...names.map((name) => amountsOf(limit)[name])],
      show: (current) => {
        // Must be worked out first, while `amounts` still holds the typed values. If 500 was
        // shown, 750 typed and a colleague saved 600, the field keeps 750 and its hint then names
        // 600.
        const typed = mergeChanges(amountsOf(current), amountsOf(shown), this.amounts());
        // The panel may have been closed during the request, and Angular throws when a destroyed
        // component emits an output.
        if (!this.destroyRef.destroyed) this.changed.emit();
        // With the limit gone there is nothing left to edit.
        if (!current) return this.closeWithoutAsking();
        this.currentLimit.set(current);
        this.amounts.set(typed);
      },
    });
  }

  private readLimits(): Promise<FxLimit[]> {
    // Reads every page, because a limit that is merely on a later page would otherwise pass for a
    // deleted one.
    return fetchAllRows((page) =>
      this.admin.getCurrenciesLimits(this.companyId(), { ...page, listAll: false }).pipe(map(({ data }) => data)),
    );
  }

  private closeWithoutAsking(): void {
    // Cancel calls `close()` without this flag; it marks a closing that follows a finished change
    // or a deleted limit.
    this.isDone.set(true);
    this.panel.close();
  }

  /**
   * `check` supplies the value that `send` needs, so a request can't be built without it;
   * `NoInfer` makes the compiler take `S` from `check` alone. `isApplied` judges freshly read
   * limits by the wanted end state, whoever brought it about.
   */
  private async runAndClose<S>(
    message: string,
    check: () => Promise<S>,
    send: (seen: NoInfer<S>) => ReturnType<AdminService['deleteClientFxLimit']>,
    isApplied: (limits: FxLimit[]) => boolean,
  ): Promise<void> {
    try {
      // The record is the company's whole set of limits, as a limit being added has no ID of its
      // own yet.
      const { status } = await this.saving.run<{ status: string }, S>({
        record: ['limits of a company', this.companyId()],
        check,
        send: (seen) => firstValueFrom(send(seen)),
        // Imitates a successful response, so that the status test below treats both cases alike.
        // `undefined` means that the wanted state wasn't found.
        resultIfDoneByAnyone: async () => (isApplied(await this.readLimits()) ? { status: 'success' } : undefined),
        message,
      });
      // A request can complete and still report another status; the panel then stays open with its
      // values.
      if (status !== 'success') return this.toaster.error('Something went wrong. Please try again.');
      this.toaster.success(message);
      if (!this.destroyRef.destroyed) this.changed.emit();
      this.closeWithoutAsking();
    } catch (failure) {
      // Conflicts and failed requests end here. This branch doesn't close the panel, so the user
      // can try again with what was typed.
      this.toaster.error(messageOf(failure));
    }
  }
}
