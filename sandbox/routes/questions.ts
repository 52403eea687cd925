import { type Context, Hono } from 'hono';

import type { ERiskType } from '../../src/app/core/session/company';
import { EQuestionType } from '../../src/app/domain/onboarding/onboarding.question';
import type { GivenAnswer } from '../../src/app/domain/onboarding/question.service';
import type { Question } from '../../src/app/domain/onboarding/questionnaire.state';

import { agreed } from '../../src/app/core/requests/endpoints';
import { agreedOperatorEndpoints } from '../../src/app/core/requests/operator.endpoints';
import type { World } from '../world';
import { askedOf, surveySections } from '../world/questions';
import { refuse } from '../refuse';
import { type WithCaller } from './caller';
import { byId, paged } from './paged';

const free: EQuestionType[] = [EQuestionType.TEXT, EQuestionType.YES_NO];

/** The questions that operators maintain, and clients' answers to those asked after onboarding. */
export function questionRoutes(world: World) {
  const question = (id: string) => byId(world.questions, id) ?? refuse(404, 'There is no such question.');
  const check = ({ title, type, config }: Question) => {
    if (!title?.trim()) refuse(422, 'Write the question.');
    if (!free.includes(type) && JSON.parse(config || '[]').length < 2) refuse(422, 'A choice needs two answers.');
  };

  /** The answers of the caller's company. */
  const answers = (c: Context<WithCaller>) => {
    const { companyId } = c.get('caller').record;
    const held = world.answers.get(companyId) ?? {};
    world.answers.set(companyId, held);
    return held;
  };

  const keep = async (c: Context<WithCaller>) => {
    const held = answers(c);
    for (const { id, answer } of await c.req.json<GivenAnswer[]>()) held[id!] = answer;
    return c.json({ answers: held });
  };

  return new Hono<WithCaller>()
    .get(agreedOperatorEndpoints.questions.all, (c) => {
      const section = c.req.query('section');
      return c.json(
        paged(
          c,
          world.questions.filter((one) => !section || one.section === section),
        ),
      );
    })
    .get(agreedOperatorEndpoints.questions.status, (c) => c.json({ status: world.asksVoluntaryQuestions }))
    .post(agreedOperatorEndpoints.questions.toggle, (c) => {
      world.asksVoluntaryQuestions = !world.asksVoluntaryQuestions;
      return c.json({ status: world.asksVoluntaryQuestions });
    })
    .post(agreedOperatorEndpoints.questions.all, async (c) => {
      const given: Question = await c.req.json();
      check(given);
      const added = { ...given, id: 1 + Math.max(500, ...world.questions.map(({ id }) => Number(id))) };
      world.questions.push(added);
      return c.json({ question: added }, 201);
    })
    .patch(agreedOperatorEndpoints.questions.one, async (c) => {
      const held = question(c.req.param('id'));
      const given: Partial<Question> = await c.req.json();
      check({ ...held, ...given });
      return c.json({ question: Object.assign(held, given) });
    })
    .delete(agreedOperatorEndpoints.questions.one, (c) => {
      const [deleted] = world.questions.splice(world.questions.indexOf(question(c.req.param('id'))), 1);
      return c.json({ question: deleted });
    })

    .get(agreed.questions.active, (c) => {
      const held = ({ id }: Question) => (id in answers(c) ? [{ answer: answers(c)[id] }] : []);
      const { company } = c.get('caller').record;
      const sections = surveySections(world.asksVoluntaryQuestions);
      const questions = askedOf(world.questions, sections, company?.risk as ERiskType | undefined);
      return c.json({
        questions: questions.map((one) => ({ ...one, answers: held(one) })),
      });
    })
    .get(agreed.questions.answers, (c) => c.json({ answers: answers(c) }))
    .patch(agreed.questions.answers, keep)
    .post(agreed.questions.answer, async (c) => {
      const { question: answered } = await c.req.json();
      answers(c)[answered.id] = answered.answer;
      return c.json({ record: { answer: answered.answer } });
    })
    .post(agreed.questions.ofUser, keep);
}
