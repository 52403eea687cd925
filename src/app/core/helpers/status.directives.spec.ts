/*
 * Renders one page with a status badge of each kind, changes the page's state and checks the
 * resulting text and classes. A table row puts its state into the page's single signal, the
 * template passes the parts on to the directives, and the test reads the badge with the row's id
 * once the page is stable. The last two tests stand apart: one compares how an unknown status is
 * named in three places, the other sends a wheel event to the page's number input.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Store } from '@ngrx/store';

import { statusOf } from '@app/admin/clients/details/kyc-documents/document.status';
import { reviewName } from '@app/admin/transactions/beneficiaries/review.status';
import { MarketplaceStatusDirective } from '@app/domain/history/marketplace.status.directive';
import { NoScrollDirective } from '@app/core/awaiting-a-page/no.scroll.directive';
import { OnboardingDocumentStatusDirective } from '@app/domain/documents/onboarding.document.status.directive';
import { OnboardingStatusDirective } from '@app/domain/onboarding/onboarding.status.directive';
import { setOnboardingData } from '@app/domain/onboarding/onboarding.v4.action';
import { OrderStatusDirective } from '@app/domain/history/order.status.directive';
import { ReferralStatusDirective } from '@app/domain/referrals/referral.status.directive';
import { TransferRequestStatusDirective } from '@app/domain/awaiting-a-page/transfer.request.status.directive';
import { BusinessDocumentsComponent } from '@app/profile/details/business-documents.component';

/**
 * The document to submit has id 1 throughout, so an upload with typeId 1 is that document itself,
 * and uploads 2 and 3 can only match recommendations.
 */
@Component({
  imports: [
    MarketplaceStatusDirective,
    NoScrollDirective,
    OnboardingDocumentStatusDirective,
    OnboardingStatusDirective,
    OrderStatusDirective,
    ReferralStatusDirective,
    TransferRequestStatusDirective,
  ],
  template: `
    <b id="onboarding" class="mine" onboardingStatus [status]="state().status"></b>
    <b id="marketplace" marketplaceStatus [status]="state().status" [archive]="state().archive"></b>
    <b id="transfer" transferRequestStatus [status]="state().status" [archive]="state().archive"></b>
    <b id="referral" referralStatus [status]="state().status"></b>
    <b
      id="order"
      orderStatus
      [status]="state().status"
      [transactionState]="state().money"
      [isCancelled]="state().isCancelled"
    ></b>
    <b
      id="document"
      onboardingDocumentStatus
      [documentToSubmit]="{ id: 1, recommendations: state().recommendations }"
      [uploadedDocuments]="state().uploaded"
    ></b>
    <label brNoScroll>Amount <input type="number" /></label>
  `,
})
class Page {
  readonly state = signal<Record<string, any>>({});
}

/**
 * Shows an empty state before the test's own, so a badge must update from an earlier result and
 * not just render correctly the first time.
 */
async function setUp() {
  const fixture = TestBed.createComponent(Page);
  // Resolves when the fixture is stable; a badge read sooner could still show the previous state.
  const show = async (state: Record<string, any>) => {
    fixture.componentInstance.state.set(state);
    await fixture.whenStable();
  };
  await show({});
  return { page: fixture.nativeElement as HTMLElement, show };
}

const [optional, required] = [
  { id: 2, required: false },
  { id: 3, required: true },
];
const uploaded = (...ids: number[]) => ids.map((typeId) => ({ typeId }));

// Several rows pin down which input wins: an archived or cancelled item ignores its other status,
// and incoming money that is still pending is described by the order's status. For documents,
// upload 2 isn't enough while recommendation 3 is required, even next to upload 1, but upload 3
// alone is. With nothing required, upload 2 will do.
it.each([
  ['onboarding', { status: 'USER_COMPLETED' }, 'User Completed', 'secondary'],
  ['onboarding', { status: null }, '', 'light'],
  ['marketplace', { status: 'partial' }, 'Partial Complete', 'warning'],
  ['marketplace', { status: 'complete', archive: true }, 'Archived', 'dark'],
  ['marketplace', { status: 'on_hold' }, 'On Hold', 'error'],
  ['transfer', { status: 'requested' }, 'Requested', 'warning'],
  ['transfer', { status: 'completed', archive: true }, 'Archived', 'dark'],
  ['referral', { status: 'accepted' }, 'Active', 'success'],
  ['order', { isCancelled: true, money: 'outward_remittance_complete' }, 'Cancelled', 'error'],
  ['order', { status: 'order_placed', money: 'outward_remittance_complete' }, 'Funds transferred', 'success'],
  ['order', { status: 'order_placed', money: 'inward_remittance_pending' }, 'Beneficiary Details Missing', 'warning'],
  ['order', { status: 'deposit_recorded', money: 'inward_remittance_pending' }, 'Awaiting incoming funds', 'warning'],
  ['order', { status: 'x', money: 'inward_remittance_pending' }, 'Funding source not confirmed', 'warning'],
  [
    'order',
    { status: 'deposit_recorded', money: 'inward_remittance_confirmed' },
    'Transfer to recipient pending',
    'info',
  ],
  ['document', { uploaded: uploaded(1) }, 'Available', 'success'],
  ['document', { uploaded: [{ typeId: 1, status: 'DISAPPROVED' }] }, 'Rejected', 'error'],
  ['document', { uploaded: uploaded(2), recommendations: [] }, 'Missing', 'error'],
  [
    'document',
    { uploaded: uploaded(2), recommendations: [optional, { ...required, required: false }] },
    'Available',
    'success',
  ],
  ['document', { uploaded: uploaded(1, 2), recommendations: [optional, required] }, 'Missing', 'error'],
  ['document', { uploaded: uploaded(3), recommendations: [optional, required] }, 'Available', 'success'],
])('the %s badge for %o shows "%s" (%s)', async (id, state, text, kind) => {
  const { page, show } = await setUp();
  await show(state);
  const badge = page.querySelector(`#${id}`)!;
  expect(badge.textContent).toBe(text);
  // Compares the whole attribute, so a class left over from the empty state, or the onboarding
  // badge's own class from the template, fails the test too.
  expect(badge.className).toBe(`br-badge text-sm br-badge-${kind}`);
});

it('shows the unknown status of a recipient or a document under its own name', async () => {
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideRouter([])],
  });
  // The cast lets a status outside the declared types through to all three places.
  const status = 'on_hold' as never;
  const onboardingData = { id: 1, companyId: 1, companyDocuments: [{ id: 1, status }] };
  // Dispatched before the component is created, so its first render can already find the documents
  // in the store.
  TestBed.inject(Store).dispatch(setOnboardingData({ onboardingData }));
  const fixture = TestBed.createComponent(BusinessDocumentsComponent);
  await fixture.whenStable();
  const ofClient = fixture.nativeElement.querySelector('.br-badge')?.textContent;
  const names = [reviewName({ adminVerified: status }), statusOf({ id: 1, status }).name, ofClient];
  expect(names).toEqual(['On Hold', 'On Hold', 'On Hold']);
});

it('keeps the mouse wheel from changing an amount', async () => {
  const { page } = await setUp();
  // The event starts at the input and has to bubble to reach the label, which carries the
  // directive. If it weren't cancelable, defaultPrevented would stay false whatever a listener
  // did.
  const wheel = new WheelEvent('wheel', { bubbles: true, cancelable: true });
  page.querySelector('input')!.dispatchEvent(wheel);
  expect(wheel.defaultPrevented).toBe(true);
});
