/** Industries with a risk score of their own. A score of 600 or more exceeds the platform's risk appetite. */
export const Industries: readonly { category: string; score: number }[] = [
  { category: 'Adult entertainment', score: 700 },
  { category: 'Arms and ammunition', score: 900 },
  { category: 'Cannabis', score: 700 },
  { category: 'Charities abroad', score: 450 },
  { category: 'Cryptocurrency exchange', score: 650 },
  { category: 'Gambling', score: 700 },
  { category: 'Money transfer', score: 500 },
  { category: 'Pawnbroking', score: 600 },
  { category: 'Precious metals and stones', score: 550 },
  { category: 'Shell companies', score: 950 },
];
