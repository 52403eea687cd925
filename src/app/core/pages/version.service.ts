import { HttpClient } from '@angular/common/http';
import { Service, inject } from '@angular/core';
import { Observable } from 'rxjs';

import { agreed } from '@app/core/requests/endpoints';
import { environment } from '@env';

export interface VersionAnswer {
  version: string;
  downtime: boolean;
}

@Service()
export class VersionService {
  private readonly http = inject(HttpClient);

  getLatestVersion(): Observable<VersionAnswer> {
    return this.http.get<VersionAnswer>(environment.apiUrl + agreed.session.version);
  }
}
