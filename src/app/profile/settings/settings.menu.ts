/** The titles of the sections. Other pages use them to open a section. */
export type SettingsTitle =
  'Password' | 'Authenticator' | 'Team' | 'Lumra API' | 'Referral' | 'Earnings' | 'Subscription' | 'Billing';

/** Determines which sections a user sees. */
export interface SettingsAccess {
  isAdmin: boolean;
  isClientSuperAdmin: boolean;
  isClientSuperOrSubAdmin: boolean;
  /**
   * Not enough by itself: the API section also asks for isClientSuperOrSubAdmin and is withheld
   * from admins.
   */
  isApiEnabled: boolean;
  /**
   * Governs the whole Plan group; without it the two permissions for subscription and billing have
   * no effect.
   */
  isPricingEnabled: boolean;
  canSeeTeam: boolean;
  canSeeSubscription: boolean;
  canSeeBilling: boolean;
}

interface SettingsItem {
  title: SettingsTitle;
  isVisible: (user: SettingsAccess) => boolean;
}

/**
 * Password has to keep this rule, because the settings page falls back to that section when the
 * requested one is not available.
 */
const everyone = () => true;

/**
 * The order here is the order in the menu, as the settings page only filters. A new title also
 * needs a case in that page's template, or its section stays empty.
 */
export const settingsGroups: readonly { name: string; items: readonly SettingsItem[] }[] = [
  {
    name: 'Account',
    items: [
      { title: 'Password', isVisible: everyone },
      { title: 'Authenticator', isVisible: (user) => user.isAdmin },
      { title: 'Team', isVisible: (user) => !user.isAdmin && (user.canSeeTeam || user.isClientSuperAdmin) },
      {
        title: 'Lumra API',
        isVisible: (user) => !user.isAdmin && user.isApiEnabled && user.isClientSuperOrSubAdmin,
      },
    ],
  },
  {
    name: 'Rewards',
    items: [
      { title: 'Referral', isVisible: everyone },
      { title: 'Earnings', isVisible: everyone },
    ],
  },
  {
    name: 'Plan',
    items: [
      {
        title: 'Subscription',
        isVisible: (user) => user.isPricingEnabled && (user.isAdmin || user.canSeeSubscription),
      },
      { title: 'Billing', isVisible: (user) => user.isPricingEnabled && (user.isAdmin || user.canSeeBilling) },
    ],
  },
];
