import { Service } from '@angular/core';

import { RecipientModalService } from './recipient.modal.service';

/** Opens the panels for bank accounts in the new interface. */
@Service()
export class BeneficiaryModalService extends RecipientModalService {
  protected override readonly byPaymentMode = true;
}
