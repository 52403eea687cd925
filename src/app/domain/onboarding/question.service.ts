/*
 * Sends the requests for questions and answers and keeps no data between calls. Methods for
 * editing use the operator endpoints, while those for a client's open questions and answers use
 * the general ones. Most calls send one request; reading a single question instead searches
 * through the list. Several parameters have special types that restrict which values a caller may
 * pass, although the requests themselves don't depend on them.
 */
import { Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import type { Question } from './questionnaire.state';
import { environment } from '@env';
import { searchById } from '@app/core/lists/by.id';
import type { Page } from '@app/core/requests/responses';
import { backEndClient } from '@app/core/requests/back.end.client';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import type { EditWithout, Seen } from '@app/core/requests/seen';
import { agreedOperatorEndpoints } from '@app/core/requests/operator.endpoints';
import { agreedEndpoints, endpoint } from '@app/core/requests/endpoints';

type Id = number | string;

/**
 * Names the question by id only, without its title or choices.
 */
export type GivenAnswer = Pick<Question, 'id' | 'answer'>;

interface QuestionResponse {
  question: Question;
}

/** Questionnaires: operators edit the questions, and clients answer those that apply to them. */
@Service()
export class QuestionnaireService {
  private readonly api = backEndClient(environment.apiUrl);

  /**
   * Here and below, firstValueFrom subscribes at once, so each call sends a request even if nobody
   * awaits the result. A failed request rejects the promise, and callers have to handle that.
   */
  listQuestions(query: object): Promise<Page<Question>> {
    return firstValueFrom(this.api.list<Page<Question>>(agreedOperatorEndpoints.questions.all, query));
  }

  /** Reads the question's current state. */
  readQuestion({ id, title }: Question, section: string): Promise<Question | undefined> {
    // The search uses the question's title and stays within one section, so callers have to pass
    // the section that the question belongs to.
    const query = { listAll: false, section };
    // The fixed values are spread after the page, so they win over entries of the same name in it.
    return searchById(id, title, (searchQuery) => (page) => this.listQuestions({ ...page, ...query, searchQuery }));
  }

  /**
   * A new question has no id yet; the type keeps callers from passing one.
   */
  addQuestion(question: Omit<Question, 'id'>): Promise<QuestionResponse> {
    return firstValueFrom(this.api.post<QuestionResponse>(agreedOperatorEndpoints.questions.all, question));
  }

  /**
   * Overloads: with a plain id, callers can change anything except `archive`. Changing that takes
   * an id of type Seen. The third signature belongs to the implementation and isn't visible to
   * callers.
   */
  updateQuestion(question: Partial<EditWithout<Question, 'archive'>> & Pick<Question, 'id'>): Promise<QuestionResponse>;
  updateQuestion(question: Partial<Question> & { id: Seen<Id> }): Promise<QuestionResponse>;
  updateQuestion(question: Partial<Question> & Pick<Question, 'id'>): Promise<QuestionResponse> {
    // The id goes into the path and, as part of the question, into the body as well. Fields that
    // the caller leaves out are not sent.
    const path = endpoint(agreedOperatorEndpoints.questions.one, { id: question.id });
    return firstValueFrom(this.api.patch<QuestionResponse>(path, question));
  }

  /**
   * Needs a confirmation code in addition to the id, unlike the other changes to questions.
   */
  deleteQuestion(id: Seen<Id>, code: ConfirmationCode): Promise<QuestionResponse> {
    return firstValueFrom(this.api.requestWithCode(code, 'DELETE', agreedOperatorEndpoints.questions.one, { id }));
  }

  /**
   * Gives the current value that callers need before they use the toggle below.
   */
  onboardingQuestionsStatus(): Promise<{ status: boolean }> {
    return firstValueFrom(this.api.get<{ status: boolean }>(agreedOperatorEndpoints.questions.status));
  }

  /** The back end toggles the current value, so callers have to read it first or may do the opposite. */
  toggleOnboardingSurvvey(_status: Seen<boolean>): Promise<unknown> {
    // The request has no body and the parameter isn't used, so the wanted state can't be sent. The
    // parameter only makes callers hold a status of type Seen.
    return firstValueFrom(this.api.post(agreedOperatorEndpoints.questions.toggle));
  }

  listActiveQuestions(userRecordId: Id): Promise<{ questions: Question[] }> {
    return firstValueFrom(
      this.api.list<{ questions: Question[] }>(agreedEndpoints.questions.active, { userRecordId }, 'questions'),
    );
  }

  /**
   * Sends the whole question including its answer, with the user's id both in the path and in the
   * body. The response contains the answer from the resulting record.
   */
  saveEddQuestionResponse(userRecordId: Id, question: Question): Promise<{ record: { answer: Question['answer'] } }> {
    return firstValueFrom(
      this.api.post<{ record: { answer: Question['answer'] } }>(
        endpoint(agreedEndpoints.questions.answer, { userRecordId }),
        {
          userRecordId,
          question,
        },
      ),
    );
  }

  /** Not used by any page yet. */
  saveResponses(userRecordId: Id, answers: GivenAnswer[]): Promise<unknown> {
    return firstValueFrom(this.api.post(endpoint(agreedEndpoints.questions.ofUser, { userRecordId }), answers));
  }

  /** Not used by any page yet. */
  updateResponses(answers: GivenAnswer[]): Promise<unknown> {
    // Unlike saveResponses, this takes no user id, so neither the path nor the answers say whose
    // they are.
    return firstValueFrom(this.api.patch(agreedEndpoints.questions.answers, answers));
  }

  /** Not used by any page yet. */
  listAnswers(): Promise<unknown> {
    return firstValueFrom(this.api.get(agreedEndpoints.questions.answers));
  }
}
