/** Options for a client's company profile. */
export const COMPANY_ROLES = ['Owner', 'Director', 'Founder', 'Co-founder', 'Manager', 'Admin'];

export const NUMBER_OF_EMPLOYEES = [
  '1 - 10',
  '11 - 24',
  '25 - 50',
  '51 - 100',
  '100 - 250',
  '251 - 500',
  'More than 501',
];

/** Not used by any page yet. */
export const TRANSACTION_FREQUENCY = [
  { name: 'Daily', value: 1 },
  { name: 'Weekly', value: 1 },
  { name: 'Bi-Weekly', value: 1 },
  { name: 'Monthly', value: 3 },
  { name: 'Quarterly', value: 3 },
  { name: 'Annually', value: 6 },
];

/** Not used by any page yet. */
export const FIRST_TRANSACTION = [
  { name: 'Today', value: 1 },
  { name: 'This Week', value: 1 },
  { name: 'Next Week', value: 1 },
  { name: 'This Month', value: 3 },
  { name: 'Next Months', value: 3 },
  { name: "I don't know", value: 6 },
];
