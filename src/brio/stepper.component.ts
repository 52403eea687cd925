import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ElementRef,
  Injector,
  TemplateRef,
  afterNextRender,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  output,
} from '@angular/core';

import { BrioIconComponent } from './icon.component';
import { focusStart } from './step-focus';

export interface BrioStep {
  id: string | number;
  title: string;
  active?: boolean;
  completed?: boolean;
  failed?: boolean;
  hidden?: boolean;
  /** A second line, if the steps are below each other. */
  detail?: string;
  /** The content of the step while it is active. */
  open?: TemplateRef<unknown>;
  /** The content of the step once it is completed. */
  summary?: TemplateRef<unknown>;
}

/**
 * The steps of a task, in a row or, with `vertical`, below each other. If the row has no room, only the current step is shown,
 * and opens the list of all. With `revisable`, completed steps can be clicked, with `anyOrder` all: `onSelect` reports which.
 * The focus follows the user into each new step, to the first heading or field after the stepper.
 */
@Component({
  selector: 'br-stepper',
  imports: [BrioIconComponent, NgTemplateOutlet],
  host: { class: 'block' },
  templateUrl: './stepper.component.html',
})
export class BrioStepperComponent {
  readonly steps = input.required<readonly BrioStep[]>();
  readonly vertical = input(false, { transform: booleanAttribute });
  readonly revisable = input(false, { transform: booleanAttribute });
  readonly anyOrder = input(false, { transform: booleanAttribute });
  readonly onSelect = output<BrioStep>();

  protected readonly shown = computed(() =>
    this.steps()
      .filter((step) => !step.hidden)
      .map((step, index) => ({ ...step, step, number: index + 1, ...look(step), view: view(step) })),
  );
  /** Classes that show the names in a row if the width suffices for their length. The longest need more than a panel's width. */
  protected readonly room = computed(() => {
    const length = this.shown().reduce((sum, { title }) => sum + title.length + 6, 0);
    if (length > 70) return { row: '@3xl:flex', one: '@3xl:hidden' };
    return length > 46 ? { row: '@md:flex', one: '@md:hidden' } : { row: '@sm:flex', one: '@sm:hidden' };
  });
  /** The step shown if there is no room for all: the active one, else the last completed one, else the first. */
  protected readonly current = computed(() => {
    const steps = this.shown();
    return steps.find((step) => step.active) ?? steps.findLast((step) => step.completed) ?? steps[0];
  });
  private readonly activeId = computed(() => this.shown().find((step) => step.active)?.id);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const injector = inject(Injector);
    let last: BrioStep['id'] | undefined;
    effect(() => {
      const id = this.activeId();
      if (last !== undefined && id !== undefined && id !== last) afterNextRender(() => focusStart(host), { injector });
      last = id ?? last;
    });
  }
}

function look({ active, completed, failed }: BrioStep): { state: string; ring: string; words: string } {
  if (failed) return { state: 'failed', ring: 'bg-error text-on-brand', words: 'font-bold text-error' };
  if (active) return { state: '', ring: 'bg-brand text-on-brand', words: 'font-bold' };
  if (completed) return { state: 'done', ring: 'bg-brand-soft text-brand', words: 'text-ink-soft' };
  return { state: '', ring: 'border border-line-strong text-ink-soft', words: 'text-ink-soft' };
}

function view({ active, completed, open, summary }: BrioStep): TemplateRef<unknown> | undefined {
  return active ? open : completed ? summary : undefined;
}
