/*
 * Opens the options, the form and the details of a payment link, each loaded on demand. Creating,
 * copying and changing share one form and differ only in the inputs they pass.
 */
import { Service, inject } from '@angular/core';

import { DateUtils } from '@app/core/format/date.utils';
import { Utils } from '@app/core/helpers/utils';
import type { PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { lazy } from '@brio/lazy';
import { type PanelHandle, PanelService } from '@brio/panel.service';

/** Opens the classic panels for payment links. */
@Service()
export class PayByLinkModalService {
  /** The most recently opened options or form. */
  bsModalRef?: PanelHandle;
  /** The most recently opened details. */
  vdbsModalRef?: PanelHandle;
  private readonly panels = inject(PanelService);

  openPaymentLinkOptions(paymentLink: PaymentLinkDetails): void {
    // Passed as a function, so the import doesn't start on this line.
    const load = () => lazy(import('./payment-link-options.component')).then((m) => m.PaymentLinkOptionsComponent);
    this.bsModalRef = this.panels.open(load, { inputs: { paymentLink } });
  }

  generateLink(): void {
    this.openForm({});
  }

  /** The copy is due tomorrow; the original keeps its dates. */
  duplicateLink(link: PaymentLinkDetails): void {
    const dateIn = (days: number) => Utils.formatDateToYYYYMMDD(DateUtils.plus({ days }));
    // Opened on the 3rd, the copy is due on the 4th and expires on the 5th. Without
    // isUpdateSelected the form creates a link instead of replacing this one.
    this.openForm({ submittedFormData: { ...link, dueDate: dateIn(1), expiryDate: dateIn(2) } });
  }

  updateLink(submittedFormData: PaymentLinkDetails): void {
    this.openForm({ submittedFormData, isUpdateSelected: true });
  }

  viewDetails(paymentLinkDetails: PaymentLinkDetails): void {
    const load = () => lazy(import('./view-payment-link.component')).then((m) => m.ViewPaymentLinkComponent);
    this.vdbsModalRef = this.panels.open(load, { inputs: { paymentLinkDetails } });
  }

  /**
   * The keys have to match the input names of GeneratePaymentLinkComponent. Keys left out keep
   * that component's defaults.
   */
  private openForm(inputs: { submittedFormData?: PaymentLinkDetails; isUpdateSelected?: boolean }): void {
    const load = () => lazy(import('./generate-payment-link.component')).then((m) => m.GeneratePaymentLinkComponent);
    this.bsModalRef = this.panels.open(load, { inputs });
  }
}
