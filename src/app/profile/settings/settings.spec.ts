/*
 * Checks which settings the visibility rules grant to typical users. Each row names a user, the
 * access that differs from a user without any rights, and the expected titles. The rules are
 * called directly, without rendering the settings page.
 */
import { type SettingsAccess, settingsGroups } from './settings.menu';

/**
 * Rows are spread over this object, so they state only the flags they turn on.
 */
const nobody: SettingsAccess = {
  isAdmin: false,
  isClientSuperAdmin: false,
  isClientSuperOrSubAdmin: false,
  isApiEnabled: false,
  isPricingEnabled: false,
  canSeeTeam: false,
  canSeeSubscription: false,
  canSeeBilling: false,
};
const plans = { canSeeSubscription: true, canSeeBilling: true };
/**
 * Has no canSeeTeam, so the Team entry in the owner's rows proves that isClientSuperAdmin suffices
 * for it.
 */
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
  ['an owner with API access', { ...owner, isApiEnabled: true }, 'Password, Team, Lumra API, Referral, Earnings'],
  ['a member with API access', { isApiEnabled: true, canSeeTeam: true }, 'Password, Team, Referral, Earnings'],
  [
    'a client who may only see invoices',
    { canSeeBilling: true, isPricingEnabled: true },
    'Password, Referral, Earnings, Billing',
  ],
  ['a client without pricing', plans, 'Password, Referral, Earnings'],
])('shows the right settings to %s', (_, access, titles) => {
  const items = settingsGroups
    .flatMap((group) => group.items)
    .filter(({ isVisible }) => isVisible({ ...nobody, ...access }));
  // Comparing one joined text checks the order of the sections as well as their presence.
  expect(items.map(({ title }) => title).join(', ')).toBe(titles);
});
