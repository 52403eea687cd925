/*
 * Keeps the question list that operators edit and the answers that clients give, all in the shared
 * world. Answers sit in one record per company, keyed by question id, so colleagues read and
 * overwrite the same ones. The toggle route flips a flag, and that flag decides which survey
 * sections the active route offers to clients. Edits change stored objects in place, so the next
 * request sees them.
 */
import { type Context, Hono } from 'hono';

import type { ERiskType } from '../../src/app/core/session/company';
import { EQuestionType } from '../../src/app/domain/onboarding/onboarding.question';
import type { GivenAnswer } from '../../src/app/domain/onboarding/question.service';
import type { Question } from '../../src/app/domain/onboarding/questionnaire.state';

import { agreedEndpoints } from '../../src/app/core/requests/endpoints';
import { agreedOperatorEndpoints } from '../../src/app/core/requests/operator.endpoints';
import type { World } from '../world';
import { questionsFor, surveySections } from '../world/questions';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { byId, paged } from './paged';

/**
 * Types that need no list of choices. A type that is missing here must have at least two entries
 * in its config.
 */
const typesWithoutChoices: EQuestionType[] = [EQuestionType.TEXT, EQuestionType.YES_NO];

/** The questions that operators maintain, and clients' answers to those asked after onboarding. */
export function questionRoutes(world: World) {
  const findQuestion = (id: string) => byId(world.questions, id) ?? refuse(404, 'There is no such question.');
  // Expects a whole question, with config as JSON text. No config counts as an empty list, so a
  // choice question with '["Yes"]' or with nothing is refused, while '["Yes","No"]' passes.
  const check = ({ title, type, config }: Question) => {
    if (!title?.trim()) refuse(422, 'Write the question.');
    if (!typesWithoutChoices.includes(type) && JSON.parse(config || '[]').length < 2)
      refuse(422, 'A choice needs two answers.');
  };

  /** The answers of the caller's company. */
  const answersOf = (c: Context<WithCaller>) => {
    const { companyId } = c.get('caller').record;
    const answers = world.answers.get(companyId) ?? {};
    // Stores the record even when it is new, so that what callers write into it is kept.
    world.answers.set(companyId, answers);
    return answers;
  };

  const saveAnswers = async (c: Context<WithCaller>) => {
    const answers = answersOf(c);
    // Merges into the earlier answers: questions that the request leaves out keep theirs, and the
    // last entry wins if an id comes twice.
    for (const { id, answer } of await c.req.json<GivenAnswer[]>()) answers[id!] = answer;
    return c.json({ answers });
  };

  return new Hono<WithCaller>()
    .get(agreedOperatorEndpoints.questions.all, (c) => {
      const section = c.req.query('section');
      return c.json(
        paged(
          c,
          world.questions.filter((question) => !section || question.section === section),
        ),
      );
    })
    .get(agreedOperatorEndpoints.questions.status, (c) => c.json({ status: world.asksVoluntaryQuestions }))
    .post(agreedOperatorEndpoints.questions.toggle, (c) => {
      world.asksVoluntaryQuestions = !world.asksVoluntaryQuestions;
      return c.json({ status: world.asksVoluntaryQuestions });
    })
    .post(agreedOperatorEndpoints.questions.all, async (c) => {
      const question: Question = await c.req.json();
      check(question);
      // New ids start at 501: with a highest id of 12 the result is 501, with 640 it is 641. The
      // id comes after the spread, so one in the request has no effect.
      const added = { ...question, id: 1 + Math.max(500, ...world.questions.map(({ id }) => Number(id))) };
      world.questions.push(added);
      return c.json({ question: added }, 201);
    })
    .patch(agreedOperatorEndpoints.questions.one, async (c) => {
      const question = findQuestion(c.req.param('id'));
      const changes: Partial<Question> = await c.req.json();
      // Checks the merged result before anything is stored, so a refused change leaves the
      // question as it was.
      check({ ...question, ...changes });
      return c.json({ question: Object.assign(question, changes) });
    })
    .delete(agreedOperatorEndpoints.questions.one, (c) => {
      // An unknown id is refused before the splice, so indexOf finds a real position here.
      const [deleted] = world.questions.splice(world.questions.indexOf(findQuestion(c.req.param('id'))), 1);
      return c.json({ question: deleted });
    })

    .get(agreedEndpoints.questions.active, (c) => {
      // Gives a list with one answer or none. It tests for the key, so an empty answer still
      // counts as given.
      const answersTo = ({ id }: Question) => (id in answersOf(c) ? [{ answer: answersOf(c)[id] }] : []);
      const { company } = c.get('caller').record;
      const sections = surveySections(world.asksVoluntaryQuestions);
      const questions = questionsFor(world.questions, sections, company?.risk as ERiskType | undefined);
      return c.json({
        questions: questions.map((question) => ({ ...question, answers: answersTo(question) })),
      });
    })
    .get(agreedEndpoints.questions.answers, (c) => c.json({ answers: answersOf(c) }))
    .patch(agreedEndpoints.questions.answers, saveAnswers)
    .post(agreedEndpoints.questions.answer, async (c) => {
      const { question } = await c.req.json();
      answersOf(c)[question.id] = question.answer;
      return c.json({ record: { answer: question.answer } });
    })
    .post(agreedEndpoints.questions.ofUser, saveAnswers);
}
