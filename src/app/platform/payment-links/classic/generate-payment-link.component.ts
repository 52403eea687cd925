/*
 * Takes a payment link through three steps in one panel: fill in, check, and show the result. The
 * form emits a draft, which is stored here with its series fields and shown in the preview.
 * Confirming merges the draft with the preview's notification choices and sends it, either as a
 * new link or in place of an existing one. The step signal decides what is visible, and the state
 * that has to outlive the preview is held in this component.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, input, signal, viewChild } from '@angular/core';

import { ConflictError } from '@app/core/requests/failure';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import {
  type CreatePaymentLinkRq,
  PaymentFrequencies,
  type PaymentLinkDetails,
} from '@app/domain/payment-links/payment.link';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioStepperComponent } from '@brio/stepper.component';
import { PaymentLinkSuccessComponent } from '@app/platform/payment-links/payment-link-success.component';
import { linkActions } from '@app/platform/payment-links/link.actions';
import { seriesNote } from '@app/platform/payment-links/link.frequencies';
import { PaymentLinkFormComponent } from './payment-link-form.component';
import { PreviewPaymentLinkComponent } from './preview-payment-link.component';

/**
 * These numbers double as the ids in steps() and as the cases of the template's switch, so they
 * have to change together.
 */
const FORM = 0;
const PREVIEW = 1;
const SUCCESS = 2;

/** Creates or changes a payment link that is paid once: a form, a last look, and the finished link. */
@Component({
  selector: 'app-generate-payment-link',
  imports: [
    BrioBannerComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    BrioStepperComponent,
    PaymentLinkFormComponent,
    PaymentLinkSuccessComponent,
    PreviewPaymentLinkComponent,
  ],
  template: `
    <br-panel
      [heading]="isUpdateSelected() ? 'Change payment link' : 'Create payment link'"
      [busy]="sending.busy() || form().busy()"
      [done]="step() === success"
    >
      <br-stepper panelBar class="py-4" [steps]="steps()" />
      @if (step() !== success && seriesNote(replacedLink()); as note) {
        <br-banner kind="info" [text]="note" />
      }
      <!-- The form is only hidden, so that going back loses nothing. -->
      <app-payment-link-form [hidden]="step() !== 0" [formData]="submittedFormData()" (onSubmit)="onSubmit($event)" />
      @if (step() === preview) {
        <app-preview-payment-link
          [formData]="draft()!"
          [choices]="form().choices"
          [(byEmail)]="byEmail"
          [(bySms)]="bySms"
        />
      }
      @if (step() === success) {
        <app-payment-link-success [links]="generatedPaymentLink()" />
      }
      <ng-container panelFooter>
        @switch (step()) {
          @case (0) {
            <br-button type="submit" form="payment-link" label="Continue" [busy]="form().busy()" />
          }
          @case (1) {
            <br-button variant="secondary" label="Back" [disabled]="sending.busy()" (onClick)="backToEdit()" />
            <br-button
              [label]="isUpdateSelected() ? 'Save changes' : 'Create payment link'"
              [busy]="sending.busy()"
              (onClick)="submitData()"
            />
          }
          @default {
            <br-button label="Done" (onClick)="close()" />
          }
        }
      </ng-container>
    </br-panel>
  `,
})
export class GeneratePaymentLinkComponent {
  /** The link to change or to copy. */
  readonly submittedFormData = input<PaymentLinkDetails>();
  readonly isUpdateSelected = input(false);

  /**
   * The link that will be replaced. It is undefined for a new link and also for a copy, where
   * submittedFormData is set but isUpdateSelected is false.
   */
  protected readonly replacedLink = computed(() => (this.isUpdateSelected() ? this.submittedFormData() : undefined));
  private readonly panel = inject(DialogRef);
  private readonly actions = linkActions();
  protected readonly sending = oneAtATime();
  /**
   * Required works because the form is hidden rather than removed, so it exists in every step.
   */
  protected readonly form = viewChild.required(PaymentLinkFormComponent);
  /**
   * Exists only while the preview step is rendered, and is undefined in the others.
   */
  private readonly previewScreen = viewChild(PreviewPaymentLinkComponent);
  protected readonly step = signal(FORM);
  /**
   * On step 1, for example, Details is completed, Last look is active and Link is neither.
   */
  protected readonly steps = computed(() =>
    ['Details', 'Last look', 'Link'].map((title, id) => ({
      id,
      title,
      active: id === this.step(),
      completed: id < this.step(),
    })),
  );
  /**
   * A template can reach only members of its class, so the function and the two constants below
   * are exposed here.
   */
  protected readonly seriesNote = seriesNote;
  protected readonly preview = PREVIEW;
  protected readonly success = SUCCESS;
  protected readonly draft = signal<CreatePaymentLinkRq | undefined>(undefined);
  /** How the payer is told. Kept while the client goes back to the form. */
  protected readonly byEmail = signal(true);
  /**
   * May stay true after the phone number is removed. The preview's notifications() takes the
   * missing number into account.
   */
  protected readonly bySms = signal(false);
  protected readonly generatedPaymentLink = signal<readonly PaymentLinkDetails[]>([]);

  /**
   * The series fields are spread last, so they win over what the form put in the draft. The draft
   * has to be set by the time the preview renders, since the template asserts that it exists.
   */
  protected onSubmit(draft: CreatePaymentLinkRq): void {
    this.draft.set({ ...draft, ...seriesOf(this.replacedLink()) });
    this.step.set(PREVIEW);
  }

  /**
   * Keeps the draft and both notification choices; the next submit overwrites the draft.
   */
  protected backToEdit(): void {
    this.step.set(FORM);
  }

  protected submitData(): Promise<void> {
    return this.sending.run(async () => {
      try {
        // Both assertions hold because the button that calls this is shown in the preview step
        // alone.
        const request = { ...this.draft()!, ...this.previewScreen()!.notifications() };
        this.generatedPaymentLink.set(await this.actions.send(request, this.replacedLink()));
        // Reached only when sending succeeded. After a failure the step stays at the preview, so
        // the client can try again with the same draft.
        this.step.set(SUCCESS);
      } catch (failure) {
        this.actions.showError(failure);
        // The link can't be replaced any more, and the list shows its current state.
        if (failure instanceof ConflictError) this.close();
      }
    });
  }

  protected close(): void {
    this.panel.close();
  }
}

/** Links created here are paid once. Changing a link doesn't end the series it belongs to. */
function seriesOf(link?: PaymentLinkDetails): Partial<CreatePaymentLinkRq> {
  // A link that isn't replaced, or isn't recurring, becomes one-time. A recurring one hands its
  // own four values on, so a monthly link stays monthly after a change of amount.
  const oneTime = { isRecurring: false, paymentFrequency: PaymentFrequencies.ONE_TIME };
  // The explicit undefined values matter: spread over the draft, they clear any occurrence or
  // duration it holds.
  if (!link?.isRecurring) return { ...oneTime, occurrence: undefined, duration: undefined };
  const { isRecurring, paymentFrequency, occurrence, duration } = link;
  return { isRecurring, paymentFrequency, occurrence, duration };
}
