/*
 * Checks the information card at two levels. The first group calls the functions behind it
 * directly: they turn edited rows into a request body, validate scores and limits, and put stored
 * values into words. The second renders the component against a fake back end and works it through
 * its inputs, buttons and requests. Those tests share `backEnd` and `card`, which are created anew
 * before each of them.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { NgxPermissionsModule } from 'ngx-permissions';

import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { BENEFICIAL_OWNERS_RISK, MONEY_LAUNDERING_RISK } from '@app/domain/onboarding/risk-calculation';
import { scoreWarning } from '../risk.scores';
import { displayRiskAnswer, displayValue, formatData, limitsWarning, withLimits } from './card.fields';
import { InformationCardComponent } from './information-card.component';

describe('the data of a card', () => {
  // The mode decides where a row lands: a client's full name goes under `profile`, while a
  // shareholder's stays at the top level next to the unsplit name. 'Mara de Vries' is split after
  // the first word, so the surname keeps its space. A placeholder is left out of the body, whereas
  // an emptied limit is sent as ''. The date is local midnight on 9 July (months count from 0) and
  // must be saved as that same day in UTC.
  it.each([
    [
      'client',
      [{ key: 'Full name', value: 'Mara de Vries' }],
      { profile: { firstName: 'Mara', lastName: 'de Vries' } },
    ],
    [
      'shareholder',
      [{ key: 'Full name', value: 'Mara de Vries' }],
      { fullName: 'Mara de Vries', firstName: 'Mara', lastName: 'de Vries' },
    ],
    ['client', [{ key: 'Category', value: '-NA-' }], {}],
    ['client', [{ key: 'DOB', value: new Date(1988, 6, 9) }], { profile: { dob: '1988-07-09T00:00:00.000Z' } }],
    ['risk', [{ key: 'UBO Risk Score', value: '1,000' }], { riskScores: { UBORisk: 1000 } }],
    ['currency', [{ key: 'Daily Limit', value: '' }], { dailyLimit: '' }],
  ] as const)('is saved for a %s from %o', (mode, rows, body) => {
    expect(formatData(mode, rows)).toEqual(body);
  });

  it('is saved with the whole list of addresses', () => {
    const record = { company: { address: [{ zipcode: 'M1' }, { zipcode: 'M2', country: 'Peru' }] } };
    // Index 1 in the path selects the second address. Only its zipcode changes; M1 and the country
    // come from the record and must be sent along unchanged.
    const row = { key: 'Zip/Post/Area code', value: 'M3', field: ['company', 'address', 1, 'zipcode'] };
    expect(formatData('client', [row], record)).toEqual({
      company: { address: [{ zipcode: 'M1' }, { zipcode: 'M3', country: 'Peru' }] },
    });
  });

  // 1000 passes for the jurisdiction as an exclusion, and 999 for the category because its range
  // runs to 1000. 'high' becomes NaN, which fails both bounds and so gets the range warning.
  it.each([
    [{ companyJurisdictionCodeRisk: 7 }, /Company Jurisdiction Risk Score should be between 1 and 5/],
    [{ companyJurisdictionCodeRisk: 1000, UBORisk: '-NA-', amlRisk: null }, undefined],
    [{ amlRisk: 3 }, /AML Risk Score should be 1 or 1000/],
    [{ monthlyTransactionValueRisk: 9, companyCategoryRisk: 999 }, undefined],
    [{ UBORisk: 'high' }, /UBO Risk Score should be between 1 and 5/],
  ])('gets a warning only for invalid scores: %o', (scores, warning) => {
    const result = scoreWarning(scores);
    return warning ? expect(result).toMatch(warning) : expect(result).toBeUndefined();
  });

  // A blank maximum isn't compared as 0, or a minimum of 5 would exceed it. With -1 and -2 both
  // rules are broken, and the negative amount is the one reported. 100 percent is still allowed.
  it.each([
    [{ minimumTransactionAmount: 5, maximumTransactionAmount: 4 }, /Minimum .* cannot be greater/],
    [{ minimumTransactionAmount: 5, maximumTransactionAmount: '' }, undefined],
    [{ minimumTransactionAmount: -1, maximumTransactionAmount: -2 }, /Minimum .* negative/],
    [{ minimumTransactionAmount: '', maximumTransactionAmount: '', tradeLockedPercent: 100 }, undefined],
    [{ offerLockedPercent: 101 }, /Lock-in percent cannot be greater than 100/],
  ])('gets a warning only for invalid limits: %o', (currency, warning) => {
    const result = limitsWarning(withLimits(currency));
    return warning ? expect(result).toMatch(warning) : expect(result).toBeUndefined();
  });

  it('is shown in words', () => {
    expect([displayValue('BLOCKED'), displayValue(true), displayValue('M4 3TR')]).toEqual([
      ...['InActive', 'Enabled', 'M4 3TR'],
    ]);
    // The same score reads differently per question: 1 is 'No' for money laundering but 'Yes' for
    // beneficial owners, even as a string.
    expect([
      displayRiskAnswer(MONEY_LAUNDERING_RISK, 1),
      displayRiskAnswer(MONEY_LAUNDERING_RISK, 1000),
      displayRiskAnswer(BENEFICIAL_OWNERS_RISK, '1'),
      displayRiskAnswer(BENEFICIAL_OWNERS_RISK, '-NA-'),
    ]).toEqual(['No', 'Yes', 'Yes', '-NA-']);
  });
});

describe('a card', () => {
  let backEnd: HttpTestingController;
  let card: ComponentFixture<InformationCardComponent>;
  const text = () => card.nativeElement.textContent as string;
  const clickButton = async (name: string) => {
    const buttons: HTMLButtonElement[] = [...card.nativeElement.querySelectorAll('button')];
    buttons.find((button) => button.textContent!.trim().startsWith(name))!.click();
    await card.whenStable();
  };

  beforeEach(() => {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting(), onceOnlyStub],
    });
    backEnd = TestBed.inject(HttpTestingController);
    // Set before the component is created, so that permission checks during its creation are
    // answered too.
    vi.spyOn(TestBed.inject(AppDataService), 'checkIfPermissionExist').mockReturnValue(true);
    card = TestBed.createComponent(InformationCardComponent);
    card.componentRef.setInput('title', 'Blocking policies');
  });

  it('shows the old value of a policy if the change was refused, and the new one if it was saved', async () => {
    const warning = vi.spyOn(TestBed.inject(ToasterService), 'warning');
    card.componentRef.setInput('isBlockPolicy', true);
    card.componentRef.setInput('record', { id: 101 });
    card.componentRef.setInput('data', [{ key: 'Block B2B Transfer', value: false }]);
    await card.whenStable();
    // The refusal must come first: the policy is then still off, so the second click turns it on
    // again and both rounds send `true`.
    for (const [status, shown] of [
      [422, 'Disabled'],
      [200, 'Enabled'],
    ] as const) {
      await clickButton('Edit');
      card.nativeElement.querySelector('input').click();
      await clickButton('Save');
      const save = backEnd.expectOne(({ url }) => url.endsWith('/clients/101/policies'));
      expect(save.request.body).toEqual({ blockB2BTransfer: true });
      save.flush({}, { status, statusText: '-' });
      await vi.waitFor(() => expect(text()).toContain('Edit'));
      expect(text()).toContain(shown);
    }
    expect(warning).toHaveBeenCalledExactlyOnceWith(expect.stringMatching(/already exists/));
  });

  it('formats a stored date, and shows an unreadable one unchanged', async () => {
    for (const [dob, shown] of [
      ['1988-07-09T00:00:00.000Z', '09 Jul 1988'],
      ['-NA-', '-NA-'],
    ]) {
      card.componentRef.setInput('data', [{ key: 'DOB', value: dob }]);
      await card.whenStable();
      expect(card.nativeElement.querySelector('dd').textContent.trim()).toBe(shown);
    }
  });

  it('discards unsaved input when another client is opened', async () => {
    card.componentRef.setInput('record', { id: 101 });
    card.componentRef.setInput('data', [{ key: 'Website', value: 'northgate.example' }]);
    await card.whenStable();
    await clickButton('Edit');
    const field: HTMLInputElement = card.nativeElement.querySelector('input');
    field.value = 'typed.example';
    // Setting `value` from code fires no event, so the card learns of the typing only through this
    // one.
    field.dispatchEvent(new Event('input'));
    card.componentRef.setInput('record', { id: 104 });
    card.componentRef.setInput('data', [{ key: 'Website', value: 'brightwater.example' }]);
    await card.whenStable();
    expect(text()).toContain('brightwater.example');
    // Editing again shows that the draft itself is gone, as the text above could be right while
    // the old input lingered.
    await clickButton('Edit');
    expect(card.nativeElement.querySelector('input').value).toBe('brightwater.example');
  });
});
