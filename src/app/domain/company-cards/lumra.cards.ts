// Codes of the card processor. One letter means different things in different enumerations, so compare a value only
// with those of its own field.

export enum ECorporateCardType {
  VIRTUAL = 'VIRTUAL',
  PHYSICAL = 'PHYSICAL',
}

/** The channels that have spending limits of their own. */
export enum ECorporateCardTransactionMode {
  ATM = 'ATM',
  ONLINE = 'ONLINE',
}

/** A reversal brings money back to the card; the others take it. */
export enum ECartaISOServiceName {
  ONLINE_AUTHORIZATION = 'ONLINE_AUTHORIZATION',
  ONLINE_AUTHORIZATION_ADVICE = 'ONLINE_AUTHORIZATION_ADVICE',
  ONLINE_AUTHORIZATION_REVERSAL = 'ONLINE_AUTHORIZATION_REVERSAL',
}

export enum ECartaCardStatus {
  ACTIVATE = 'A',
  /** Shown as deleted. */
  BLOCKED = 'B',
  /** Blocked by the client. */
  SUSPENDED = 'S',
  /** Blocked by an operator. */
  TEMPORARILY_BLOCKED = 'T',
  DAMAGED = 'D',
  FRAUDULENT = 'F',
  LOST = 'L',
  STOLEN = 'R',
}

export enum ECartaCardOperationFlag {
  ACTIVE = 'A',
  DAMAGE = 'D',
  LOST = 'L',
  STOLEN = 'S',
  FRAUDULENT = 'F',
  CHANGE_TYPE = 'C',
}

/** No page asks for this yet. */
export enum ECartaPinStatus {
  ACTIVE = 'A',
  BLOCKED = 'B',
}

export enum ECartaActivateFlag {
  ACTIVE = 'Y',
  INACTIVE = 'N',
}

/** No page asks for this yet. */
export enum ECartaUserStatus {
  ACTIVE = 'A',
  DEACTIVE = 'D',
}

/** No page asks for this yet. */
export enum ECartaAccountStatus {
  ACTIVE = 'A',
  REACTIVATE = 'N',
  SUSPENDED = 'S',
  CLOSE = 'C',
}

export enum ECartaCustomerFamilyStatus {
  SINGLE = 'S',
  MARRIED = 'M',
  DIVORCED = 'D',
  WIDOWER = 'W',
  NOT_APPLICABLE = 'N',
}

export enum ECartaCustomerGender {
  MALE = 'M',
  FEMALE = 'F',
  NOT_DEFINED = 'N',
}

export enum ECartaCustomerTitle {
  DOCTOR = 'Dr',
  MISTER = 'Mr',
  MS = 'Ms',
  MISS = 'Miss',
  MISSES = 'Mrs',
  NOT_APPLICABLE = 'NT',
}

/** Message type indicators of ISO 8583. No page asks for this yet. */
export enum ECartaMTIRequest {
  AUTH_REQUEST = '0100',
  AUTH_RESPONSE = '0110',
  REVERSAL_REQUEST = '0400',
  REVERSAL_RESPONSE = '0410',
  REVERSAL_ADVICE = '0420',
  REVERSAL_ADVICE_RESPONSE = '0430',
  AUTH_ADVICE_REQUEST = '0120',
  AUTH_ADVICE_RESPONSE = '0130',
}

/**
 * Action codes of ISO 8583 with the processor's own additions. The first character gives the group. No page asks for this
 * yet.
 */
export enum ECartaActionCode {
  APPROVED = '000',
  APPROVED_WITH_ID = '001',
  APPROVED_VIP = '003',
  APPROVED_TRACK_III_UPDATED = '004',
  APPROVED_UPDATE_CHIP = '007',
  NO_REASON_TO_DECLINED = '085',
  PIN_UNBLOCK_REQUEST_DECLINED = '0P5',
  PIN_CHANGE_REQUEST_DECLINED = '0P6',
  REJECTED = '100',
  EXPIRED_CARD = '101',
  SUSPECTED_FRAUD = '102',
  PRIVATE_CARD = '104',
  PIN_ENTRY_TRIES_EXCEEDED = '106',
  REFER_TO_CARD_ISSUER = '107',
  REFER_TO_ISSUER_SPECIAL_CONDIT = '108',
  INVALID_MERCHANT = '109',
  INVALID_AMOUNT = '110',
  INVALID_CARD_NUMBER = '111',
  PIN_ELEMENT_REQUIRED = '112',
  UNKNOWN_CARD = '114',
  FUNCTION_NOT_AVAILABLE = '115',
  NO_SUFFICIENT_FUNDS = '116',
  INCORRECT_PIN = '117',
  NO_SUCH_CARD = '118',
  CARDHOLDER_TRX_NOT_PERMITTED = '119',
  TERMINAL_TRX_NOT_PERMITTED = '120',
  EXCEEDS_PERMITTED_TRANS_LIMIT = '121',
  SECURITY_VIOLATION = '122',
  FREQUENCY_EXCEEDED = '123',
  CARD_NOT_IN_SERVICE = '125',
  WRONG_PIN_FORMAT = '126',
  ERROR_PIN_LENGTH = '127',
  CRYPTOGRAPHIC_ERROR = '128',
  RETRY_PIN_NBR_ALREADY_EXCEEDED = '146',
  NO_CREDIT_ACCOUNT = '180',
  NO_CHEQUE_ACCOUNT = '181',
  NO_SAVING_ACCOUNT = '182',
  BAD_CVV = '183',
  INVALID_DATE = '184',
  SERVICE_CODE_NOT_SUPPORTED = '185',
  REFUSED_WITH_TRACK_III_UPDATING = '199',
  REJECTED_PICK_UP_CARD = '200',
  EXPIRED_CARD_PICK_UP = '201',
  FRAUDULENT_PICK_UP = '202',
  PRIVATE_CARD_PICK_UP = '204',
  CALL_SECURITY_ACQUIRER_PICK_UP = '205',
  SPECIAL_CONDITIONS_PICK_UP = '207',
  LOST_CARD_PICK_UP = '208',
  STOLEN_CARD_PICK_UP = '209',
  SUSPECTED_FRAUD_PICK_UP = '210',
  ALTERNATE_AMOUNT_CANCELLED = '280',
  PICK_UP = '299',
  SUCCESSFULLY_PROCESSED = '300',
  NOT_SUPPORTED_BY_THE_ADDRESSEE = '301',
  RECORD_NOT_FOUND_IN_THE_FILE = '302',
  DUPLICATE_RECORD = '303',
  FIELDS_CONTROL_ERROR = '304',
  LOCKED_TABLE = '305',
  UNSUCCESSFUL = '306',
  FORMAT_ERROR = '307',
  UNKNOWN_FILE = '309',
  RECORD_NOT_FOUND = '381',
  ACCT_NOT_STOPP_WITHDRAW_NO_PROC = '382',
  DELETE_BALANCE_RECORD = '383',
  BALANCE_INQUIRY = '385',
  REVERSAL_ACCEPTED = '480',
  INVALID_REVERSAL = '481',
  ORIGINAL_TRANSACTION_ALREADY_REV = '482',
  REV_AMOUNT_MISMATCH = '484',
  REV_WRONG_PAN = '485',
  RECONCILIATION_NOT_ACCEPTED = '501',
  COUNTERS_NOT_AVAILABLE = '503',
  RECONCILIATION_DONE = '581',
  RECONCIL_PROCESS_NOT_AVAILABLE = '582',
  CUT_OFF_IN_PROGRESS = '800',
  CONNECTION_NOT_ACCEPTED = '880',
  DOWNLOAD_HOT_LIST = '881',
  UPDATE_PARAMETERS_FILE = '882',
  UPDATE_APPLICATION_FILE = '883',
  UPDATE_SCREENS_FILE = '884',
  UPDATE_BIN_TABLES = '885',
  SEND_OF_CUT_OF = '888',
  TPK_TRANSFER = '891',
  TMK_TRANSFER = '892',
  MAC_TRANSFER = '893',
  ATM_REBOOT = '898',
  OK_NO_ACTION = '899',
  INVALID_TRANSACTION = '902',
  START_OF_TRANSACTION = '903',
  NOT_SUCH_ISSUER = '908',
  SYSTEM_FAULT = '909',
  TIME_OUT = '911',
  ISSUER_NOT_AVAILABLE = '912',
  NO_CONNECTION = '992',
  PIN_VERIFICATION_FAULT = '993',
  TRANSACTION_PROCESSING_FAULT = '994',
  SERVER_PROCESSING_FAULT = '995',
}
