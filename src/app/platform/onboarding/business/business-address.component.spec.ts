/*
 * Checks which addresses the business address step saves, with an HTTP interceptor playing the
 * back end. Each table case edits the page through a small Page helper and saves, after which the
 * stored addresses are compared with the expected pair. The last test expects that no request is
 * made at all.
 */
import { type HttpInterceptorFn, HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import { type Address, EAddressType } from '@app/core/session/address';
import type { BatchEntry } from '@app/domain/onboarding/onboarding.record';
import { OnboardingBusinessAddressComponent } from './business-address.component';

/**
 * The stored registered address in every case. Cases that also start with it as operating address
 * have the box unticked at first, and cases with mill have it ticked.
 */
const quay: Address = {
  addressLine1: '1 Quay Street',
  addressLine2: 'Floor 3',
  city: 'Leeds',
  zipcode: 'LS1 4HT',
  state: 'West Yorkshire',
  country: 'United Kingdom',
};
const mill: Address = {
  addressLine1: '8 Mill Lane',
  addressLine2: 'Unit 5',
  city: 'Derby',
  zipcode: 'DE1 2AB',
  state: 'Derbyshire',
  country: 'United Kingdom',
};

interface Page {
  tick: () => void;
  type: (field: string, text: string) => void;
  save: () => Promise<boolean>;
}

// Each row holds a name, the stored operating address, the edit, and then the registered and
// operating address expected after saving.
it.each<[string, Address, (page: Page) => unknown, Address, Address]>([
  [
    'a corrected operating address',
    mill,
    (page) => page.type('operatingCity', 'York'),
    quay,
    { ...mill, city: 'York' },
  ],
  ['the registered address instead', mill, (page) => page.tick(), quay, quay],
  [
    'a corrected address for both',
    quay,
    (page) => page.type('city', 'York'),
    { ...quay, city: 'York' },
    { ...quay, city: 'York' },
  ],
  [
    'a new address without the second line and state of the old one',
    quay,
    (page) => {
      page.type('addressLine1', '5 Bridge Street');
      // Cleared fields have to be sent as empty strings. If they were left out, the merge in the
      // back end would keep "Floor 3" and "West Yorkshire".
      page.type('addressLine2', '');
      page.type('state', '');
    },
    { ...quay, addressLine1: '5 Bridge Street', addressLine2: '', state: '' },
    { ...quay, addressLine1: '5 Bridge Street', addressLine2: '', state: '' },
  ],
  ['nothing if only the box was ticked', quay, (page) => page.tick(), quay, quay],
  [
    'another address without the lines of the registered one',
    quay,
    (page) => {
      // The second form starts blank, so the untouched fields are expected to be empty and not
      // copied from quay.
      page.tick();
      page.type('operatingAddressLine1', '8 Mill Lane');
    },
    quay,
    { addressLine1: '8 Mill Lane', addressLine2: '', city: '', zipcode: '', state: '', country: '' },
  ],
  [
    'the former operating address if the box is ticked again',
    mill,
    async (page) => {
      // The box starts ticked here, so this unticks it, and the save stores quay for both. The
      // form still holds mill, which the second tick brings back.
      page.tick();
      await page.save();
      page.tick();
    },
    quay,
    mill,
  ],
])('saves %s', async (_, operatingAddress, edit, registered, operating) => {
  const stored: Address[] = [
    { ...quay, type: EAddressType.COMPANY_ADDRESS },
    { ...operatingAddress, type: EAddressType.OPERATING_ADDRESS },
  ];
  // Merges each sent address into the stored one of the same type. A request without addresses
  // changes nothing and just returns the current state.
  const backEnd: HttpInterceptorFn = ({ body }) => {
    for (const { data } of (body as { companyAddresses?: BatchEntry<Address>[] } | null)?.companyAddresses ?? [])
      Object.assign(
        stored.find(({ type }) => type === data.type)!,
        data,
      );
    // Cloned so that the component can't alter the stored addresses except by a request.
    const onboardingData = { company: { addresses: structuredClone(stored) } };
    return of(new HttpResponse({ status: 200, body: { onboardingData } }));
  };
  TestBed.configureTestingModule({ providers: [provideHttpClient(withInterceptors([backEnd]))] });
  const fixture = TestBed.createComponent(OnboardingBusinessAddressComponent);
  fixture.componentRef.setInput('company', {});
  fixture.componentRef.setInput('addresses', structuredClone(stored));
  // The forms are only created in ngOnInit, so the edits have to wait for the first rendering.
  await fixture.whenStable();
  const step = fixture.componentInstance;
  const page: Page = {
    tick: () => fixture.nativeElement.querySelector('input[type=checkbox]').click(),
    type(field, text) {
      const form = step[field.startsWith('operating') ? 'operating' : 'registered'];
      form.get(field)!.setValue(text);
      // Setting a value from code leaves a form pristine, unlike typing, and the component treats
      // a pristine blank form differently.
      form.markAsDirty();
    },
    save: () => step.saveTypedInput(),
  };
  await edit(page);
  await page.save();
  expect(stored).toEqual([
    { ...registered, type: EAddressType.COMPANY_ADDRESS },
    { ...operating, type: EAddressType.OPERATING_ADDRESS },
  ]);
});

it('saves nothing if an empty form is finished later', async () => {
  const backEnd = vi.fn<HttpInterceptorFn>(() => of(new HttpResponse({ status: 200, body: { onboardingData: {} } })));
  TestBed.configureTestingModule({ providers: [provideHttpClient(withInterceptors([backEnd]))] });
  const fixture = TestBed.createComponent(OnboardingBusinessAddressComponent);
  // The country is prefilled from the company, which must not count as an edit.
  fixture.componentRef.setInput('company', { country: 'United Kingdom' });
  fixture.componentRef.setInput('addresses', []);
  // Subscribed before the click, so that the event can't be missed.
  const hasLeft = new Promise<void>((resolve) => fixture.componentInstance.routeToDashboard.subscribe(resolve));
  await fixture.whenStable();
  fixture.nativeElement.querySelector('br-button button').click();
  await hasLeft;
  expect(backEnd).not.toHaveBeenCalled();
});
