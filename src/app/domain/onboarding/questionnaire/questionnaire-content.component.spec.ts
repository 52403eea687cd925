/*
 * Drives the questionnaire against a mocked back end. Each test opens the component under a chosen
 * URL, answers the GET that loads the questions, then enters answers, submits and goes back. The
 * checks centre on what a submission posts, or that it posts nothing, and on the question and
 * answer shown afterwards.
 */
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { NgxPermissionsModule } from 'ngx-permissions';

import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { EQuestionType } from '@app/domain/onboarding/onboarding.question';
import { QuestionnaireContentComponent } from './questionnaire-content.component';

const choices = JSON.stringify(['Goods', 'Services']);
/**
 * The saved answer to question 1 is bare text, not a JSON list, so it reads back as no choice.
 * Question 3 has no saved answer at all.
 */
const questions = [
  { id: 1, title: 'What for?', type: EQuestionType.MULTIPLE_CHOICE, config: choices, answers: [{ answer: 'Goods' }] },
  { id: 2, title: 'Abroad?', type: EQuestionType.YES_NO, answers: [{ answer: 'Yes' }] },
  { id: 3, title: 'Why?', type: EQuestionType.TEXT, answers: [] },
];

describe('QuestionnaireContentComponent', () => {
  async function open(url: string, loaded: object[] = questions) {
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [provideHttpClient(), provideHttpClientTesting()],
    });
    // The URL has to be stubbed before the component is created, because the component compares it
    // just once, in a field initialiser.
    vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue(url);
    const http = TestBed.inject(HttpTestingController);
    const fixture = TestBed.createComponent(QuestionnaireContentComponent);
    const component: any = fixture.componentInstance;
    await fixture.whenStable();
    // The GET is sent from ngOnInit, so it can be expected only after the first wait.
    http.expectOne(({ method }) => method === 'GET').flush({ questions: loaded });
    await fixture.whenStable();
    /** Submits and returns the answer that was sent. */
    const submit = async () => {
      // Not awaited here: the promise can't settle until the POST below has been answered.
      void component.onSubmit();
      // Unlike expectOne, match accepts that there is no request, so a submission that sends
      // nothing yields undefined.
      const [request] = http.match(({ method }) => method === 'POST');
      const answer = request?.request.body.question.answer;
      request?.flush({ record: { answer } });
      await fixture.whenStable();
      return answer;
    };
    return { component, submit, title: () => fixture.nativeElement.querySelector('h1').textContent };
  }

  it('shows the last saved answer, and treats a stored text that is not a list as no choice', async () => {
    const { component, submit, title } = await open('/platform/questionnaire');
    expect(component.answer()).toEqual([]);
    expect(await submit()).toBeUndefined();
    component.enterAnswer(['Services']);
    expect(await submit()).toBe('["Services"]');
    expect(title()).toBe('Abroad?');
    component.onPrev();
    expect(component.answer()).toEqual(['Services']);
    // Away from the profile page, an unchanged answer is posted again.
    expect(await submit()).toBe('["Services"]');
  });

  it('sends several choices in the format of the question type', async () => {
    const multiselect = { id: 4, title: 'Which?', type: EQuestionType.MULTISELECT, config: choices, answers: [] };
    const { component, submit } = await open('/platform/questionnaire', [multiselect, questions[1]]);
    component.enterAnswer(['Goods', 'Services']);
    // A MULTISELECT answer goes out as the list itself, whereas MULTIPLE_CHOICE above goes out as
    // JSON text.
    expect(await submit()).toEqual(['Goods', 'Services']);
    component.onPrev();
    expect(component.answer()).toEqual(['Goods', 'Services']);
  });

  it('keeps the signed-in user if the response to the final update is empty', async () => {
    const { component } = await open('/platform/questionnaire', [questions[1]]);
    const backEnd = TestBed.inject(HttpTestingController);
    // Each request follows the response to the one before it after some promise steps, so
    // expectOne is retried until it stops throwing.
    const nextRequest = (method: string) => vi.waitFor(() => backEnd.expectOne((request) => request.method === method));
    const user = { id: 102, company: { isKYBDone: true } };
    void component.onSubmit();
    (await nextRequest('POST')).flush(null);
    (await nextRequest('GET')).flush({ user });
    const finalUpdate = await nextRequest('PUT');
    expect(finalUpdate.request.body).toEqual({ ...user, triggerEDDQuestions: false });
    finalUpdate.flush(null);
    // The PUT returned no user, so the component reads the profile a second time.
    (await nextRequest('GET')).flush({ user });
    await vi.waitFor(() => expect(TestBed.inject(AuthenticatorService).profile).toEqual(user));
  });

  it('saves only changed answers when clients go through the questions again on their profile', async () => {
    const { component, submit, title } = await open('/profile/details');
    component.enterAnswer(['Goods']);
    await submit();
    // Nobody has gone back yet, so even the unchanged "Yes" is sent.
    expect(await submit()).toBe('Yes');
    component.onPrev();
    component.onPrev();
    // Going back has switched on moving without saving, and "Goods" is unchanged, so the next
    // question appears without a POST.
    expect(await submit()).toBeUndefined();
    expect(title()).toBe('Abroad?');
    component.enterAnswer('No');
    expect(await submit()).toBe('No');
    expect(title()).toBe('Why?');
  });
});
