/*
 * Wraps the verification actions in methods, so that callers needn't build actions themselves.
 * Each method dispatches a single action and returns nothing; whatever follows from it has to be
 * read from the store. The class keeps no state besides the store passed to its constructor.
 */
import type { Store } from '@ngrx/store';

import * as actions from '@app/domain/onboarding/verification.action';
import type { UboVerification } from '@app/domain/onboarding/verification.state';

/** Records how far a company and its owners have been verified, in the store it's given. */
export class VerificationStateUtility {
  constructor(private readonly store: Store) {}

  clearStore(): void {
    this.store.dispatch(actions.clearStore());
  }

  addBusinessIdentityStatus(status: string): void {
    this.store.dispatch(actions.addBusinessIdentityStatus({ status }));
  }

  updateBusinessIdentityStatus(status: string): void {
    this.store.dispatch(actions.updateBusinessIdentityStatus({ status }));
  }

  addBusinessAddressStatus(status: string): void {
    this.store.dispatch(actions.addBusinessAddressStatus({ status }));
  }

  updateBusinessAddressStatus(status: string): void {
    this.store.dispatch(actions.updateBusinessAddressStatus({ status }));
  }

  addUboStatus(ubo: UboVerification): void {
    this.store.dispatch(actions.addUboStatus({ ubo }));
  }

  addUboStatusIfNotExists(ubo: UboVerification): void {
    this.store.dispatch(actions.addUboStatusIfNotExists({ ubo }));
  }

  /** Clears any status that isn't given. */
  updateUboStatus(
    shareholderId: UboVerification['shareholderId'],
    { identityStatus, addressStatus }: Omit<UboVerification, 'shareholderId'>,
  ): void {
    // All three properties are always present, so a status the caller leaves out is sent as
    // undefined: with just an identityStatus, addressStatus is undefined.
    this.store.dispatch(actions.updateUboStatus({ shareholderId, identityStatus, addressStatus }));
  }

  /**
   * Only asks for the status by dispatching an action, so there's no result to wait for here.
   */
  getVerificationStatus(): void {
    this.store.dispatch(actions.getVerificationStatus());
  }
}
