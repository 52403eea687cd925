import { type SettingsAccess, settingsGroups } from './settings.menu';

const nobody: SettingsAccess = {
  isAdmin: false,
  isPricingEnabled: false,
  maySeeSubscription: false,
  maySeeBilling: false,
};
const priced = { isPricingEnabled: true };

it.each([
  ['a client', {}, 'Password'],
  ['an operator', { isAdmin: true }, 'Password, Authenticator'],
  ['an operator with pricing', { isAdmin: true, ...priced }, 'Password, Authenticator, Subscription, Billing'],
  ['a client who may only see invoices', { maySeeBilling: true, ...priced }, 'Password, Billing'],
  ['a client without pricing', { maySeeSubscription: true, maySeeBilling: true }, 'Password'],
])('the settings of %s', (_, access, titles) => {
  const items = settingsGroups.flatMap((group) => group.items).filter(({ isOpen }) => isOpen({ ...nobody, ...access }));
  expect(items.map(({ title }) => title).join(', ')).toBe(titles);
});
