/*
 * Shows one recipient account and lets a permitted operator approve or reject it. accept() and
 * deny() both go through decide(), which has the account read again by recheck() before the
 * decision is sent. `shown` starts as the input and is replaced by what recheck() reads, so the
 * operator sees the current details; `changes` tells what the client altered. `decision` marks the
 * running request and drives `busy`, which locks the buttons. A successful decision ends in
 * close(), which tells the opener and closes the panel.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { Component, DestroyRef, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { bankCodeName } from '@app/core/format/bank.text';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { AdminService } from '@app/domain/people/admin.service';
import { AccountUtils } from '@app/domain/recipients/account.utils';
import { changesOf } from '@app/domain/recipients/recipient.changes';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import type { Recipient } from '@app/domain/wallets/recipient';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPanelComponent } from '@brio/panel.component';
import { reviewBadge, reviewName } from './review.status';

type Decision = 'approved' | 'rejected';

/** An account that a client pays to, for an operator to approve or reject. */
@Component({
  selector: 'app-options',
  imports: [
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioBannerComponent,
    BrioButtonComponent,
    BrioPanelComponent,
    DetailRowsComponent,
  ],
  template: `
    <br-panel [heading]="setAccountName(shown())" [busy]="busy()">
      <span panelStatus [class]="reviewBadge(shown())">{{ reviewName(shown()) }}</span>
      @if (changes(); as text) {
        <br-banner kind="warning" role="alert" [text]="text + ' Check it again before you decide.'" />
      }
      <app-detail-rows [rows]="rows()" />
      <p class="text-ink-soft">
        Is something wrong here? The client can correct it. Operators can too, with “Edit recipient” in a payment that
        is still waiting.
      </p>
      @if (intermediary().length) {
        <br-accordion>
          <br-accordion-item heading="Intermediary bank" [(open)]="ffbAccordian">
            <app-detail-rows [rows]="intermediary()" />
          </br-accordion-item>
        </br-accordion>
      }
      <ng-container panelFooter>
        @if (writeBeneficiaries && shown().adminVerified !== 'rejected') {
          <br-button
            class="mr-auto"
            variant="quiet-danger"
            label="Reject"
            [busy]="decision() === 'rejected'"
            [disabled]="busy()"
            (onClick)="deny()"
          />
        }
        <br-button variant="secondary" label="Close" [disabled]="busy()" (onClick)="close()" />
        @if (writeBeneficiaries && shown().adminVerified !== 'approved') {
          <br-button label="Approve" [busy]="decision() === 'approved'" [disabled]="busy()" (onClick)="accept()" />
        }
      </ng-container>
    </br-panel>
  `,
})
export class OptionsComponent {
  /**
   * Serves as the starting point only: the template and the decisions use `shown`.
   */
  readonly account = input.required<Recipient>();
  /** Emits when the panel closes by its button or after a decision, as the list may have changed. */
  readonly onClosed = output();

  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly panel = inject(DialogRef);
  private readonly destroyRef = inject(DestroyRef);
  private readonly action = onceOnly();
  /**
   * Derived from `decision`, so the two cannot disagree: the panel is busy exactly while a
   * decision is set.
   */
  protected readonly busy = computed(() => !!this.decision());
  /** The account as last read. */
  protected readonly shown = linkedSignal(() => this.account());
  /**
   * Empty if the client changed nothing. Besides filling the banner, it tells decide() whether a
   * failure has already been explained.
   */
  protected readonly changes = signal('');
  protected readonly decision = signal<Decision | null>(null);
  /**
   * Without this permission both decision buttons are hidden and only Close remains.
   */
  protected readonly writeBeneficiaries = inject(AppDataService).checkIfPermissionExist(
    CorePermission.beneficiariesWrite,
  );
  protected readonly ffbAccordian = signal(false);
  protected readonly reviewBadge = reviewBadge;
  protected readonly reviewName = reviewName;

  /**
   * Missing values become empty strings here, while `intermediary` drops such rows.
   */
  protected readonly rows = computed(() => {
    const account = this.shown();
    const { beneficiaryAddress, beneficiaryCity, beneficiaryPostcode } = account;
    return [
      { key: 'Client', value: account.userRecord?.company?.companyName ?? '' },
      { key: 'Reference', value: account.reference ?? '', isCopyable: true },
      { key: 'Currency', value: account.currency?.currencyName ?? '' },
      { key: 'Account number', value: account.accountNumber ?? '', isCopyable: true },
      { key: bankCodeName(account), value: account.nationalId ?? '' },
      { key: 'Bank', value: account.bankName ?? '' },
      { key: 'Country', value: account.country ?? account.beneficiaryCountryCode ?? '' },
      { key: 'Address', value: [beneficiaryAddress, beneficiaryPostcode, beneficiaryCity].filter(Boolean).join(', ') },
    ];
  });
  /**
   * An empty result hides the whole accordion, so accounts without an intermediary bank show
   * nothing about one.
   */
  protected readonly intermediary = computed(() => {
    const { ffcBankName, ffcBankAddress, ffcAccountNumber, ffcRoutingNumber } = this.shown();
    return [
      { key: 'Bank', value: ffcBankName ?? '' },
      { key: 'Address', value: ffcBankAddress ?? '' },
      { key: 'Account number', value: ffcAccountNumber ?? '' },
      { key: 'Routing number', value: ffcRoutingNumber ?? '' },
    ].filter(({ value }) => value);
  });

  setAccountName(account: Recipient): string {
    // The account's own name counts only together with a provider. Because of `||`, an empty name
    // or title also moves on to the next choice.
    return (account.provider && account.name) || AccountUtils.getTitle(account) || 'Beneficiary';
  }

  accept(): Promise<void> {
    return this.decide('approved', (id) => firstValueFrom(this.admin.approveBeneficiary(id)), 'Beneficiary Approved');
  }

  deny(): Promise<void> {
    return this.decide('rejected', (id) => firstValueFrom(this.admin.rejectBeneficiary(id)), 'Beneficiary Rejected');
  }

  close(): void {
    // Angular throws if an output emits after its component was destroyed, which can happen when
    // the panel is dismissed during a request. The output has to emit before the panel closes,
    // since closing destroys the component.
    if (!this.destroyRef.destroyed) this.onClosed.emit();
    this.panel.close();
  }

  /** The client may edit the account at any time, and a colleague may review it. Only the details on screen are judged. */
  private recheck(): Promise<Seen<Recipient['id']>> {
    // Kept as the basis for every comparison below, because `show` replaces the signal's value.
    const shown = this.shown();
    return ensureUnchanged(shown.id, {
      recordLabel: 'beneficiary',
      shown,
      read: async () => (await firstValueFrom(this.admin.getBeneficiaryById(shown.id))).account,
      // A decision rests on the review state and on the details that changesOf() compares.
      dependsOn: (account) => [account.adminVerified, changesOf(shown, account)],
      show: (account) => {
        if (!account) return;
        const changes = changesOf(shown, account);
        // New values win, and fields that the response leaves out keep their old value, so the
        // rows built from them don't go blank.
        this.shown.set({ ...shown, ...account });
        // If only a colleague's review differs, this stays empty and decide() reports the failure
        // in a message instead.
        this.changes.set(changes.length ? `The client has changed this account: ${changes.join(', ')}.` : '');
      },
    });
  }

  private async decide(
    decision: Decision,
    send: (id: Seen<Recipient['id']>) => Promise<unknown>,
    message: string,
  ): Promise<void> {
    // `decision` is set before the first wait, so a second click returns here while the first is
    // still running.
    if (this.busy()) return;
    // Taken before recheck() can replace it: resultIfDoneByAnyone has to compare with what the
    // operator saw when deciding.
    const shown = this.shown();
    const { id } = shown;
    this.decision.set(decision);
    // Removes the text of an earlier attempt. Otherwise the `catch` block would take it for an
    // explanation of this failure and stay silent.
    this.changes.set('');
    try {
      await this.action.run({
        record: ['recipient', id],
        check: () => this.recheck(),
        send,
        resultIfDoneByAnyone: async () => {
          const { account } = await firstValueFrom(this.admin.getBeneficiaryById(id));
          // Gives true only if the account already has this very decision and its details are
          // unchanged. For an approval, "approved" with no changes gives true; "approved" with one
          // change gives undefined, as does "rejected".
          return (account.adminVerified === decision && !changesOf(shown, account).length) || undefined;
        },
        message,
      });
      this.toaster.success(message);
      this.close();
    } catch (failure) {
      // Changes by the client are already shown above the account.
      if (!this.changes()) this.toaster.error(messageOf(failure));
    } finally {
      // After a failure the buttons work again, and the operator can decide on the details now
      // shown.
      this.decision.set(null);
    }
  }
}
