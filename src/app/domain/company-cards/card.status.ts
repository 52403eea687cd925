import { ECartaCardStatus as Status } from './lumra.cards';

/** Whether a card can be used, now or after unblocking. Lost, stolen and damaged cards are replaced instead. */
const isUsable = {
  [Status.ACTIVATE]: true,
  [Status.SUSPENDED]: true,
  [Status.TEMPORARILY_BLOCKED]: true,
  [Status.BLOCKED]: false,
  [Status.DAMAGED]: false,
  [Status.FRAUDULENT]: false,
  [Status.LOST]: false,
  [Status.STOLEN]: false,
} satisfies Record<Status, boolean>;

/** If an operator has blocked a card, only operators can unblock or replace it. */
export const isBlockedByLumra = (status: string, isOperator: boolean): boolean =>
  !isOperator && status === Status.TEMPORARILY_BLOCKED;

/** Whether the status is known. With others, a card can't be blocked, replaced, renewed or deleted here. */
export const isKnownStatus = (status: string): boolean => status in isUsable;

/** Whether the card can be blocked and unblocked. */
export const canBlockOrUnblock = (status: string): boolean => isUsable[status as Status] ?? false;
