/*
 * Renders the owner form for an owner in Nigeria and checks that it asks for the bank verification
 * number.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { TestBed } from '@angular/core/testing';
import { provideStore } from '@ngrx/store';

import { layerStub } from '@brio/layer.testing';
import type { OnboardingShareholder } from '@app/domain/onboarding/onboarding.record';
import { SaveShareholderComponent } from './save-shareholder.component';

it('asks owners who live in Nigeria for their bank verification number', async () => {
  TestBed.configureTestingModule({ providers: [provideStore(), { provide: DialogRef, useValue: layerStub() }] });
  const fixture = TestBed.createComponent(SaveShareholderComponent);
  // Has to be set before the first rendering, because the component builds its form from this
  // input once, in ngOnInit. The cast allows a record with nothing but a country.
  fixture.componentRef.setInput('shareholder', { address: { country: 'Nigeria' } } as OnboardingShareholder);
  await fixture.whenStable();
  expect((fixture.nativeElement as HTMLElement).textContent).toContain('Bank verification number');
});
