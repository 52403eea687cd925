/*
 * Checks that choosing "Everything" in the report panel drops the dates of the list it was opened
 * from. The panel is rendered with stubs for the dialog, the code panel and the wallet service,
 * then its radio is clicked and submitted as a user would.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { TestBed } from '@angular/core/testing';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { WalletService } from '@app/domain/wallets/wallet.service';
import { layerStub } from '@brio/layer.testing';
import { ReportGenerationModalComponent } from './report-generation-modal.component';

it('requests everything without the dates of the list', async () => {
  const getReport = vi.fn();
  // Calls back at once with a fixed code and returns the callback's promise, so awaiting
  // `onSubmit` also waits for `getReport`.
  const codes = { open: ({ callbackFn }: { callbackFn: (code: string) => unknown }) => callbackFn('246810') };
  TestBed.configureTestingModule({
    providers: [
      { provide: DialogRef, useValue: layerStub() },
      { provide: OtpV2ModalService, useValue: codes },
      { provide: WalletService, useValue: { getReport } },
    ],
  });
  const fixture = TestBed.createComponent(ReportGenerationModalComponent);
  // With dates given, the panel starts on "Specific days", so the click below really changes the
  // choice.
  const dateFilters = { listAll: false, dateFrom: Date.parse('2026-12-01'), dateTo: Date.parse('2026-12-24') };
  const reportPayload = { type: 'Wallet Statement', dateFilters, pageFilters: {}, whereQueryFilters: {} };
  fixture.componentRef.setInput('reportPayload', reportPayload);
  await fixture.whenStable();
  const inputWith = (label: string) =>
    [...fixture.nativeElement.querySelectorAll('br-radio')]
      .find(({ textContent }) => textContent.includes(label))
      .querySelector('input');
  inputWith('Everything').click();
  await fixture.componentInstance['onSubmit']();
  expect(getReport.mock.lastCall![0].dateFilters).toEqual({ listAll: true, dateFrom: null, dateTo: null });
});
