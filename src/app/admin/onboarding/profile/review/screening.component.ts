/*
 * Lays out the money laundering and fraud decisions of one company or owner as selects, switches
 * and buttons. Every select and switch is bound to a SavedValue: it shows the value from there and
 * passes a change to its set method, which saves it on its own, so there's no submit button. The
 * checks and their details aren't handled here; the buttons only emit events for the parent to act
 * on. The parent reports a running check back through runningCheck.
 */
import { Component, input, output } from '@angular/core';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import {
  type AmlMatches,
  EOnboardingAMLStatusV4,
  type FraudDecision,
  fraudDecisions,
} from '@app/domain/onboarding/onboarding.checks';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioPopoverDirective } from '@brio/popover.directive';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { Constants } from '@app/core/constants';
import type { SavedValue } from './saved.value';

/**
 * Created by hand because the option names are built in code, outside any template where the pipe
 * could be applied.
 */
const enumFormatter = new EnumFormatterPipe();
/**
 * Only the name is formatted for display. The raw value is kept, as it's what the select hands to
 * SavedValue.set.
 */
const optionsOf = (values: readonly string[]) =>
  values.map((value) => ({ name: enumFormatter.transform(value), value }));

/**
 * Each name is a key of AmlMatches and also finds the matching entry in flags, so the spelling
 * must be the same as in the record. The array order is the order of the switches on screen.
 */
const matches: { name: keyof AmlMatches; label: string }[] = [
  { name: 'matchesPepEnrties', label: 'Politically exposed' },
  { name: 'matchesSanctionEntries', label: 'On a sanctions list' },
  { name: 'matchesAdverseMediaEntries', label: 'In adverse media' },
];

/** Operators' decisions on the screening of a company or one of its owners. */
@Component({
  selector: 'app-screening',
  imports: [
    BrioButtonComponent,
    BrioButtonDirective,
    BrioIconComponent,
    BrioPopoverDirective,
    BrioSelectComponent,
    BrioSwitchComponent,
  ],
  host: { class: 'grid gap-6 @2xl:grid-cols-2' },
  template: `
    <section class="flex flex-col gap-4">
      <div class="flex items-center gap-1">
        <p class="font-bold">Money laundering</p>
        <button brButton type="button" variant="icon" size="sm" aria-label="About the matches" [brPopover]="hint">
          <br-icon name="help" />
        </button>
        <ng-template #hint
          ><p class="max-w-72 text-sm">{{ amlText }}</p></ng-template
        >
      </div>
      <br-select
        label="AML status"
        [disabled]="!canChange()"
        [options]="amlStatusList"
        [value]="amlStatus().value()"
        [error]="amlStatus().error()"
        (valueChange)="amlStatus().set($event)"
      />
      @for (match of matches; track match.name) {
        @let flag = flags()[match.name];
        <br-switch
          showState
          [label]="match.label"
          [disabled]="!canChange()"
          [checked]="flag.value()"
          [busy]="flag.busy()"
          [error]="flag.error()"
          (checkedChange)="flag.set($event)"
        />
      }
      <div class="flex flex-wrap gap-2">
        @if (canChange()) {
          <br-button
            size="sm"
            variant="secondary"
            label="Run AML check"
            [busy]="runningCheck() === 'AML'"
            (onClick)="runAml.emit()"
          />
        }
        <br-button size="sm" variant="quiet" label="AML details" (onClick)="viewAml.emit()" />
      </div>
    </section>
    <section class="flex flex-col gap-4">
      <p class="flex min-h-control-sm items-center font-bold">Fraud</p>
      <br-select
        label="National database"
        [disabled]="!canChange()"
        [options]="fraudOptions"
        [value]="nationalDBStatus().value()"
        [error]="nationalDBStatus().error()"
        (valueChange)="nationalDBStatus().set($event)"
      />
      <br-select
        label="Online data"
        [disabled]="!canChange()"
        [options]="fraudOptions"
        [value]="onlineDataStatus().value()"
        [error]="onlineDataStatus().error()"
        (valueChange)="onlineDataStatus().set($event)"
      />
      <div class="flex flex-wrap gap-2">
        @if (canChange()) {
          <br-button
            size="sm"
            variant="secondary"
            label="Run fraud check"
            [busy]="runningCheck() === 'FRAUD'"
            (onClick)="runFraud.emit()"
          />
        }
        <br-button size="sm" variant="quiet" label="Fraud details" (onClick)="viewFraud.emit()" />
      </div>
    </section>
  `,
})
export class ScreeningComponent {
  /**
   * Undefined stands for a record without a status. A new choice shows at once; if it's refused,
   * the select returns to the value in the record and the error says why.
   */
  readonly amlStatus = input.required<SavedValue<EOnboardingAMLStatusV4 | undefined>>();
  /**
   * Needs an entry for every match listed above, since the template reads value, busy and error
   * from each without checking that it exists. Each flag has its own SavedValue, so one switch can
   * be busy or show an error while the others don't.
   */
  readonly flags = input.required<Record<keyof AmlMatches, SavedValue<boolean>>>();
  readonly nationalDBStatus = input.required<SavedValue<FraudDecision | undefined>>();
  readonly onlineDataStatus = input.required<SavedValue<FraudDecision | undefined>>();
  /**
   * When false, the selects and switches are disabled and the buttons that run a check disappear.
   * The buttons for the details stay, so the results can still be read.
   */
  readonly canChange = input.required<boolean>();
  /** The check that is running. */
  readonly runningCheck = input<string | null>(null);
  /**
   * These events carry no data, so the parent has to know which company or owner they concern. A
   * run button shows as busy only while runningCheck is exactly 'AML' or 'FRAUD'; any other text
   * leaves both idle.
   */
  readonly runAml = output<void>();
  readonly viewAml = output<void>();
  readonly runFraud = output<void>();
  readonly viewFraud = output<void>();

  protected readonly amlText = Constants.AML_CHECK_TOOLTIP;
  /**
   * The options come from the enum itself, so a status added there appears in the select without a
   * change here.
   */
  protected readonly amlStatusList = optionsOf(Object.values(EOnboardingAMLStatusV4));
  protected readonly fraudOptions = optionsOf(fraudDecisions);
  /**
   * Templates can reach only members of the component, so the constant is exposed through a field.
   */
  protected readonly matches = matches;
}
