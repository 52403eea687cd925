export type { Recipient as IBankAccount } from '@app/domain/wallets/recipient';
