/** What a host allows its view of a client to show and do. Anything not granted is denied. */
const names = [
  'SHOW_USER_DETAILS_TAB',
  'USER_DETAILS_ACTIONS',
  'PROFILE_ACTIONS',
  'SHOW_COMPANY_DETAILS_TAB',
  'COMPANY_DETAILS_ACTIONS',
  'SHOW_OTHER_DETAILS_TAB',
  'OTHER_DETAILS_ACTIONS',
  'SHOW_KYC_DOCUMENTS_TAB',
  'KYC_DOCUMENTS_VIEW',
  'KYC_DOCUMENTS_ACTIONS',
  'SHOW_EWALLETS_TAB',
  'EWALLET_ACTIONS',
  'SHOW_RECIPIENTS_TAB',
  'RECIPIENT_ACTIONS',
  'SHOW_BANK_ACCOUNTS_TAB',
  'BANK_ACCOUNTS_ACTIONS',
  'SHOW_MESSAGES_TAB',
  'MESSAGES_ACTIONS',
  'SHOW_NOTES_TAB',
  'NOTES_ACTION',
  'SHOW_AUDIT_TAB',
  'SHOW_RISK_TAB',
  'RISK_ACTIONS',
  'SHOW_EDD_TAB',
  'EDD_ACTIONS',
  'SHOW_BLOCK_ACTIONS_TAB',
  'BLOCK_ACTIONS',
] as const;

export type ProfilePermission = (typeof names)[number];
export interface ProfilePermissions extends Readonly<Partial<Record<ProfilePermission, boolean>>> {
  /** The part of the back office that shows the client, which decides who messages are sent from. */
  readonly TYPE?: string;
}

/** Grants or denies all permissions to change something. */
export const profileActions = (isGranted: boolean): ProfilePermissions =>
  Object.fromEntries(names.filter((name) => /_ACTIONS?$/.test(name)).map((name) => [name, isGranted]));

/** For hosts that rely on the operator's own permissions. */
export const allProfilePermissions: ProfilePermissions = Object.fromEntries(names.map((name) => [name, true]));
