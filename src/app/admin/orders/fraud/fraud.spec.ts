/*
 * Opens the fraud side panel for order EN-1 in marking mode, types a percentage, submits the form
 * and checks both the request that leaves and the message on the page. Whole numbers such as 7, 99
 * and 100 must be sent; an empty field, 0, a leading zero, 101, a fraction or a negative number
 * must send nothing and show the error.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { layerStub } from '@brio/layer.testing';
import { FraudOrderSidepanelComponent } from './fraud-order-sidepanel.component';

it.each([
  ['7', true],
  ['99', true],
  ['100', true],
  ['', false],
  ['0', false],
  ['07', false],
  ['101', false],
  ['1.5', false],
  ['-5', false],
])('sends a fraud mark of "%s" percent: %s', async (typed, isSent) => {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      onceOnlyStub,
      { provide: DialogRef, useValue: layerStub() },
    ],
  });
  const fixture = TestBed.createComponent(FraudOrderSidepanelComponent);
  fixture.componentRef.setInput('reference', 'EN-1');
  fixture.componentRef.setInput('modalType', 'mark-order-fraud');
  await fixture.whenStable();
  const page: HTMLElement = fixture.nativeElement;
  const field = page.querySelector<HTMLInputElement>('input[inputmode=numeric]')!;
  field.value = typed;
  field.dispatchEvent(new Event('input'));
  page.querySelector<HTMLButtonElement>('button[type=submit]')!.click();
  const backEnd = TestBed.inject(HttpTestingController);
  // Matching also takes these requests off the pending list, so the later match by URL can't count
  // a GET as a sent mark.
  for (const request of backEnd.match({ method: 'GET' }))
    request.flush(null, { status: 404, statusText: 'No mark yet' });
  await fixture.whenStable();
  const sent = backEnd.match(({ url }) => url.endsWith('/EN-1/fraud'));
  expect(sent.map(({ request }) => request.body)).toEqual(
    isSent ? [{ percentage: Number(typed), loss: 'client', reason: 'fraud' }] : [],
  );
  expect(page.textContent!.includes('Fraud Percentage is Invalid')).toBe(!isSent);
});
