import type { Order } from '@app/domain/orders/order';
import { isPaymentReported, orderObstacle, phaseOf } from '@app/domain/orders/order.rules';
import type { WorkflowName } from '@app/domain/wallets/send.workflow';

export type StepState = 'active' | 'completed' | 'hidden' | null;
export type StepKey = 'chooseAmount' | 'selectRecipient' | 'fundingSource' | 'confirmation';
export type StepStates = Partial<Record<StepKey, StepState>>;

export interface StepLayout {
  steps: StepStates;
  /** Whether to show the summary of what is booked, and whether it can lead back to the amount. */
  visible?: boolean;
  editable?: boolean;
}

export const firstSteps: StepStates = { chooseAmount: 'active', fundingSource: 'hidden' };

/** The steps of a workflow in progress; `undefined` if they stay as they are, or if nothing can be done with the order. */
export function stepsOf(workflow: WorkflowName, order?: Order): StepLayout | undefined {
  if (workflow === 'existing-payment')
    return {
      steps: {
        chooseAmount: 'completed',
        selectRecipient: 'completed',
        fundingSource: 'hidden',
        confirmation: 'active',
      },
      visible: true,
      editable: false,
    };
  if (workflow === 'new-send-money-within-wallets')
    return {
      steps: { chooseAmount: 'active', selectRecipient: 'hidden', fundingSource: 'hidden', confirmation: null },
    };
  return workflow === 'existing-fx' ? stepsOfOrder(order) : undefined;
}

function stepsOfOrder(order?: Order): StepLayout | undefined {
  if (!order) return undefined;
  const { isInitiatedFromWallet, deliverToWallet } = order;
  const chooseAmount = 'completed';
  // In a state that isn't known here, the money may still be on its way.
  if (isPaymentReported(order) || phaseOf(order) === 'unknown') {
    const selectRecipient = isInitiatedFromWallet && !deliverToWallet ? 'completed' : 'hidden';
    const fundingSource = isInitiatedFromWallet ? 'hidden' : 'completed';
    const steps = { chooseAmount, selectRecipient, fundingSource, confirmation: 'active' } as const;
    return { steps, visible: true, editable: false };
  }
  // An abandoned order passes neither check, as it can't be paid any more.
  if (!orderObstacle(order, 'pay at once'))
    return { steps: { chooseAmount, selectRecipient: 'active' }, visible: true, editable: true };
  if (!orderObstacle(order, 'pay'))
    return { steps: { chooseAmount, selectRecipient: 'hidden', fundingSource: 'active' }, visible: true };
  return undefined;
}
