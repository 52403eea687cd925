/*
 * Shows the initial and final risk of a client above the six scores that can be edited by hand.
 * Loading, merging and saving are inherited; this class supplies the requests, the place of the
 * scores in a client's record and the check before saving. The final risk is calculated by the
 * back end from the answers given in a dialog. The client it returns goes through the same
 * inherited step as a manual save, which refreshes both the result rows and the editable fields.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { UserRecord } from '@app/core/session/user.record';
import { BrioButtonComponent } from '@brio/button.component';
import { PanelService } from '@brio/panel.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { scoreWarning } from '../../risk.scores';
import { EditPanelComponent } from '../edit-panel.component';
import { RecordFieldsComponent } from '../record-fields.component';
import { FinalRiskPanelComponent, type RiskAnswers, noAnswers } from './final-risk-panel.component';
import { riskFields, riskTexts } from './risk.scores';
import { ScorePanel } from './score-panel';

/** The scores behind a client's risk. */
@Component({
  selector: 'app-risk-matrix',
  imports: [BrioButtonComponent, BrioSkeletonComponent, BrioStateComponent, EditPanelComponent, RecordFieldsComponent],
  host: { class: 'flex flex-col gap-6 text-control' },
  template: `
    @if (failure(); as text) {
      <br-state kind="failed" heading="The scores did not load" [text]="text" (action)="load()" />
    } @else if (isLoaded()) {
      <app-edit-panel heading="Client risk">
        @if (allowEdit()) {
          <br-button
            editTools
            size="sm"
            variant="secondary"
            label="Calculate final risk"
            (onClick)="showRiskCalculationModal()"
          />
        }
        @for (row of results(); track row.name) {
          <p class="flex min-h-row items-center justify-between gap-6 border-b border-line">
            {{ row.name }} <b class="text-right">{{ row.text }}</b>
          </p>
        }
      </app-edit-panel>
      <app-record-fields
        heading="User Risk Information"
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
export class RiskMatrixComponent extends ScorePanel {
  private readonly panels = inject(PanelService);
  /**
   * Kept here because the dialog is created anew each time it opens. The answers last as long as
   * this component and aren't read back from the stored scores.
   */
  private readonly answers = signal<RiskAnswers>(noAnswers);
  protected readonly fields = riskFields;
  /**
   * The inherited `update` calls this with the edited scores, and shows the text and sends nothing
   * if there is one.
   */
  protected readonly problemOf = scoreWarning;

  /**
   * Based on the saved scores, so the rows don't move while someone is editing. Without scores
   * `riskTexts` returns empty texts, which become "Not assessed yet"; an empty set of scores gives
   * the `MISSING` text instead.
   */
  protected readonly results = computed(() => {
    const { initial, final } = riskTexts(this.savedScores());
    return [
      { name: 'Initial risk score', text: initial || 'Not assessed yet' },
      { name: 'Final risk score', text: final || 'Not assessed yet' },
    ];
  });

  protected showRiskCalculationModal(): void {
    // The inputs are read once, on opening. Later choices come back through `remember` and serve
    // as the starting point for the next opening.
    this.panels.open(async () => FinalRiskPanelComponent, {
      inputs: {
        answers: this.answers(),
        remember: (answers) => this.answers.set(answers),
        calculate: (answers) => this.calculate(answers),
      },
    });
  }

  /**
   * Failures end here as a warning and aren't thrown again, so the dialog that awaits this can
   * close either way. The scores shown before then stay as they were.
   */
  private async calculate(answers: RiskAnswers): Promise<void> {
    const id = `${this.user().id}`;
    this.loader.setBusy();
    try {
      // The request runs through the same `inTurn` as a manual save, since both change the scores
      // of this client.
      const { user } = await this.inTurn(['client', id], () =>
        firstValueFrom(this.admin.calculateFinalRiskScore(id, { ...answers, recalculate: true })),
      );
      this.applySaved(user);
    } catch {
      this.toaster.warning('Error while calculating final risk');
    } finally {
      // Runs after success and failure alike, to match the `setBusy` before the `try`.
      this.loader.unsetBusy();
    }
  }

  /**
   * Used for the first load and again just before each save, so it has to ask the back end every
   * time.
   */
  protected async read(): Promise<string | null> {
    return (await firstValueFrom(this.admin.getUserRiskDetails(`${this.user().id}`))).riskScores;
  }

  protected async send(scores: string): Promise<UserRecord | undefined> {
    return (await firstValueFrom(this.admin.updateRiskDetails(`${this.user().id}`, scores))).user;
  }

  protected storedScores(user: UserRecord): string | undefined {
    return user.riskScores;
  }
}
