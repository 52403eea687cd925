/*
 * Shows the buttons, icon buttons and links of the design system side by side, so that their looks
 * can be compared on one page. The left column is built from a list of samples, each drawn three
 * times: normal, disabled and busy. Sizes, full width and icons are written out by hand in the
 * right column. Nothing here reacts to a click, and the class holds only the list that the
 * template loops over.
 */
import { Component } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective, ButtonVariant } from '@brio/button.directive';
import { BrioIconButtonComponent } from '@brio/icon-button.component';

/**
 * The loop tracks rows by variant, so a variant may appear only once among the samples. Seven
 * samples with three states each make 21 buttons.
 */
@Component({
  selector: 'sheet-buttons',
  imports: [BrioButtonComponent, BrioButtonDirective, BrioIconButtonComponent],
  template: `
    <h2 class="mb-6 text-xl font-black">Buttons and links</h2>
    <div class="flex flex-wrap items-start gap-10">
      <div class="flex max-w-full flex-col gap-4">
        @for (sample of samples; track sample.variant) {
          <div class="flex flex-wrap items-center gap-5">
            <span class="w-24 text-sm text-ink-soft">{{ sample.variant }}</span>
            <br-button [label]="sample.label" [variant]="sample.variant" />
            <br-button disabled [label]="sample.label" [variant]="sample.variant" />
            <br-button busy [label]="sample.label" [variant]="sample.variant" />
          </div>
        }
        <div class="flex flex-wrap items-center gap-5">
          <span class="w-24 text-sm text-ink-soft">icon</span>
          <br-icon-button label="Refresh" icon="refresh" />
          <br-icon-button label="Refresh, disabled" icon="refresh" disabled />
          <br-icon-button label="Refresh, busy" icon="refresh" busy />
          <br-icon-button label="Refresh, small" icon="refresh" size="sm" />
        </div>
        <div class="flex flex-wrap items-center gap-5">
          <span class="w-24 text-sm text-ink-soft">link</span>
          <a href="kit" class="br-link">Add a recipient</a>
          <a href="kit" brButton variant="secondary">Open the wallet</a>
        </div>
      </div>
      <div class="flex flex-col gap-4">
        <div class="flex items-end gap-4">
          <br-button size="lg">Continue</br-button>
          <br-button>Continue</br-button>
          <br-button size="small">Continue</br-button>
        </div>
        <br-button class="w-full" size="lg" label="As wide as its place" />
        <br-button variant="quiet" icon="upload" label="Upload" />
        <br-button variant="secondary" icon="download" label="Export" />
      </div>
    </div>
  `,
})
export class ButtonsSectionComponent {
  /**
   * The explicit type keeps each variant a ButtonVariant instead of a plain string, so a misspelt
   * one fails to compile. A variant added to ButtonVariant doesn't appear here by itself; it needs
   * its own entry.
   */
  protected readonly samples: { variant: ButtonVariant; label: string }[] = [
    { variant: 'primary', label: 'Send money' },
    { variant: 'secondary', label: 'Add funds' },
    { variant: 'gray', label: 'Copy details' },
    { variant: 'dark', label: 'Get started' },
    { variant: 'quiet', label: 'Upload' },
    { variant: 'danger', label: 'Block card' },
    { variant: 'quiet-danger', label: 'Reject' },
  ];
}
