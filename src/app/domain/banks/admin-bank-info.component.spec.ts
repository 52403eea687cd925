/*
 * Checks the rows that the component computes, read from entries as "key: value" strings, without
 * rendering the template. One instance gets both accounts in turn, so a row left over from the
 * first would show up in the second result.
 */
import { TestBed } from '@angular/core/testing';

import { AdminBankInfoComponent } from './admin-bank-info.component';

it('lists the details an account has, and none of the previous account', () => {
  const { componentInstance, componentRef } = TestBed.createComponent(AdminBankInfoComponent);
  const rows = (account: object) => {
    componentRef.setInput('account', account);
    return componentInstance.entries().map(({ key, value }) => `${key}: ${value}`);
  };
  const basicRows = ['Account Number: 40020012', 'Account Name: Lumra', 'Bank Name: Clearbank', 'Sort Code: 040605'];
  const account = {
    id: 1,
    accountNumber: '40020012',
    representativeName: 'Lumra',
    bankName: 'Clearbank',
    nationalId: '040605',
    currency: { nationalId: 'Sort Code' },
  };
  const extras = { beneficiaryFirstName: 'Ada', beneficiaryLastName: 'Hollis', customLabel: 'Client money' };
  expect(rows({ ...account, ...extras, rangeMinimumAmount: 100, rangeMaximumAmount: '0.00' })).toEqual([
    ...basicRows,
    'Beneficiary Name: Ada Hollis',
    'Narration: Client money',
    'Minimum Amount: 100',
  ]);
  // A first name without a last name gives no beneficiary row, and a minimum of 0 gives no amount
  // row.
  expect(rows({ ...account, beneficiaryFirstName: 'Ada', rangeMinimumAmount: 0 })).toEqual(basicRows);
});
