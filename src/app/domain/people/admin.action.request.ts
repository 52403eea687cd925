/** What an operator's action applies to. The enums below describe the action itself. */
export enum EAdminActionEntity {
  USER = 'user',
  WALLET = 'wallet',
  BANK_ACCOUNT = 'bank_account',
  VIRTUAL_ACCOUNT = 'virtual_account',
}

export enum EUserAction {
  INACTIVE = 'inactive',
  ARCHIVE = 'archive',
  FREEZE = 'freeze',
  DELETE = 'delete',
  ENCRYPT = 'encrypt',
}

export enum EFreezeLevel {
  AMOUNT_FREEZE = 'amount_freeze',
  WALLET_FREEZE = 'wallet_freeze',
}

export enum EArchiveLevel {
  SOFT_ARCHIVE = 'soft_archive',
  HARD_ARCHIVE = 'hard_archive',
}

export enum EMiscLabel {
  PERMANENT_DELETE = 'permanent_delete',
  OTHER = 'other',
}

export interface AdminActionRequest {
  entity: EAdminActionEntity;
  entityReference: string;
  action: EUserAction;
  actionLabel: EFreezeLevel | EArchiveLevel | EMiscLabel | 'hard_delete';
  reason: string;
  /** `true` applies the action, `false` lifts it. */
  state: boolean;
  isCompany?: boolean;
  withdrawalReference?: string;
}
