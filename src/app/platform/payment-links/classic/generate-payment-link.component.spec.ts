/*
 * Tests how the classic panel and its v4 counterpart treat a link that is created, changed or
 * cancelled. Components are created through TestBed with a stubbed dialog and canned HTTP answers,
 * then driven by calling their members directly or by setting inputs. One shared recurring link
 * serves both the series tests and the expiry test, which spread it into a copy or pass it on
 * unchanged.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideState } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';
import { addDays, differenceInCalendarDays, formatISO, startOfDay } from 'date-fns';
import { of } from 'rxjs';

import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import type { PaymentLinkDetails } from '@app/domain/payment-links/payment.link';
import { eWalletFeature } from '@app/domain/wallets/e-wallet.feature';
import { linkActions } from '@app/platform/payment-links/link.actions';
import { layerStub } from '@brio/layer.testing';
import { PanelService } from '@brio/panel.service';
import { GeneratePaymentLinkComponent as NewFormComponent } from '@app/platform/payment-links/v4/generate-payment-link.component';
import { GeneratePaymentLinkComponent } from './generate-payment-link.component';
import { PaymentLinkOptionsComponent } from './payment-link-options.component';

// One body answers every request, so it carries the keys of more than one endpoint. The
// interceptor never calls the next handler, so nothing reaches a network.
beforeEach(() => {
  const body = { items: [], documentTypes: [] };
  TestBed.configureTestingModule({
    imports: [NgxPermissionsModule.forRoot()],
    providers: [
      provideHttpClient(withInterceptors([() => of(new HttpResponse({ status: 200, body }))])),
      provideState(eWalletFeature),
      { provide: DialogRef, useValue: layerStub() },
    ],
  });
});

it('keeps the choice of how to tell the payer when the client goes back', async () => {
  const fixture = TestBed.createComponent(GeneratePaymentLinkComponent);
  const panel = fixture.componentInstance as any;
  const link = { customerName: 'Iris', customerEmail: 'iris@brightwater.example', customerPhone: '+44 20 7946 0000' };
  await fixture.whenStable();
  // Calls the handler directly, past the form's own validation. The wait lets the preview render,
  // because previewScreen() is undefined until then.
  const submit = async (draft: object) => {
    panel.onSubmit(draft);
    await fixture.whenStable();
  };
  await submit(link);
  // One click flips each box from its starting value: email goes from true to false, text message
  // from false to true.
  for (const box of fixture.nativeElement.querySelectorAll('app-preview-payment-link [type=checkbox]')) box.click();
  panel.backToEdit();
  await submit(link);
  const notifications = { notifyViaEmailUponGeneration: false, notifyViaSmsUponGeneration: true };
  expect(panel.previewScreen().notifications()).toEqual(notifications);
  // The text message box is still ticked from before, but without a phone number the preview has
  // to report false.
  await submit({ ...link, customerPhone: undefined });
  expect(panel.previewScreen().notifications().notifyViaSmsUponGeneration).toBe(false);
});

/**
 * Midnight today, so that adding days and counting calendar days give whole numbers.
 */
const today = startOfDay(new Date());
const link = {
  id: 'a1',
  walletId: 701,
  wallet: { id: 701, currency: { id: 1, currencyName: 'USD' } },
  dueDate: formatISO(addDays(today, 20)),
  expiryDate: formatISO(addDays(today, 34)),
  isRecurring: true,
} as PaymentLinkDetails;

describe('a link of a series', () => {
  const note = 'The other payment links of this series stay as they are.';

  it.each([GeneratePaymentLinkComponent, NewFormComponent])(
    'is changed with a note about the others (%o)',
    async (form) => {
      const textFor = async (isRecurring: boolean, isUpdateSelected: boolean) => {
        const fixture = TestBed.createComponent<unknown>(form);
        // The two forms take the link under different input names, and setInput needs the exact
        // one.
        const linkInput = form === NewFormComponent ? 'formData' : 'submittedFormData';
        fixture.componentRef.setInput(linkInput, { ...link, isRecurring });
        fixture.componentRef.setInput('isUpdateSelected', isUpdateSelected);
        await fixture.whenStable();
        return fixture.nativeElement.textContent;
      };
      expect(await textFor(true, true)).toContain(note);
      expect(await textFor(false, true)).not.toContain(note);
      // A recurring link without the update flag is only a template for a copy, so no series is
      // affected.
      expect(await textFor(true, false)).not.toContain(note);
    },
  );

  it('is cancelled with the same note', () => {
    const openDialog = vi.spyOn(TestBed.inject(PanelService), 'openDialog');
    // The result isn't awaited: the dialog has to be opened synchronously for the next line to see
    // the call.
    void TestBed.runInInjectionContext(linkActions).cancel(link);
    expect(openDialog.mock.lastCall![1]).toMatchObject({ inputs: { text: expect.stringContaining(note) } });
    // The mocked return keeps the confirmation from opening; only its arguments matter here.
    const openSidePanel = vi.spyOn(TestBed.inject(ConfirmationModalService), 'showWithCodeSidePanel').mockReturnValue();
    const options = TestBed.createComponent(PaymentLinkOptionsComponent);
    options.componentRef.setInput('paymentLink', link);
    options.componentInstance['confirmAction']();
    expect(openSidePanel.mock.lastCall![0].summary).toContain(note);
  });
});

it('keeps the agreed expiry date for as long as the due date allows it', async () => {
  const fixture = TestBed.createComponent(NewFormComponent);
  fixture.componentRef.setInput('formData', link);
  fixture.componentRef.setInput('isUpdateSelected', true);
  await fixture.whenStable();
  const { dueDate, expiryDate } = fixture.componentInstance['form'].group.controls;
  const expiryFor = (days: number) => {
    dueDate.setValue(addDays(today, days));
    return differenceInCalendarDays(expiryDate.value!, today);
  };
  // The values are set in turn on one form, so order matters. The agreed expiry is day 34. Due on
  // day 25 keeps it, due on days 10 and 11 gives seven days later, 17 and 18, and going back to
  // day 20 brings 34 back.
  expect([25, 10, 11, 20].map(expiryFor)).toEqual([34, 17, 18, 34]);
});
