/*
 * Asks for the reason why a company is rejected and hands it to whoever opened the dialog. The
 * text lives in one signal, which the textarea, the suggestion buttons and an optional preset all
 * write to, and from which the warning banner and the error are computed. Submitting only emits
 * the reason: the request is the opener's job, and it reports progress back through the busy
 * input. Cancelling closes the dialog without emitting.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, booleanAttribute, computed, inject, input, output, signal } from '@angular/core';

import { individualProfileRejectReason } from '@app/domain/onboarding/onboarding.data';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioTextareaComponent } from '@brio/textarea.component';
import { reasonSuggestions } from '../documents/reason.suggestions';

/** "OORA" stands for "out of risk appetite". */
const suggestions = [
  'Forged documents',
  'Incorporated in the last 7 days',
  'Client request',
  'Compliance review failed',
  'OORA Country UBO',
  'OORA Industry',
  'Client consistently providing wrong documents',
  'Regtech failed',
  'Junk uploads',
  'Client unresponsive',
  'Onboarding elsewhere',
];

/** Asks why a company is rejected. The opener acts on the reason. */
@Component({
  selector: 'v-reject-profile-modal',
  imports: [BrioBannerComponent, BrioButtonComponent, BrioPanelComponent, BrioTextareaComponent],
  template: `
    <br-panel heading="Reject client" [busy]="busy()" [done]="busy()">
      <p>
        <b>{{ company() }}</b> will have no access to the platform. The client will see your reason.
      </p>
      @if (isIndividualProfileReason()) {
        <br-banner kind="warning" text="The profile will also be marked as an individual’s." />
      }
      <br-textarea required label="Reason" [error]="isReasonMissing() ? 'Say why.' : null" [(value)]="reason" />
      @if (showSuggestions()) {
        <div class="flex flex-wrap gap-2">
          @for (text of filteredSuggestions(); track text) {
            <br-button size="sm" variant="gray" [label]="text" (onClick)="reason.set(text)" />
          }
        </div>
      }
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" [disabled]="busy()" (onClick)="cancel()" />
        <br-button variant="danger" label="Reject client" [busy]="busy()" (onClick)="submit()" />
      </ng-container>
    </br-panel>
  `,
})
export class RejectProfileModalComponent implements OnInit {
  readonly preSetReason = input('');
  readonly company = input<string>();
  /** Whether the opener is acting on the reason. */
  readonly busy = input(false, { transform: booleanAttribute });
  readonly onSubmit = output<string>();

  private readonly panel = inject(DialogRef);
  protected readonly reason = signal('');
  private readonly hasSubmitted = signal(false);
  /**
   * Stays false until the first submit, so the error doesn't greet someone who hasn't typed yet.
   * After that it follows the text, and spaces alone count as missing.
   */
  protected readonly isReasonMissing = computed(() => this.hasSubmitted() && !this.reason().trim());
  private readonly suggestions = reasonSuggestions(suggestions, this.reason);
  protected readonly filteredSuggestions = this.suggestions.filteredSuggestions;
  /**
   * A preset reason hides the suggestions for good, even after its text is edited.
   */
  protected readonly showSuggestions = computed(() => !this.preSetReason() && this.suggestions.showSuggestions());
  /**
   * Compares the exact text, so editing a single character of the preset reason removes the
   * warning.
   */
  protected readonly isIndividualProfileReason = computed(() => this.reason() === individualProfileRejectReason);

  /**
   * Inputs have no bound values yet during construction, so the preset is copied here. It is
   * copied once: a later change of the input doesn't overwrite what was typed.
   */
  ngOnInit(): void {
    this.reason.set(this.preSetReason());
  }

  submit(): void {
    // Set before emitting, so that a blank reason shows its error. The opener gets trimmed text: "
    // Client request " arrives as "Client request", and spaces alone arrive as an empty string.
    this.hasSubmitted.set(true);
    this.onSubmit.emit(this.reason().trim());
  }

  cancel(): void {
    this.panel.close();
  }
}
