import { WalletType, type Wallet } from '@app/domain/wallets/wallet';

const isFxBalance = ({ type }: Wallet) => type === WalletType.FX_BALANCE;

/** The wallet that's preselected until the client picks another. */
export function defaultOf(wallets: readonly Wallet[]): Wallet | undefined {
  return wallets.find(({ isDefault }) => isDefault) ?? wallets[0];
}

/** Keeps the selected wallet as long as it's offered, otherwise returns the default one. */
export function keepOrDefault(selected: Wallet | undefined, wallets: readonly Wallet[]): Wallet | undefined {
  return wallets.find(({ id }) => id === selected?.id) ?? defaultOf(wallets);
}

/** The wallets that can pay. FX balances never go to others. */
export function sourcesOf(wallets: readonly Wallet[], isToOthers: boolean): Wallet[] {
  return wallets.filter((wallet) => !isToOthers || !isFxBalance(wallet));
}

/** The wallets that a conversion can go into: the currency's FX balance if there is one, otherwise any. */
export function conversionTargets(wallets: readonly Wallet[]): Wallet[] {
  const fxBalance = wallets.find(isFxBalance);
  return fxBalance ? [fxBalance] : [...wallets];
}

/** The wallets that money can move to without conversion: others in the same currency, except FX balances. */
export function transferTargets(wallets: readonly Wallet[], source?: Wallet): Wallet[] {
  return wallets.filter(
    (wallet) => !!source && wallet.id !== source.id && wallet.currencyId === source.currencyId && !isFxBalance(wallet),
  );
}
