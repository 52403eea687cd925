/*
 * Shows a client's bank account rating, total score and date of last update, and supplies the
 * bank-specific parts of the shared ScorePanel: loading, checking, sending and finding the stored
 * scores. The rating and date live in two signals of their own, filled through setRating after
 * loading, saving or recalculating. The total is not stored but derived from the inherited saved
 * scores.
 */
import { Component, computed, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import type { UserRecord } from '@app/core/session/user.record';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { EditPanelComponent } from '../edit-panel.component';
import { RecordFieldsComponent } from '../record-fields.component';
import { type Scores, scoreField, scoreOf, scoreText } from '../risk-matrix/risk.scores';
import { ScorePanel } from '../risk-matrix/score-panel';

/**
 * The editable scores in display order. Their names also decide what goes into the total, so a
 * field added here counts there as well.
 */
const fields = [
  scoreField('initialKYCOnboardingRisk', 'Initial KYC onboarding'),
  scoreField('financialInstitutionRisk', 'Financial institution'),
  scoreField('transactionHistoryRisk', 'Transaction history'),
  scoreField('newlyIncorporatedRisk', 'Newly incorporated'),
  scoreField('companyJurisdictionRiskForBank', 'Company jurisdiction'),
  scoreField('companyCategoryRiskForBank', 'Company category'),
];
const names = fields.map(({ name }) => name!);

/** The scores behind the risk rating of a client's bank account. */
@Component({
  selector: 'app-bank-risk-matrix',
  imports: [
    BrioButtonComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    EditPanelComponent,
    FormatTimePipe,
    RecordFieldsComponent,
  ],
  host: { class: 'flex flex-col gap-6 text-control' },
  template: `
    @if (failure(); as text) {
      <br-state kind="failed" heading="The scores did not load" [text]="text" (action)="load()" />
    } @else if (isLoaded()) {
      <app-edit-panel heading="Bank account risk">
        @if (allowEdit()) {
          <br-button
            editTools
            size="sm"
            variant="secondary"
            label="Recalculate"
            [busy]="calculating.busy()"
            (onClick)="recalculateBankRisk()"
          />
        }
        <dl>
          <div class="flex min-h-row items-center justify-between gap-6 border-b border-line">
            <dt>Rating</dt>
            <dd class="font-bold">{{ bankAccountRisk() }}</dd>
          </div>
          <div class="flex min-h-row items-center justify-between gap-6 border-b border-line">
            <dt>Score</dt>
            <dd class="text-right font-bold">{{ bankAccountRiskScore() || 'Not assessed yet' }}</dd>
          </div>
          <div class="flex min-h-row items-center justify-between gap-6 border-b border-line">
            <dt>Last updated</dt>
            <dd>{{ lastUpdatedOn() | formatTime: 'day' }}</dd>
          </div>
        </dl>
      </app-edit-panel>
      <app-record-fields
        heading="Scores"
        saveLabel="Save scores"
        [holder]="this"
        [fields]="fields"
        [allowEdit]="allowEdit()"
      />
    } @else {
      <br-skeleton rows="8" />
    }
  `,
})
export class BankRiskMatrixComponent extends ScorePanel {
  protected readonly fields = fields;
  protected readonly calculating = oneAtATime();
  protected readonly bankAccountRisk = signal('');
  protected readonly lastUpdatedOn = signal<string | undefined>(undefined);
  /**
   * Follows the saved scores, so unsaved edits in the form don't move the total. Without saved
   * scores the result is falsy, and the template shows "Not assessed yet".
   */
  protected readonly bankAccountRiskScore = computed(() => {
    const scores = this.savedScores();
    const sum = names.reduce((total, name) => total + scoreOf(scores ?? {}, name, 0), 0);
    return scores && scoreText(scores, sum, names, names);
  });

  /**
   * Returns a message if the scores can't be accepted, or undefined if they can. Only the company
   * category is checked here: 1 and 1000 pass, 0 and 1001 don't.
   */
  protected problemOf(scores: Scores): string | undefined {
    const category = scoreOf(scores, 'companyCategoryRiskForBank', 1);
    return category >= 1 && category <= 1000 ? undefined : 'Company Category Risk Score should be between 1 and 1000';
  }

  protected recalculateBankRisk(): Promise<void> {
    return this.calculating.run(async () => {
      try {
        const { id } = this.user();
        // The key is the same as the one BaseDetailsComponent uses for saving a client, so a
        // recalculation and a save of the same client are queued under one name.
        const response = await this.inTurn(['client', id], () =>
          firstValueFrom(this.admin.calculateBankAccountRiskScore(id)),
        );
        // The date comes beside the user in the response, not inside it, so it has to be set
        // separately from applying the record.
        this.setRating(response.user.bankRisk ?? '', response.lastUpdatedOn);
        this.applySaved(response.user);
      } catch {
        this.toaster.warning('Error while calculating bank risk');
      }
    });
  }

  protected async read(): Promise<string | null> {
    const response = await firstValueFrom(this.admin.getBankRiskDetails(`${this.user().id}`));
    // Unlike the ?? used after saving, || also replaces an empty rating with the placeholder.
    this.setRating(response.bankRisk || '-NA-', response.lastUpdatedOn);
    return response.riskScores;
  }

  protected async send(scores: string): Promise<UserRecord | undefined> {
    const { user, lastUpdatedOn } = await firstValueFrom(this.admin.updateBankRiskDetails(`${this.user().id}`, scores));
    // If the response has no user, the displayed rating and date stay as they were, and the caller
    // receives undefined.
    if (user) this.setRating(user.bankRisk ?? '', lastUpdatedOn);
    return user;
  }

  protected storedScores(user: UserRecord): string | undefined {
    return user.bankRiskScores;
  }

  /**
   * Sets both together, so a date never remains from an earlier rating: leaving out updatedOn
   * clears it.
   */
  private setRating(risk: string, updatedOn?: string): void {
    this.bankAccountRisk.set(risk);
    this.lastUpdatedOn.set(updatedOn);
  }
}
