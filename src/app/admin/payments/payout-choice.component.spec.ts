/*
 * Checks how long the payout form remembers a bank that the operator selected. The test plays the
 * host: it holds the choice outside the form, passes it in, and stores what the form emits. That
 * way the same choice outlives a destroyed form and can be handed to the next one.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';

import { newPayoutChoice } from '@app/domain/payouts/payout.choice';
import { SetFlutterWaveBankList } from '@app/domain/wallets/recipients.action';
import type { Recipient } from '@app/domain/wallets/recipient';
import { PayoutChoiceComponent } from './payout-choice.component';

it("keeps the selected bank when the payment mode is changed back or the form is shown again, but not for an account that's elsewhere by now", async () => {
  TestBed.configureTestingModule({ imports: [NgxPermissionsModule.forRoot()], providers: [provideHttpClient()] });
  const Banks = [
    { Name: 'Access Bank', Code: '044' },
    { Name: 'Access Bank (Diamond)', Code: '063' },
  ];
  // With the country's banks already in the store, the form has no reason to request them.
  TestBed.inject(Store).dispatch(SetFlutterWaveBankList({ country: 'NG', Banks }));
  let choice = { ...newPayoutChoice(), paymentMode: 'flutterwave' };
  const show = async (accountNumber: string) => {
    const fixture = TestBed.createComponent(PayoutChoiceComponent);
    const account = { id: 1, accountNumber, bankName: 'Access Bank', beneficiaryCountryCode: 'NG' } as Recipient;
    for (const [name, value] of Object.entries({ choice, account, amount: 10, currency: 'NGN' }))
      fixture.componentRef.setInput(name, value);
    // Stands in for the host's two-way binding; without it, the next form would start from the old
    // choice.
    fixture.componentInstance.choice.subscribe((changed) => (choice = changed));
    await fixture.whenStable();
    return fixture;
  };
  const form = await show('0690000031');
  // Nothing was picked by the test yet: 044 is the entry whose name equals the account's own bank.
  expect(choice.flutterwaveBankCode).toBe('044');
  form.componentInstance['changeBank']('063');
  for (const paymentMode of ['manual', 'flutterwave']) {
    form.componentInstance.togglePaymentMode(paymentMode);
    await form.whenStable();
  }
  expect([choice.flutterwaveBankCode, choice.bank]).toEqual(['063', 'Access Bank (Diamond)']);
  form.destroy();
  await show('0690000031');
  expect(choice.flutterwaveBankCode).toBe('063');
  // The account's ID is still 1, so the different number alone has to be enough to drop 063 and
  // return to 044.
  await show('0690000044');
  expect(choice.flutterwaveBankCode).toBe('044');
});
