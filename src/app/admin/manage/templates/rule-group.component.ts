/*
 * Edits a tree of conditions by rendering itself again for each group inside a group. No rule is
 * changed in place: every edit builds a new group object and sets it on the `group` model. A
 * nested editor's new group reaches its parent, which puts it into a new list of rules and so
 * passes the change further up to the outermost editor. A nested group can't remove itself, so it
 * emits `removed` and its parent takes it out.
 */
import { Component, ElementRef, computed, inject, input, model, output } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioSelectComponent } from '@brio/select.component';
import {
  CHASER_CONFIG,
  type Condition,
  type Rule,
  type RuleGroup,
  isGroup,
  newCondition,
  newGroup,
  ruleText,
} from './chaser.rules';

/** Edits a group of conditions that reads like a sentence. Groups can be nested and collapsed. */
@Component({
  selector: 'app-rule-group',
  imports: [BrioButtonComponent, BrioIconButtonComponent, BrioSelectComponent],
  host: { role: 'group', class: 'block rounded-lg border border-line', '[attr.aria-label]': 'name()' },
  template: `
    @let rules = group().rules;
    <div class="flex items-center gap-2 p-2">
      <br-icon-button
        [label]="group().collapsed ? 'Expand conditions' : 'Collapse conditions'"
        [icon]="group().collapsed ? 'chevron_right' : 'keyboard_arrow_down'"
        (onClick)="change({ collapsed: !group().collapsed })"
      />
      @if (group().collapsed) {
        <span class="min-w-0 flex-1 truncate">{{ summary() || 'No conditions' }}</span>
      } @else {
        <br-select
          hideLabel
          class="w-full max-w-56"
          label="How they combine"
          [options]="combinations"
          [disabled]="disabled()"
          [value]="group().condition"
          (valueChange)="change({ condition: $event })"
        />
      }
      @if (nested() && !disabled()) {
        <br-icon-button class="ml-auto" label="Remove the group" icon="close" (onClick)="removed.emit()" />
      }
    </div>
    @if (!group().collapsed) {
      <ol class="flex flex-col gap-2 px-2" [class.pb-2]="disabled()">
        @for (rule of rules; track $index) {
          @let inner = asGroup(rule);
          <li class="flex items-start gap-2" [class.max-md:flex-col]="inner">
            <span
              class="flex w-8 shrink-0 items-center justify-end text-sm text-ink-soft"
              [class]="inner ? 'md:h-control' : 'h-control'"
              >{{ $first ? 'if' : group().condition }}</span
            >
            @if (inner) {
              <app-rule-group
                nested
                class="w-full min-w-0 flex-1"
                name="Group of conditions"
                [disabled]="disabled()"
                [group]="inner"
                (groupChange)="replace($index, $event)"
                (removed)="replace($index)"
              />
            } @else {
              @let condition = asCondition(rule);
              @let field = fieldOf(condition);
              <div class="flex min-w-0 flex-1 items-center gap-2 max-md:flex-wrap">
                @if (field) {
                  <br-select
                    hideLabel
                    class="min-w-0 flex-1 max-md:basis-full"
                    label="What to check"
                    [options]="fields"
                    [disabled]="disabled()"
                    [value]="field.key"
                    (valueChange)="changeField($index, $event)"
                  />
                  <span class="text-sm text-ink-soft">{{
                    condition.operator === '=' ? 'is' : condition.operator
                  }}</span>
                  <br-select
                    hideLabel
                    class="min-w-0 flex-1"
                    [label]="field.label"
                    [options]="field.values"
                    [disabled]="disabled()"
                    [value]="condition.value"
                    (valueChange)="replace($index, { ...condition, value: $event })"
                  />
                } @else {
                  <span class="flex min-h-control flex-1 items-center">{{ ruleText(condition) }}</span>
                }
              </div>
              @if (!disabled()) {
                <br-icon-button label="Remove the condition" icon="close" (onClick)="replace($index)" />
              }
            }
          </li>
        }
      </ol>
      @if (!disabled()) {
        <div data-add class="flex flex-wrap gap-1 p-2">
          <br-button variant="quiet" icon="add" label="Add condition" (onClick)="add(newCondition())" />
          <br-button variant="quiet" icon="add" label="Add group" (onClick)="add(newGroup())" />
        </div>
      }
    }
  `,
})
export class RuleGroupComponent {
  /**
   * Two-way: setting it also emits `groupChange`, which is how a parent editor hears of edits
   * further down.
   */
  readonly group = model.required<RuleGroup>();
  readonly name = input.required<string>();
  readonly disabled = input(false);
  /**
   * Lets the template write a bare `nested` attribute, which arrives as an empty string and has to
   * count as true. Only `false` itself, also the default, turns it off.
   */
  readonly nested = input(false, { transform: (value: unknown) => value !== false });
  readonly removed = output<void>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * The values are what the group stores as `condition`. The same word stands between its rules on
   * screen: "if" before the first, then "and" or "or".
   */
  protected readonly combinations = [
    { name: 'All of these apply', value: 'and' },
    { name: 'Any of these applies', value: 'or' },
  ];
  /**
   * The select needs names and values, so a field's key becomes the value that `changeField`
   * receives.
   */
  protected readonly fields = CHASER_CONFIG.map(({ key: value, label: name }) => ({ name, value }));
  protected readonly newCondition = newCondition;
  protected readonly newGroup = newGroup;
  protected readonly ruleText = ruleText;
  /**
   * Shown in place of the rules while the group is collapsed. A group without rules gives an empty
   * text, for which the template has its own words.
   */
  protected readonly summary = computed(() => ruleText(this.group()));

  /**
   * Gives the template a narrowed value to store in a variable: the group itself, or `undefined`
   * for a condition.
   */
  protected asGroup = (rule: Rule) => (isGroup(rule) ? rule : undefined);
  /**
   * A cast without a check, so it may be used only where `asGroup` has returned `undefined`, as in
   * the template.
   */
  protected asCondition = (rule: Rule) => rule as Condition;

  /** `undefined` for a stored condition that this editor doesn't know, which is kept as it is. */
  protected fieldOf({ field }: Condition) {
    return CHASER_CONFIG.find(({ key }) => key === field);
  }

  /**
   * Copies the group with some keys replaced, and keeps the rest, including keys this editor
   * doesn't know. The copy is needed because a signal given the same object again reports no
   * change. Whether the group is collapsed is stored in it too, so collapsing counts as a change
   * like any other.
   */
  protected change(changes: Partial<RuleGroup>): void {
    this.group.update((group) => ({ ...group, ...changes }));
  }

  protected add(rule: Rule): void {
    this.change({ rules: [...this.group().rules, rule] });
  }

  /**
   * Starts the condition afresh, since a value of the old field would rarely fit the new one.
   * Choosing `isReferralAccepted` gives the operator `=`, the value `false` and the entity
   * `referral`. An unknown key would find nothing, and `newCondition` would then fall back to the
   * first field.
   */
  protected changeField(index: number, key: string): void {
    this.replace(index, newCondition(CHASER_CONFIG.find((field) => field.key === key)));
  }

  /**
   * Replaces the rule at `index`, or removes it if no rule is given: with rules A, B and C,
   * `replace(1, D)` gives A, D, C and `replace(1)` gives A, C. After a removal the focus moves to
   * the first button for adding. `:scope >` limits the search to this group's own buttons, as
   * those of a nested group come earlier in the page.
   */
  protected replace(index: number, ...rule: Rule[]): void {
    this.change({ rules: this.group().rules.toSpliced(index, 1, ...rule) });
    // The clicked button disappears with its condition.
    if (!rule.length) this.host.querySelector<HTMLElement>(':scope > [data-add] button')?.focus();
  }
}
