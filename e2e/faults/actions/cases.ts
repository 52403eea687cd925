/*
 * Describes three things an operator does with cases: raising one, answering the client and
 * archiving. Each action brings the page to its last click and names the request that follows,
 * while count reads the outcome from the cases or conversations of the sandbox world. Raising and
 * replying only add records, so their concurrentChange is a sentence that says why nothing can be
 * overwritten; archiving has a real one.
 */
import type { Action } from '../action';
import { idris } from './steps';

export const cases: Action[] = [
  {
    name: 'Operator: raise a case',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/kit/cases');
      await page.getByRole('button', { name: 'Raise a case' }).first().click();
      await page.getByLabel('Summary').fill('Name of the recipient');
      await page.getByLabel('Due', { exact: true }).fill('24/12/2027');
      // Types key by key, so that the field reacts as it does to a person and offers matching
      // names.
      await page.getByRole('combobox', { name: 'Assignees' }).pressSequentially('ines');
      await page.getByRole('option', { name: /Ines Duarte/ }).click();
      // Closes the list of assignees, so that it doesn't stay open over the form.
      await page.keyboard.press('Escape');
    },
    button: (page) => page.getByRole('button', { name: 'Raise case' }),
    request: ['POST', /cases-api\/cases$/],
    count: ({ cases }) => cases.length,
    message: /\b[2-9] about /,
    typed: async (page) => (await page.getByLabel('Summary').inputValue()) === 'Name of the recipient',
    similarRecord: (body) => ({ ...body, summary: 'Fee of the recipient' }),
    concurrentChange: 'A new case doesn’t replace anything.',
  },
  {
    name: 'Operator: reply to a client in a case',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/cases/inbox');
      await page.getByText('Reply', { exact: true }).click();
      await page.getByRole('textbox', { name: /^Reply to/ }).click();
      // Goes to whatever has the focus, so the click on the text box above has to come first.
      await page.keyboard.type('It arrives today.');
    },
    button: (page) => page.getByRole('button', { name: 'Send reply' }),
    request: ['POST', /conversation$/],
    count: ({ conversations }) => conversations.length,
    message: (page) =>
      page
        .getByRole('log')
        .getByText('It arrives today.')
        .last()
        // If another case is open by then, a notice says so.
        .or(page.getByText('Your message has been sent.')),
    // Must also work while the code dialog covers the page.
    typed: async (page) => (await page.locator('app-case-composer').innerText()).includes('It arrives today.'),
    similarRecord: (body) => ({ ...body, text: 'It arrives tomorrow.' }),
    concurrentChange: 'A message is added to what others have written, and replaces none of it.',
  },
  {
    name: 'Operator: archive a case',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/cases/inbox');
      await page.getByRole('button', { name: 'More actions' }).click();
      await page.getByRole('menuitem', { name: 'Archive case' }).click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Archive case' }),
    request: ['DELETE', /cases-api\/cases\//],
    // An archived case stays in the list with another status, so the length wouldn't show the
    // change.
    count: ({ cases }) => cases.filter(({ status }) => status === 'archived').length,
    message: /Case Archived/,
    // The client writes again in the first case while the operator is archiving. The function
    // returned holds as long as no case at all is archived. It needs a first case with at least
    // one permission, whose user becomes the author.
    concurrentChange: ({ cases, conversations }) => {
      const [{ ticketId, permissions }] = cases;
      const { user: author } = permissions[0];
      conversations.unshift({ id: 'M-99', ticketId, text: 'It has not arrived.', isPrivate: false, author });
      return () => cases.every(({ status }) => status !== 'archived');
    },
  },
];
