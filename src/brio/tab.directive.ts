import { Directive, TemplateRef, booleanAttribute, computed, contentChild, input } from '@angular/core';

/** One tab of `br-tabs`. What it holds stands in an `<ng-template>`, drawn only while the tab is open. */
@Directive({ selector: 'br-tab' })
export class BrioTabDirective {
  readonly heading = input.required<string>();
  /** By what the tab is known to its host; without one, by its heading. */
  readonly id = input<string | number>();
  readonly badge = input<string | number | null>();
  readonly disabled = input(false, { transform: booleanAttribute });
  /** Keeps its content as it is while another one is open: half-typed edits are not lost. */
  readonly keep = input(false, { transform: booleanAttribute });

  readonly content = contentChild(TemplateRef, { descendants: false });
  readonly key = computed(() => this.id() ?? this.heading());
}
