import { getCurrencySymbol } from '@angular/common';
import { Component, computed, inject, signal } from '@angular/core';

import { environment } from '@env';
import { moneyText } from '@app/core/format/amount';
import { messageOf } from '@app/core/requests/failure';
import { getOnboardingSubscription } from '@app/domain/onboarding/onboarding.v4.selector';
import type { PricingPlan } from '@app/domain/subscriptions/pricing.service';
import { LumraSubscriptionsService } from '@app/domain/subscriptions/subscriptions.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioDialogComponent } from '@brio/dialog.component';
import { BrioIconComponent } from '@brio/icon.component';
import { PanelService } from '@brio/panel.service';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { OnboardingSheetComponent } from './onboarding-sheet.component';
import { SectionStep } from './section.step';

const CUSTOM = 'custom';

/** The plan that the account will run under. On a phone one card stands at a time. */
@Component({
  selector: 'v-onboarding-pricing',
  imports: [
    BrioButtonComponent,
    BrioIconComponent,
    BrioPillsComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    OnboardingSheetComponent,
  ],
  template: `
    <v-onboarding-sheet
      heading="Which plan suits you?"
      lead="Your account will run under it. You can change it later."
      [isNextDisabled]="!activePlanId()"
      (back)="handleBack()"
      (later)="routeToDashboard.emit()"
      (next)="onContinue.emit()"
    >
      @if (problem(); as problem) {
        <br-state kind="failed" heading="The plans did not load" [text]="problem" (action)="loadPlans()" />
      } @else if (!plans().length) {
        <div class="grid gap-4 sm:grid-cols-2" role="status" aria-label="Loading plans">
          @for (card of [1, 2, 3, 4]; track card) {
            <br-skeleton class="h-56" />
          }
        </div>
      } @else {
        <br-pills
          class="mb-4 sm:hidden"
          label="Plan to look at"
          [options]="pills()"
          [value]="visibleMobilePlan()"
          (valueChange)="visible.set($event ?? '')"
        />
        <ul class="grid gap-4 sm:grid-cols-2">
          @for (plan of plans(); track plan.id) {
            @let isCurrent = plan.id === activePlanId();
            <li
              class="flex-col rounded-lg border bg-raised p-5 sm:flex"
              [class]="
                (isCurrent ? 'border-brand ' : 'border-line ') +
                (visibleMobilePlan() === plan.id ? 'flex' : 'max-sm:hidden')
              "
            >
              <h2 class="font-bold">{{ plan.name }}</h2>
              <p class="mt-1 text-2xl font-black">
                {{ plan.price.text }}<span class="text-base font-normal text-ink-soft"> a month</span>
              </p>
              <ul class="mt-4 mb-5 flex flex-col gap-2">
                @for (line of plan.lines; track line) {
                  <li class="flex gap-2"><br-icon name="check" class="text-brand" />{{ line }}</li>
                }
              </ul>
              <br-button
                class="mt-auto"
                [variant]="isCurrent ? 'gray' : 'secondary'"
                [icon]="isCurrent ? 'check' : undefined"
                [label]="isCurrent ? 'Selected' : 'Select'"
                [busy]="choosing() === plan.id"
                [disabled]="!!choosing() && choosing() !== plan.id"
                (onClick)="selectPlan(plan)"
              />
            </li>
          }
          <li
            class="flex-col rounded-lg border border-dashed border-line-strong p-5 sm:flex"
            [class]="visibleMobilePlan() === custom ? 'flex' : 'max-sm:hidden'"
          >
            <h2 class="font-bold">Custom</h2>
            <p class="mt-1 mb-5 text-ink-soft">
              Many payments, many people or a connection to your own systems? We make a plan for you.
            </p>
            <br-button class="mt-auto" variant="secondary" label="Ask for a plan" (onClick)="showCustomPlan()" />
          </li>
        </ul>
      }
    </v-onboarding-sheet>
  `,
})
export class OnboardingPricingComponent extends SectionStep {
  private readonly subscriptions = inject(LumraSubscriptionsService);
  private readonly panels = inject(PanelService);
  private readonly loaded = signal<readonly PricingPlan[]>([]);
  private readonly subscription = this.store.selectSignal(getOnboardingSubscription);

  protected readonly custom = CUSTOM;
  protected readonly problem = signal('');
  protected readonly choosing = signal('');
  /** The marks follow the record, whenever the plans arrive. */
  protected readonly activePlanId = computed(() => this.subscription()?.planId);
  protected readonly plans = computed(() =>
    this.loaded()
      .toSorted((one, other) => one.price.amount - other.price.amount)
      .map((plan) => ({ ...plan, price: priceOf(plan), lines: linesOf(plan) })),
  );
  protected readonly visible = signal('');
  protected readonly visibleMobilePlan = computed(() => this.visible() || this.plans()[0]?.id);
  protected readonly pills = computed(() => [
    ...this.plans().map(({ name, id }) => ({ name, value: id })),
    { name: 'Custom', value: CUSTOM },
  ]);

  constructor() {
    super();
    void this.loadPlans();
  }

  protected async loadPlans(): Promise<void> {
    this.problem.set('');
    try {
      this.loaded.set((await this.subscriptions.getAllSubscriptionPlans()).items);
    } catch (failure) {
      this.problem.set(messageOf(failure));
    }
  }

  protected async selectPlan({ id: planId }: Pick<PricingPlan, 'id'>): Promise<void> {
    if (planId === this.activePlanId() || this.choosing()) return;
    this.choosing.set(planId);
    await this.saves.save({ subscription: { planId } });
    this.choosing.set('');
  }

  protected handleBack(): void {
    this.changeState('shareholder_verification');
  }

  protected showCustomPlan(): void {
    this.panels.openDialog(async () => CustomPlanComponent);
  }
}

/** Offers a call to those whom no plan suits. */
@Component({
  selector: 'v-custom-plan',
  imports: [BrioButtonComponent, BrioDialogComponent],
  template: `
    <br-dialog heading="A plan made for you">
      <p>Book a call with our team. We ask what you pay and collect, and make a plan of it.</p>
      <br-button dialogFooter icon="north_east" label="Book a call" (onClick)="openMeeting()" />
    </br-dialog>
  `,
})
export class CustomPlanComponent {
  protected openMeeting(): void {
    window.open(environment.MEETING_URL, '_blank', 'noopener');
  }
}

function priceOf({ price }: PricingPlan) {
  const symbol = getCurrencySymbol(price.currency, 'wide', 'en-US');
  return { ...price, symbol, text: moneyText(symbol, price.amount) };
}

function linesOf({ lumralocalAllowance: local, lumrainternationalAllowance: abroad, products = [] }: PricingPlan) {
  return [
    ...(local ? [`${local} local payments a month`] : []),
    ...(abroad ? [`${abroad} international payments a month`] : []),
    ...products,
  ];
}
