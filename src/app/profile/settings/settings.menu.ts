/** The titles of the sections. Other pages use them to open a section. */
export type SettingsTitle =
  'Password' | 'Authenticator' | 'Team' | 'Lumra API' | 'Referral' | 'Earnings' | 'Subscription' | 'Billing';

/** Determines which sections a user sees. */
export interface SettingsAccess {
  isAdmin: boolean;
  isClientSuperAdmin: boolean;
  isClientSuperOrSubAdmin: boolean;
  isApiEnabled: boolean;
  isPricingEnabled: boolean;
  maySeeTeam: boolean;
  maySeeSubscription: boolean;
  maySeeBilling: boolean;
}

interface SettingsItem {
  title: SettingsTitle;
  isOpen: (user: SettingsAccess) => boolean;
}

const everyone = () => true;

export const settingsGroups: readonly { name: string; items: readonly SettingsItem[] }[] = [
  {
    name: 'Account',
    items: [
      { title: 'Password', isOpen: everyone },
      { title: 'Authenticator', isOpen: (user) => user.isAdmin },
      { title: 'Team', isOpen: (user) => !user.isAdmin && (user.maySeeTeam || user.isClientSuperAdmin) },
      {
        title: 'Lumra API',
        isOpen: (user) => !user.isAdmin && user.isApiEnabled && user.isClientSuperOrSubAdmin,
      },
    ],
  },
  {
    name: 'Rewards',
    items: [
      { title: 'Referral', isOpen: everyone },
      { title: 'Earnings', isOpen: everyone },
    ],
  },
  {
    name: 'Plan',
    items: [
      { title: 'Subscription', isOpen: (user) => user.isPricingEnabled && (user.isAdmin || user.maySeeSubscription) },
      { title: 'Billing', isOpen: (user) => user.isPricingEnabled && (user.isAdmin || user.maySeeBilling) },
    ],
  },
];
