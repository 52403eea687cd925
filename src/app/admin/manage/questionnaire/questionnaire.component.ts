import { Component, inject, signal } from '@angular/core';

import { BrioPillsComponent } from '@brio/pills.component';
import { TitleService } from '@app/core/pages/title.service';
import { EQuestionSection } from '@app/domain/onboarding/question.sections';
import { QuestionsComponent } from './questions.component';

/** What clients are asked, section by section. */
@Component({
  selector: 'app-questionnaire',
  imports: [BrioPillsComponent, QuestionsComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    <br-pills class="px-gutter pt-4" label="Questions of" [options]="sections" [(value)]="section" />
    @for (one of [section()]; track one) {
      <app-questions [section]="one" />
    }
  `,
})
export class QuestionnaireComponent {
  protected readonly sections = [
    { name: 'Onboarding', value: EQuestionSection.ONBOARDING },
    { name: 'Due diligence', value: EQuestionSection.DUE_DILIGENCE },
    { name: 'Voluntary', value: EQuestionSection.VOLUNTARY },
  ];
  protected readonly section = signal(EQuestionSection.ONBOARDING);

  constructor() {
    inject(TitleService).setDashboardHeader('Questionnaire');
  }
}
