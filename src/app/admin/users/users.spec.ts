/*
 * Checks the list's query, the texts of the client card, the correction of a client's town and the
 * approval switches. The query cases go from address parameters through `filtersIn` to the request
 * of `usersQuery`, so both steps are covered together. The last test renders a component and
 * answers its saves by hand, because it is about the order in which they are sent.
 */
import { type HttpInterceptorFn, HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { convertToParamMap } from '@angular/router';
import { Subject, of } from 'rxjs';

import { AppDataService } from '@app/core/permissions/app-data.service';
import { inTurn } from '@app/core/requests/in.turn';
import { EPlatformAccessType, type UserRecord } from '@app/core/session/user.record';
import { payerOf } from '@app/domain/payouts/payout.choice';
import { addressFields } from '../clients/details/record.fields';
import { formatData } from '../clients/information-card/card.fields';
import { AdminUserSwitchesComponent } from './user-switches.component';
import { sectionsOf } from './user.sections';
import { getToolTip, profileStatus, riskBadge, riskScore, showActiveStripColor } from './user.card.texts';
import { filtersIn, noFilters, startDateIn, usersQuery } from './users.query';

describe('the older list of clients', () => {
  it.each([
    [
      { kyc_status: 'Pending', filter: 'unverified' },
      { isKYCDone: 0, kycStatus: true, conversionStatus: true },
    ],
    [
      { kyc_status: 'Complete', docs_count: 'noDocs' },
      { isKYCDone: 1, kycStatus: true, docsCount: 'noDocs' },
    ],
    [{ filter: 'traded' }, { extraFilters: 'traded', conversionStatus: true }],
    [{ filter: 'onboarded' }, { conversionStatus: true }],
    [{ filter: 'else', kyc_status: 'else' }, {}],
  ])('applies all filters in the address %o', (query, expected) => {
    const params = usersQuery(filtersIn(convertToParamMap(query)), false);
    // Without filters, the request still holds the two dates, the three states and
    // `showNewOnboarding`. Removing those names leaves what a filter adds, so a query with just
    // unknown values, such as `filter: 'else'`, has to give an empty object.
    const defaults = usersQuery(noFilters, false);
    expect(Object.fromEntries(Object.entries(params).filter(([name]) => !(name in defaults)))).toEqual(expected);
  });

  it('starts on the last day of the previous month if that month is too short', () => {
    // Months count from 0, so this day is 31 March 2023 at 15:00. One month back there is no 31st,
    // so `subMonths` gives 28 February; seven days back is 24 March. Both results are at midnight,
    // and an unknown duration gives null.
    const start = (duration: string) => startDateIn(convertToParamMap({ duration }), new Date(2023, 2, 31, 15));
    expect([start('30'), start('7'), start('all')]).toEqual([new Date(2023, 1, 28), new Date(2023, 2, 24), null]);
  });

  it('sends the search under both of its names', () => {
    const filters = { ...noFilters, search: 'oak', riskState: 'low', documentCount: 'noDocs' };
    expect(usersQuery(filters, false)).toMatchObject({
      search: 'oak',
      searchQuery: 'oak',
      docsCount: 'noDocs',
      showNewOnboarding: false,
      onboardingState: 'all',
      riskState: 'low',
      dateFrom: new Date(2015, 0, 1).getTime(),
    });
  });

  it.each([
    ['{"UBORisk":3}', '6 (Partial)'],
    [
      '{"companyJurisdictionCodeRisk":2,"monthlyTransactionVolumeRisk":1,"monthlyTransactionValueRisk":3,"companyCategoryRisk":1,"amlRisk":1}',
      '6 ',
    ],
    ['null', 'NA'],
    ['{broken', 'NA'],
  ])('reads the scores %s as %s', (text, expected) => {
    // `toBe` compares the exact text, so the space at the end of `6 ` counts. A JSON null and text
    // that is not JSON both have to give `NA` instead of an exception.
    expect(riskScore(text)).toBe(expected);
  });

  it('marks clients who have completed everything', () => {
    const client = (isKYBDone: boolean, showNewOnboarding: boolean, onboardingState = ''): UserRecord => ({
      id: 1,
      accessType: EPlatformAccessType.NORMAL_CLIENT,
      company: { id: 1, isKYBDone },
      onboardingData: { showNewOnboarding, onboardingState },
    });
    const clients = [
      client(true, false),
      client(true, true),
      client(true, true, 'user_completed'),
      client(false, false),
    ];
    // A finished KYB check is enough while `showNewOnboarding` is false. Otherwise the state must
    // be `user_completed` too, so the second client gets false and the third true.
    expect(clients.map(showActiveStripColor)).toEqual([true, false, true, false]);
    expect(getToolTip(clients[0], 'onboarding')).toBe('Onboarding Pending');
    expect([null, 'very_high'].map((risk) => riskBadge(risk)?.name)).toEqual([undefined, 'Very high']);
    // The names shown do not follow the codes: `INACTIVE` reads as Archived, and `BLOCKED` reads
    // as Inactive.
    expect(['ACTIVE', 'INACTIVE', 'BLOCKED'].map((status) => profileStatus(status).name)).toEqual([
      ...['Active', 'Archived', 'Inactive'],
    ]);
  });
});

// The town can come from `city` or, without one, from `addressLine2`. A correction has to reach
// the payer's details in both cases, wherever the old value was kept.
it.each([{ addressLine2: 'Hall B', city: 'Moss' }, { addressLine2: 'Moss' }])(
  'lets operators correct the town that Escrow is told, on both pages, if the address is %o',
  (address) => {
    const client = { id: 7, company: { id: 5, address: [address] } } as UserRecord;
    const rows = sectionsOf(client).find(({ title }) => title === 'Registered address')!.rows;
    const row = rows.find(({ key }) => key === 'Town / City')!;
    expect(row.value).toBe('Moss');
    const city = addressFields('company', 0).find(({ label }) => label === 'City')!;
    for (const corrected of [formatData('client', [{ ...row, value: 'Oslo' }], client), city.write(client, 'Oslo')])
      expect(payerOf(corrected, []).payerCity).toBe('Oslo');
  },
);

it('saves each approval on its own, after earlier changes to the client', async () => {
  const user = { id: 7, profile: {}, company: {} } as UserRecord;
  const sent: unknown[] = [];
  const saved = new Subject<HttpResponse<object>>();
  // Loads are answered at once, but a save stays open until `saved` emits. The subject does not
  // complete, so it can answer one save after another.
  const backEnd: HttpInterceptorFn = ({ method, body }) => {
    if (method === 'GET') return of(new HttpResponse({ status: 200, body: { user } }));
    sent.push(body);
    return saved;
  };
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([backEnd])),
      { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
    ],
  });
  const earlierChange = Promise.withResolvers<void>();
  // Occupies the queue of client 7, the id of `user`, until `earlierChange` is resolved. With
  // another key, the switches would not have to wait.
  void TestBed.runInInjectionContext(inTurn)(['client', 7], () => earlierChange.promise);
  const fixture = TestBed.createComponent(AdminUserSwitchesComponent);
  fixture.componentRef.setInput('user', user);
  fixture.componentInstance.changed.subscribe((client) => fixture.componentRef.setInput('user', client));
  await fixture.whenStable();
  const switches: HTMLInputElement[] = [...fixture.nativeElement.querySelectorAll('input')].slice(0, 2);
  for (const box of switches) box.click();
  await new Promise((resolve) => setTimeout(resolve));
  expect(sent).toEqual([]);
  earlierChange.resolve();
  for (const [index, field] of ['isUserDetailsApproved', 'isCompanyDetailsApproved'].entries()) {
    // At index 0 the whole list must be one save, which proves that the second waits for the first
    // answer. At index 1 the slice holds just the second. Each body has the id and a single
    // approval, so neither save sends a value for the other's field.
    await vi.waitFor(() => expect(sent.slice(index)).toEqual([{ id: 7, [field]: true }]));
    saved.next(new HttpResponse({ status: 200, body: { user } }));
  }
  await vi.waitFor(() => expect(switches.map(({ checked }) => checked)).toEqual([true, true]));
});
