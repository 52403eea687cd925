/*
 * Runs the verification slice through the real store: the utility writes the owners' entries, the
 * selectors read them back, and a logout has to restore the initial state.
 */
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';

import { Logout } from '@app/core/session/auth.action';
import {
  VERIFICATION_FEATURE,
  type VerificationState,
  getUboStatus,
  getUboStatusById,
  initialVerificationState,
} from './verification.state';
import { VerificationStateUtility } from '@app/domain/awaiting-a-page/verification.state.utility';

it('keeps the verification status of each owner until the session ends', () => {
  const store = TestBed.inject(Store);
  const slice = (): VerificationState => store.selectSignal((state: any) => state[VERIFICATION_FEATURE])();
  const verification = new VerificationStateUtility(store);

  verification.addUboStatus({ shareholderId: 7, identityStatus: 'PENDING', addressStatus: 'PENDING' });
  const before = slice();
  // toBe compares identity, so an attempt to add owner 7 again may not even replace the slice with
  // an equal copy.
  verification.addUboStatusIfNotExists({ shareholderId: 7, identityStatus: 'REJECTED' });
  expect(slice()).toBe(before);

  // IDs are compared with their type: '7' gets an entry of its own, and the update of 7 leaves it
  // REJECTED.
  verification.addUboStatusIfNotExists({ shareholderId: '7', identityStatus: 'REJECTED' });
  verification.updateUboStatus(7, { identityStatus: 'APPROVED' });
  expect(getUboStatusById(slice(), 7)).toEqual({ shareholderId: 7, identityStatus: 'APPROVED' });
  expect(getUboStatus(slice()).map(({ identityStatus }) => identityStatus)).toEqual(['APPROVED', 'REJECTED']);

  store.dispatch(Logout());
  expect(slice()).toEqual(initialVerificationState);
});
