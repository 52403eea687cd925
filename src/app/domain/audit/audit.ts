/**
 * Gives the audit log its vocabulary: the shape of an entry and the fixed strings that classify
 * it. An entry's type names the subject and its optional subType the event, and
 * AuditLogMetaDataPipe reads the two together to decide how to present the metadata. The enums
 * hold strings, so values are compared exactly, including spaces, hyphens and capitals. They exist
 * at run time, whereas the interface is erased.
 */
export enum AuditLoggerType {
  ADMIN = 'admin',
  CLIENT = 'client',
}

/** An entry of the audit log. */
export interface AuditLog {
  id: number;
  /**
   * AuditLogMetaDataPipe checks this first and looks at the subType only if the subject is
   * ONBOARDING.
   */
  type: AuditLogTypeEnum;
  /**
   * Without a subType, AuditLogMetaDataPipe has no case to match and gives 'NA'.
   */
  subType?: AuditLogSubTypeEnum;
  reference?: string;
  /** Amount and currency, as JSON. */
  payload?: string;
  /** Further details, as JSON or plain text. */
  metadata?: string | null;
  /** The user who carried out the action. */
  userRecord?: { profile?: { fullName?: string; firstName?: string; lastName?: string } };
  /**
   * A string rather than a Date, so it must be parsed before any date arithmetic.
   */
  createdAt: string;
}

/** The subject of an audit log entry. */
export enum AuditLogTypeEnum {
  /**
   * String enums have no reverse mapping: AuditLogTypeEnum['Bank Accounts'] is undefined at run
   * time, so a value can't be used to look up its member.
   */
  BANK_ACCOUNTS = 'Bank Accounts',
  DOCUMENTS = 'Documents',
  LIQUIDITY_PROVIDERS = 'Liquidity Providers',
  LIQUIDITY_TOPUPS = 'Liquidity Topups',
  /**
   * The one subject whose metadata AuditLogMetaDataPipe summarises; entries on the others come out
   * as 'NA'.
   */
  ONBOARDING = 'Onboarding',
  ORDERS = 'Orders',
  PLANS = 'Plans',
  PLATFORM = 'Platform',
  ROLES = 'Roles',
  TREASURY = 'Treasury',
  USERS = 'Users',
  WALLETS = 'Wallets',
}

/** The event that an audit log entry records. */
export enum AuditLogSubTypeEnum {
  ACKNOWLEDGE_WITHDRAWAL_REQUEST = 'Acknowledge Withdrawal Request',
  BANK_ACCOUNT_CHANGED = 'Bank Account Changed',
  CHANGE_ACCESS = 'Change Access',
  /**
   * For an onboarding entry, the metadata is parsed as JSON with previousData and updatedData,
   * which become the old and new value in the summary.
   */
  CHANGE_EMAIL = 'Change Email',
  CHANGE_RISK = 'Change Risk',
  CHANGE_STATUS = 'Change Status',
  CHASER_SENT = 'Chaser Sent',
  CLIENTS_MOVED_TO_ANOTHER_PLAN = 'Clients Moved To Another Plan',
  COMPANY_CHECK = 'Company Check',
  DEAL_ADDED = 'Deal Added',
  DEAL_SETTLED = 'Deal Settled',
  DEFAULT_PLAN_CHANGED = 'Default Plan Changed',
  /**
   * For an onboarding entry, the metadata is shown unparsed after 'Reason: ', so JSON would appear
   * there as raw text.
   */
  DELETE_KYC_DOCUMENT = 'Delete KYC Document',
  DOCUMENT_APPROVED = 'Document Approved',
  DOCUMENT_UPLOADED = 'Document Uploaded',
  EXECUTED_RATE_SET = 'Executed Rate Set',
  FRAUD_MARK_REMOVED = 'Fraud Mark Removed',
  FREEZE_ACKNOWLEDGED = 'Freeze Acknowledged',
  FUNDING_REQUESTED = 'Funding Requested',
  INVOICE_REFUNDED = 'Invoice Refunded',
  LEDGER_ENTRY_ADDED = 'Ledger Entry Added',
  MARKED_AS_FRAUD = 'Marked As Fraud',
  OPERATOR_ADDED = 'Operator Added',
  OPERATOR_CHANGED = 'Operator Changed',
  OPERATOR_DELETED = 'Operator Deleted',
  ORDER_CHANGED = 'Order Changed',
  ORDER_COMPLETED = 'Order Completed',
  ORDER_CONVERTED = 'Order Converted',
  ORDER_PAID_OUT = 'Order Paid Out',
  ORDER_STATE_CHANGED = 'Order State Changed',
  PASSWORD_SET = 'Password Set',
  PAYMENT_ENTERED = 'Payment Entered',
  PAYMENT_REPORTED = 'Payment Reported',
  PAYMENT_REQUESTED = 'Payment Requested',
  PAYOUT_ACKNOWLEDGED = 'Payout Acknowledged',
  PAYOUT_DECIDED = 'Payout Decided',
  PAYOUT_DENIED = 'Payout Denied',
  PAYOUT_REFUNDED = 'Payout Refunded',
  PLAN_ADDED = 'Plan Added',
  PLAN_CHANGED = 'Plan Changed',
  POLICIES_CHANGED = 'Policies Changed',
  PROCESSOR_ADDED = 'Processor Added',
  PROCESSOR_CHANGED = 'Processor Changed',
  PROCESSOR_DELETED = 'Processor Deleted',
  PROVIDER_ADDED = 'Provider Added',
  QUESTION_ADDED = 'Question Added',
  QUESTION_CHANGED = 'Question Changed',
  QUESTION_DELETED = 'Question Deleted',
  RATE_ADDED = 'Rate Added',
  RATE_CHANGED = 'Rate Changed',
  RATE_DELETED = 'Rate Deleted',
  RECIPIENT_APPROVED = 'Recipient Approved',
  RECIPIENT_CHANGED = 'Recipient Changed',
  RECIPIENT_REJECTED = 'Recipient Rejected',
  RECONCILIATION_STARTED = 'Reconciliation Started',
  /**
   * Shares its case with DELETE_KYC_DOCUMENT: the metadata of an onboarding entry is the reason
   * itself.
   */
  REJECT_PROFILE = 'Reject Profile',
  REQUEST_ACKNOWLEDGED = 'Request Acknowledged',
  RESET_PASSWORD = 'Reset Password',
  ROLE_ADDED = 'Role Added',
  ROLE_CHANGED = 'Role Changed',
  ROLE_DELETED = 'Role Deleted',
  ROLE_PERMISSIONS_CHANGED = 'Role Permissions Changed',
  SETTINGS_CHANGED = 'Settings Changed',
  SPREAD_CHANGED = 'Spread Changed',
  SURVEY_SWITCHED = 'Survey Switched',
  TAKEN_OUT_OF_QUEUE = 'Taken Out Of Queue',
  TEMPLATE_ADDED = 'Template Added',
  TEMPLATE_CHANGED = 'Template Changed',
  TEMPLATE_DELETED = 'Template Deleted',
  TOP_UP_ADDED = 'Top-Up Added',
  TOP_UP_CHANGED = 'Top-Up Changed',
  TOP_UP_DELETED = 'Top-Up Deleted',
  TOP_UP_RETURNED = 'Top-Up Returned',
  TRANSFER_MADE = 'Transfer Made',
  UBO_CHECK = 'UBO Check',
  UPDATE_COMPANY = 'Update Company',
  UPDATE_ONBOARDING = 'Update Onboarding',
  UPDATE_PROFILE = 'Update Profile',
  VIRTUAL_ACCOUNT_ADDED = 'Virtual Account Added',
  VIRTUAL_ACCOUNT_CHANGED = 'Virtual Account Changed',
  VIRTUAL_ACCOUNT_DELETED = 'Virtual Account Deleted',
  WALLET_CHANGED = 'Wallet Changed',
  WALLET_CORRECTED = 'Wallet Corrected',
  WALLET_CREDIT_REQUEST = 'Wallet Credit Request',
  WALLET_DEBIT_REQUEST = 'Wallet Debit Request',
  WITHDRAWAL_DECIDED = 'Withdrawal Decided',
}
