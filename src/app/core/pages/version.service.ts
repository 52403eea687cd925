/*
 * Requests the latest version and its downtime flag from the API; nothing is cached, so each
 * subscription sends its own request, and failures are left to the subscriber.
 */
import { HttpClient } from '@angular/common/http';
import { Service, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { agreedEndpoints } from '@app/core/requests/endpoints';
import { environment } from '@env';

export interface VersionResponse {
  version: string;
  downtime: boolean;
}

@Service()
export class VersionService {
  private readonly http = inject(HttpClient);

  getLatestVersion(): Observable<VersionResponse> {
    return this.http.get<VersionResponse>(environment.apiUrl + agreedEndpoints.session.version);
  }
}
