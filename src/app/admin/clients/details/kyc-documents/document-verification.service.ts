import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@env';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedOperatorEndpoints } from '@app/core/requests/operator.endpoints';
import { endpoint } from '@app/core/requests/endpoints';

export interface FraudAnalysis {
  /** "TRUSTED", "WARNING", "HIGH_RISK" … */
  score?: string | number;
  indicators?: string[];
  /** Where the vendor tells more. */
  link?: string;
}

interface AdaptiveDecision {
  adaptive_decision_version: string;
  decision_inputs?: { fraud?: { data?: FraudAnalysis } };
}

export interface DocumentVerification {
  result?: { resistantAi?: FraudAnalysis | AdaptiveDecision };
}

const pathOf = (documentId: number | string) =>
  endpoint(agreedOperatorEndpoints.clients.documentCheck, { id: documentId });

/** The automatic check whether a document is genuine. */
@Service()
export class DocumentVerificationService {
  private readonly api = backEndClient(environment.apiUrl);

  sendDocForVerification(documentId: number | string): Observable<object | null> {
    return this.api.post(pathOf(documentId), {});
  }

  getDocumentVerificationStatus(documentId: number | string): Observable<DocumentVerification> {
    return this.api.get(pathOf(documentId));
  }
}

/** The analysis itself, also where a decision is wrapped around it. */
export function analysisOf({ result }: DocumentVerification): FraudAnalysis | undefined {
  const found = result?.resistantAi;
  return found && 'adaptive_decision_version' in found && found.adaptive_decision_version
    ? (found as AdaptiveDecision).decision_inputs?.fraud?.data
    : (found as FraudAnalysis | undefined);
}
