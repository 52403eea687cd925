import { DialogRef } from '@angular/cdk/dialog';
import { HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideState } from '@ngrx/store';
import { of } from 'rxjs';

import { eWalletFeature } from '@app/domain/wallets/e-wallet.feature';
import { layerStub } from '@brio/layer.testing';
import { GeneratePaymentLinkComponent } from './generate-payment-link.component';

it('keeps the choice of how to tell the payer when the client goes back', async () => {
  const body = { items: [], documentTypes: [] };
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([() => of(new HttpResponse({ status: 200, body }))])),
      provideState(eWalletFeature),
      { provide: DialogRef, useValue: layerStub() },
    ],
  });
  const fixture = TestBed.createComponent(GeneratePaymentLinkComponent);
  const panel = fixture.componentInstance as any;
  const link = { customerName: 'Iris', customerEmail: 'iris@brightwater.example', customerPhone: '+44 20 7946 0000' };
  await fixture.whenStable();
  const submit = async (draft: object) => {
    panel.onSubmit(draft);
    await fixture.whenStable();
  };
  await submit(link);
  for (const box of fixture.nativeElement.querySelectorAll('app-preview-payment-link [type=checkbox]')) box.click();
  panel.backToEdit();
  await submit(link);
  const notifications = { notifyViaEmailUponGeneration: false, notifyViaSmsUponGeneration: true };
  expect(panel.previewScreen().notifications()).toEqual(notifications);
  await submit({ ...link, customerPhone: undefined });
  expect(panel.previewScreen().notifications().notifyViaSmsUponGeneration).toBe(false);
});
