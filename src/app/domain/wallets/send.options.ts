/*
 * Shapes the options that callers pass when they open a panel for sending or converting money into
 * the inputs of that panel. Each function picks its fields by name, so an option that it doesn't
 * list never reaches the panel. `sendAndExchangeFields` chooses between the two sets by `type`,
 * and both ways of sending take their destination flags from `destinationFlags`.
 */
import type { Currency } from '@app/domain/currencies/currency';
import type { PanelInputs } from '@brio/panel.service';
import type { PanelTypes } from '@app/core/panels/shared.panels';
import type { Recipient } from './recipient';

/** What a panel that sends money starts with. */
export interface SendOptions {
  selectedCurrency?: Currency;
  balance?: string;
  sendTo?: 'bank' | 'wallet' | '';
  accountId?: number | string;
  /** The order to continue with. */
  order?: PanelInputs<PanelTypes['SendMoneyComponent']>['order'];
  accountTo?: boolean | Recipient;
  sendToMyAccount?: boolean;
  sendToBeneficiaryAccount?: boolean;
  fromTransactionHistory?: boolean;
  sendFrom?: string;
  deliveryModeHide?: boolean;
  account?: Recipient;
  callback?: () => void;
}

export interface ConvertOptions {
  currencyFromProp?: Currency;
  amountFromProp?: string | number;
  currencyToProp?: Currency;
  rateProp?: string | number;
  callback?: () => void;
}

export type SendAndExchangeOptions = { type?: string; accounId?: number | string } & SendOptions & ConvertOptions;

/**
 * `callback` is left out because it isn't an input: `convertMoney` in `UserAccountsService`
 * connects it to the panel's output instead.
 */
export function convertFields(options: ConvertOptions = {}) {
  const { currencyFromProp, amountFromProp, currencyToProp, rateProp } = options;
  return { currencyFromProp, amountFromProp, currencyToProp, rateProp };
}

export function sendFields(options: SendOptions = {}) {
  const { selectedCurrency, balance, sendTo, accountId, order, accountTo } = options;
  const { fromTransactionHistory, sendFrom, deliveryModeHide, account } = options;
  return {
    selectedCurrency,
    balance,
    sendTo,
    accountId,
    order,
    accountTo,
    ...destinationFlags(options),
    fromTransactionHistory,
    sendFrom,
    deliveryModeHide,
    account,
  };
}

/** The inputs of the panel that can both send and convert: it sends for the type `at-lumra-rate`, and converts otherwise. */
export function sendAndExchangeFields(
  options: SendAndExchangeOptions = {},
): PanelInputs<PanelTypes['SendMoneyShellComponent']> {
  if (options.type !== 'at-lumra-rate') return convertFields(options);
  const { selectedCurrency, balance, sendTo, accounId, order, accountTo } = options;
  return { selectedCurrency, balance, sendTo, accounId, order, accountTo, ...destinationFlags(options) };
}

/**
 * The flags count only together with a destination, and come out as real booleans even if the
 * options lack them. With both set, `sendTo: 'wallet'` gives true and false, `'bank'` gives true
 * twice, and an empty or missing `sendTo` gives false twice.
 */
function destinationFlags({ sendTo, sendToMyAccount, sendToBeneficiaryAccount }: SendOptions) {
  return {
    sendToMyAccount: !!sendTo && !!sendToMyAccount,
    sendToBeneficiaryAccount: sendTo === 'bank' && !!sendToBeneficiaryAccount,
  };
}
