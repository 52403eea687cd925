import { HttpClient } from '@angular/common/http';
import { Service, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { Observable, firstValueFrom, map, tap } from 'rxjs';

import { SetCountries } from '@app/core/state/config.action';
import type { CountryPair } from '@app/core/state/config.state';
import { environment } from '@env';
import { normaliseList } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';
import type { Company } from '@app/core/session/company';
import type { UserRecord } from '@app/core/session/user.record';
import { AuthenticatorService } from '@app/core/session/authenticator.service';

/** An entry of the application's own country list, starting with the name. */
export type CountryEntry = [name: string, ...rest: unknown[]];

interface Jurisdiction {
  code: string;
  name: string;
}

/** The person registered under a Nigerian bank verification number. */
export interface BvnDetails {
  user?: { firstName?: string; lastName?: string };
  middleName?: string;
  company?: { telephone?: string };
  dob?: string;
  address?: string;
}

/** Reference data for registration and many forms, and lookups of people and companies. */
@Service()
export class RegistrationService {
  private readonly http = inject(HttpClient);
  private readonly store = inject(Store);
  private readonly session = inject(AuthenticatorService);
  private readonly api = backEndClient(environment.apiUrl);
  private countries?: Promise<CountryPair[]>;

  constructor() {
    this.getCountryISOCodes();
  }

  getCountryCodes(): Observable<CountryEntry[]> {
    return this.http.get<CountryEntry[]>('/assets/json/country-codes.json');
  }

  getCountries(): Promise<string[]> {
    return firstValueFrom(this.getFormattedCountries().pipe(map((countries) => countries.map(({ name }) => name))));
  }

  getFormattedCountries(): Observable<{ value: string; name: string }[]> {
    return this.getCountryCodes().pipe(
      map((countries) => countries.filter((entry) => entry?.length).map(([name]) => ({ value: name, name }))),
    );
  }

  /** Not used by any page yet. */
  getJurisdictionCodes(): Observable<Jurisdiction[]> {
    return this.http.get<Jurisdiction[]>('/assets/json/jurisdiction-codes.json');
  }

  /** Loads the pairs of country name and code into the store, once per session. After a failure, the next call tries again. */
  getCountryISOCodes(): void {
    this.loadCountries().catch(() => undefined);
  }

  /** Like `getCountryISOCodes`, for callers that have to wait for the countries. */
  loadCountries(): Promise<CountryPair[]> {
    if (this.countries && this.session.isCountriesSet) return this.countries;
    this.session.isCountriesSet = true;
    const request = this.http.get<CountryPair[]>('/assets/json/country-iso-codes.json').pipe(
      tap({
        next: (countries) => this.store.dispatch(SetCountries(countries)),
        error: () => (this.session.isCountriesSet = false),
      }),
    );
    return (this.countries = firstValueFrom(request));
  }

  /** Not used by any page yet. */
  getUserDetails(token: string): Observable<{ user: UserRecord }> {
    return this.api.one(endpoint(agreedEndpoints.registration.one, { token }), 'user');
  }

  /** Not used by any page yet. */
  updatePartialProfile(token: string, user: Partial<UserRecord>): Observable<{ user: UserRecord }> {
    return this.api.post(endpoint(agreedEndpoints.registration.details, { token }), user);
  }

  /** Not used by any page yet. */
  search(query: string): Observable<{ companies: Company[] }> {
    return this.api
      .post<{ companies: Company[] }>(agreedEndpoints.registration.companies, { query })
      .pipe(map((response) => normaliseList(response, 'companies')));
  }

  /** Email domains that may not register, in lower case. */
  getBlacklistedDomains(): Observable<string[]> {
    return this.api.rows(agreedEndpoints.registration.blockedDomains);
  }

  getBVNDetails(bvn: string): Observable<{ data?: BvnDetails }> {
    return this.api.get(agreedEndpoints.identity.bvn, { bvn });
  }

  /** Not used by any page yet. */
  getOfficerBVNDetails(bvn: string, officerId: number | string): Observable<{ data?: BvnDetails }> {
    return this.api.get(agreedEndpoints.identity.officerBvn, { bvn, officerId });
  }

  /** Not used by any page yet. */
  getCACDetails(query: object): Observable<unknown> {
    return this.api.get(agreedEndpoints.identity.cac, query);
  }
}
