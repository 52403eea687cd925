import { type SettingsAccess, settingsGroups } from './settings.menu';

const nobody: SettingsAccess = {
  isAdmin: false,
  isClientSuperAdmin: false,
  isClientSuperOrSubAdmin: false,
  isApiEnabled: false,
  isPricingEnabled: false,
  maySeeTeam: false,
  maySeeSubscription: false,
  maySeeBilling: false,
};
const plans = { maySeeSubscription: true, maySeeBilling: true };
const owner = { isClientSuperAdmin: true, isClientSuperOrSubAdmin: true };

it.each([
  ['a client', {}, 'Password, Referral, Earnings'],
  ['an operator', { isAdmin: true, isApiEnabled: true }, 'Password, Authenticator, Referral, Earnings'],
  [
    'an operator with pricing',
    { isAdmin: true, isPricingEnabled: true },
    'Password, Authenticator, Referral, Earnings, Subscription, Billing',
  ],
  ['an owner', owner, 'Password, Team, Referral, Earnings'],
  ['an owner with the API', { ...owner, isApiEnabled: true }, 'Password, Team, Lumra API, Referral, Earnings'],
  ['a member with the API', { isApiEnabled: true, maySeeTeam: true }, 'Password, Team, Referral, Earnings'],
  [
    'a client who may only see invoices',
    { maySeeBilling: true, isPricingEnabled: true },
    'Password, Referral, Earnings, Billing',
  ],
  ['a client without pricing', plans, 'Password, Referral, Earnings'],
])('the settings of %s', (_, access, titles) => {
  const items = settingsGroups.flatMap((group) => group.items).filter(({ isOpen }) => isOpen({ ...nobody, ...access }));
  expect(items.map(({ title }) => title).join(', ')).toBe(titles);
});
