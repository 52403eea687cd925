import type { HttpBindings } from '@hono/node-server';
import type { Context } from 'hono';

import { outcomeOf } from '../../src/app/domain/cards/acquired.response';
import { EPaymentLinkStatus, type PaymentLinkDetails } from '../../src/app/domain/payment-links/payment.link';

import { decimalsOf } from '../../src/app/domain/currencies/currency';
import { multiply, round } from '../../src/app/core/format/amount';
import type { World } from '../world';
import { moveMoney } from '../world/ledger';
import { stopFor } from '../world/stops';
import { refuse } from '../refuse';
import { byId } from './paged';

/** Response codes by the last four digits of a card. Others are charged at once. */
const responseCodes: Partial<Record<string, string>> = { '0002': '05', '0009': '09', '0068': '68' };
/** "Request in progress": the card is charged after the response. */
const CHARGED_LATER = '09';
/** The bank asks for a code before this card is charged. */
const NEEDS_CODE = '3220';
/** This card is charged, but the application never gets the result. */
const WITHOUT_RESPONSE = '0119';

/** The card acquirer's payment page, which posts the result to the window that embeds it. */
export function cardPage({ reference = '', amount = '' }: Record<string, string>): string {
  const sanitize = (text: string) => text.replace(/[^\w.-]/g, '');
  return `<!doctype html>
<html lang="en">
  <head>
    <title>Card payment</title>
    <style>
      body { font: 15px system-ui; margin: 24px; color: #0b2321; }
      form { display: grid; gap: 16px; max-width: 320px; }
      [hidden] { display: none !important; }
      label { display: grid; gap: 6px; font-weight: 700; font-size: 13px; }
      input, button { font: inherit; padding: 10px 12px; border-radius: 6px; border: 1px solid #768987; }
      button { background: #00403d; color: #fff; font-weight: 700; border: 0; }
    </style>
  </head>
  <body>
    <form>
      <p>Pay ${sanitize(amount)} for ${sanitize(reference)}</p>
      <label>Card number <input name="number" inputmode="numeric" value="4111111111111111" required /></label>
      <label>Expiry <input name="expiry" value="12/29" required /></label>
      <label>Security code <input name="cvc" value="417" required /></label>
      <label id="check" hidden>Code from your bank <input name="code" inputmode="numeric" /></label>
      <p role="alert"></p>
      <button>Pay now</button>
      <small>Cards ending in 0002 are refused, in 0009 charged later, and in 0068 never charged. For ${NEEDS_CODE} the bank asks for a code, and for ${WITHOUT_RESPONSE} no response arrives.</small>
    </form>
    <script>
      document.forms[0].onsubmit = async (event) => {
        event.preventDefault();
        const { number, code } = event.target;
        const body = JSON.stringify({ reference: '${sanitize(reference)}', number: number.value, code: code.value });
        const showMessage = (text) => (document.querySelector('[role=alert]').textContent = text);
        showMessage('');
        try {
          const result = await (await fetch('/files/card-payment', { method: 'POST', body })).json();
          if (result.message) showMessage(result.message);
          if (result.response) parent.postMessage(result, '*');
          if (!result.isCheckNeeded) return;
          document.getElementById('check').hidden = false;
          code.focus();
        } catch {
          showMessage('The connection was lost. Your card is never charged twice.');
        }
      };
    </script>
  </body>
</html>`;
}

/** The address of the payment page. Like the acquirer's, it has another origin than the application. */
export function cardPageAddress(c: Context, reference: string, amount: string): string {
  const { localPort } = (c.env as HttpBindings).incoming.socket;
  const host = new URL(c.req.url).hostname === 'localhost' ? '127.0.0.1' : 'localhost';
  return `http://${host}:${localPort}/files/card-payment?${new URLSearchParams({ reference, amount })}`;
}

interface CardPayment {
  reference: string;
  number: string;
  /** The code from the card's bank. */
  code?: string;
}

/** Charges the card and credits the wallet of the request or payment link. */
export function payByCard(world: World, { reference, number, code }: CardPayment) {
  const { requests, wallets } = world.money;
  const request = requests.find((transfer) => transfer.reference === reference);
  const link = world.paymentLinks.find((paymentLink) => paymentLink.reference === reference);
  if (!request && !link) refuse(404, 'There is no such request.');
  // The page may have been open since before the link was cancelled or paid, or the request deleted.
  const isOpen = link ? isPayable(world, link) : request!.state === 'requested' && !request!.archive;
  if (isOpen && number.endsWith(NEEDS_CODE) && !code) return { isCheckNeeded: true };
  const responseCode = isOpen ? (responseCodes[number.slice(-4)] ?? '1') : '05';
  const charge = () => {
    if (link) return payLink(world, link);
    request!.state = 'completed';
    const wallet = byId(wallets, request!.walletId) ?? refuse(404, 'There is no such wallet.');
    moveMoney(world, wallet, Number(request!.amount), { reference, type: 'card_to_wallet' });
  };
  if (outcomeOf(responseCode) === 'charged') charge();
  if (responseCode === CHARGED_LATER)
    setTimeout(() => {
      try {
        charge();
      } catch {
        // The payment may have been blocked in the meantime.
      }
    }, 2000);
  if (number.endsWith(WITHOUT_RESPONSE)) return {};
  const cardnumber = `${number.slice(0, 6)}******${number.slice(-4)}`;
  return { response: { code: responseCode, bin: number.slice(0, 6), cardnumber } };
}

/** Whether a link can still be paid: it is active, and its company has access. */
export const isPayable = (world: World, { status, userRecord }: PaymentLinkDetails): boolean =>
  status === EPaymentLinkStatus.ACTIVE && !stopFor(world, 'byPaymentLink', userRecord?.companyId);

/** Credits the amount minus the acquirer's fee. */
function payLink(world: World, link: PaymentLinkDetails): void {
  const wallet = byId(world.money.wallets, link.walletId) ?? refuse(404, 'There is no such wallet.');
  const { reference, customerName: counterparty, invoiceReferenceId: label } = link;
  const netAmount = round(multiply(link.amount, 0.973), decimalsOf(wallet.currency));
  moveMoney(world, wallet, netAmount, { reference, counterparty, label, type: 'pay_by_link_to_wallet' });
  const updatedAt = new Date().toISOString();
  const id = world.money.ledger[0].id;
  const settlement = { transactionId: id, transferRequestId: id, transaction: { updatedAt } };
  Object.assign(link, { ...settlement, status: EPaymentLinkStatus.PAID, updatedAt });
}
