/*
 * Lists the owners from the store, active ones first, and lets the user add or edit them and
 * switch their verification on or off. Changes go out through `saves`, and the table follows the
 * store rather than a local copy. Additions and switch changes are also kept in `saving` until
 * they settle. Continuing or leaving for the dashboard goes through `leave`, which waits for that
 * set and stays on the step if one of the changes failed.
 */
import { Component, computed, inject, signal } from '@angular/core';

import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { Utils } from '@app/core/helpers/utils';
import {
  type BatchEntry,
  EPostActionRq,
  EShareholderStatus,
  type OnboardingShareholder,
} from '@app/domain/onboarding/onboarding.record';
import { OnboardingModalService } from '@app/domain/onboarding/onboarding.modal.service';
import {
  getFilteredShareholders,
  getOnboardingCompany,
  isCompanyTypeSoleTrader,
} from '@app/domain/onboarding/onboarding.v4.selector';
import {
  autoSelectedForOnboarding,
  getInitials,
  missingDetailsText,
  nameOfOwner,
  ownerRole,
} from '@app/domain/onboarding/owners/owner.view';
import { EShareholderType } from '@app/domain/onboarding/shareholder.type';
import { OnboardingSheetComponent } from '@app/platform/onboarding/onboarding-sheet.component';
import { SectionStep } from '@app/platform/onboarding/section.step';
import { isSameId } from '@app/core/lists/by.id';
import { mergeOwnerChanges } from '@app/domain/onboarding/owners/owner.form';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioPaginationComponent } from '@brio/pagination.component';
import { BrioSwitchComponent } from '@brio/switch.component';

/** The company's owners, and which of them are to be verified. */
@Component({
  selector: 'v-onboarding-shareholder-information',
  imports: [
    BrioButtonComponent,
    BrioIconButtonComponent,
    BrioPaginationComponent,
    BrioSwitchComponent,
    OnboardingSheetComponent,
  ],
  template: `
    <v-onboarding-sheet
      [heading]="'Who owns ' + (company()?.name ?? 'the company') + '?'"
      [lead]="lead()"
      [busy]="leaving.busy()"
      (back)="changeState('company_documents')"
      (later)="leave(() => routeToDashboard.emit())"
      (next)="leave(() => changeState('shareholder_verification'))"
    >
      @if (owners().length) {
        <table class="w-full">
          <thead>
            <tr class="h-9 border-b border-line text-left text-xs text-ink-soft">
              <th class="font-bold">Owner</th>
              <th class="text-right font-bold">Share</th>
              <th class="pl-10 font-bold max-md:hidden">Details</th>
              <th class="text-center font-bold">Verify</th>
              <th><span class="sr-only">Edit</span></th>
            </tr>
          </thead>
          <tbody>
            @for (owner of ownersOnPage(); track owner.record.id) {
              <tr class="h-16 border-b border-line">
                <td class="py-2">
                  <span class="flex items-center gap-3">
                    <span
                      aria-hidden="true"
                      class="inline-flex size-9 shrink-0 items-center justify-center rounded-full bg-brand-soft text-sm font-bold text-brand-strong max-sm:hidden"
                      >{{ owner.initials }}</span
                    >
                    <span class="min-w-0">
                      <b class="block wrap-anywhere">{{ owner.name }}</b>
                      <span class="block text-sm text-ink-soft">{{ owner.role }}</span>
                      @if (owner.missing) {
                        <span class="br-badge br-badge-warning mt-1 md:hidden!">{{ owner.missing }}</span>
                      }
                    </span>
                  </span>
                </td>
                <td class="text-right font-bold whitespace-nowrap">
                  {{ owner.record.percentOwnershipInCompany ?? '-' }}<span class="font-normal text-ink-soft">%</span>
                </td>
                <td class="pl-10 max-md:hidden">
                  <span class="br-badge" [class]="owner.missing ? 'br-badge-warning' : 'br-badge-success'">{{
                    owner.missing || 'Complete'
                  }}</span>
                </td>
                <td class="w-24 text-center max-sm:w-16">
                  <span [title]="selectForOnboardingTooltip(owner.record)">
                    <br-switch
                      hideLabel
                      [label]="'Verify ' + owner.name"
                      [checked]="isActive(owner.record)"
                      [disabled]="autoSelectedForOnboarding(owner.record)"
                      (checkedChange)="toggleShareholderStatus($event, owner.record.id)"
                    />
                  </span>
                </td>
                <td class="w-10 text-right">
                  <br-icon-button
                    icon="edit"
                    size="sm"
                    [label]="'Edit ' + owner.name"
                    (onClick)="selectAndUpdateShareholder(owner.record)"
                  />
                </td>
              </tr>
            }
          </tbody>
        </table>
        @if (owners().length > pageSize) {
          <br-pagination
            class="mt-3"
            [page]="page()"
            [pageSize]="pageSize"
            [total]="owners().length"
            (pageChange)="page.set($event)"
          />
        }
      } @else {
        <p class="rounded-lg border border-dashed border-line-strong px-6 py-10 text-center text-ink-soft">
          The owners will appear here. Begin with yourself if you hold a share.
        </p>
      }
      <div class="mt-5 flex flex-wrap items-center gap-3">
        <br-button variant="secondary" icon="add" label="Add person" (onClick)="addShareholder(types.INDIVIDUAL)" />
        <br-button variant="secondary" icon="add" label="Add company" (onClick)="addShareholder(types.CORPORATE)" />
        <!-- A holding company and the person behind it may both own 100%. -->
        @if (owners().length && totalShare() <= 100) {
          <p class="ml-auto text-sm text-ink-soft">
            <b class="text-ink">{{ totalShare() }}%</b> of the shares accounted for
          </p>
        }
      </div>
    </v-onboarding-sheet>
  `,
})
export class OnboardingShareholderInformationComponent extends SectionStep {
  private readonly panels = inject(OnboardingModalService);
  private readonly isSoleTrader = this.store.selectSignal(isCompanyTypeSoleTrader);
  /**
   * Active and archived owners are selected apart so that `owners` can put the active ones first
   * and `addShareholder` can count them. An owner with neither status would appear in neither
   * list, and so not in the table or the total.
   */
  private readonly activeShareholders = this.store.selectSignal(
    getFilteredShareholders(({ status }) => status === EShareholderStatus.ACTIVE),
  );
  private readonly archivedShareholders = this.store.selectSignal(
    getFilteredShareholders(({ status }) => status === EShareholderStatus.ARCHIVED),
  );
  protected readonly company = this.store.selectSignal(getOnboardingCompany);
  protected readonly types = EShareholderType;
  protected readonly autoSelectedForOnboarding = autoSelectedForOnboarding;
  /**
   * Its `busy` signal is bound to the sheet, which shows that `leave` is still waiting for
   * changes.
   */
  protected readonly leaving = oneAtATime();
  /** The changes that are still being saved. */
  private readonly saving = new Set<Promise<boolean>>();

  /** Companies rarely have more owners, but a fund may have hundreds. */
  protected readonly pageSize = 25;
  /**
   * Counts from 1, as the result of `Math.ceil` in `addShareholder` does.
   */
  protected readonly page = signal(1);

  /**
   * Joins each record with the texts that the table shows, so they are worked out again when the
   * store changes and not on every rendering. Switching an owner off moves the row behind the
   * active owners, which can put it on a later page.
   */
  protected readonly owners = computed(() =>
    [...this.activeShareholders(), ...this.archivedShareholders()].map((record) => ({
      record,
      initials: getInitials(record),
      name: nameOfOwner(record),
      role: ownerRole(record),
      missing: missingDetailsText(record),
    })),
  );
  /**
   * The pagination control appears from the 26th owner on. Up to 25 owners fit on page 1.
   */
  protected readonly ownersOnPage = computed(() => Utils.paginate(this.owners(), this.page(), this.pageSize));
  /**
   * Archived owners count too, since they still hold their shares, and a missing percentage counts
   * as 0. Rounding to two decimals removes floating-point noise: 0.1 and 0.2 add up to
   * 0.30000000000000004, `toFixed` makes that "0.30" and `Number` turns it into 0.3. The template
   * hides the total once it exceeds 100.
   */
  protected readonly totalShare = computed(() =>
    Number(
      this.owners()
        .reduce((sum, { record }) => sum + Number(record.percentOwnershipInCompany ?? 0), 0)
        .toFixed(2),
    ),
  );
  protected readonly lead = computed(() =>
    this.isSoleTrader()
      ? 'Add yourself as the owner of the business. We verify everyone with 25% or more.'
      : 'Add every person and company that holds a share. We verify everyone with 25% or more.',
  );

  protected isActive({ status }: OnboardingShareholder): boolean {
    return status === EShareholderStatus.ACTIVE;
  }

  /**
   * Uses the same check that disables the switch, so the tooltip and the state of the switch
   * agree.
   */
  protected selectForOnboardingTooltip(owner: OnboardingShareholder): string {
    return autoSelectedForOnboarding(owner)
      ? 'Shareholder automatically selected for verification due to over 25% ownership. Cannot be disabled.'
      : 'Select shareholder for onboarding verification.';
  }

  /**
   * Opens an empty form for a person or a company. The callback gets the finished entry and
   * resolves to whether it was saved, and the table changes its page only after a success.
   */
  protected addShareholder(shareholderType: EShareholderType): void {
    this.panels.showShareholderForm({ action: EPostActionRq.ADD, shareholderType }, async (entry) => {
      // Goes through the private `save`, so that `leave` also waits for a new owner. The active
      // owners are counted after the await, when the list may have grown: with 51 of them, 51 / 25
      // is rounded up to page 3, where the last active one stands even if archived owners follow.
      const isSaved = await this.save(entry);
      // The new owner is listed after the other active ones.
      if (isSaved) this.page.set(Math.ceil(this.activeShareholders().length / this.pageSize));
      return isSaved;
    });
  }

  /**
   * Keeps the record as it was when the form opened. It is needed again on saving, to tell what
   * the user changed from what changed in the store meanwhile.
   */
  protected selectAndUpdateShareholder(shareholder: OnboardingShareholder): void {
    // Records without an owner type are edited with the form for a person.
    const shareholderType = shareholder.ownerType ?? EShareholderType.INDIVIDUAL;
    const { id } = shareholder;
    this.panels.showShareholderForm(
      { action: EPostActionRq.UPDATE, shareholderType, shareholder },
      ({ action, data }) =>
        this.saves.save(
          ({ shareholders = [] }) => {
            // Looks the owner up in the record that `saves` passes in, which may be newer than the
            // one the form was opened with. If the owner isn't in it, the opened record takes its
            // place. The merge then gets three versions: the current one, the opened one and the
            // form's data.
            const current = shareholders.find((owner) => isSameId(owner.id, id)) ?? shareholder;
            // `id` comes last so that it wins over an id in the merged data, and the update stays
            // with the owner that was opened.
            return { shareholders: [{ action, data: { ...mergeOwnerChanges(current, shareholder, data), id } }] };
          },
          { refresh: true },
        ),
    );
  }

  /**
   * Sends just the id and the new status, so a switch change carries no other details of the owner
   * that might be out of date. The result isn't awaited here; `leave` picks it up from `saving`.
   */
  protected toggleShareholderStatus(isSelected: boolean, id: number | string): void {
    const status = isSelected ? EShareholderStatus.ACTIVE : EShareholderStatus.ARCHIVED;
    void this.save({ action: EPostActionRq.UPDATE, data: { id, status } });
  }

  /**
   * Waits for the changes pending at the time of the call. Without any, `every` on an empty list
   * gives true and the step can be left at once. Results of true and false give false. A change
   * that failed earlier has already left the set, so it doesn't block the next attempt.
   */
  override async saveTypedInput(): Promise<boolean> {
    return (await Promise.all(this.saving)).every(Boolean);
  }

  /** Other screens load the record again, so changes have to be saved first. */
  protected leave(openNext: () => void): void {
    void this.leaving.run(async () => {
      // The step may be destroyed during the wait, for example if the user navigates elsewhere.
      // `changeState` checks for that itself, but emitting `routeToDashboard` directly on a
      // destroyed component would throw.
      if ((await this.saveTypedInput()) && !this.destroyRef.destroyed) openNext();
    });
  }

  /**
   * Used for changes that `leave` has to wait for. The set holds the promise of the save itself,
   * and the same object has to be passed to `delete`. `finally` removes it after a success or a
   * failure and hands the result on unchanged.
   */
  private save(entry: BatchEntry<OnboardingShareholder>): Promise<boolean> {
    const saved = this.saves.save({ shareholders: [entry] }, { refresh: true });
    this.saving.add(saved);
    return saved.finally(() => this.saving.delete(saved));
  }
}
