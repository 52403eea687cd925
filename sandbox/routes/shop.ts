/*
 * Builds the page of a small web shop as one HTML string and handles the purchase that its form
 * makes. The page posts its fields as JSON to `/files/shop` and shows the `message` of the answer.
 * `buyInShop` finds the card by its number and security code, then leaves the spending itself to
 * `spendOnCard`.
 */
import { ECorporateCardTransactionMode } from '../../src/app/domain/company-cards/lumra.cards';

import type { World } from '../world';
import { spendOnCard } from '../world/cards';
import { refuse } from '../refuse';

/** A shop outside the platform, where corporate cards can be tried out. */
export const shop = `<!doctype html>
<html lang="en">
  <head>
    <title>Corner shop</title>
    <style>
      body { font: 15px system-ui; margin: 24px; color: #0b2321; }
      form { display: grid; gap: 16px; max-width: 320px; }
      label { display: grid; gap: 6px; font-weight: 700; font-size: 13px; }
      input, select, button { font: inherit; padding: 10px 12px; border-radius: 6px; border: 1px solid #768987; }
      button { background: #00403d; color: #fff; font-weight: 700; border: 0; }
    </style>
  </head>
  <body>
    <form>
      <h1>Corner shop</h1>
      <label>Card number <input name="number" inputmode="numeric" autocomplete="off" required /></label>
      <label>Security code <input name="cvc" inputmode="numeric" autocomplete="off" required /></label>
      <label>Amount <input name="amount" type="number" min="0.01" step="0.01" value="12.50" required /></label>
      <label>You <select name="mode"><option value="ONLINE">pay</option><option value="ATM">withdraw cash</option></select></label>
      <p role="status"></p>
      <button>Use card</button>
    </form>
    <script>
      document.forms[0].onsubmit = async (event) => {
        event.preventDefault();
        const body = JSON.stringify(Object.fromEntries(new FormData(event.target)));
        const { message } = await (await fetch('/files/shop', { method: 'POST', body })).json();
        document.querySelector('[role=status]').textContent = message;
      };
    </script>
  </body>
</html>`;

interface Purchase {
  number: string;
  cvc: string;
  /**
   * Form values arrive as text, so "12.50" only becomes the number 12.5 when the purchase is
   * passed on.
   */
  amount: string;
  mode: ECorporateCardTransactionMode;
}

export function buyInShop(world: World, { number, cvc, amount, mode }: Purchase): { message: string } {
  // Spaces are taken out of the typed number only, so "1234 5678" finds a card stored as
  // "12345678".
  const card = world.cards.find(({ secrets }) => secrets.cardNumber === number.replace(/\s/g, ''));
  // An unknown number leaves `card` undefined, so it gets the same refusal as a wrong code.
  if (card?.secrets.cvc !== cvc) refuse(400, 'There is no such card.');
  spendOnCard(world, card!, { amount: Number(amount), merchant: 'Corner shop', mode });
  return { message: 'Thank you. Your card was charged.' };
}
