/*
 * Signs a client in and out and tracks one more event, with `fetch` replaced by a fake server. It
 * then looks for traces of the client in local storage and in the request. The steps build on each
 * other, since `Mparticle` keeps its state in static fields.
 */
import { environment } from '@env';
import { Mparticle } from './mparticle';
import { Page, UserJourney, UserSubJourney } from './mparticle.events';

it('forgets the client after signing out, in the browser and in later events', async () => {
  const settings = { ...environment };
  Object.assign(environment, { keys: { ...settings.keys, mparticle: 'key' } });
  const send = vi.spyOn(window, 'fetch').mockImplementation(async (address) => {
    const isLogout = `${address}`.endsWith('/logout');
    return new Response(JSON.stringify({ mpid: isLogout ? 'nobody' : 'mara', is_logged_in: !isLogout }));
  });
  const storedText = () => JSON.stringify(Object.entries(localStorage));

  await Mparticle.initialize('mara@northgate.example', 'C-1');
  // The library stores user identities under this name.
  await vi.waitFor(() => expect(storedText()).toContain("'ui'"));
  await Mparticle.signOut();
  expect(storedText()).not.toContain("'mara'");
  // Drops earlier requests, so that the first call read below belongs to the next event.
  send.mockClear();
  await Mparticle.track(UserJourney.PAYMENTS, UserSubJourney.CUSTOMER_HUB, Page.CUSTOMER_HUB, 'Next event');
  await vi.waitFor(() => expect(send).toHaveBeenCalled());
  expect(JSON.parse(`${send.mock.calls[0][1]?.body}`)).toMatchObject({ mpid: 'nobody', user_identities: null });
  expect(storedText()).not.toMatch(/'ui'|'mara'/);
  // Restores the original `keys` object, which was replaced above and not changed.
  Object.assign(environment, settings);
  vi.restoreAllMocks();
});
