import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { Question } from './questionnaire.state';
import { environment } from '@env';
import type { Page } from '@app/core/requests/answers';
import { backEndClient } from '@app/core/requests/back.end.client';

type Id = number | string;

interface QuestionAnswer {
  question: Question;
}

/** The onboarding questionnaire: operators edit its questions, clients answer those that concern them. */
@Service()
export class QuestionnaireService {
  private readonly api = backEndClient(environment.apiUrl);

  listQuestions(query: object): Promise<Page<Question>> {
    return firstValueFrom(this.api.get<Page<Question>>('/admin/questions', query));
  }

  addQuestion(question: Omit<Question, 'id'>): Promise<QuestionAnswer> {
    return firstValueFrom(this.api.post<QuestionAnswer>('/admin/questions', question));
  }

  updateQuestion(question: Partial<Question> & Pick<Question, 'id'>): Promise<QuestionAnswer> {
    return firstValueFrom(this.api.patch<QuestionAnswer>(`/admin/questions/${question.id}`, question));
  }

  deleteQuestion(id: Id): Promise<QuestionAnswer> {
    return firstValueFrom(this.api.delete<QuestionAnswer>(`/admin/questions/${id}`));
  }

  onboardingQuestionsStatus(): Promise<{ status: boolean }> {
    return firstValueFrom(this.api.get<{ status: boolean }>('/admin/questions/onboardingQuestionsStatus'));
  }

  toggleOnboardingSurvvey(): Promise<unknown> {
    return firstValueFrom(this.api.post('/admin/questions/toggleOnboardingQuestions'));
  }

  listActiveQuestions(userRecordId: Id): Promise<{ questions: Question[] }> {
    return firstValueFrom(this.api.get<{ questions: Question[] }>('/profile/questions', { userRecordId }));
  }

  saveEddQuestionResponse(userRecordId: Id, question: Question): Promise<{ record: { answer: Question['answer'] } }> {
    return firstValueFrom(
      this.api.post<{ record: { answer: Question['answer'] } }>(`/profile/questions/answer/${userRecordId}`, {
        userRecordId,
        question,
      }),
    );
  }

  saveResponses(userRecordId: Id, answers: unknown): Promise<unknown> {
    return firstValueFrom(this.api.post(`/profile/questions/${userRecordId}`, answers));
  }

  updateResponses(answers: unknown): Promise<unknown> {
    return firstValueFrom(this.api.patch('/profile/questions/answers', answers));
  }

  listAnswers(): Promise<unknown> {
    return firstValueFrom(this.api.get('/profile/questions/answers'));
  }
}
