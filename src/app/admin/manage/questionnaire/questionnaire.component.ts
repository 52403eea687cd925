/*
 * Shows one tab per question section and, below the tabs, the question list of the active one. The
 * tabs write the chosen id to `activeSection`, and the template compares it with each section's
 * id. Each section has its own block in the loop, so changing tabs destroys one list and creates
 * another, which then loads its own questions with an empty search.
 */
import { Component, inject, signal } from '@angular/core';

import { BrioTabDirective } from '@brio/tab.directive';
import { BrioTabsComponent } from '@brio/tabs.component';
import { TitleService } from '@app/core/pages/title.service';
import { EQuestionSection } from '@app/domain/onboarding/question.sections';
import { QuestionsComponent } from './questions.component';

/** The questions for clients, by section. */
@Component({
  selector: 'app-questionnaire',
  imports: [BrioTabDirective, BrioTabsComponent, QuestionsComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-tabs flush class="shrink-0" label="Questions of" [(active)]="activeSection">
      @for (section of sections; track section.id) {
        <br-tab [id]="section.id" [heading]="section.heading" />
      }
    </br-tabs>
    @for (section of sections; track section.id) {
      @if (section.id === activeSection()) {
        <app-questions [section]="section.id" />
      }
    }
  `,
})
export class QuestionnaireComponent {
  protected readonly sections = [
    { heading: 'Onboarding', id: EQuestionSection.ONBOARDING },
    { heading: 'Due diligence', id: EQuestionSection.DUE_DILIGENCE },
    { heading: 'Voluntary', id: EQuestionSection.VOLUNTARY },
  ];
  /**
   * Starts on a real section id, as no list is rendered while this matches none of them.
   */
  protected readonly activeSection = signal<string | number | undefined>(EQuestionSection.ONBOARDING);

  constructor() {
    inject(TitleService).setDashboardHeader('Questionnaire');
  }
}
