/*
 * Collects businesses in form rows and sends them as one batch of invitations. submit() checks the
 * rows, trims the addresses and hands the request to onceOnly, along with a way to find out
 * whether the invitations already exist. The host follows this through the sending output:
 * "begun", then "sent" or "failed", unless the component is destroyed in between. Success leaves
 * one empty row, while a failure keeps the rows as typed.
 */
import { Component, DestroyRef, booleanAttribute, inject, input, output, viewChild } from '@angular/core';
import { FormArray, FormControl, FormGroup, FormGroupDirective, ReactiveFormsModule, Validators } from '@angular/forms';

import { notBlank } from '@app/core/forms/not.blank';
import { ToasterService } from '@app/core/notices/toaster.service';
import { fetchAllRows } from '@app/core/requests/responses';
import { connectionErrorOr } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioInputComponent } from '@brio/input.component';
import { type Invitee, ReferralService } from './referral.service';

/** The back end's errors for a single invitee, and the messages we show instead. */
const errorMessages: Record<string, string> = {
  'User already registered on LumraFX platform': 'One or multiple user(s) are already registered on LumraFX platform',
  'Invitation already sent to the user': 'Invitation already sent to one or multiple invitee(s).',
};

/**
 * A function, as each row needs controls of its own. nonNullable makes a reset go back to '' and
 * not null, which submit() relies on when it trims. Validators.email accepts an empty value, so
 * notBlank is what catches that.
 */
const emptyRow = () =>
  new FormGroup({
    name: new FormControl('', { nonNullable: true, validators: notBlank }),
    email: new FormControl('', { nonNullable: true, validators: [notBlank, Validators.email] }),
  });

/** The businesses to invite by email, one per row. The rows are kept until the invitations are on their way. */
@Component({
  selector: 'app-invitees',
  imports: [BrioButtonComponent, BrioIconButtonComponent, BrioInputComponent, ReactiveFormsModule],
  host: { class: 'block' },
  template: `
    <form
      class="flex flex-col gap-5"
      [attr.id]="hideSubmit() ? 'invitees' : null"
      [formGroup]="form"
      (ngSubmit)="submit()"
    >
      <ng-container formArrayName="users">
        @for (row of rows.controls; track row) {
          <fieldset
            class="relative grid items-start gap-3 max-sm:rounded-lg max-sm:border max-sm:border-line max-sm:p-4 sm:grid-cols-[1fr_1fr_auto]"
            [formGroupName]="$index"
          >
            <legend class="sr-only">Business {{ $index + 1 }}</legend>
            <br-input
              formControlName="name"
              label="Business"
              autocomplete="off"
              [error]="{ required: 'Enter the name of the business.' }"
            />
            <br-input
              formControlName="email"
              type="email"
              label="Email address"
              autocomplete="off"
              [error]="{
                required: 'Enter an email address.',
                email: 'Enter an email address, like name@company.com.',
              }"
            />
            <br-icon-button
              class="max-sm:absolute max-sm:top-1 max-sm:right-1 sm:mt-6.5"
              icon="delete"
              [label]="'Remove business ' + ($index + 1)"
              [disabled]="busy()"
              (onClick)="removeEntry($index)"
            />
          </fieldset>
        }
      </ng-container>
      <div class="flex flex-wrap gap-3">
        <br-button
          variant="secondary"
          icon="add"
          [label]="rows.length ? 'Add another business' : 'Add a business'"
          [disabled]="busy()"
          (onClick)="addEntry()"
        />
        @if (!hideSubmit()) {
          <br-button type="submit" label="Send invitations" [busy]="busy()" />
        }
      </div>
    </form>
  `,
})
export class InviteesComponent {
  /** Set if the host has its own submit button for the form "invitees". */
  readonly hideSubmit = input(false, { transform: booleanAttribute });
  readonly sending = output<'begun' | 'sent' | 'failed'>();

  private readonly referrals = inject(ReferralService);
  private readonly toaster = inject(ToasterService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly action = onceOnly();
  /**
   * Needed for resetForm(): the directive holds the "submitted" state, which the FormGroup doesn't
   * know about.
   */
  private readonly formDirective = viewChild.required(FormGroupDirective);
  /**
   * Public, so that a host with its own submit button can read it.
   */
  readonly busy = this.action.busy;
  protected readonly rows = new FormArray([emptyRow()]);
  protected readonly form = new FormGroup({ users: this.rows });

  protected addEntry(): void {
    this.rows.push(emptyRow());
  }

  /**
   * Even the last row can be removed; submit() deals with the empty list.
   */
  protected removeEntry(index: number): void {
    this.rows.removeAt(index);
  }

  protected async submit(): Promise<void> {
    // The form can also be submitted with the Enter key or by the host's button, so disabling the
    // buttons in here isn't enough.
    if (this.busy()) return;
    // Needs its own check, because a FormArray without rows counts as valid.
    if (!this.rows.length) return this.toaster.warning('Please enter at least one business');
    if (this.form.invalid) return;
    // Only the address is trimmed; the name is sent as typed.
    const users = this.rows.getRawValue().map(({ email, name }) => ({ email: email.trim(), name }));
    this.sending.emit('begun');
    try {
      // The record holds the addresses in row order, so two rows make a key of three parts, and
      // another address makes another key. The check for earlier invitations answers true or
      // undefined, never false.
      await this.action.run({
        record: ['invitations', ...users.map(({ email }) => email)],
        send: () => this.referrals.sendLinks(users),
        resultIfDoneByAnyone: async () => ((await this.areInvited(users)) ? true : undefined),
        message: 'Your invitations have been sent.',
      });
    } catch (failure) {
      this.toaster.error(reasonOf(failure));
      // Emitting from a destroyed component throws in Angular, so only the message is shown if the
      // user has left.
      if (!this.destroyRef.destroyed) this.sending.emit('failed');
      return;
    }
    this.toaster.success('Successfully sent the invites to your friends');
    if (this.destroyRef.destroyed) return;
    // Silent, so that listeners don't see a form without rows. The new row is added before
    // resetForm(), which clears the submitted state, so the empty row doesn't start out with
    // errors.
    this.rows.clear({ emitEvent: false });
    this.addEntry();
    this.formDirective().resetForm();
    this.sending.emit('sent');
  }

  /**
   * True only if every address is among the referrals: with two of three found, it's false. Case
   * is ignored on both sides, and the referee's address goes before the referral's own.
   */
  private async areInvited(users: Invitee[]): Promise<boolean> {
    const referrals = await fetchAllRows((page) => this.referrals.getAllReferrals({ ...page, listAll: false }));
    const invited = new Set(referrals.map(({ email, referee }) => (referee?.email ?? email)?.toLowerCase()));
    return users.every(({ email }) => invited.has(email.toLowerCase()));
  }
}

/**
 * Uses the first row error that has a known message, matched by its exact text, and ignores the
 * others. A missing or null body, or one whose users isn't an array, counts as no row errors and
 * gets the general message.
 */
function reasonOf(failure: unknown): string {
  const { users } = (failure as { error?: { users?: { error?: string }[] } | null }).error ?? {};
  const match = (Array.isArray(users) ? users : []).find(({ error }) => error && error in errorMessages);
  if (match) return errorMessages[match.error!];
  return connectionErrorOr(failure, 'Some error occurred, please try again after some time.');
}
