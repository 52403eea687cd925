/*
 * Builds the steps of the menu from the open section, which the parent passes in, and the progress
 * in the store. The stepper identifies a section by its screen number, the rest of the onboarding
 * by a text key, and keys translates between them. A click doesn't change the open section here:
 * it's emitted, and the menu follows once the parent has updated the inputs. The menu's own state
 * is just whether it's unfolded on a phone.
 */
import { Component, TemplateRef, computed, inject, input, output, signal, viewChild } from '@angular/core';
import { Store } from '@ngrx/store';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { EOnboardingState } from '@app/domain/onboarding/onboarding.record';
import { getOnboardingProgress, isCompanyTypeSoleTrader } from '@app/domain/onboarding/onboarding.v4.selector';
import { BrioIconComponent } from '@brio/icon.component';
import { type BrioStep, BrioStepperComponent } from '@brio/stepper.component';
import { EOnboardingScreenFlow, keyOf, screenOf } from './onboarding.screens';
import type { SectionChange } from './section.step';

const { BUSINESS_INFORMATION, BUSINESS_QUESTIONNAIRE, COMPANY_DOCUMENTS } = EOnboardingScreenFlow;
const { SHAREHOLDER_INFORMATION, SHAREHOLDER_VERIFICATION, PRICING } = EOnboardingScreenFlow;
/**
 * The order here is the order in the menu, and it also gives the position shown as, say, 2 of 6.
 */
const sections = [
  ...[BUSINESS_INFORMATION, BUSINESS_QUESTIONNAIRE, COMPANY_DOCUMENTS],
  ...[SHAREHOLDER_INFORMATION, SHAREHOLDER_VERIFICATION, PRICING],
];
/**
 * Sections with more than one step, by key. The order has to match the step numbers, which count
 * from 1: Details is 1 and Address is 2.
 */
const subSteps: Readonly<Record<string, string[]>> = { business_information: ['Details', 'Address'] };

/** The sections of the onboarding and which of them are done. On a phone, only the current one shows until the menu is opened. */
@Component({
  selector: 'v-onboarding-menu',
  imports: [BrioIconComponent, BrioStepperComponent],
  host: { class: 'block' },
  template: `
    <nav aria-label="Your application">
      <div class="flex items-baseline justify-between text-sm text-ink-soft md:mb-5">
        <button
          type="button"
          class="flex min-h-10 items-center gap-1 rounded-md md:hidden"
          [attr.aria-expanded]="showMenu()"
          (click)="showMenu.set(!showMenu())"
        >
          <span
            >{{ position() }} of {{ steps().length }}: <b class="text-ink">{{ current()?.title }}</b></span
          >
          <br-icon name="keyboard_arrow_down" [class.rotate-180]="showMenu()" />
        </button>
        <span class="max-md:hidden">Step {{ position() }} of {{ steps().length }}</span>
        <button type="button" class="br-link text-sm" (click)="routeToDashboard.emit()">Overview</button>
      </div>
      <div class="max-md:py-4" [class.max-md:hidden]="!showMenu()">
        <br-stepper vertical anyOrder [steps]="steps()" (onSelect)="onSelectItem(keys[$event.id], 1)" />
        <ng-template #subStepList>
          <ul class="-mt-2 text-sm">
            @for (subStep of subSteps[selectedItem()]; track subStep) {
              <li>
                <button
                  type="button"
                  class="min-h-8 rounded-md text-left underline-offset-4 hover:underline max-md:min-h-10"
                  [class]="$index + 1 === selectedSubItem() ? 'font-bold' : 'text-ink-soft'"
                  [attr.aria-current]="$index + 1 === selectedSubItem() ? 'step' : null"
                  (click)="onSelectItem(selectedItem(), $index + 1)"
                >
                  {{ subStep }}
                </button>
              </li>
            }
          </ul>
        </ng-template>
      </div>
    </nav>
  `,
})
export class OnboardingMenuComponent {
  /** Key of the open section, and the number of the step in it. */
  readonly selectedItem = input('');
  /**
   * Counts from 1, so the template compares it with the index plus 1.
   */
  readonly selectedSubItem = input(1);
  readonly onSelect = output<SectionChange>();
  readonly routeToDashboard = output<void>();

  protected readonly subSteps = subSteps;
  /**
   * A required query can't be read before the view exists. As steps reads it, steps mustn't be
   * used in the constructor.
   */
  private readonly subStepList = viewChild.required<TemplateRef<unknown>>('subStepList');
  protected readonly showMenu = signal(false);
  /**
   * Object keys become strings, but looking one up by its screen number still works, as the
   * template does with the id of the selected step.
   */
  protected readonly keys: Readonly<Record<string | number, string>> = Object.fromEntries(
    sections.map((screen) => [screen, keyOf(screen)]),
  );

  private readonly store = inject(Store);
  private readonly isSoleTrader = this.store.selectSignal(isCompanyTypeSoleTrader);
  private readonly progress = this.store.selectSignal(getOnboardingProgress);
  /**
   * Recalculated when the open section, the progress or the kind of company changes. Only sections
   * listed in subSteps get the template with the inner steps.
   */
  protected readonly steps = computed((): BrioStep[] =>
    sections.map((id) => {
      const key = this.keys[id];
      const active = key === this.selectedItem();
      return {
        id,
        title: this.titleOf(key),
        active,
        completed: this.isComplete(id),
        open: key in subSteps ? this.subStepList() : undefined,
      };
    }),
  );
  /**
   * Undefined while selectedItem matches no section, as with its default, so the template has to
   * allow for that.
   */
  protected readonly current = computed(() => this.steps().find(({ active }) => active));
  /**
   * The third section has index 2 and gives 3. If none is active, findIndex returns -1 and the
   * position is 0.
   */
  protected readonly position = computed(() => this.steps().findIndex(({ active }) => active) + 1);

  /**
   * Choosing a section in the stepper passes 1 and so opens its first step, while an inner step
   * passes its own number. The phone menu folds up in both cases.
   */
  onSelectItem(item: string, subItem?: number): void {
    this.showMenu.set(false);
    this.onSelect.emit({ item, subItem });
  }

  private isComplete(screen: EOnboardingScreenFlow): boolean {
    // Progress is recorded by state, so each state is translated to its screen before comparing. A
    // section at 99 percent, or without an entry, isn't complete.
    return this.progress().some(
      ({ state, percentageCompleted }) => percentageCompleted === 100 && screenOf[state as EOnboardingState] === screen,
    );
  }

  /** Uses the same names as the cards of the overview. */
  private titleOf(key: string): string {
    // Keys and titles differ in wording, so a key that starts with 'company_' is titled as
    // 'business_'. This affects the title alone; the key that's emitted stays the same.
    const section = key.replace('company_', 'business_');
    // A sole trader has no shareholders: 'shareholder_information' would be titled from
    // 'business_owner_information'.
    const name = this.isSoleTrader() ? section.replace('shareholder', 'business_owner') : section;
    const [firstLetter, ...otherLetters] = new EnumFormatterPipe().transform(name);
    // Keeps the first letter as formatted and lowers the rest, so 'Business Owner' would become
    // 'Business owner'.
    return firstLetter + otherLetters.join('').toLowerCase();
  }
}
