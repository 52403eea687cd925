/*
 * Adds, edits or deletes a client's lock-in rule for one currency. The fields are signals derived
 * from the latest known rule, and terms gathers them for saving. Saving and deleting both go
 * through runAndClose(), which checks, sends, reports and closes. Before an existing rule is
 * changed, recheck() reads it again; if a colleague has changed it, the form takes over the new
 * version together with what was typed.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { FormsModule, type NgForm } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { onlyChanges, mergeChanges } from '@app/core/helpers/changes';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import { getCurrencyData } from '@app/domain/currencies/currencies.selector';
import { currencyOption } from '@app/domain/currencies/currency.option';
import { MarketplaceConstants } from '@app/domain/marketplace/marketplace.constants';
import { AdminService } from '@app/domain/people/admin.service';
import type { LockInRule } from '@app/domain/people/operator.records';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { confirmationPrompt } from '../confirmation.prompt';

/**
 * Limits the currency choice to those of the marketplace, compared by name.
 */
const tradedCurrencies = MarketplaceConstants.CUSTOM_CURRENCY_LIST.map(({ name }) => name);
const defaultError = 'Something went wrong!!';

/**
 * The part of a rule that this form edits. A percentage of null is an empty field, which isn't the
 * same as 0.
 */
type Terms = Pick<LockInRule, 'status'> & Record<'tradeLockedPercent' | 'offerLockedPercent', number | null>;
/**
 * Without a rule, these are the starting values of the form: 0, 0 and active. A rule without a
 * trade percentage gives null instead, so the field stays empty and isn't mistaken for 0.
 */
const termsOf = (rule?: LockInRule): Terms => ({
  tradeLockedPercent: rule ? (rule.tradeLockedPercent ?? null) : 0,
  offerLockedPercent: rule ? (rule.offerLockedPercent ?? null) : 0,
  status: rule?.status ?? 'active',
});

/** Edits how much of a client's trades and bids in one currency stays locked. */
@Component({
  selector: 'app-lock-in-rule-panel',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    BrioSwitchComponent,
    FormsModule,
  ],
  template: `
    <form #form="ngForm" novalidate (ngSubmit)="submit(form)">
      <br-panel
        [heading]="rule() ? currencyCode() + ' lock-in rule' : 'Add lock-in rule'"
        [busy]="saving.busy()"
        [done]="isDone()"
      >
        @if (!rule()) {
          <br-select
            required
            name="currency"
            label="Currency"
            [options]="currencyOptions()"
            [error]="{ required: 'Choose a currency.' }"
            [(ngModel)]="currencyId"
          />
        }
        <br-input
          figure="share"
          name="trade"
          suffix="%"
          label="Locked per trade"
          [hint]="changeHint(currentRule()?.tradeLockedPercent, tradePercent())"
          [(ngModel)]="tradePercent"
        />
        <br-input
          figure="share"
          name="offer"
          suffix="%"
          label="Locked per bid"
          [hint]="changeHint(currentRule()?.offerLockedPercent, offerPercent())"
          [(ngModel)]="offerPercent"
        />
        <br-switch name="status" label="In force" [(ngModel)]="isActive" />
        <ng-container panelFooter>
          @if (rule()) {
            <br-button
              variant="quiet-danger"
              class="mr-auto"
              label="Delete rule"
              [disabled]="saving.busy()"
              (onClick)="deleteLockInRule()"
            />
          }
          <br-button variant="secondary" label="Cancel" [disabled]="saving.busy()" (onClick)="panel.close()" />
          <br-button type="submit" [label]="rule() ? 'Save rule' : 'Add rule'" [busy]="saving.busy()" />
        </ng-container>
      </br-panel>
    </form>
  `,
})
export class LockInRulePanelComponent {
  readonly user = input.required<UserRecord>();
  /** The rule to edit; if unset, a new one is added. */
  readonly rule = input<LockInRule>();
  /**
   * Emitted after a save or a deletion, and also when a recheck finds that the rule has changed or
   * is gone.
   */
  readonly changed = output<void>();

  protected readonly panel = inject(DialogRef);
  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly confirm = confirmationPrompt();
  private readonly currencies = inject(Store).selectSignal(getCurrencyData);
  protected readonly saving = onceOnly();
  /**
   * Passed to the panel as its done input.
   */
  protected readonly isDone = signal(false);

  protected readonly currencyOptions = computed(() =>
    this.currencies()
      .filter(({ currencyName }) => tradedCurrencies.includes(currencyName))
      .map(currencyOption),
  );
  /** The latest known version, including a colleague's changes. */
  protected readonly currentRule = linkedSignal(() => this.rule());
  /**
   * Null until a currency is chosen for a new rule, and submit() stops while it is.
   */
  protected readonly currencyId = linkedSignal<number | null>(() => this.rule()?.currencyId ?? null);
  private readonly currency = computed(() => this.currencies().find(({ id }) => id === this.currencyId()));
  /**
   * An existing rule brings its own currency name, so the list is consulted only if that's missing
   * or a rule is being added.
   */
  protected readonly currencyCode = computed(
    () => this.rule()?.currency?.currencyName ?? this.currency()?.currencyName ?? '',
  );
  /**
   * This field and the two below restart from currentRule whenever it's replaced, which discards
   * what was typed. Code that replaces the rule has to set them again afterwards.
   */
  protected readonly tradePercent = linkedSignal(() => termsOf(this.currentRule()).tradeLockedPercent);
  protected readonly offerPercent = linkedSignal(() => termsOf(this.currentRule()).offerLockedPercent);
  protected readonly isActive = linkedSignal(() => termsOf(this.currentRule()).status === 'active');
  private readonly terms = computed((): Terms => ({
    tradeLockedPercent: this.tradePercent(),
    offerLockedPercent: this.offerPercent(),
    status: this.isActive() ? 'active' : 'inactive',
  }));

  protected changeHint(saved: number | null | undefined, typed: number | null): string {
    // Only for existing rules. Saved 10 and typed 5 gives "Was 10"; nothing saved and typed 0
    // gives "Was empty"; equal values give no hint.
    return this.rule() && (saved ?? null) !== typed ? `Was ${saved ?? 'empty'}` : '';
  }

  protected async submit({ valid }: NgForm): Promise<void> {
    // Read once at the start, so that the check, the request and the comparison afterwards use the
    // same values even if the form changes meanwhile.
    const [terms, currencyId] = [this.terms(), this.currencyId()];
    const problem = problemOf(terms.tradeLockedPercent, terms.offerLockedPercent);
    if (!valid || !currencyId) return;
    if (problem) return this.toaster.error(problem);
    const current = this.currentRule();
    const { companyId, id: userRecordId } = this.user();
    // For an existing rule, only the edited terms are sent, so a colleague's change to another
    // term isn't overwritten. A new rule sends them all.
    const edited = current ? onlyChanges(current, { ...current, ...terms }) : terms;
    // Recognises a rule that already has the wanted values: same currency, and applying the edits
    // to it would change nothing.
    const matches = (rule: LockInRule) =>
      isSameId(rule.currencyId, currencyId) && !Object.keys(onlyChanges(rule, { ...rule, ...edited })).length;
    // The result of the check selects the request. Editing yields the rule's id and leads to an
    // update; adding has nothing to recheck, yields undefined and leads to a new rule. When
    // editing, only the edited terms are compared with the fresh version.
    await this.runAndClose(
      current ? `${this.currencyCode()} Lock-In Rule Updated Successfully` : 'Lock-In Rule Added Successfully',
      current ? () => this.recheck(current, Object.keys(edited) as (keyof Terms)[]) : async () => undefined,
      (id) =>
        id
          ? this.admin.updateCompanySettings({ ...edited, id })
          : this.admin.addCompanySettings({
              id: null,
              companyId: companyId!,
              userRecordId,
              currencyId,
              ...terms,
              currency: { currencyName: this.currencyCode(), countryFlag: null },
            }),
      (rules) => rules.some(matches),
    );
  }

  protected async deleteLockInRule(): Promise<void> {
    const isConfirmed = await this.confirm({
      heading: `Delete the ${this.currencyCode()} rule?`,
      text: `The usual percentage of this client’s trades and bids in ${this.currencyCode()} will then be locked.`,
      confirmLabel: 'Delete rule',
      cancelLabel: 'Keep rule',
    });
    // Read after the question is answered. Deleting concerns the whole rule, so the recheck
    // compares all its terms and not just some, as saving does.
    const current = this.currentRule()!;
    if (isConfirmed)
      await this.runAndClose(
        `${this.currencyCode()} Lock-In Rule deleted Successfully`,
        () => this.recheck(current),
        (id) => this.admin.deleteCompanySettings(id),
        (rules) => !rules.some((rule) => isSameId(rule.id, current.id)),
      );
  }

  /** If a colleague has changed the rule, shows their values and keeps what was typed. */
  private recheck(shown: LockInRule, names = Object.keys(termsOf()) as (keyof Terms)[]): Promise<Seen<number>> {
    return ensureUnchanged(shown.id!, {
      recordLabel: 'rule',
      shown,
      // Undefined if the rule has been deleted, which closes the panel below.
      read: async () => (await this.readRules()).find(({ id }) => isSameId(id, shown.id)),
      dependsOn: (rule) => names.map((name) => rule[name]),
      show: (current) => {
        // The typed values have to be read before currentRule is set, because setting it resets
        // the fields. If the rule is gone, the merged result isn't used.
        const typed = mergeChanges(termsOf(current), termsOf(shown), this.terms());
        if (!this.destroyRef.destroyed) this.changed.emit();
        if (!current) return this.closeWithoutAsking();
        // Goes before the three fields; the other way round, it would overwrite them with the
        // saved values.
        this.currentRule.set(current);
        this.tradePercent.set(typed.tradeLockedPercent);
        this.offerPercent.set(typed.offerLockedPercent);
        this.isActive.set(typed.status === 'active');
      },
    });
  }

  private readRules(): Promise<LockInRule[]> {
    const { companyId } = this.user();
    // Collects the rules from all pages, as a rule being looked for may be on a later one.
    return fetchAllRows((page) => this.admin.getCompanySettingsById(companyId!, { ...page, listAll: false }));
  }

  private closeWithoutAsking(): void {
    // Used when nothing is left to save: after a success, or when the rule no longer exists.
    // Cancel closes the panel without setting this.
    this.isDone.set(true);
    this.panel.close();
  }

  /**
   * Whatever check() returns is handed to send(). NoInfer makes the compiler take that type from
   * check() alone.
   */
  private async runAndClose<S>(
    message: string,
    check: () => Promise<S>,
    send: (seen: NoInfer<S>) => ReturnType<AdminService['deleteCompanySettings']>,
    isApplied: (rules: LockInRule[]) => boolean,
  ): Promise<void> {
    try {
      // The record is the company's whole set of rules, because a rule being added has no id yet.
      const { success } = await this.saving.run<{ success: boolean }, S>({
        record: ['lock-in rules of a company', this.user().companyId],
        check,
        send: (seen) => firstValueFrom(send(seen)),
        // Rereads the rules to see whether the change is in place, judged by the caller's own
        // test: a matching rule after a save, no rule with that id after a deletion.
        resultIfDoneByAnyone: async () => (isApplied(await this.readRules()) ? { success: true } : undefined),
        message,
      });
      // Leaves the panel open with the typed values, as does a failure below.
      if (!success) return this.toaster.error('Something Went wrong!');
      this.toaster.success(message);
      if (!this.destroyRef.destroyed) this.changed.emit();
      this.closeWithoutAsking();
    } catch (failure) {
      this.toaster.error(messageOf(failure, defaultError));
    }
  }
}

/** Returns what's wrong with the percentages, if anything. At least one is required. */
export function problemOf(...percents: (number | null)[]): string | undefined {
  // Zero is an entry, null is not: (null, 0) passes, while (null, null) is refused.
  const entered = percents.filter((percent) => percent !== null);
  if (!entered.length) return 'Fill Lock-In Percent';
  // Both limits are allowed, so 0 and 100 pass. This test comes first, so (120, -5) reports the
  // percentage above 100.
  if (entered.some((percent) => percent > 100)) return 'Lock-in percent cannot be greater than 100';
  if (entered.some((percent) => percent < 0)) return 'Lock-in percent cannot be negative';
  return undefined;
}
