/*
 * Posts feedback to the back end and reads it back in pages, with both requests going through one
 * client for the API's base URL.
 */
import { Service } from '@angular/core';
import { Observable } from 'rxjs';

import { environment } from '@env';
import type { Page } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedEndpoints } from '@app/core/requests/endpoints';

export interface Feedback {
  rating: string | number;
  text: string;
  userId: string;
  /**
   * Optional because the classic panel doesn't ask for a score.
   */
  recommend?: number;
}

@Service()
export class FeedbackService {
  private readonly api = backEndClient(environment.apiUrl);

  add(feedback: Feedback): Observable<unknown> {
    return this.api.post(agreedEndpoints.feedback.add, feedback);
  }

  list(query: object): Observable<Page<Feedback>> {
    return this.api.list(agreedEndpoints.feedback.list, query);
  }
}
