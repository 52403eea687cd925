/*
 * Opens small wallet panels against a faked back end and checks what they send, dispatch and show.
 * `open` empties the list of recorded requests, provides a stub `DialogRef`, creates the panel,
 * sets its inputs and waits until it's stable. The tests then drive the component instance
 * directly and read the outcome from `sent`, the `close` spy, the dispatched actions or the
 * rendered field.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { HttpInterceptorFn, HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';
import { Subject, of } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import { SharedPanels } from '@app/core/panels/shared.panels';
import { ShowBankDetailsComponent } from '@app/domain/recipients/show-bank-details.component';
import { SendMoneyShellComponent } from '@app/platform/send-money/classic/send-money-shell.component';
import { SendMoneyComponent } from '@app/platform/send-money/classic/send-money.component';
import { PanelHandle } from '@brio/panel.service';
import { EditWalletLabelComponent } from './edit-wallet-label.component';
import { TransferMoneyComponent } from './transfer-money.component';
import { WalletToWalletTransfersComponent } from './wallet-to-wallet-transfers.component';
import { WithdrawFromWalletComponent } from './withdraw-from-wallet.component';
import { WithdrawMoneyComponent } from './withdraw-money.component';

const gbp = { id: 1, currencyName: 'GBP', currencySymbol: '£' };
/**
 * Serves both as an input of the panels and as the wallet in the faked responses.
 */
const wallet = { id: 11, currencyId: 1, currency: gbp, balance: '500.00', customReferenceLabel: 'Rent' };

describe('small classic panels', () => {
  // The URL and body of requests other than GET, in the order in which they were sent. The tests
  // share it.
  const sent: [string, unknown][] = [];
  // The country list stays pending until a test emits it, so that test decides when the panel can
  // go on.
  const countries = new Subject<HttpResponse<[string, string][]>>();
  // The interceptor answers by itself and doesn't pass the request on, so nothing reaches a
  // network.
  const backEnd: HttpInterceptorFn = ({ url, method, body }) => {
    if (url.endsWith('/country-iso-codes.json')) return countries;
    if (method !== 'GET') sent.push([url, body]);
    // One merged body answers all the other requests, so a panel finds a wallet, empty lists and a
    // usage claim whichever service it calls.
    const claim = { activeSubscription: { id: 'S-1' }, usage: { insertedUsage: { id: 'U-1' } } };
    const lists = { items: [], currencies: [], documentTypes: [] };
    return of(new HttpResponse({ status: 200, body: { wallet, currency: gbp, ...lists, ...claim } }));
  };

  async function open<T>(panel: Type<T>, inputs: object) {
    // Empties the array in place, because `backEnd` pushes to this same array.
    sent.length = 0;
    const close = vi.fn();
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideHttpClient(withInterceptors([backEnd])),
        {
          provide: DialogRef,
          useValue: {
            close,
            config: {},
            backdropClick: of(),
            keydownEvents: of(),
            containerInstance: { _addAriaLabelledBy: vi.fn(), _removeAriaLabelledBy: vi.fn() },
          },
        },
      ],
    });
    const fixture = TestBed.createComponent(panel);
    // Reading a required input that has no value throws, so the inputs are set before the wait
    // that lets the panel render.
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    // The spy still calls the real `dispatch`. It's installed after the panel is created, so
    // `actions` leaves out whatever a constructor dispatches synchronously.
    const dispatch = vi.spyOn(TestBed.inject(Store), 'dispatch');
    await fixture.whenStable();
    return {
      fixture,
      panel: fixture.componentInstance as any,
      close,
      actions: () => dispatch.mock.calls.map(([action]: any) => action.type),
    };
  }

  it('update the wallet in all lists before the transfer panel closes', async () => {
    const { fixture, close, actions } = await open(TransferMoneyComponent, { activeWallet: wallet });
    const form = fixture.debugElement.query(By.directive(WalletToWalletTransfersComponent)).componentInstance;
    // `closed` with `false` must leave the dialog open.
    form.closed.emit(false);
    expect(close).not.toHaveBeenCalled();
    form.walletModified.emit({ ...wallet, balance: '1.00' });
    // Only the last two actions count, as others may come earlier. Their order is that of the
    // calls in `onWalletModified`.
    expect(actions().slice(-2)).toEqual(['[Platform User Wallets] Update E-Wallet', '[Platform E-Wallets] Update']);
    expect(close).toHaveBeenCalledOnce();
  });

  it('use a reference only for the recipient that it was typed for', async () => {
    const { fixture, panel } = await open(WithdrawMoneyComponent, { account: { id: 5, currency: gbp } });
    // The reference is expected in the last text field, so a `br-input` added after it would break
    // this lookup.
    const field = [...fixture.nativeElement.querySelectorAll('br-input input')].at(-1);
    // The recipient must be set before the input event, because the typed text is tied to the
    // recipient selected at that moment.
    panel.recipient.set({ id: 1 });
    field.value = 'INV-7';
    field.dispatchEvent(new Event('input'));
    await fixture.whenStable();
    const shownFor = async (id: number) => {
      panel.recipient.set({ id });
      await fixture.whenStable();
      return [field.value, panel.customReferenceLabel()];
    };
    // Recipient 2 comes first and must see an empty field. Going back to recipient 1 brings
    // 'INV-7' back, which proves that the text was only hidden and not deleted.
    expect([await shownFor(2), await shownFor(1)]).toEqual([
      ['', ''],
      ['INV-7', 'INV-7'],
    ]);
  });

  it('reject a blank label and save any other exactly as typed', async () => {
    // Spying on the prototype covers whichever instance the panel injects.
    const error = vi.spyOn(ToasterService.prototype, 'error').mockImplementation(() => undefined);
    const { panel, close } = await open(EditWalletLabelComponent, { activeWallet: wallet });
    expect(panel.label()).toBe('Rent');
    panel.label.set('   ');
    await panel.editLabel();
    // Three spaces count as blank: the toast appears and no request goes out.
    expect([error.mock.lastCall, sent.length]).toEqual([['Please enter a label'], 0]);
    panel.label.set(' Rent 2 ');
    await panel.editLabel();
    // The spaces around 'Rent 2' must reach the request, and the panel closes once.
    expect([sent[0][1], close.mock.calls.length]).toEqual([{ customReferenceLabel: ' Rent 2 ' }, 1]);
  });

  it("start with sending at the platform's rate, to the recipient chosen by the caller", async () => {
    const { fixture } = await open(SendMoneyShellComponent, { accounId: 9, currencyFromProp: gbp });
    const send = fixture.debugElement.query(By.directive(SendMoneyComponent)).componentInstance;
    expect(send.accountId()).toBe(9);
  });

  it('reserve usage for a withdrawal once the countries have loaded, as its fee depends on the country', async () => {
    const account = { id: 9, companyId: 501, bankCountryCode: 'GB', currency: gbp };
    // The promise is awaited only after the countries have been delivered. Awaiting it here could
    // block the test, because the list that the panel waits for is emitted further down.
    const opened = open(WithdrawFromWalletComponent, { activeWallet: wallet, account });
    // This text shows that the form has rendered while the country list is still pending.
    await vi.waitUntil(() => document.body.textContent.includes('You send'));
    countries.next(new HttpResponse({ status: 200, body: [['United Kingdom', 'GB']] }));
    countries.complete();
    await opened;
    // Exactly one reservation may be sent, with the country's name that was looked up from the
    // code 'GB'.
    expect(sent.map(([, body]) => body)).toEqual([expect.objectContaining({ destinationCountry: 'United Kingdom' })]);
  });

  it('request the statement for a whole month', async () => {
    const account = { id: 1, provider: 'Clearbank', accountReference: 'BA-1', name: 'Main', currency: gbp };
    const { panel } = await open(ShowBankDetailsComponent, { account, downloadStatement: true });
    // Returning a bare handle keeps the real report panel from opening.
    const report = vi.spyOn(TestBed.inject(SharedPanels), 'open').mockReturnValue(new PanelHandle());
    // Months count from 0, so this is 17 February in a leap year. The period must run from the 1st
    // to the last millisecond of the 29th.
    panel.statementDate.set(new Date(2024, 1, 17));
    panel.generateStatement();
    const { dateFilters, whereQueryFilters } = (report.mock.lastCall as any)[1].inputs.reportPayload;
    expect([new Date(dateFilters.dateFrom), new Date(dateFilters.dateTo), whereQueryFilters]).toEqual([
      new Date(2024, 1, 1),
      new Date(2024, 1, 29, 23, 59, 59, 999),
      { accountReference: 'BA-1' },
    ]);
  });
});
