/** Whether a card was charged. */
export type CardOutcome = 'charged' | 'refused' | 'unknown';

/**
 * What a card payment's result code means: "1" is the acquirer's approval, the others come from card issuers (ISO 8583). Not all
 * of them are refusals.
 */
const meanings = {
  charged: {
    '1': 'Approved',
  },
  /** Not approved by the acquirer, but possibly by the bank. No other charge is offered before that's known. */
  unknown: {
    '00': 'Approved',
    '08': 'Approved with identification',
    '09': 'Request in progress',
    '10': 'Approved for a partial amount',
    '11': 'Approved',
    '20': 'Invalid response',
    '32': 'Partially completed',
    '68': 'Response received too late',
    '94': 'Duplicate payment',
  },
  refused: {
    '01': 'Refer to card issuer',
    '02': 'Refer to card issuer, special condition',
    '03': 'Invalid merchant',
    '04': 'Card must be retained',
    '05': 'Declined by card issuer',
    '06': 'Processing error',
    '07': 'Card must be retained, special condition',
    '12': 'Invalid transaction',
    '13': 'Invalid amount',
    '14': 'Invalid card number',
    '15': 'Unknown card issuer',
    '17': 'Cancelled by customer',
    '19': 'Please try the payment again',
    '21': 'No action taken',
    '22': 'Suspected malfunction',
    '23': 'Unacceptable transaction fee',
    '25': 'Record not found',
    '30': 'Format error',
    '31': 'Bank not supported',
    '33': 'Expired card',
    '34': 'Suspected fraud',
    '35': 'Card must be retained, contact the bank',
    '36': 'Restricted card',
    '37': 'Card must be retained, security check',
    '38': 'PIN tries exceeded',
    '39': 'No credit account',
    '40': 'Function not supported',
    '41': 'Lost card',
    '42': 'No universal account',
    '43': 'Stolen card',
    '44': 'No investment account',
    '51': 'Insufficient funds',
    '52': 'No current account',
    '53': 'No savings account',
    '54': 'Expired card',
    '55': 'Incorrect PIN',
    '56': 'No card record',
    '57': 'Payment not permitted for this card',
    '58': 'Payment not permitted at this merchant',
    '59': 'Suspected fraud',
    '60': 'Contact the bank',
    '61': 'Card limit exceeded',
    '62': 'Restricted card',
    '63': 'Security violation',
    '64': 'Original amount incorrect',
    '65': 'Number of payments exceeded',
    '66': 'Security check needed, contact the bank',
    '67': 'Card must be retained',
    '75': 'PIN tries exceeded',
    '90': 'Cut-off in progress, try again later',
    '91': 'Card issuer not available',
    '92': 'Card issuer not found',
    '93': 'Payment would break the law',
    '95': 'Reconciliation error',
    '96': 'System malfunction',
  },
} satisfies Record<CardOutcome, Record<string, string>>;

/**
 * Flattens the three groups into one lookup from result code to text. No code appears in more than
 * one group, so the order of the spreads doesn't matter, but a code added to two groups would take
 * the text of the later one. The text can't stand in for the outcome: "1", "00" and "11" all read
 * "Approved", yet `outcomeOf` calls the first charged and the other two unknown.
 */
export const acquiredResponse: Readonly<Record<string, string>> = {
  ...meanings.charged,
  ...meanings.unknown,
  ...meanings.refused,
};

/** Codes that aren't listed above count as unknown. */
export function outcomeOf(code = ''): CardOutcome {
  // Codes are compared as text, so leading zeros count: "1" is charged while "01" is refused.
  // Padding a code or passing it through a number would turn one into the other.
  if (code in meanings.charged) return 'charged';
  // The unknown group isn't looked up, because its codes get the same answer as unlisted ones:
  // "05" gives refused, "94" and "99" both give unknown. A missing code becomes an empty string,
  // which is in neither group, so it's unknown too.
  return code in meanings.refused ? 'refused' : 'unknown';
}
