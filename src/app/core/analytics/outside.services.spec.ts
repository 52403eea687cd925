/*
 * Opens an address, starts the loading and compares the scripts added to the head, first at that
 * address and then after moving to one without a secret. A payment address gets the device agent
 * at once, while the tag manager waits.
 */
import { Subject } from 'rxjs';

import { environment } from '@env';
import { loadOutsideServices } from './outside.services';

it.each([
  ['/auth/reset-password/s3cret', []],
  ['/pay/k7qm2x4c', ['https://agent.example/']],
  ['/auth/login', ['https://www.googletagmanager.com/gtm.js?id=T-1', 'https://agent.example/']],
])('loads only the external services that may read %s: %o', (address, expected) => {
  const { production, keys } = environment;
  const scripts = () => [...document.head.querySelectorAll('script')].map(({ src }) => src);
  // Scripts already in the head are noted, so that only new ones count.
  const [initialPath, addressChanges, initialScripts] = [location.pathname, new Subject<void>(), scripts()];
  const addedScripts = () => scripts().filter((src) => !initialScripts.includes(src));
  Object.assign(environment, {
    production: true,
    keys: { ...keys, tagManager: 'T-1', seonAgent: 'https://agent.example/' },
  });
  history.replaceState(null, '', address);
  loadOutsideServices(addressChanges);
  expect(addedScripts()).toEqual(expected);
  history.replaceState(null, '', '/auth/login');
  addressChanges.next();
  // A second change must not load anything twice.
  addressChanges.next();
  // Sorted, because the agent comes first on a payment page and last elsewhere.
  expect(addedScripts().toSorted()).toEqual([
    'https://agent.example/',
    'https://www.googletagmanager.com/gtm.js?id=T-1',
  ]);
  history.replaceState(null, '', initialPath);
  Object.assign(environment, { production, keys });
  for (const script of document.head.querySelectorAll('script'))
    if (addedScripts().includes(script.src)) script.remove();
});
