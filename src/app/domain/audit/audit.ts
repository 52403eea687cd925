export enum AuditLoggerType {
  ADMIN = 'admin',
  CLIENT = 'client',
}

/** An entry of the audit log. */
export interface AuditLog {
  id: number;
  type: AuditLogTypeEnum;
  subType?: AuditLogSubTypeEnum;
  reference?: string;
  /** Amount and currency, as JSON. */
  payload?: string;
  /** What has been recorded besides: JSON, or a text. */
  metadata?: string | null;
  createdAt: string;
}

/** What an entry of the audit log is about. */
export enum AuditLogTypeEnum {
  BANK_ACCOUNTS = 'Bank Accounts',
  DOCUMENTS = 'Documents',
  LIQUIDITY_PROVIDERS = 'Liquidity Providers',
  LIQUIDITY_TOPUPS = 'Liquidity Topups',
  ONBOARDING = 'Onboarding',
  ORDERS = 'Orders',
  USERS = 'Users',
  WALLETS = 'Wallets',
}

/** What has happened. */
export enum AuditLogSubTypeEnum {
  ACKNOWLEDGE_WITHDRAWAL_REQUEST = 'Acknowledge Withdrawal Request',
  CHANGE_EMAIL = 'Change Email',
  DELETE_KYC_DOCUMENT = 'Delete KYC Document',
  REJECT_PROFILE = 'Reject Profile',
  RESET_PASSWORD = 'Reset Password',
  UPDATE_PROFILE = 'Update Profile',
  WALLET_CREDIT_REQUEST = 'Wallet Credit Request',
  WALLET_DEBIT_REQUEST = 'Wallet Debit Request',
}
