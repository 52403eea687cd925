/*
 * Connects a file drop field to a `LinkInvoice`, which holds the state. Picking and removing
 * change that object's signals, and `files` follows from them. Nothing is uploaded here.
 */
import { Component, computed, input } from '@angular/core';

import { type BrioFile, BrioFileDropComponent } from '@brio/file-drop.component';
import { shortKey } from './link.form';
import { type LinkInvoice, invoiceDownload } from './link.invoice';

/** The field for a link's invoice. */
@Component({
  selector: 'app-link-invoice',
  imports: [BrioFileDropComponent],
  host: { class: 'block' },
  template: `
    <br-file-drop
      optional
      label="Invoice"
      [accept]="accept()"
      [maxMegabytes]="maxMegabytes()"
      [files]="files()"
      (picked)="invoice().select($event[0])"
      (removed)="invoice().remove()"
      (opened)="download.open(invoice().stored())"
    />
  `,
})
export class LinkInvoiceComponent {
  readonly invoice = input.required<LinkInvoice>();
  readonly accept = input('.pdf');
  readonly maxMegabytes = input(10);

  protected readonly download = invoiceDownload();
  /**
   * A newly picked file hides the stored one, the same precedence that `storageKey` applies on
   * submit. A stored invoice has no file name, so its shortened key stands in.
   */
  protected readonly files = computed((): BrioFile[] => {
    const { upload, stored } = this.invoice();
    if (upload()) return [upload()!];
    return stored() ? [{ name: shortKey(stored()!) }] : [];
  });
}
