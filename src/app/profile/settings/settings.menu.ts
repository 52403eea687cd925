/** The sections of the settings, by the titles under which other pages ask for them. */
export type SettingsTitle = 'Password' | 'Authenticator' | 'Subscription' | 'Billing';

/** What decides which sections a user sees. */
export interface SettingsAccess {
  isAdmin: boolean;
  isPricingEnabled: boolean;
  maySeeSubscription: boolean;
  maySeeBilling: boolean;
}

interface SettingsItem {
  title: SettingsTitle;
  isOpen: (user: SettingsAccess) => boolean;
}

export const settingsGroups: readonly { name: string; items: readonly SettingsItem[] }[] = [
  {
    name: 'Account',
    items: [
      { title: 'Password', isOpen: () => true },
      { title: 'Authenticator', isOpen: ({ isAdmin }) => isAdmin },
    ],
  },
  {
    name: 'Plan',
    items: [
      {
        title: 'Subscription',
        isOpen: ({ isPricingEnabled, isAdmin, maySeeSubscription }) =>
          isPricingEnabled && (isAdmin || maySeeSubscription),
      },
      {
        title: 'Billing',
        isOpen: ({ isPricingEnabled, isAdmin, maySeeBilling }) => isPricingEnabled && (isAdmin || maySeeBilling),
      },
    ],
  },
];
