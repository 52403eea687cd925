/*
 * Changes questions as an operator, then opens the app as a client to see the effect. Both work on
 * the same `world`, so what the operator saves is what the client is asked. One-time faults in
 * `world.faults` make single requests fail, to show that the operator can simply try again.
 */
import { confirm, expect, expectAccessible, signIn, test } from './test';

const idris = 'idris@lumra.example';

test('a changed question appears in a client’s onboarding', async ({ page, world, browser, baseURL }) => {
  await signIn(page, idris);
  await page.goto('/admin/manage/questionnaire');
  await page.getByRole('button', { name: 'Add question' }).click();
  const panel = page.getByRole('dialog');
  await panel.getByLabel('Question').fill('Who keeps your books?');
  await panel.getByLabel('One choice').check();
  // Only one choice at first, so that the panel refuses the question before anything is sent.
  await panel.getByRole('textbox', { name: 'Choice 1' }).fill('We do');
  await panel.getByRole('button', { name: 'Add question' }).click();
  await expect(panel.getByText('At least specify two choices')).toBeVisible();
  await panel.getByRole('textbox', { name: 'Choice 2' }).fill('An accountant');
  await expectAccessible(page);
  // Fails just the next request of this kind. The second click then sends the question again
  // without filling it in anew, so the panel must have kept the entries.
  world.faults.push({ method: 'POST', path: '/admin/questions', status: 500, message: 'Not now.', times: 1 });
  await panel.getByRole('button', { name: 'Add question' }).click();
  await expect(page.getByText('Not now.')).toBeVisible();
  await panel.getByRole('button', { name: 'Add question' }).click();
  await expect(page.getByRole('row', { name: /Who keeps your books/ })).toContainText('One of 2');
  // The choices are stored as a JSON string and not as a list, hence the text in `config`.
  await expect
    .poll(() => world.questions.at(-1))
    .toMatchObject({ config: '["We do","An accountant"]', section: 'ONBOARDING' });

  await page.getByRole('row', { name: /expect to receive/ }).click();
  await panel.getByLabel('Question').fill('What comes in each month?');
  await panel.getByRole('button', { name: 'Save question' }).click();
  await expect(page.getByRole('row', { name: /What comes in/ })).toContainText('One of 3');
  // Switching this question off leaves the renamed one to be the first that the client sees.
  const sendingQuestion = page.getByRole('switch', { name: 'Ask: How much do you expect to send each month?' });
  await sendingQuestion.click();
  await expect(sendingQuestion).not.toBeChecked();

  // A context of its own has separate storage, so the client can sign in while the operator's page
  // stays as it is. `baseURL` is passed on for the relative addresses.
  const client = await (await browser.newContext({ baseURL })).newPage();
  await signIn(client, 'ada@holliswren.example');
  await client.getByRole('button', { name: 'Business questionnaire' }).click();
  await expect(client.getByRole('heading', { name: 'What comes in each month?' })).toBeVisible();
});

test('voluntary questions are asked once the survey is switched on', async ({ page, world, browser, baseURL }) => {
  await signIn(page, idris);
  await page.goto('/admin/manage/questionnaire');
  // The status of the survey can't be loaded the first time. The questions must still be listed,
  // but the switch stays disabled until a refresh brings the real setting.
  world.faults.push({ path: 'onboardingQuestionsStatus', status: 500, times: 1 });
  await page.getByText('Voluntary', { exact: true }).click();
  const survey = page.getByRole('switch', { name: 'Ask these questions' });
  await expect(page.getByRole('row', { name: /How did you hear about us/ })).toBeVisible();
  await expect(survey).toBeDisabled();
  await page.getByRole('button', { name: 'Refresh' }).click();
  await survey.click();
  await expect(page.getByText('Settings updated')).toBeVisible();
  await expect(survey).toBeChecked();
  await page.getByRole('button', { name: 'Actions for What would you like next?' }).click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  // Deleting waits for this confirmation; only then does the row go.
  await confirm(page, 'delete this question');
  await expect(page.getByRole('row', { name: /What would you like/ })).toHaveCount(0);

  const client = await (await browser.newContext({ baseURL })).newPage();
  await signIn(client, 'owen@tidewell.example');
  await client.goto('/platform/questionnaire');
  await expect(client.getByText('Question 1 of 4')).toBeVisible();
});
