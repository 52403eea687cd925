/*
 * Shows three switches for flags in a client's user record and saves each change to the back end.
 * Each handler builds two versions of the change, one to send and one for the screen, and hands
 * both to `save`. There the shown record is rechecked, the update is sent, and after that the
 * store receives the merged record, from which `record` feeds the switches again.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { mergeChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { messageOf } from '@app/core/requests/failure';
import { inTurn } from '@app/core/requests/in.turn';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { OnboardingData, UserChange, UserRecord } from '@app/core/session/user.record';
import { updateActiveUserObject } from '@app/domain/people/clients.action';
import { getActiveUserObject } from '@app/domain/people/clients.state';
import { BrioSwitchComponent } from '@brio/switch.component';
import {
  declaredCompany,
  staleClientCheck,
  declaredPerson,
  rejectionCheck,
  accessValues,
} from '../../../../clients/details/stale.client.check';
import { confirmationPrompt, unverifyQuestion } from '../../../../clients/details/confirmation.prompt';

/** Flags that the earlier onboarding left in the client's own record. */
@Component({
  selector: 'app-earlier-checks',
  imports: [BrioSwitchComponent],
  host: { class: 'block' },
  template: `
    <h3 class="mb-3 font-bold">The client's own record</h3>
    <div class="flex flex-col gap-3">
      <br-switch
        showState
        label="Identity checked (KYC)"
        [checked]="record().profile?.isKYCDone ?? false"
        [busy]="saving.busy()"
        (onChange)="toggleKYCStatus($event)"
      />
      <br-switch
        showState
        label="Business checked (KYB)"
        [checked]="record().company?.isKYBDone ?? false"
        [busy]="saving.busy()"
        (onChange)="toggleKYBStatus($event)"
      />
      <br-switch
        showState
        label="Looks good"
        [checked]="record().company?.looksGood ?? false"
        [busy]="saving.busy()"
        (onChange)="markLooksGood($event)"
      />
    </div>
  `,
})
export class EarlierChecksComponent {
  readonly user = input.required<UserRecord>();

  private readonly authenticator = inject(AuthenticatorService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private readonly store = inject(Store);
  private readonly activeUser = this.store.selectSignal(getActiveUserObject);
  private readonly recheck = staleClientCheck();
  private readonly checkRejection = rejectionCheck();
  private readonly confirm = confirmationPrompt();
  private readonly inTurn = inTurn();
  /**
   * Its `busy` state is shared by the three switches, since they all write to the same record.
   */
  protected readonly saving = oneAtATime();
  /** The current record, so that changes saved here are shown immediately. */
  protected readonly record = computed(() => {
    const activeUser = this.activeUser();
    return activeUser?.id === this.user().id ? activeUser : this.user();
  });

  toggleKYCStatus({ checked }: { checked: boolean }): void {
    const { profile } = this.record();
    // `profile` may be missing: spreading `undefined` adds nothing, and the new profile then holds
    // the flag alone.
    this.save(
      { profile: { isKYCDone: `${checked}` }, ...this.completedState(checked) },
      {
        profile: { ...profile!, isKYCDone: checked },
      },
      checked,
    );
  }

  async toggleKYBStatus({ checked }: { checked: boolean }): Promise<void> {
    const client = this.record();
    // Switching off asks for confirmation first. The record is read again afterwards, as it may
    // have changed while the question was open.
    if (!checked && !(await this.confirm(unverifyQuestion(client)))) return;
    const { id, company } = this.record();
    // Another client may have been opened in the meantime.
    if (id !== client.id) return;
    this.save(
      { company: { isKYBDone: `${checked}` }, ...this.completedState(checked) },
      {
        company: { ...company!, isKYBDone: checked },
      },
      checked,
    );
  }

  markLooksGood({ checked }: { checked: boolean }): void {
    const company = { ...this.record().company!, looksGood: checked };
    // The third argument is left out: this flag doesn't count as a verification, so `save` skips
    // the rejection check.
    this.save({ company: { looksGood: checked } }, { company });
  }

  /** Switching on either check completes an onboarding that was waiting for documents. */
  private completedState(checked: boolean) {
    // For example, switching on KYC in the state `document_verification` also sends `complete`.
    // Switching off adds nothing, so it doesn't reopen a completed onboarding.
    const isLastStep = this.record().onboardingData?.onboardingState === 'document_verification';
    return checked && isLastStep ? { onboardingData: { onboardingState: 'complete' } } : {};
  }

  /** `sent` has the KYC and KYB flags as strings, as the back end expects; `updated` is for the record on screen. */
  private save(sent: UserChange, updated: Partial<UserRecord>, isVerified = false): void {
    // Captured before any wait: this is the record that the operator acted on, and both the
    // recheck and the merge are given it.
    const shown = this.record();
    // A function rather than a list, so that the same values can be read from another copy of the
    // record too.
    const dependsOn = (user: UserRecord) => [
      ...[...accessValues(user), !!user.company?.looksGood, user.onboardingData?.onboardingState],
      ...[...declaredPerson(user), ...declaredCompany(user)],
    ];
    void this.saving.run(async () => {
      this.loader.setBusy();
      try {
        await this.inTurn(['client', shown.id], async () => {
          // Runs when KYC or KYB is switched on, before anything is sent; if it throws, the update
          // is not made.
          if (isVerified) await this.checkRejection(shown);
          const id = await this.recheck(shown, dependsOn);
          await firstValueFrom(this.authenticator.updateUserDetails({ ...sent, id }));
        });
        // The operator may have opened another client during the request. The change is saved by
        // then, but putting it in the store would replace the wrong client.
        const activeUser = this.activeUser();
        if (activeUser?.id !== shown.id) return;
        // The new onboarding state is in `sent` but not in `updated`, so it is added to the merged
        // record separately.
        const onboardingData = { ...activeUser.onboardingData, ...(sent.onboardingData as OnboardingData | undefined) };
        const user = mergeChanges(activeUser, shown, { ...shown, ...updated });
        this.store.dispatch(updateActiveUserObject({ user: { ...user, onboardingData } }));
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      } finally {
        this.loader.unsetBusy();
      }
    });
  }
}
