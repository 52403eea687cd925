/*
 * Creates the monitoring component with a stubbed admin service and counts the requests before and
 * after the panel service signals that all panels are closed.
 */
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import { AdminService } from '@app/domain/people/admin.service';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { PanelService } from '@brio/panel.service';
import { MonitoringComponent } from './monitoring.component';

it('loads the monitored transactions again once a panel has closed, as one may have been settled there', async () => {
  const getMonitoredTransactions = vi.fn(() => of({ items: [], metadata: { total: 0 } }));
  TestBed.configureTestingModule({
    providers: [
      { provide: AdminService, useValue: { getMonitoredTransactions } },
      { provide: OperationsModalService, useValue: {} },
    ],
  });
  await TestBed.createComponent(MonitoringComponent).whenStable();
  expect(getMonitoredTransactions).toHaveBeenCalledTimes(1);
  // Emits the signal directly, so no real panel has to be opened. The second request is expected
  // at once, without waiting.
  TestBed.inject(PanelService).allClosed.next();
  expect(getMonitoredTransactions).toHaveBeenCalledTimes(2);
});
