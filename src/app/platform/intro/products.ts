/*
 * Holds the fixed texts, paths and permissions of six products, and derives the local storage key
 * of a skipped introduction. `product()` fills in the two fields that follow from a product's
 * short name, and `products` gathers the finished records for the routes, guards and pages.
 * `introKey()` serves both the page that writes the skip flag and the guard that reads it, so the
 * two agree on the key's form. The records are built once, when the module loads, and hold nothing
 * about the user.
 */
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { IconName } from '@brio/icon-names';

/** A line of the sample picture beside the text. */
interface Sample {
  /**
   * Typed by the icon set, so a name that it doesn't have fails to compile.
   */
  icon: IconName;
  title: string;
  /**
   * Its meaning depends on the product: the card's last digits, an invoice, a rate, a status or a
   * wallet's currency.
   */
  note: string;
  /**
   * Finished text and not a number, such as '1,204.36', so separators and decimals have to be
   * written out in the data.
   */
  amount: string;
  /**
   * The currency of `amount`, kept apart from it. In the conversion samples it is the currency
   * that is given up: 'GBP to EUR' has 'GBP'.
   */
  code: string;
  /**
   * Money that arrives is 'in', money that leaves is 'out'. The conversion and wallet samples have
   * neither, so code that reads a sample must accept undefined.
   */
  direction?: 'in' | 'out';
}

/** What clients can read about a product before they first use it. */
export interface Product {
  /** Part of the local storage key that remembers a skipped introduction. */
  storageName: string;
  /**
   * Also becomes the page title of the introduction's route.
   */
  title: string;
  /** A one-line summary. */
  text: string;
  /** The paths of the introduction (`intro`) and of the product itself (`path`). */
  intro: string;
  /**
   * The guard redirects here, and skipping leads here. It isn't unique: collect, hold and pay
   * share '/platform/e-wallets', so a path can't identify a product.
   */
  path: string;
  /** The name of its page on the public website. */
  key: string;
  /** Permissions that allow opening the product. */
  permission: readonly string[];
  /**
   * Repeats `text` in each record but the card's, so a change to one usually concerns the other.
   */
  headline: string;
  startLabel: string;
  /**
   * May be empty, as it is for the cards, so a page that shows the questions has to cope with
   * none.
   */
  questions: readonly { title: string; text: string }[];
  /**
   * Each record has three, but the type doesn't enforce that number.
   */
  samples: readonly Sample[];
}

/**
 * The name serves twice: 'customer-hub' gives the `intro` '/platform/intro/customer-hub' and the
 * `key` 'customer-hub'. Both are left out of the parameter's type and set after the spread, so a
 * record can't override them. The route takes its path from the last segment of `intro`, so a name
 * must not contain a slash. Renaming a product here leaves its skip flags alone, since those
 * depend on `storageName`.
 */
const product = (name: string, fields: Omit<Product, 'intro' | 'key'>): Product => ({
  ...fields,
  intro: `/platform/intro/${name}`,
  key: name,
});

/**
 * `satisfies` checks every record against `Product` and still keeps the exact property names, so
 * `products.card` is known to exist; annotating the constant as a Record would lose them. The
 * property names are for code only and can differ from the short names, as `card` does from
 * 'cards'. The permissions of `pay` are two lists spread into one, because the field is a flat
 * list of strings.
 */
export const products = {
  card: product('cards', {
    storageName: 'Card',
    title: 'Corporate Cards',
    text: 'Spend from your wallets, within limits',
    path: '/platform/cards',
    permission: CorePermission.showCardMenu,
    headline: 'Cards for your team, with limits that you set',
    startLabel: 'See your cards',
    questions: [],
    samples: [
      {
        icon: 'credit_card',
        title: 'Sable Air',
        note: 'Card ending 2208',
        amount: '1,204.36',
        code: 'USD',
        direction: 'out',
      },
      {
        icon: 'credit_card',
        title: 'Harbour Hotel',
        note: 'Card ending 6140',
        amount: '318.00',
        code: 'EUR',
        direction: 'out',
      },
      {
        icon: 'credit_card',
        title: 'Office supplies',
        note: 'Card ending 6140',
        amount: '64.20',
        code: 'GBP',
        direction: 'out',
      },
    ],
  }),
  collect: product('collect', {
    storageName: 'Collect',
    title: 'Collect',
    text: 'Get paid like a local business',
    path: '/platform/e-wallets',
    permission: CorePermission.showWalletsMenu,
    headline: 'Get paid like a local business',
    startLabel: 'Open your accounts',
    questions: [
      {
        title: 'How do customers pay me?',
        text: 'By bank transfer to an account in your name, or by card through a payment link.',
      },
      {
        title: 'Where does the money go?',
        text: 'Into the wallet in that currency. You can convert it when the rate suits you.',
      },
      {
        title: 'Who can pay into my accounts?',
        text: 'Businesses that you trade with. Local accounts take local transfers, global ones take them from abroad.',
      },
    ],
    samples: [
      {
        icon: 'south_west',
        title: 'Brightwater Foods',
        note: 'Invoice 20611',
        amount: '18,250.00',
        code: 'EUR',
        direction: 'in',
      },
      {
        icon: 'south_west',
        title: 'Kestrel Retail Group',
        note: 'Payment link',
        amount: '3,975.00',
        code: 'GBP',
        direction: 'in',
      },
      {
        icon: 'south_west',
        title: 'Harbour & Pine',
        note: 'Invoice 20587',
        amount: '7,120.00',
        code: 'USD',
        direction: 'in',
      },
    ],
  }),
  convert: product('convert', {
    storageName: 'Convert',
    title: 'Convert',
    text: 'Change currencies at a live rate',
    path: '/platform/convert-and-pay',
    permission: CorePermission.showExchangeNowMenu,
    headline: 'Change currencies at a live rate',
    startLabel: 'Start converting',
    questions: [
      {
        title: 'Which rate do I get?',
        text: 'The one on your screen. It is valid for 30 seconds, and is renewed until you confirm.',
      },
      { title: 'How do I fund a conversion?', text: 'From one of your wallets, or by a transfer from your bank.' },
      {
        title: 'Can I wait for a better rate?',
        text: 'Yes. Post a trade on the marketplace at your own rate, or set a rate alert.',
      },
    ],
    samples: [
      { icon: 'currency_exchange', title: 'GBP to EUR', note: 'Rate 1.1642', amount: '10,000.00', code: 'GBP' },
      { icon: 'currency_exchange', title: 'USD to GBP', note: 'Rate 0.7486', amount: '25,000.00', code: 'USD' },
      { icon: 'currency_exchange', title: 'EUR to PLN', note: 'Rate 4.2479', amount: '4,800.00', code: 'EUR' },
    ],
  }),
  customerHub: product('customer-hub', {
    storageName: 'Customer-Hub',
    title: 'Customer Hub',
    text: 'Track every payment from start to finish',
    path: '/platform/transactions/send-money',
    permission: CorePermission.showTransactionHistoryMenu,
    headline: 'Track every payment from start to finish',
    startLabel: 'See your payments',
    questions: [
      {
        title: 'What will I find there?',
        text: 'Everything you have sent and converted, with its status, rate and receipt.',
      },
      {
        title: 'Can my accountant use it?',
        text: 'Yes. Statements and reports are emailed to you, for the days you choose.',
      },
      {
        title: 'What if something goes wrong?',
        text: 'You can contact our support team from each payment, so they know which one you mean.',
      },
    ],
    samples: [
      {
        icon: 'north_east',
        title: 'Oakline Packaging',
        note: 'Completed',
        amount: '8,430.00',
        code: 'EUR',
        direction: 'out',
      },
      {
        icon: 'north_east',
        title: 'Payroll, June',
        note: 'In progress',
        amount: '48,912.00',
        code: 'GBP',
        direction: 'out',
      },
      { icon: 'north_east', title: 'Alpenglas', note: 'Completed', amount: '2,190.00', code: 'CHF', direction: 'out' },
    ],
  }),
  hold: product('hold', {
    storageName: 'Hold',
    title: 'Hold',
    text: 'Keep many currencies side by side',
    path: '/platform/e-wallets',
    permission: CorePermission.showWalletsMenu,
    headline: 'Keep many currencies side by side',
    startLabel: 'Open your wallets',
    questions: [
      {
        title: 'Which currencies can I hold?',
        text: 'All that the platform pays out. Each has a main wallet, and you can add as many as you like.',
      },
      {
        title: 'Why open more wallets?',
        text: 'To set money aside: for wages, taxes or suppliers. Moving it between them is free.',
      },
      {
        title: 'Is my money safe?',
        text: 'It is kept separate from ours, and only leaves with the approvals that you have set up.',
      },
    ],
    samples: [
      {
        icon: 'account_balance_wallet',
        title: 'Main account',
        note: 'British Pound',
        amount: '62,480.35',
        code: 'GBP',
      },
      { icon: 'account_balance_wallet', title: 'Suppliers', note: 'Euro', amount: '15,000.00', code: 'EUR' },
      { icon: 'account_balance_wallet', title: 'Main account', note: 'US Dollar', amount: '41,900.00', code: 'USD' },
    ],
  }),
  pay: product('pay', {
    storageName: 'Pay',
    title: 'Pay',
    text: 'Send money to people and businesses abroad',
    path: '/platform/e-wallets',
    permission: [...CorePermission.makePaymentToAccount, ...CorePermission.makePaymentToWallet],
    headline: 'Send money to people and businesses abroad',
    startLabel: 'Pay from your wallets',
    questions: [
      {
        title: 'Who can I pay?',
        text: 'Your suppliers, your team and other clients of Lumra. Save them once as recipients.',
      },
      {
        title: 'How long does it take?',
        text: 'Local payments mostly arrive the same day, international ones within two working days.',
      },
      { title: 'Who may send money?', text: 'You decide. Payments can wait until a second person approves them.' },
    ],
    samples: [
      {
        icon: 'north_east',
        title: 'Nordheim Textiles',
        note: 'Invoice 20599',
        amount: '64,100.00',
        code: 'SEK',
        direction: 'out',
      },
      {
        icon: 'north_east',
        title: 'Atelier Bonnard',
        note: 'Deposit',
        amount: '1,850.00',
        code: 'EUR',
        direction: 'out',
      },
      {
        icon: 'north_east',
        title: 'Dunmore Logistics',
        note: 'Freight, May',
        amount: '940.50',
        code: 'EUR',
        direction: 'out',
      },
    ],
  }),
} satisfies Record<string, Product>;

/**
 * The storage name 'Card' with the reference '123' gives 'Card-123-Intro'. Without a reference the
 * template writes the word undefined in its place, giving 'Card-undefined-Intro', so the result is
 * a usable key in that case too. If the form or a `storageName` changes, flags that browsers
 * already hold are no longer found and those introductions show again.
 */
export function introKey({ storageName }: Pick<Product, 'storageName'>, reference?: string): string {
  return `${storageName}-${reference}-Intro`;
}
