import { WalletType, type Wallet } from '@app/domain/wallets/wallet';

const isFxBalance = ({ type }: Wallet) => type === WalletType.FX_BALANCE;

/** The wallet that stands for a currency until the client picks another. */
export function defaultOf(wallets: readonly Wallet[]): Wallet | undefined {
  return wallets.find(({ isDefault }) => isDefault) ?? wallets[0];
}

/** The picked wallet stays as long as it is one of the offered. */
export function keepOrDefault(picked: Wallet | undefined, wallets: readonly Wallet[]): Wallet | undefined {
  return wallets.find(({ id }) => id === picked?.id) ?? defaultOf(wallets);
}

/** What can pay: money held for conversions never goes to others. */
export function sourcesOf(wallets: readonly Wallet[], isToOthers: boolean): Wallet[] {
  return wallets.filter((wallet) => !isToOthers || !isFxBalance(wallet));
}

/** Where a conversion can go: into the balance for conversions when the currency has one, else into any wallet. */
export function conversionTargets(wallets: readonly Wallet[]): Wallet[] {
  const fxBalance = wallets.find(isFxBalance);
  return fxBalance ? [fxBalance] : [...wallets];
}

/** Where money of a wallet can move without conversion: into another wallet of its currency. */
export function transferTargets(wallets: readonly Wallet[], source?: Wallet): Wallet[] {
  return wallets.filter(
    (wallet) => !!source && wallet.id !== source.id && wallet.currencyId === source.currencyId && !isFxBalance(wallet),
  );
}
