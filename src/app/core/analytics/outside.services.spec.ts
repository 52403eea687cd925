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
  const [start, changes, before] = [location.pathname, new Subject<void>(), scripts()];
  const added = () => scripts().filter((src) => !before.includes(src));
  Object.assign(environment, {
    production: true,
    keys: { ...keys, tagManager: 'T-1', seonAgent: 'https://agent.example/' },
  });
  history.replaceState(null, '', address);
  loadOutsideServices(changes);
  expect(added()).toEqual(expected);
  history.replaceState(null, '', '/auth/login');
  changes.next();
  changes.next();
  expect(added().toSorted()).toEqual(['https://agent.example/', 'https://www.googletagmanager.com/gtm.js?id=T-1']);
  history.replaceState(null, '', start);
  Object.assign(environment, { production, keys });
  for (const script of document.head.querySelectorAll('script')) if (added().includes(script.src)) script.remove();
});
