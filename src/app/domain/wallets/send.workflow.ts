import type { Recipient } from './recipient';
import type { Wallet } from './wallet';

/** Where the stepper that sends money starts. */
export type WorkflowName =
  | 'existing-fx'
  | 'existing-payment'
  | 'new-send-money'
  | 'new-send-money-within-wallets'
  | 'new-wallet'
  | 'new-beneficiary'
  | 'new-beneficiary-same-currency';

/** What the stepper starts with. Each workflow reads its own fields. */
export interface Workflow {
  name: WorkflowName;
  /** The label of the button that started the workflow, if it differs from the name of this way to pay. */
  title?: string;
  /** ID of the order or transfer request to open. */
  id?: number | string;
  currencyFrom?: string;
  currencyTo?: string;
  amount?: number | string;
  currency?: string;
  beneficiary?: Recipient;
  fromWallet?: boolean;
  /** The wallet that the client started from, which pays. */
  wallet?: Wallet;
}
