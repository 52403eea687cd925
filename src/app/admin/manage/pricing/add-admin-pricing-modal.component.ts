/*
 * Adds a plan or edits an existing one, and can also switch a plan on or off or make it the
 * default. `plan` holds the local copy that the page shows and that edits are compared with; it
 * starts from the input and is replaced after a recheck, a switch or a new default. Each of these
 * actions goes through `run`, which handles the busy state and errors, and then through `once`,
 * which receives the request with a way to find out whether it was already carried out. Results
 * are dispatched to the store, so the list behind the panel can follow.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, computed, inject, input, linkedSignal, resource, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { FormHandler } from '@app/core/forms/form.handler';
import { isSame, onlyChanges, mergeKeepingTheirs } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { decimalsByCode } from '@app/domain/currencies/decimals.by.code';
import { AdminService } from '@app/domain/people/admin.service';
import { LumraPricingService, type PricingPlan } from '@app/domain/subscriptions/pricing.service';
import {
  PRICING_PLAN_CURRENCY,
  type PlanForm,
  addPlanSchemaValidator,
  termsOf,
  buildValues,
  fieldsOf,
  priceOf,
  updateCustomPlanPlanSchemaValidator,
  updatePlanSchemaValidator,
} from './plan.form';
import { isCustomPlan } from './plan.order';
import { addLumraPricing, makeDefaultLumraPricing, updateLumraPricing } from './pricing.feature';
import { CompanyPicker } from '../company.picker';

/** Panel to add or edit a plan. */
@Component({
  selector: 'app-add-admin-pricing-modal',
  imports: [
    BrioButtonComponent,
    BrioInputComponent,
    BrioPanelComponent,
    BrioSelectComponent,
    BrioSwitchComponent,
    BrioTextareaComponent,
    ReactiveFormsModule,
  ],
  template: `
    <form [formGroup]="planForm" (ngSubmit)="onSubmit()">
      <br-panel [heading]="heading()" [busy]="action.busy()" [done]="isDone()">
        @if (plan(); as plan) {
          <div class="flex flex-wrap items-center justify-between gap-3 border-b border-line pb-5">
            <br-switch
              showState
              label="Active"
              [checked]="!!plan.isActive"
              [busy]="action.busy()"
              [disabled]="!allowEdit"
              (checkedChange)="togglePlanStatus($event)"
            />
            @if (plan.isDefault) {
              <span class="br-badge br-badge-primary">Default</span>
            } @else if (allowEdit && !isCustom()) {
              <br-button
                variant="secondary"
                label="Make default"
                [disabled]="action.busy()"
                (onClick)="makeDefaultPlan()"
              />
            }
          </div>
        }
        <br-input formControlName="name" label="Name" autocomplete="off" />
        <br-textarea optional formControlName="description" label="Description" />
        @if (!inEditMode()) {
          <br-select
            remote
            clearable
            optional
            label="Only for"
            placeholder="Everyone"
            hint="A plan for one company isn’t offered to anyone else."
            [options]="companies.options()"
            [loading]="companies.loading()"
            [hasMore]="companies.hasMore()"
            [searchFailed]="companies.failed()"
            [value]="companyId()"
            (searched)="companies.typed.set($event ?? '')"
            (valueChange)="selectCompanyForPlan($event)"
          >
            <ng-template #option #chosen let-company>
              <span class="truncate">{{ company.name }}</span>
              <span class="shrink-0 text-ink-soft">{{ company.detail }}</span>
            </ng-template>
          </br-select>
        } @else if (isCustom()) {
          <p>
            Only for <b class="mr-1">{{ company.value()?.companyName || 'one company' }}</b>
            <span class="text-ink-soft">{{ company.value()?.reference }}</span>
          </p>
        }
        @if (hasAllFields()) {
          <div class="grid items-start gap-5 sm:grid-cols-2">
            <br-input
              formControlName="price"
              [figure]="decimalsOf(currency())"
              label="Price per month"
              [suffix]="currency()"
            />
            <br-input
              formControlName="marginDiscountPercent"
              figure="share"
              label="Discount on our margin"
              suffix="%"
            />
            <br-input formControlName="lumralocalAllowance" figure="count" label="Local transfers per month" />
            <br-input
              formControlName="lumrainternationalAllowance"
              figure="count"
              label="International transfers per month"
            />
            <br-input
              formControlName="overageLocalTransactionFee"
              [figure]="decimalsOf(feeCurrency())"
              label="Each extra local transfer"
              [suffix]="feeCurrency()"
            />
            <br-input
              formControlName="overageInternationalTransactionFee"
              [figure]="decimalsOf(feeCurrency())"
              label="Each extra international transfer"
              [suffix]="feeCurrency()"
            />
          </div>
        } @else {
          <p class="text-ink-soft">Clients have agreed to its price and allowances. For others, add a new plan.</p>
        }
        <div class="grid items-start gap-5 sm:grid-cols-2">
          <br-input formControlName="forexSpreadRate" figure="rate" label="Spread" suffix="%" />
          <br-input
            formControlName="exoticForexSpreadRate"
            figure="rate"
            label="Spread, exotic currencies"
            suffix="%"
          />
          <br-input
            formControlName="marketplaceSellerFee"
            [figure]="decimalsOf(feeCurrency())"
            label="Marketplace seller fee"
          />
          <br-input formControlName="rateLimit" figure="count" label="Rate limit" />
          <br-input formControlName="taxRate" figure="share" label="Tax" suffix="%" />
        </div>
        @if (allowEdit) {
          <ng-container panelFooter>
            <br-button variant="secondary" label="Cancel" [disabled]="action.busy()" (onClick)="resetChanges()" />
            <br-button type="submit" [label]="inEditMode() ? 'Save plan' : 'Add plan'" [busy]="action.busy()" />
          </ng-container>
        }
      </br-panel>
    </form>
  `,
})
export class AddAdminPricingModalComponent implements OnInit {
  readonly inEditMode = input(false);
  readonly selectedPricing = input<PricingPlan>();

  private readonly panel = inject(DialogRef);
  private readonly store = inject(Store);
  private readonly admin = inject(AdminService);
  private readonly pricing = inject(LumraPricingService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly once = onceOnly();
  /**
   * Shared by saving, switching and making default, so the template can block all three while one
   * is busy.
   */
  protected readonly action = oneAtATime();
  protected readonly allowEdit = inject(AppDataService).checkIfPermissionExist(CorePermission.pricingWrite);
  protected readonly isDone = signal(false);
  protected readonly decimalsOf = decimalsByCode();

  protected readonly heading = computed(() => {
    if (!this.allowEdit) return 'Plan';
    return this.inEditMode() ? 'Edit plan' : 'Add plan';
  });

  /** The plan as last read or saved. */
  protected readonly plan = linkedSignal(() => this.selectedPricing());
  protected readonly isCustom = computed(() => isCustomPlan(this.plan()));
  /**
   * An existing plan for everyone keeps its price and allowances, so those fields are hidden.
   * `update` sends the price under the same condition, and the two must stay in step.
   */
  protected readonly hasAllFields = computed(() => !this.inEditMode() || this.isCustom());
  /**
   * A new plan has no currency of its own yet, so the fallback applies.
   */
  protected readonly currency = computed(() => this.plan()?.price.currency ?? PRICING_PLAN_CURRENCY);
  protected readonly feeCurrency = computed(() => this.plan()?.overageTransactionFeeCurrency ?? PRICING_PLAN_CURRENCY);
  /**
   * Starts with the values of an empty plan, because inputs aren't set yet when fields are
   * initialised. `ngOnInit` fills in the real ones.
   */
  protected readonly planForm = FormHandler.formControlsV2<PlanForm>(buildValues());

  protected readonly companyId = signal<string | null>(null);
  protected readonly companies = new CompanyPicker();
  protected readonly company = resource({
    // With `undefined` as params the loader doesn't run, so no company is requested for a plan
    // that is for everyone.
    params: () => (this.isCustom() ? this.plan()!.companyId! : undefined),
    // A failed request becomes `undefined` instead of an error. Reading the value in the template
    // would otherwise throw, while now it falls back to "one company".
    loader: async ({ params }) =>
      this.admin.getCompanyById(params).then(
        ({ result }) => result,
        () => undefined,
      ),
  });

  ngOnInit(): void {
    const plan = this.selectedPricing();
    this.planForm.setValue(buildValues(plan));
    const updateSchema = this.isCustom() ? updateCustomPlanPlanSchemaValidator : updatePlanSchemaValidator;
    // The update schemas are built from the plan being edited, whereas the schema for a new plan
    // needs nothing and is used as it is.
    this.planForm.setValidators(FormHandler.validate(plan ? updateSchema(plan) : addPlanSchemaValidator));
    // A disabled control still counts in `getRawValue`, which `onSubmit` reads, so its value must
    // be right even when nobody can edit it.
    if (!this.isCustom()) this.planForm.controls.taxRate.disable();
    if (!this.allowEdit) this.planForm.disable();
    // Setting validators doesn't run them. For a custom plan that may be edited, neither `disable`
    // above is called, so without this line the form would keep its earlier status.
    this.planForm.updateValueAndValidity();
  }

  /** Only plans for a single company can be taxed. */
  protected selectCompanyForPlan(companyId: string | null | undefined): void {
    this.companyId.set(companyId ?? null);
    const { taxRate } = this.planForm.controls;
    if (companyId) return taxRate.enable();
    // Resets the rate before disabling the field. If 5 was typed for a company and the company is
    // then cleared, the raw form value would otherwise still carry 5 into a plan for everyone.
    taxRate.setValue(0);
    taxRate.disable();
  }

  protected async onSubmit(): Promise<void> {
    // The permission needs its own test: a form that is disabled as a whole has the status
    // DISABLED, so `invalid` is false for it.
    if (this.planForm.invalid || !this.allowEdit) return;
    const form = this.planForm.getRawValue() as PlanForm;
    await this.run(async () => {
      // Read once before the request, because a recheck may replace `plan` while it runs. The same
      // copy decides between updating and adding, and between the two store actions.
      const plan = this.plan();
      const saved = plan ? await this.update(plan, form) : await this.add(form);
      // `update` always returns an object, so this matters for `add`. Without a saved plan the
      // panel stays open with what was typed.
      if (!saved) return;
      this.store.dispatch(plan ? updateLumraPricing({ pricing: saved }) : addLumraPricing({ pricing: saved }));
      this.toaster.success(`Pricing plan was ${plan ? 'updated' : 'created'} successfully`);
      this.isDone.set(true);
      this.panel.close();
    });
  }

  /**
   * Sends just the id and the new status, so unsaved text in the form isn't saved along with it.
   */
  protected async togglePlanStatus(isActive: boolean): Promise<void> {
    await this.run(async () => {
      const response = await this.once.run({
        record: ['plan', this.plan()!.id],
        check: () => this.recheck(),
        send: (id) => firstValueFrom(this.pricing.updatePricingPlan({ id, isActive })),
        // A missing `isActive` counts as inactive on both sides of the check, in line with how the
        // switch shows it.
        resultIfDoneByAnyone: () => this.readPlanIf((current) => !!current.isActive === isActive),
      });
      // Reads `plan` after the request, as the recheck may have brought in newer values. The
      // response comes last, so the server's status wins over the requested one, and the toast
      // reports that status.
      const pricing = { ...this.plan()!, isActive, ...response };
      this.plan.set(pricing);
      this.store.dispatch(updateLumraPricing({ pricing }));
      this.toaster.success(`Pricing plan is now ${pricing.isActive ? 'Active' : 'Inactive'}`);
    });
  }

  protected async makeDefaultPlan(): Promise<void> {
    await this.run(async () => {
      await this.once.run<unknown, Seen<string>>({
        record: ['plan', this.plan()!.id],
        check: () => this.recheck(),
        send: (id) => firstValueFrom(this.pricing.makeDefaultPricingPlan(id)),
        resultIfDoneByAnyone: () => this.readPlanIf(({ isDefault }) => !!isDefault),
      });
      // The response isn't used here, so the flag is set on the local copy. The panel stays open,
      // and the template then shows the badge instead of the button.
      const pricing = { ...this.plan()!, isDefault: true };
      this.plan.set(pricing);
      this.store.dispatch(makeDefaultLumraPricing({ pricing }));
      this.toaster.success(`${pricing.name} plan is now the Default Plan`);
    });
  }

  protected resetChanges(): void {
    this.panel.close();
  }

  /** Reads the plan again. If a colleague has changed it, shows the new values and keeps what was typed in other fields. */
  private recheck(dependsOn: (plan: PricingPlan) => unknown[] = termsOf): Promise<Seen<string>> {
    // Kept from before the read, because `show` needs the old version as the base of its merge.
    const shown = this.plan()!;
    return ensureUnchanged(shown.id, {
      recordLabel: 'plan',
      shown,
      read: () => this.readPlanIf(() => true),
      dependsOn,
      // A plan that is no longer found leaves the form and the local copy as they are.
      show: (pricing) => {
        if (!pricing) return;
        const typed = this.planForm.getRawValue() as PlanForm;
        // Merges three versions. If the shown plan had the name Grow and a spread of 1, a
        // colleague set the spread to 2 and the user typed the name Grow Plus, the form ends up
        // with Grow Plus and 2.
        this.planForm.setValue(mergeKeepingTheirs(buildValues(pricing), buildValues(shown), typed));
        // From here on, the next save is compared with the colleague's version. Keeping the old
        // one would make their changes look like edits of this user.
        this.plan.set(pricing);
        this.store.dispatch(updateLumraPricing({ pricing }));
      },
    });
  }

  /** Returns the current plan if `matches` is true for it, otherwise `undefined`. */
  private async readPlanIf(matches: (current: PricingPlan) => boolean): Promise<PricingPlan | undefined> {
    // Inactive plans must be included. Otherwise a plan that was just switched off would seem to
    // be missing, and `togglePlanStatus` couldn't see that its request had worked.
    const { items } = await firstValueFrom(this.pricing.getPricingPlans({ includeInactive: true }));
    return items.find((plan) => plan.id === this.plan()!.id && matches(plan));
  }

  private async update(plan: PricingPlan, form: PlanForm): Promise<PricingPlan> {
    const isCustom = this.isCustom();
    // Converts stored and typed values in the same way, so a mere difference in form isn't taken
    // for a change. The price keeps the currency of the existing plan.
    const fieldsToSend = (values: PlanForm): Record<string, unknown> => ({
      ...fieldsOf(values, isCustom),
      ...(isCustom && { price: priceOf(values, plan.price.currency) }),
    });
    // If only the name differs, `changes` holds the name alone, and fields that nobody touched
    // aren't sent.
    const changes = onlyChanges(fieldsToSend(buildValues(plan)), fieldsToSend(form));
    // Lists a version's values in the key order of `changes`, so that they line up with
    // `Object.values(changes)` below. For changes to a name and a tax rate, a saved plan gives the
    // new name followed by the new rate.
    const changedFieldsOf = (version: PricingPlan) =>
      Object.keys(changes).map((name) => fieldsToSend(buildValues(version))[name]);
    const response = await this.once.run<PricingPlan, Seen<string>>({
      record: ['plan', plan.id],
      // Compares just the fields that are about to change, instead of the default `termsOf`, so a
      // colleague's edit elsewhere in the plan is no conflict.
      check: () => this.recheck(changedFieldsOf),
      send: (id) => firstValueFrom(this.pricing.updatePricingPlan({ ...changes, id })),
      // The update counts as done when the stored plan already has the new values, whoever saved
      // them.
      resultIfDoneByAnyone: () =>
        this.readPlanIf((current) => isSame(changedFieldsOf(current), Object.values(changes))),
      message: 'Pricing plan was updated successfully',
    });
    // Later parts win: the old plan fills the gaps, the sent changes replace it, and the server's
    // answer has the last word.
    return { ...plan, ...changes, ...response };
  }

  private add(form: PlanForm): Promise<PricingPlan> {
    const companyId = this.companyId();
    // Unlike in `update`, the fields and the price are sent for any new plan. Without a company
    // the `companyId` key is left out altogether, not sent as `null`.
    const plan = {
      ...fieldsOf(form, true),
      price: priceOf(form),
      durationUnit: 'month',
      products: ['forex'],
      ...(companyId && { companyId }),
    };
    // A new plan has no id that could serve as `record`, so its whole content is part of the key.
    // Changing a field before trying again gives a different key.
    return this.once.run({
      actionKey: ['add a plan', plan],
      send: () => firstValueFrom(this.pricing.addPricingPlan(plan)),
      // Supplies the current plans, inactive ones included, beside the one that was sent, since
      // there is no id to look up.
      existing: async () => (await firstValueFrom(this.pricing.getPricingPlans({ includeInactive: true }))).items,
      sent: plan,
      message: 'Pricing plan was created successfully',
    });
  }

  /**
   * Failures end here as a toast, so the returned promise doesn't reject for them. The steps after
   * the failed one in `task` are skipped, which is why the panel stays open after a failed save.
   */
  private run(task: () => Promise<void>): Promise<void> {
    return this.action.run(async () => {
      this.loader.setBusy();
      try {
        await task();
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      } finally {
        // Runs after success and failure alike, so each `setBusy` is matched and the loader can't
        // stay on.
        this.loader.unsetBusy();
      }
    });
  }
}
