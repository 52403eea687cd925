/*
 * Offers a fixed scale as five native radio inputs, hidden inside labels that show a face and its
 * caption. Selecting one passes its `value` to the inherited `enter`, and the template compares
 * the control's value with each face to choose colours and icon. The inputs share the control's
 * `id` as their name, which makes them one group for the browser. Label, message and error state
 * are tied to the group through ids derived from the same `id`.
 */
import { Component, model } from '@angular/core';

import { BrioControl, provideControl } from './control';
import type { IconName } from './icon-names';
import { BrioIconComponent } from './icon.component';
import { BrioMessageComponent } from './message.component';

/**
 * `name` is the visible caption and `value` is what the control holds, so a caption can be
 * reworded without affecting stored ratings.
 */
interface Face {
  name: string;
  value: string;
  icon: IconName;
  /**
   * Replaces `icon` while the face is selected, so that the choice shows by shape as well as by
   * colour.
   */
  selectedIcon: IconName;
}

/**
 * Drawn from left to right in this order, best first. The values must be unique, as they track the
 * rows and decide which face is selected. Caption and value can differ: "Okay" yields `average`,
 * not `okay`.
 */
const faces: readonly Face[] = [
  {
    name: 'Amazing',
    value: 'amazing',
    icon: 'sentiment_very_satisfied',
    selectedIcon: 'sentiment_very_satisfied-fill',
  },
  { name: 'Good', value: 'good', icon: 'sentiment_satisfied', selectedIcon: 'sentiment_satisfied-fill' },
  { name: 'Okay', value: 'average', icon: 'sentiment_neutral', selectedIcon: 'sentiment_neutral-fill' },
  { name: 'Bad', value: 'bad', icon: 'sentiment_dissatisfied', selectedIcon: 'sentiment_dissatisfied-fill' },
  {
    name: 'Terrible',
    value: 'terrible',
    icon: 'sentiment_very_dissatisfied',
    selectedIcon: 'sentiment_very_dissatisfied-fill',
  },
];

/** A rating on five faces. The value is "amazing", "good", "average", "bad" or "terrible". */
@Component({
  selector: 'br-rating',
  imports: [BrioIconComponent, BrioMessageComponent],
  providers: [provideControl(() => BrioRatingComponent)],
  host: { class: 'block' },
  template: `
    <div
      role="radiogroup"
      [attr.aria-labelledby]="id + '-label'"
      [attr.aria-describedby]="id + '-message'"
      [attr.aria-required]="required() || null"
      [attr.aria-invalid]="hasError() || null"
      (focusout)="leave($event)"
    >
      <span class="mb-1.5 block text-sm font-bold" [class.sr-only]="hideLabel()" [id]="id + '-label'">{{
        label()
      }}</span>
      <div class="flex gap-2">
        @for (face of faces; track face.value) {
          <label
            class="flex max-w-20 min-w-0 flex-1 cursor-pointer flex-col items-center gap-1 rounded-md border py-2 text-sm has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-focus"
            [class]="
              value() === face.value
                ? 'border-brand bg-brand-soft font-bold text-brand-strong'
                : 'border-line text-ink-soft hover:border-line-strong hover:text-ink'
            "
          >
            <input
              type="radio"
              class="sr-only"
              [name]="id"
              [checked]="value() === face.value"
              [disabled]="isDisabled()"
              (change)="enter(face.value)"
            />
            <br-icon class="size-6!" [name]="value() === face.value ? face.selectedIcon : face.icon" />
            {{ face.name }}
          </label>
        }
      </div>
    </div>
    <br-message [control]="this" />
  `,
})
export class BrioRatingComponent extends BrioControl<string | null> {
  /**
   * Null means not rated yet. With null, or a text that isn't among the values of `faces`, no face
   * is highlighted.
   */
  readonly value = model<string | null>(null);
  protected readonly faces = faces;
}
