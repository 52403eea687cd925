/*
 * Drives the signup steps through the rendered page and checks which company and addresses end up
 * in the save calls. `openStep` replaces `OnboardingService` with a stub backed by one variable,
 * so a save changes what a later `getOnboardingData` returns, and puts the same starting data in
 * the store before the component is created. The tests then work through polling helpers, because
 * the search, the panel and the saves finish asynchronously.
 */
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { of } from 'rxjs';

import { EAddressType } from '@app/core/session/address';
import type { CompanyUpdateBatch, OnboardingCompany } from '@app/domain/onboarding/onboarding.record';
import { OnboardingService, type RegistryCompany } from '@app/domain/onboarding/onboarding.service';
import { setOnboardingData } from '@app/domain/onboarding/onboarding.v4.action';
import { OnboardingSignupVerificationComponent } from './signup-verification.component';

/**
 * `companyIn('Leeds')` gives "Wren Leeds" with the number "Leeds", while `companyIn('York')` has
 * no number, which covers both branches of the save.
 */
const companyIn = (city: string): RegistryCompany => ({
  name: `Wren ${city}`,
  // Not all registers number their companies.
  identificationNumber: city === 'York' ? undefined : city,
  addresses: [{ addressLine1: '1 Quay Street', city, zipcode: 'LS1 4HT' }],
});

function openStep(company: OnboardingCompany, searchAgain = true) {
  // The country comes before the spread, so a test can override it.
  let onboardingData: { company: OnboardingCompany } = { company: { country: 'United Kingdom', ...company } };
  const saveOnboardingData = vi.fn((changes: CompanyUpdateBatch) => {
    // Merges the company fields alone: saved addresses are visible in the recorded call but not in
    // later onboarding data.
    onboardingData = { company: { ...onboardingData.company, ...changes.company } };
    return of({ onboardingData });
  });
  const onboarding = {
    getCountryIsoCode: async () => 'GB',
    searchCompanies: async () => ({ companies: ['Leeds', 'York'].map(companyIn) }),
    getOnboardingData: () => of({ onboardingData }),
    saveOnboardingData,
  };
  TestBed.configureTestingModule({ providers: [{ provide: OnboardingService, useValue: onboarding }] });
  // Has to precede `createComponent`, since the company step reads the stored company once, when
  // it is constructed.
  TestBed.inject(Store).dispatch(setOnboardingData({ onboardingData } as never));
  const fixture = TestBed.createComponent(OnboardingSignupVerificationComponent);
  fixture.componentRef.setInput('activeStep', 5);
  fixture.componentRef.setInput('searchAgain', searchAgain);
  const find = <T extends HTMLElement>(selector: string, text = '') =>
    vi.waitUntil(async () => {
      await fixture.whenStable();
      // Looks through the whole document, so that an open panel is covered as well as the step
      // itself. The default empty text matches whichever element comes first.
      return [...document.querySelectorAll<T>(selector)].find(({ textContent }) => textContent.includes(text));
    });
  document.body.append(fixture.nativeElement);
  return {
    find,
    click: async (text: string) => (await find('button', text)).click(),
    /** The latest saved changes. */
    saved: () => vi.waitUntil(() => saveOnboardingData.mock.lastCall),
    /** The companies that were saved, in order. */
    savedNames: () => saveOnboardingData.mock.calls.flatMap(([{ company }]) => company?.name ?? []),
  };
}

it('keeps the confirmed company and its addresses if a panel is closed without confirming', async () => {
  const { find, click, saved } = openStep({ addresses: [{}] });
  const closePanel = async () => (await find('[aria-label="Close panel"]')).click();

  await click('Wren York');
  await closePanel();
  // The button reads "Continue" once a company is selected, so this label proves that closing
  // York's panel selected nothing.
  await find('button', 'None of these');

  await click('Wren Leeds');
  (await find('br-panel input[type=checkbox]')).click();
  // Matches the first input in the grid of the second fieldset, the operating city, which exists
  // only after the checkbox is ticked.
  const city = await find<HTMLInputElement>('br-panel fieldset ~ fieldset > div input');
  city.value = 'Derby';
  // Setting `value` from a script fires no event, so the form control would keep "Leeds" without
  // this one.
  city.dispatchEvent(new Event('input'));
  await click('Confirm address');
  // Opening the selected company again must offer the confirmed addresses, Derby included, rather
  // than the register's.
  await click('Wren Leeds');
  await click('Confirm address');
  for (const name of ['Wren Leeds', 'Wren York']) {
    await click(name);
    await closePanel();
  }
  await click('Continue');
  const [{ company, companyAddresses }] = await saved();
  expect(company!.name).toBe('Wren Leeds');
  expect(companyAddresses!.map(({ data }) => data.city)).toEqual(['Leeds', 'Derby']);
});

it('leaves nothing of the previous company on "Back", even if the register has no number for the new one', async () => {
  const { click, saved } = openStep({
    identificationNumber: '07718203',
    incorporationDate: '2012-04-01',
    addresses: [{ addressLine2: 'Floor 3', type: EAddressType.COMPANY_ADDRESS }],
  });
  await click('Wren York');
  await click('Confirm address');
  await click('Back');
  const [{ company, companyAddresses }] = await saved();
  // York has neither number nor date, so both are sent as `null` to overwrite the stored
  // "07718203" and "2012-04-01".
  expect(company).toEqual({ name: 'Wren York', identificationNumber: null, incorporationDate: null });
  expect(companyAddresses!.map(({ data }) => [data.city, data.addressLine2])).toEqual([
    ['York', ''],
    ['York', ''],
  ]);
});

it.each([
  ['still has the saved company selected when the client returns', [{ city: 'Derby' }], 'true'],
  ['leaves a saved company without addresses to be selected, as the register has them', [], 'false'],
])('%s', async (_, addresses, pressed) => {
  // Name and number match the register in both cases, so the stored addresses alone decide whether
  // the company is preselected.
  const { find } = openStep({ name: 'Wren Leeds', identificationNumber: 'Leeds', addresses });
  expect((await find('[aria-pressed]', 'Wren Leeds')).getAttribute('aria-pressed')).toBe(pressed);
});

it('saves the company of a new client only on "Continue", so that "Back" leads to the same choice again', async () => {
  const { click, savedNames } = openStep({ name: 'Wren' }, false);
  await click('Wren Leeds');
  await click('Confirm address');
  await click('Back');
  await click('Select All');
  await click('Continue');
  await click('Wren York');
  await click('Confirm address');
  await click('Continue');
  // Leeds was confirmed but left with "Back", so its name must not appear. Saving the products
  // adds nothing here, as those changes hold no company.
  await vi.waitFor(() => expect(savedNames()).toEqual(['Wren York']));
});
