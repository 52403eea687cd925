/*
 * Checks what the question panel sends to the back end when it is submitted, and when a search in
 * the list starts a request. The panel tests share `save`, which renders the panel, fills in a
 * title if the question is new, and submits. They then inspect the recorded HTTP requests instead
 * of reaching a server. The search test needs no component: it calls the list class directly with
 * a mocked request function.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { layerStub } from '@brio/layer.testing';
import { EQuestionType } from '@app/domain/onboarding/onboarding.question';
import { EQuestionSection } from '@app/domain/onboarding/question.sections';
import type { Question } from '@app/domain/onboarding/questionnaire.state';
import { SearchedRows } from '@app/admin/manage/searched.rows';
import { QuestionPanelComponent } from './question-panel.component';

const { TEXT, DROPDOWN, MULTIPLE_CHOICE, MULTISELECT, YES_NO } = EQuestionType;
const { ONBOARDING, VOLUNTARY } = EQuestionSection;
/**
 * Also serves as a marker below: a case that lists this same string expects no `config` in the
 * request.
 */
const choices = '["Goods","Services"]';

describe('a question', () => {
  // Resolves to the rendered panel after the submit has settled, so that a test can look at
  // messages as well as requests. Passing `undefined` stands for adding a question.
  const save = async (question: Question | undefined, section = ONBOARDING) => {
    const fixture = TestBed.createComponent(QuestionPanelComponent);
    fixture.componentRef.setInput('question', question);
    fixture.componentRef.setInput('section', section);
    fixture.componentRef.setInput('allowEdit', true);
    await fixture.whenStable();
    const page: HTMLElement = fixture.nativeElement;
    if (!question) {
      const title = page.querySelector('textarea')!;
      title.value = 'What for?';
      // Setting `value` from code fires no event, so the form would not notice the new title
      // without this one.
      title.dispatchEvent(new Event('input'));
    }
    page.querySelector<HTMLElement>('button[type=submit]')!.click();
    await fixture.whenStable();
    return page;
  };

  beforeEach(() =>
    TestBed.configureTestingModule({
      providers: [provideHttpClient(), provideHttpClientTesting(), { provide: DialogRef, useValue: layerStub() }],
    }),
  );

  it.each([
    [DROPDOWN, choices],
    [MULTIPLE_CHOICE, choices],
    [MULTISELECT, choices],
    [TEXT, '[]'],
    [YES_NO, '[]'],
  ])(
    'of the type %s is saved with nothing but its changes, and with choices only if that type takes them',
    async (type, config) => {
      // The stored question has choices whatever its type, so the text and yes/no cases show that
      // they are emptied on saving.
      const question = {
        id: 4,
        title: 'What for?',
        type,
        config: choices,
        risk_type: 'HIGH RISK',
        order: 2,
      } as Question;
      await save(question);
      const { request } = TestBed.inject(HttpTestingController).expectOne(({ method }) => method === 'PATCH');
      // Spreading `false` adds nothing: a dropdown expects `{ id: 4 }`, while free text expects `{
      // id: 4, config: '[]' }`.
      expect(request.body).toEqual({ id: 4, ...(config !== choices && { config }) });
    },
  );

  it('is free text for all clients by default', async () => {
    await save(undefined);
    const http = TestBed.inject(HttpTestingController);
    // A new question leads to a GET before the POST, so this has to be answered first. The timeout
    // after it lets the waiting promise callbacks run before the POST is looked for.
    http.expectOne(({ method }) => method === 'GET').flush({ items: [], metadata: { total: 0 } });
    await new Promise((resolve) => setTimeout(resolve));
    expect(http.expectOne(({ method }) => method === 'POST').request.body).toEqual({
      title: 'What for?',
      type: TEXT,
      config: '[]',
      archive: false,
      risk_type: 'LOW RISK AND ABOVE',
      section: ONBOARDING,
    });
  });

  // The stored type is free text without choices, which the voluntary section doesn't accept, so
  // the panel shows a message and sends no PATCH.
  it('needs choices once it becomes voluntary', async () => {
    const page = await save({ id: 4, title: 'What for?', type: TEXT, config: '[]' }, VOLUNTARY);
    expect(page.textContent).toContain('At least specify two choices');
    TestBed.inject(HttpTestingController).expectNone(({ method }) => method === 'PATCH');
  });
});

it('starts a search at three letters, and keeps the active search for other pages', async () => {
  const request = vi.fn(async (_: object) => ({ items: [], metadata: { total: 0 } }));
  const list = new SearchedRows(request);
  list.setSearchQuery('rate');
  // Two letters are too few, so this neither sends a request nor replaces "rate", which page 2
  // then still uses. A third call would make the comparison below fail.
  list.setSearchQuery('ra');
  await list.page.show(2);
  expect(request.mock.calls.map(([query]) => query)).toEqual([
    expect.objectContaining({ page: 1, searchQuery: 'rate' }),
    expect.objectContaining({ page: 2, searchQuery: 'rate' }),
  ]);
});
