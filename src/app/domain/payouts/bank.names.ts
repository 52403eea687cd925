const codes = 'FW CC GTB RT IFX FCMB CLR CAB BC POKEA UBA EMQ CP CFSB'.split(' ');

/** From which bank the money of a payout was sent. With "others", its name is typed. */
export const BankNames: readonly { name: string; value: string }[] = [
  ...codes.map((code) => ({ name: code, value: code })),
  { name: 'Others', value: 'others' },
];
