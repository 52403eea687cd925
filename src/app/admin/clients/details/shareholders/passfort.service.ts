/*
 * Describes the identity vendor's profiles and fetches one by its reference through the back end.
 */
import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@env';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedOperatorEndpoints } from '@app/core/requests/operator.endpoints';
import { endpoint } from '@app/core/requests/endpoints';

export interface PassfortCheck {
  id: string;
  check_type: string;
  state: string;
  /**
   * Absent while there is no outcome; the profile page then shows `state` instead.
   */
  result?: string;
  performed_on?: string;
}

export interface PassfortDocument {
  id: string;
  document_type: string;
  category?: string;
  country?: string;
}

/** A profile in the identity vendor's format. */
export interface PassfortProfile {
  id: string;
  role?: string;
  display_name?: string;
  /**
   * Has no fixed shape, so it is shown by walking through whatever groups and lists it contains.
   */
  collected_data?: Record<string, unknown>;
  checks?: PassfortCheck[];
  documents?: PassfortDocument[];
}

/** Loads profiles from the identity vendor. */
@Service()
export class PassfortService {
  private readonly api = backEndClient(environment.apiUrl);

  /**
   * A response without `passfort` isn't an error, and callers have to handle it.
   */
  getProfile(reference: string): Observable<{ passfort?: PassfortProfile }> {
    return this.api.get(endpoint(agreedOperatorEndpoints.clients.passfort, { reference }));
  }
}
