import type { World } from '../world';
import { move } from '../world/ledger';
import { refuse } from './caller';
import { byId } from './paged';

/** A card whose number ends so is refused. */
const REFUSED = '0002';

/** The card acquirer's payment page, which tells the window around it how the payment ended. */
export function cardPage({ reference = '', amount = '' }: Record<string, string>): string {
  const safe = (text: string) => text.replace(/[^\w.-]/g, '');
  return `<!doctype html>
<html lang="en">
  <head>
    <title>Card payment</title>
    <style>
      body { font: 15px system-ui; margin: 24px; color: #0b2321; }
      form { display: grid; gap: 16px; max-width: 320px; }
      label { display: grid; gap: 6px; font-weight: 700; font-size: 13px; }
      input, button { font: inherit; padding: 10px 12px; border-radius: 6px; border: 1px solid #768987; }
      button { background: #00403d; color: #fff; font-weight: 700; border: 0; }
    </style>
  </head>
  <body>
    <form>
      <p>Pay ${safe(amount)} for ${safe(reference)}</p>
      <label>Card number <input name="number" inputmode="numeric" value="4111111111111111" required /></label>
      <label>Expiry <input name="expiry" value="12/29" required /></label>
      <label>Security code <input name="cvc" value="417" required /></label>
      <button>Pay now</button>
    </form>
    <script>
      document.forms[0].onsubmit = async (event) => {
        event.preventDefault();
        const number = event.target.number.value;
        const body = JSON.stringify({ reference: '${safe(reference)}', number });
        const answer = await fetch('/files/card-payment', { method: 'POST', body });
        parent.postMessage(await answer.json(), location.origin);
      };
    </script>
  </body>
</html>`;
}

/** Charges the card and credits the wallet of the request. */
export function payByCard(world: World, { reference, number }: { reference: string; number: string }) {
  const { requests, wallets } = world.money;
  const request = requests.find((one) => one.reference === reference) ?? refuse(404, 'There is no such request.');
  const isPaid = !number.endsWith(REFUSED);
  if (isPaid && request.state !== 'completed') {
    request.state = 'completed';
    const wallet = byId(wallets, request.walletId) ?? refuse(404, 'There is no such wallet.');
    move(world, wallet, Number(request.amount), { reference, type: 'card_to_wallet', state: 'completed' });
  }
  const cardnumber = `${number.slice(0, 6)}******${number.slice(-4)}`;
  return { response: { code: isPaid ? '1' : '05', bin: number.slice(0, 6), cardnumber } };
}
