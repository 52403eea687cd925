/*
 * Checks that overlapping calls of `addMoney` open a single panel.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { WalletModalService } from '@app/domain/wallets/wallet.modal.service';
import { planActions } from './dashboard.actions';

@Component({ template: '' })
class PageComponent {}

it('opens one panel to add money, even after a double click', async () => {
  // The catch-all route lets the navigation succeed whatever path it goes to.
  TestBed.configureTestingModule({ providers: [provideRouter([{ path: '**', component: PageComponent }])] });
  const open = vi.spyOn(TestBed.inject(WalletModalService), 'addMoney').mockReturnValue();
  const { addMoney } = TestBed.runInInjectionContext(planActions);
  // Both calls start before either navigation finishes, so the second one supersedes the first.
  await Promise.all([addMoney(), addMoney()]);
  expect(open).toHaveBeenCalledOnce();
});
