export enum WalletType {
  STANDARD = 'standard',
  /** Holds what a company trades in one currency; most lists leave it out. */
  FX_BALANCE = 'fx_balance',
}

export const WalletTags = {
  Global: 'Global',
  Local: 'Local',
  Default: 'Default',
  Wallet: 'Wallet',
  FxBalance: 'FX Balance',
} as const;
