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
      .map((step, index) => ({ ...step, step, number: index + 1, ...styleOf(step), view: contentOf(step) })),
  );
  /** Classes that show the names in a row if the width suffices for their length. The longest need more than a panel's width. */
  protected readonly breakpoints = computed(() => {
    const length = this.shown().reduce((sum, { title }) => sum + title.length + 6, 0);
    if (length > 70) return { row: '@3xl:flex', currentOnly: '@3xl:hidden' };
    return length > 46
      ? { row: '@md:flex', currentOnly: '@md:hidden' }
      : { row: '@sm:flex', currentOnly: '@sm:hidden' };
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
    let lastId: BrioStep['id'] | undefined;
    effect(() => {
      const id = this.activeId();
      if (lastId !== undefined && id !== undefined && id !== lastId)
        afterNextRender(() => focusStart(host), { injector });
      lastId = id ?? lastId;
    });
  }
}

function styleOf({ active, completed, failed }: BrioStep): {
  state: string;
  circleClasses: string;
  textClasses: string;
} {
  if (failed) return { state: 'failed', circleClasses: 'bg-error text-on-brand', textClasses: 'font-bold text-error' };
  if (active) return { state: '', circleClasses: 'bg-brand text-on-brand', textClasses: 'font-bold' };
  if (completed) return { state: 'done', circleClasses: 'bg-brand-soft text-brand', textClasses: 'text-ink-soft' };
  return { state: '', circleClasses: 'border border-line-strong text-ink-soft', textClasses: 'text-ink-soft' };
}

function contentOf({ active, completed, open, summary }: BrioStep): TemplateRef<unknown> | undefined {
  return active ? open : completed ? summary : undefined;
}
