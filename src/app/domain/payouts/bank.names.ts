const codes = 'FW CC GTB RT IFX FCMB CLR CAB BC POKEA UBA EMQ CP CFSB'.split(' ');

/** The banks that a payout can be sent from. For "others", the name is typed. */
export const BankNames: readonly { name: string; value: string }[] = [
  ...codes.map((code) => ({ name: code, value: code })),
  { name: 'Others', value: 'others' },
];
