/*
 * Draws a heading button and the panel that it opens, and creates the panel's content only when
 * needed. The button writes to `open`, which a parent can bind as well, and the panel follows. An
 * `input` event from any field inside bubbles up to the host and switches the panel to keeping its
 * content after closing. The component also provides itself as `CollapsibleSection`, so code that
 * injects that token gets this very instance.
 */
import { AccordionContent, AccordionPanel, AccordionTrigger } from '@angular/aria/accordion';
import { Component, ElementRef, booleanAttribute, inject, input, model, signal } from '@angular/core';

import { CollapsibleSection } from './faulty-fields';
import { headingLevel } from './heading-level';
import { BrioIconComponent } from './icon.component';

/** One section of a `br-accordion`. `[itemStatus]`, such as a badge, appears beside its heading. */
@Component({
  selector: 'br-accordion-item',
  imports: [AccordionContent, AccordionPanel, AccordionTrigger, BrioIconComponent],
  providers: [{ provide: CollapsibleSection, useExisting: BrioAccordionItemComponent }],
  host: { class: 'block', '(input)': 'hasTypedText.set(true)' },
  template: `
    <div role="heading" [attr.aria-level]="level">
      <button
        ngAccordionTrigger
        class="flex min-h-12 w-full items-center gap-3 rounded-md py-2 text-left font-bold hover:text-brand aria-disabled:cursor-not-allowed aria-disabled:text-ink-faint"
        [panel]="panel"
        [disabled]="disabled()"
        [(expanded)]="open"
      >
        <span class="min-w-0 flex-1">{{ heading() }}</span>
        <ng-content select="[itemStatus]" />
        <br-icon
          name="keyboard_arrow_down"
          class="text-ink-soft transition-transform duration-quick"
          [class.rotate-180]="open()"
        />
      </button>
    </div>
    <div ngAccordionPanel #panel="ngAccordionPanel" class="[&[inert]]:hidden" [preserveContent]="hasTypedText()">
      <ng-template ngAccordionContent>
        <div class="pt-1 pb-5"><ng-content /></div>
      </ng-template>
    </div>
  `,
})
export class BrioAccordionItemComponent implements CollapsibleSection {
  readonly heading = input.required<string>();
  readonly open = model(false);
  /**
   * A bare `disabled` attribute counts as true, and `disabled="false"` as false.
   */
  readonly disabled = input(false, { transform: booleanAttribute });

  /** Once the user has typed here, the closed section keeps its content, so that `Unsaved` still finds the text. */
  protected readonly hasTypedText = signal(false);
  readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * Worked out once, while the component is built, so it doesn't follow later changes in the page
   * around it.
   */
  protected readonly level = headingLevel();
}
