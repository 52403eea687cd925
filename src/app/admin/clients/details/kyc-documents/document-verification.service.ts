/*
 * Requests the automatic check of a document and reads its outcome. Both requests use the same
 * path: a POST submits the document, a GET fetches the result. The answer comes in two shapes,
 * which analysisOf() reduces to one for the panel.
 */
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
  /** Link to the vendor's detailed analysis. */
  link?: string;
}

/**
 * The version field is what tells this shape from a plain analysis.
 */
interface AdaptiveDecision {
  adaptive_decision_version: string;
  decision_inputs?: { fraud?: { data?: FraudAnalysis } };
}

export interface DocumentVerification {
  result?: { resistantAi?: FraudAnalysis | AdaptiveDecision };
}

const pathOf = (documentId: number | string) =>
  endpoint(agreedOperatorEndpoints.clients.documentCheck, { id: documentId });

/** Automatic check of whether a document is genuine. */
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

/** Returns the analysis itself, which may be wrapped in a decision. */
export function analysisOf({ result }: DocumentVerification): FraudAnalysis | undefined {
  const analysis = result?.resistantAi;
  // A plain { score: 'TRUSTED' } has no version and is returned as it is. With a version, the
  // analysis is taken from the decision's inputs, and is undefined if any level is missing.
  return analysis && 'adaptive_decision_version' in analysis && analysis.adaptive_decision_version
    ? (analysis as AdaptiveDecision).decision_inputs?.fraud?.data
    : (analysis as FraudAnalysis | undefined);
}
