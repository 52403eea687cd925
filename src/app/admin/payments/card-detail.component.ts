/*
 * Shows the card details of a payment as labelled rows. Both computed signals derive from the
 * `request` input, so a new payment rebuilds the card number first and then the list that the
 * template passes to `app-detail-rows`. The rows leave out whatever has no value, so a payment
 * with few details gives a short list instead of blank lines.
 */
import { Component, computed, input } from '@angular/core';

import { AcquiredCodeParserPipe } from '@app/domain/cards/acquired-code-parser.pipe';
import { CardNetworkPipe } from '@app/domain/cards/card-network.pipe';
import { amountText } from '@app/core/format/amount';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';

export interface CardPayment {
  /** The first digits of the card number. */
  bin: string;
  /** The card number with most digits masked. */
  hashedCardNumber: string;
  amount?: number | string;
  currency?: string;
  cardHolder?: string;
  expiry?: string;
  cvvResult?: string;
  postcodeResult?: string;
  addressResult?: string;
}

/**
 * Created once and shared by each instance of the component. They are built outside Angular's
 * injector, so this works only while neither pipe injects anything.
 */
const codeParser = new AcquiredCodeParserPipe();
const networkPipe = new CardNetworkPipe();

/** The card behind a payment, and the results of the acquirer's checks of the holder's details. */
@Component({
  selector: 'app-card-detail',
  imports: [DetailRowsComponent],
  host: { class: 'block' },
  template: '<app-detail-rows [rows]="rows()" />',
})
export class CardDetailComponent {
  readonly request = input.required<CardPayment>();

  readonly cardNumber = computed(() => {
    const { bin, hashedCardNumber } = this.request();
    // With a six-digit `bin` such as 411111, the first part is "4111-11". Those are seven
    // characters, as many as `slice(7)` cuts from the start of the masked number, so
    // "4111-11XX-XXXX-1234" has its start replaced and its length kept.
    return `${bin.slice(0, 4)}-${bin.slice(4)}${hashedCardNumber.slice(7)}`;
  });
  protected readonly rows = computed(() => {
    const { bin, amount, currency, ...card } = this.request();
    const entries: [string, string | undefined][] = [
      ['Card number', this.cardNumber()],
      ['Network', `${networkPipe.transform(bin)}`],
      ['Card holder', card.cardHolder],
      ['Valid until', card.expiry],
      ['Amount', amount === undefined ? undefined : amountText(amount, currency)],
      ['Security code', this.parseResult(card.cvvResult)],
      ['Postcode', this.parseResult(card.postcodeResult)],
      ['Address', this.parseResult(card.addressResult)],
    ];
    // Drops entries that are undefined or an empty string. An amount of 0 still gets formatted
    // above, because only undefined is skipped there.
    return entries.flatMap(([key, value]) => (value ? [{ key, value, isCopyable: key === 'Card number' }] : []));
  });

  parseResult(result?: string): string {
    return codeParser.transform(result);
  }
}
