/*
 * Lets an operator draw up a list of things to ask a company for, in a dialog with one or more
 * rows. The rows live in a single signal that is replaced on every edit, never changed in place.
 * On finishing, `requestLines` turns the filled rows into plain text lines, which are emitted
 * before the dialog closes. Cancelling closes it without emitting.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, OnInit, inject, output, signal } from '@angular/core';

import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { BrioSelectComponent } from '@brio/select.component';

/** One thing to ask for: its section (`status`), the kind of answer, and what we need (`taxId`). */
interface RequestedInformation {
  /**
   * Holds a `value` from `section`, or null while none is chosen. The line then has no section in
   * front.
   */
  status: string | null;
  inputType: string | null;
  /**
   * The only field that a row needs: rows where it is blank are left out of the result.
   */
  taxId: string | null;
}

/** Collects what to ask a company for. The opener puts it into a message, which the operator then sends. */
@Component({
  selector: 'v-request-additinal-information',
  imports: [BrioButtonComponent, BrioIconButtonComponent, BrioInputComponent, BrioPanelComponent, BrioSelectComponent],
  template: `
    <br-panel inSteps heading="Request information" [done]="isDone()">
      @for (row of requiredInformation(); track $index) {
        <fieldset class="grid gap-4 border-b border-line pb-5 sm:grid-cols-2">
          <legend class="sr-only">Question {{ $index + 1 }}</legend>
          <br-select
            label="Section"
            [options]="section"
            [value]="row.status"
            (valueChange)="change($index, { status: $event })"
          />
          <br-select
            label="Kind of answer"
            [options]="inputType"
            [value]="row.inputType"
            (valueChange)="change($index, { inputType: $event })"
          />
          <div class="flex items-end gap-2 sm:col-span-2">
            <br-input
              class="flex-1"
              label="What we need"
              [error]="isSubmitted() && !requestLines() ? 'Say what you need.' : ''"
              [value]="row.taxId ?? ''"
              (valueChange)="change($index, { taxId: $event })"
            />
            @if (requiredInformation().length > 1) {
              <br-icon-button icon="delete" [label]="'Remove question ' + ($index + 1)" (onClick)="remove($index)" />
            }
          </div>
        </fieldset>
      }
      <br-button variant="secondary" icon="add" label="Ask for more" (onClick)="addNewSection()" />
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" (onClick)="close()" />
        <br-button label="Write message" (onClick)="finish()" />
      </ng-container>
    </br-panel>
  `,
})
export class RequestAdditinalInformationComponent implements OnInit {
  /** What is asked for, one line each. */
  readonly submitted = output<string[]>();

  private readonly panel = inject(DialogRef);
  protected readonly isDone = signal(false);
  /**
   * Keeps the error hidden until the first attempt to finish. After that it shows on each row
   * while all rows are blank, and goes away as soon as one has text.
   */
  protected readonly isSubmitted = signal(false);
  protected readonly requiredInformation = signal<RequestedInformation[]>([]);
  protected readonly section = [
    { value: 'bussiness_information', name: 'Business information' },
    { value: 'ubo_information', name: 'UBO information' },
  ];
  protected readonly inputType = [
    { name: 'Input', value: 'input' },
    { name: 'Dropdown', value: 'dropdown' },
  ];

  ngOnInit(): void {
    // Starts with one empty row, so there is something to fill in. The delete button appears only
    // from two rows on, which keeps at least one.
    this.addNewSection();
  }

  addNewSection(): void {
    this.requiredInformation.update((rows) => [...rows, { status: null, inputType: null, taxId: null }]);
  }

  protected remove(index: number): void {
    this.requiredInformation.update((rows) => rows.filter((_, rowIndex) => rowIndex !== index));
  }

  protected change(index: number, changes: Partial<RequestedInformation>): void {
    // Copies the edited row and keeps the others as they are. The new array is what makes the
    // signal notify the template.
    this.requiredInformation.update((rows) =>
      rows.map((row, rowIndex) => (rowIndex === index ? { ...row, ...changes } : row)),
    );
  }

  /**
   * Returns undefined instead of an empty array, because an empty array is truthy and both the
   * error check and `finish` test the result for truth.
   */
  protected requestLines(): string[] | undefined {
    const lines = this.requiredInformation()
      .filter(({ taxId }) => taxId?.trim())
      .map(({ status, inputType, taxId }) => {
        // The lookup turns the stored value into its visible name.
        const name = this.section.find(({ value }) => value === status)?.name;
        const answerHint = inputType === 'dropdown' ? ' (please choose one)' : '';
        // A row with `ubo_information`, `dropdown` and " Passport " becomes "UBO information:
        // Passport (please choose one)". With neither choice made it is just "Passport". The
        // filter above has ruled out null, hence the assertion.
        return `${name ? `${name}: ` : ''}${taxId!.trim()}${answerHint}`;
      });
    return lines.length ? lines : undefined;
  }

  protected finish(): void {
    this.isSubmitted.set(true);
    // With nothing to ask for, the dialog stays open and the error appears.
    if (!this.requestLines()) return;
    this.isDone.set(true);
    // Emitted before closing, since closing destroys the component and an output can't emit after
    // that.
    this.submitted.emit(this.requestLines()!);
    this.panel.close();
  }

  protected close(): void {
    this.panel.close();
  }
}
