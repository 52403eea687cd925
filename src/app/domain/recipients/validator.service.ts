import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@env';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedEndpoints } from '@app/core/requests/endpoints';

export interface BankDetails {
  success: boolean;
  bankName?: string;
  beneficiaryCity?: string;
  beneficiaryAddress?: string;
  beneficiaryPostcode?: string;
  beneficiaryStateOrProvince?: string;
  /** The bank's international code, and the name of its country. */
  bic?: string;
  country?: string;
  paymentCapabilities?: unknown;
  /** The bank that passes payments on to this one. */
  ffcDetails?: { ffcBankName?: string; ffcBankAddress?: string };
}

/** Looks up a bank by its bank code or an IBAN. */
@Service()
export class ValidatorService {
  private readonly api = backEndClient(environment.apiUrl);

  getBankName(countryCode: string, nationalId: string, accountNumber: string | null = null): Observable<BankDetails> {
    return this.api.post(agreedEndpoints.payments.bankDetails, { countryCode, nationalId, accountNumber });
  }
}
