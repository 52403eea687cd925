import { ECartaCardStatus as Status } from './lumra.cards';

/** Whether a card can be used, now or again. What is lost, stolen or broken is replaced. */
const canWork = {
  [Status.ACTIVATE]: true,
  [Status.SUSPENDED]: true,
  [Status.TEMPORARILY_BLOCKED]: true,
  [Status.BLOCKED]: false,
  [Status.DAMAGED]: false,
  [Status.FRAUDULENT]: false,
  [Status.LOST]: false,
  [Status.STOLEN]: false,
} satisfies Record<Status, boolean>;

/** What an operator has blocked, only operators unblock or replace. */
export const isHeldByLumra = (status: string, isOperator: boolean): boolean =>
  !isOperator && status === Status.TEMPORARILY_BLOCKED;

/** The back end may hold another state, in which nothing is offered. */
export const isKnown = (status: string): boolean => status in canWork;

/** Whether it can be blocked and unblocked. */
export const isSwitchable = (status: string): boolean => canWork[status as Status] ?? false;
