/*
 * Shows a client's questions with their answers, one page at a time. `list` fetches the rows
 * through the admin service and holds the failure text, the rows and the retry that the template
 * uses, and the pager below works on the same `list`. Rows that are still undefined show the
 * skeleton, while an empty page shows "No questions".
 */
import { Component, inject, input } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { rowsOf } from '@app/core/lists/rows.page';
import type { UserRecord } from '@app/core/session/user.record';
import type { Question } from '@app/domain/onboarding/questionnaire.state';
import { AdminService } from '@app/domain/people/admin.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { EditPanelComponent } from '../edit-panel.component';
import { getAnswer } from './answer.text';

/** A client’s answers to the questionnaire, or to one section of it. */
@Component({
  selector: 'app-answers',
  imports: [BrioSkeletonComponent, BrioStateComponent, EditPanelComponent, ListPagesComponent],
  host: { class: 'block text-control' },
  template: `
    <app-edit-panel heading="Answers">
      @if (list.failure(); as text) {
        <br-state kind="failed" heading="The answers did not load" [text]="text" (action)="list.load()" />
      } @else {
        <dl>
          @for (question of list.rows(); track question.id) {
            <div class="flex min-h-row flex-wrap items-center justify-between gap-x-6 border-b border-line py-2">
              <dt>{{ question.title }}</dt>
              <dd [class]="question.answers?.length ? 'font-bold' : 'text-ink-soft'">{{ getAnswer(question) }}</dd>
            </div>
          } @empty {
            @if (list.rows()) {
              <br-state heading="No questions" text="The questions that clients are asked appear here." />
            } @else {
              <br-skeleton rows="5" />
            }
          }
        </dl>
      }
      <app-list-pages class="mt-4" label="answers" [list]="list" />
    </app-edit-panel>
  `,
})
export class AnswersComponent {
  readonly user = input.required<UserRecord>();
  /** If unset, the answers of all sections are shown. */
  readonly section = input<string>();

  private readonly admin = inject(AdminService);
  /**
   * Templates can reach only members of the class, so the imported function needs this field.
   */
  protected readonly getAnswer = getAnswer;
  protected readonly list = rowsOf<string, Question>(
    () => `${this.user().id}/${this.section() ?? ''}`,
    (_, query) =>
      firstValueFrom(this.admin.getAnswers(this.user().id, { ...query, section: this.section(), listAll: false })),
    10,
  );
}
