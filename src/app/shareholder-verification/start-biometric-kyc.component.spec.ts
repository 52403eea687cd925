/*
 * Runs the camera step for owners of three countries and checks the body of the request that
 * follows a capture. `open` builds the component and answers its request for countries, and
 * `capture` plays the part of the camera by dispatching its event. One test covers a known number,
 * which needs no form; the others go through the form with a refused and then an accepted number.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import type { OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { StartBiometricKycComponent } from './start-biometric-kyc.component';

/**
 * The answer to the request for countries, as pairs of name and code. Kenya's code is in lower
 * case, so the Kenyan case passes only if the component copes with that.
 */
const countries = [
  ['Nigeria', 'NG'],
  ['Kenya', 'ke'],
  ['Ghana', 'GH'],
];

describe('StartBiometricKycComponent', () => {
  // Each test calls this once, with the fields that matter to it merged into a minimal owner.
  async function open(country: string, fields: Partial<OnboardingShareholder> = {}) {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    const http = TestBed.inject(HttpTestingController);
    const fixture = TestBed.createComponent(StartBiometricKycComponent);
    fixture.componentRef.setInput('shareholder', { id: 1, address: { country }, ...fields });
    fixture.componentRef.setInput('token', 'link');
    await fixture.whenStable();
    // `expectOne` fails unless exactly one GET is waiting, so a second lookup would break the
    // tests.
    http.expectOne(({ method }) => method === 'GET').flush(countries);
    // Typed as `any`, so that the tests can reach members that aren't public.
    const component: any = fixture.componentInstance;
    // The component handles the answer asynchronously, so the view is polled until it exists.
    await vi.waitFor(() => expect(component.view()).toBeTruthy());
    await fixture.whenStable();
    // A function, not a stored element: in the tests with a form, the camera is looked up only
    // after the number has been accepted.
    const camera = () => (fixture.nativeElement as HTMLElement).querySelector('smart-camera-web');
    /** Simulates a capture by the camera, and returns the body of the request. */
    const capture = async () => {
      // Named as the camera names it. The request renames `image_type_id` to `imageTypeId` and
      // `partner_params` to `partnerParams`, but leaves `job_type` inside as it is.
      const detail = { images: [{ image: 'face', image_type_id: 2 }], partner_params: { job_type: 1 } };
      camera()!.dispatchEvent(new CustomEvent('imagesComputed', { detail }));
      const { request } = http.expectOne(({ method }) => method === 'POST');
      // The token of the link is what authorises the request, as the owner has no session.
      expect(request.headers.get('Authorization')).toBe('Bearer link');
      return request.body;
    };
    return { fixture, component, camera, capture };
  }

  it('opens the camera directly for Nigerians whose bank verification number is known', async () => {
    const { camera, capture } = await open('Nigeria', { bvnNumber: '12345678901' });
    expect(camera()!.hasAttribute('capture-id')).toBe(false);
    expect(await capture()).toEqual({
      images: [{ image: 'face', imageTypeId: 2 }],
      partnerParams: { job_type: 1 },
      idInfo: { idType: 'BVN', idNumber: '12345678901' },
    });
  });

  it.each([
    ['Nigeria', 'Bank Verification Number', '1234567890', '12345678901'],
    ['Kenya', 'Passport', 'a1234567', 'A1234567'],
    ['Ghana', 'Passport', '1234567', 'g1234567'],
  ])(
    'asks for a document in %s: %s "%s" is refused, "%s" accepted',
    async (country, name, invalidNumber, validNumber) => {
      const { fixture, component, camera, capture } = await open(country);
      const form = component.idDetailsForm;
      const document = component.idList().find((option: { name: string }) => option.name === name).value;
      // Each first number breaks one rule: ten digits where Nigeria needs eleven, a lower-case
      // letter in Kenya, and no leading letter in Ghana. Ghana's format ignores case, so
      // "g1234567" is accepted there.
      form.setValue({ document, idNumber: invalidNumber });
      component.captureIdDetails();
      expect(form.errors).toEqual({ idNumber: 'Invalid ID number' });
      // Changes only the number, so the chosen document stays selected.
      form.patchValue({ idNumber: validNumber });
      component.captureIdDetails();
      await fixture.whenStable();
      // Kenya is the only one of the three where the camera also captures the document.
      expect(camera()!.hasAttribute('capture-id')).toBe(country === 'Kenya');
      // The number is sent as typed: Ghana's "g1234567" keeps its small letter.
      expect((await capture()).idInfo).toEqual({ idType: document.idType, idNumber: validNumber });
    },
  );
});
