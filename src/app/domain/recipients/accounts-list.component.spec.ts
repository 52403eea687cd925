/*
 * Renders the list with twelve accounts and works it through its buttons, then checks what it
 * emits and what it asks RecipientModalService to open. The table after it tests that service by
 * itself, with SharedPanels replaced by a stub that records the inputs of the opened panel.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { NgxPermissionsModule } from 'ngx-permissions';

import { SharedPanels } from '@app/core/panels/shared.panels';
import type { Recipient } from '@app/domain/wallets/recipient';
import { RecipientModalService } from './recipient.modal.service';
import { AccountsListComponent } from './accounts-list.component';

it('a list of accounts lets users search, choose and edit, and opens each account as its own kind', async () => {
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [provideHttpClient()],
  });
  const fixture = TestBed.createComponent(AccountsListComponent);
  // Twelve accounts make two pages, with ids 10 and 11 on the second. Just id 11 is an own
  // account, so the two edits below must differ in kind.
  const accounts = Array.from({ length: 12 }, (_, id) => ({
    id,
    representativeName: `Payee ${id}`,
    isSelfAccount: id === 11,
  }));
  const show = vi.spyOn(TestBed.inject(RecipientModalService), 'show').mockReturnValue();
  const onSelect = vi.fn();
  fixture.componentInstance.onAccountSelectedCallback.subscribe(onSelect);
  fixture.componentRef.setInput('accounts', accounts);
  fixture.componentRef.setInput('owner', 'own');
  fixture.componentRef.setInput('showEditButton', true);
  const click = async (name: string) => {
    await fixture.whenStable();
    const buttons: HTMLButtonElement[] = [...fixture.nativeElement.querySelectorAll('button')];
    // A name matches by its beginning, so 'Payee 1' would also fit Payee 10 and 11; the first
    // button in document order wins.
    buttons.find((button) => (button.ariaLabel ?? button.textContent).trim().startsWith(name))!.click();
  };

  await click('Edit Payee 1');
  await click('Next page');
  await click('Payee 11');
  await click('Edit Payee 11');
  expect(onSelect.mock.calls).toEqual([[{ id: 11 }]]);
  expect(show.mock.calls.map(([{ entityName, account }]) => [entityName, account?.id])).toEqual([
    ['recipient', 1],
    ['account', 11],
  ]);
  fixture.componentInstance['searchText'].set('payee 7');
  await fixture.whenStable();
  expect(fixture.nativeElement.querySelectorAll('app-account-row')).toHaveLength(1);
});

// The record's own flag decides the kind where it is a boolean, even against entityName; with
// null, entityName decides.
it.each([
  [true, 'recipient', 'account'],
  [false, 'account', 'recipient'],
  [null, 'account', 'account'],
] as const)('an account with isSelfAccount %s, edited as %s, opens as %s', (isSelfAccount, entityName, entity) => {
  const open = vi.fn();
  TestBed.configureTestingModule({ providers: [{ provide: SharedPanels, useValue: { open } }] });
  const account = { id: 11, isSelfAccount } as Recipient;
  TestBed.inject(RecipientModalService).show({ inEditMode: true, owner: 'own', account, entityName });
  expect(open.mock.calls[0][1].inputs).toMatchObject({ entity, account });
});
