/*
 * Runs the interceptor inside a real `HttpClient` with a fake back end, and checks the round trip
 * with `Encryptor` itself. Every case first switches encryption on in the shared `environment`
 * object and puts the old values back afterwards. The table covers both conditions for encrypting
 * a request, the method and the path, while a fixed text checks that `Encryptor` reads a format
 * that it didn't produce itself.
 */
import { HttpClient, provideHttpClient, withInterceptors } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { environment } from '@env';
import { Encryptor } from './encryptor';
import { SecurityInterceptor } from './security.interceptor';

describe('SecurityInterceptor', () => {
  // Copied before `beforeEach` overwrites them, as `environment` is one object for everything that
  // imports it.
  const settings = {
    ENCRYPT_TRAFFIC: environment.ENCRYPT_TRAFFIC,
    ENCRYPT_TRAFFIC_KEY: environment.ENCRYPT_TRAFFIC_KEY,
  };

  beforeEach(() =>
    Object.assign(environment, { ENCRYPT_TRAFFIC: true, ENCRYPT_TRAFFIC_KEY: 'a phrase of the deployment' }),
  );
  afterEach(() => Object.assign(environment, settings));

  it('decrypts text that another tool has encrypted', () => {
    // AES-256 in CBC mode, with a salt and a key derived with MD5, in Base64.
    const text = 'U2FsdGVkX1+Ocp4ozce4QodLAMAMBDYawEN56uesz4JUVzO/Y3pCAwnNRMtWmqzS';
    expect(JSON.parse(Encryptor.decrypt(text))).toEqual({ amount: '12.50', to: 'Zoë' });
  });

  it.each([
    ['POST', '/orders', true],
    ['PUT', '/profile/wallet', true],
    ['PUT', '/users/1', false],
    ['GET', '/profile', false],
  ])('encrypts the body of a %s to %s: %s', async (method, path, isEncrypted) => {
    TestBed.configureTestingModule({
      providers: [provideHttpClient(withInterceptors([SecurityInterceptor])), provideHttpClientTesting()],
    });
    const url = environment.apiUrl + path;
    const received = vi.fn();
    const body = method === 'GET' ? undefined : { amount: 1 };
    TestBed.inject(HttpClient).request(method, url, { body }).subscribe(received);

    // The request goes out only after the encryptor's dynamic import has resolved, so `expectOne`
    // fails at first and is tried again.
    const request = await vi.waitFor(() => TestBed.inject(HttpTestingController).expectOne(url));
    const { encrypted, data } = (request.request.body as any) ?? {};
    expect(!!encrypted).toBe(isEncrypted);
    if (isEncrypted) expect(Encryptor.decrypt(data)).toBe('{"amount":1}');
    // The response is encrypted in every row, as decryption doesn't depend on how the request was
    // sent.
    request.flush({ encrypted: true, data: Encryptor.encrypt('{"ok":true}') });
    expect(received).toHaveBeenCalledWith({ ok: true });
  });
});
