import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { OnboardingService, type RegistryCompany } from '@app/domain/onboarding/onboarding.service';
import { setOnboardingData } from '@app/domain/onboarding/onboarding.v4.action';
import { CompanyConfirmationComponent } from './company-confirmation.component';

const companyIn = (city: string): RegistryCompany => ({
  name: `Wren ${city}`,
  // Not all registers number their companies.
  identificationNumber: city === 'York' ? undefined : city,
  addresses: [{ addressLine1: '1 Quay Street', city, zipcode: 'LS1 4HT' }],
});

it('keeps the confirmed company and its addresses if a panel is closed without confirming', async () => {
  const saveOnboardingData = vi.fn();
  const onboarding = {
    getCountryIsoCode: async () => 'GB',
    searchCompanies: async () => ({ companies: ['Leeds', 'York'].map(companyIn) }),
    saveOnboardingData,
  };
  TestBed.configureTestingModule({ providers: [{ provide: OnboardingService, useValue: onboarding }] });
  const company = { country: 'United Kingdom', addresses: [{}] };
  TestBed.inject(Store).dispatch(setOnboardingData({ onboardingData: { company } as never }));
  const fixture = TestBed.createComponent(CompanyConfirmationComponent);
  const find = <T extends HTMLElement>(selector: string, text = '') =>
    vi.waitUntil(async () => {
      await fixture.whenStable();
      return [...document.querySelectorAll<T>(selector)].find(({ textContent }) => textContent.includes(text));
    });
  const click = async (text: string) => (await find('button', text)).click();
  const closePanel = async () => (await find('[aria-label="Close panel"]')).click();
  document.body.append(fixture.nativeElement);

  await click('Wren York');
  await closePanel();
  await find('button', 'None of these');

  await click('Wren Leeds');
  (await find('br-panel input[type=checkbox]')).click();
  const city = await find<HTMLInputElement>('br-panel fieldset ~ fieldset > div input');
  city.value = 'Derby';
  city.dispatchEvent(new Event('input'));
  await click('Confirm address');
  await click('Wren Leeds');
  await click('Confirm address');
  for (const name of ['Wren Leeds', 'Wren York']) {
    await click(name);
    await closePanel();
  }
  await click('Continue');
  const [{ company: saved, companyAddresses }] = saveOnboardingData.mock.lastCall!;
  expect(saved.name).toBe('Wren Leeds');
  expect(companyAddresses.map(({ data }: { data: { city: string } }) => data.city)).toEqual(['Leeds', 'Derby']);
});
