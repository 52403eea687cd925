import type { Locator, Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';

export const mara = 'mara@northgate.example';
export const idris = 'idris@lumra.example';

/** Counts the ledger entries of one type that took money out of a wallet. */
export const countPayments = (type: string) => (world: World) =>
  world.money.ledger.filter((entry) => entry['type'] === type && Number(entry.amount) < 0).length;

export const changeAccountNumber =
  (name = 'Tallow & Finch Studio') =>
  ({ money }: World): (() => boolean) => {
    const recipient = money.recipients.find(({ representativeName }) => representativeName === name)!;
    recipient.accountNumber = '99990000';
    return () => recipient.accountNumber === '99990000';
  };

export const inputValue = (label: string) => (page: Page) =>
  page.getByLabel(label, { exact: true }).last().inputValue();

export async function choosePurpose(scope: Page | Locator, page: Page): Promise<void> {
  await scope.getByLabel('Purpose of payment').click();
  await page.getByRole('option').first().click();
}

export async function openWallet(page: Page, label = 'Main account'): Promise<void> {
  await page.goto('/platform/e-wallets');
  await page.getByRole('cell', { name: `Open ${label}` }).click();
}

/** Fills in the bank account that a transfer comes from. */
export async function fillPayer(panel: Locator): Promise<void> {
  await panel.getByLabel('Account holder').fill('Northgate Trading');
  await panel.getByLabel('Account number or IBAN').fill('55779911');
  await panel.getByLabel('Bank', { exact: true }).fill('Barclays');
}

/** Someone else has changed a record: the change must stay, and no money may move. */
export const changeRecord =
  <T extends object>(find: (world: World) => T, change: Partial<T>) =>
  (world: World): (() => boolean) => {
    const record = Object.assign(find(world), change);
    const entryCount = world.money.ledger.length;
    const isKept = () => Object.keys(change).every((name) => record[name as keyof T] === change[name as keyof T]);
    return () => isKept() && world.money.ledger.length === entryCount;
  };

/** Someone else has changed a record in a way that rules out any further change to it. */
export const finalChange = <T extends object>(find: (world: World) => T | undefined, change: Partial<T>) => {
  return (world: World) => {
    const record = Object.assign(find(world)!, change);
    const before = JSON.stringify(record);
    return () => JSON.stringify(record) === before;
  };
};

export const orderOf =
  (reference: string) =>
  ({ money }: World) =>
    money.orders.find((order) => order.reference === reference)!;

/** A colleague has paid out the order. */
export const paidOut = (reference: string) =>
  changeRecord(orderOf(reference), {
    transactionState: 'outward_remittance_complete',
    updatedAt: new Date().toISOString(),
  });

/** Why changes by colleagues can't matter. */
export const ADDS_NEW_RECORD = 'it adds a new record, whatever colleagues have added';
