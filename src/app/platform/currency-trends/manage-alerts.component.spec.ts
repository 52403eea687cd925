/*
 * Checks that deleting one alert doesn't disturb the editing of another. Each HTTP request is
 * answered at once with an empty success, so `delete` runs through without a server.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { HttpResponse, provideHttpClient, withInterceptors } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideState } from '@ngrx/store';
import { of } from 'rxjs';

import { layerStub } from '@brio/layer.testing';
import { ManageAlertsComponent } from './manage-alerts.component';
import { trendsFeature } from './trends.feature';

it('keeps the form of an alert open when another alert is deleted', async () => {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(withInterceptors([() => of(new HttpResponse({ status: 200, body: {} }))])),
      provideState(trendsFeature),
      { provide: DialogRef, useValue: layerStub() },
    ],
  });
  const [currencyFrom, currencyTo] = [{ id: 1 }, { id: 2 }];
  const [first, second] = [1, 2].map((id) => ({ id, currencyFrom, currencyTo, low: 1, high: 2, frequency: 'daily' }));
  // The cast to `any` gives access to the protected members that the template normally uses.
  const panel = TestBed.createComponent(ManageAlertsComponent).componentInstance as any;
  panel.edit(first);
  await panel.delete(second);
  // `toBe` compares identity: the very object passed to `edit` must still be active.
  expect(panel.activeAlert()).toBe(first);
});
