/*
 * Lists what an operator does in the management pages: roles, operators, plans, the questionnaire
 * and message templates. An entry walks to a dialog through the pages, while its world functions
 * work on the same item by id, name or email, so the names typed in a walk and those looked up in
 * the world have to stay in step. Entries about an existing role add one with id 90 beforehand, so
 * they don't depend on the sandbox's own roles. Deletions are counted as a negated length, which
 * goes up by one for each item removed.
 */
import type { Page } from '@playwright/test';

import type { World } from '../../../sandbox/world';
import { type Action, withConfirmation } from '../action';
import { idris, inputValue } from './steps';

/**
 * The match is exact because a section's name may also occur inside longer text on the page.
 */
const openConfiguration = async (page: Page, section: string) => {
  await page.goto('/admin/manage/configuration');
  await page.getByText(section, { exact: true }).click();
};

/**
 * The option is looked up on the page and not inside the field, as an open list isn't part of its
 * combobox. Just one list should be open at a time.
 */
const chooseOption = async (page: Page, field: string, option: string) => {
  await page.getByRole('combobox', { name: field }).click();
  await page.getByRole('option', { name: option }).click();
};

/** Adds a role that nobody has. */
const addNightShift = ({ roles }: World) => void roles.push({ id: 90, name: 'Night shift', permissions: [] });

export const management: Action[] = [
  {
    name: 'Management: add a role',
    as: idris,
    goToLastStep: async (page) => {
      await openConfiguration(page, 'Roles');
      await page.getByRole('button', { name: 'Add role' }).click();
      await page.getByRole('dialog').getByLabel('Name').fill('Rates desk');
    },
    // The button that opens the dialog has the same name, so the search is limited to the dialog.
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add role' }),
    request: ['POST', /admin\/roles$/],
    count: ({ roles }) => roles.length,
    message: (page) => page.getByRole('row', { name: /Rates desk/i }),
    // Gives the text itself, so a cleared field yields an empty string, which counts as false.
    typed: (page) => page.getByRole('dialog').getByLabel('Name').inputValue(),
    concurrentChange: 'Nobody has the role yet.',
  },
  {
    name: 'Management: delete an operator',
    as: idris,
    goToLastStep: async (page) => {
      await openConfiguration(page, 'Admin Users');
      await page.getByRole('button', { name: 'Actions for Tomas Berg' }).click();
      await page.getByRole('menuitem', { name: 'Delete' }).click();
      // The dialog asks for this phrase before it lets the deletion go on, so the text has to
      // match what it expects.
      await page.getByRole('textbox', { name: /to confirm/ }).fill('delete this admin user');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Delete this admin user' }),
    request: ['POST', /admin\/clients\/\d+\/actions$/],
    // A deleted operator stays in the list with another status, so the length of the list wouldn't
    // show the deletion.
    count: ({ people }) => people.filter(({ record }) => record.profile?.status === 'DELETED').length,
    message: /Tomas Berg was deleted/,
    // Gives the operator another role while the dialog is open. The check holds as long as the
    // operator hasn't been deleted, whatever happens to the role name.
    concurrentChange: ({ people }) => {
      const { record } = people.find((person) => person.record.profile?.email === 'tomas@lumra.example')!;
      record.roleName = 'Compliance';
      return () => record.profile!.status !== 'DELETED';
    },
  },
  {
    name: 'Management: delete a role',
    as: idris,
    changeWorld: addNightShift,
    goToLastStep: async (page) => {
      await openConfiguration(page, 'Roles');
      // Names given as text match regardless of case, so Night Shift finds the role stored as
      // Night shift. The confirmation below is typed text and follows the stored spelling.
      await page.getByRole('button', { name: 'Actions for Night Shift' }).click();
      await page.getByRole('menuitem', { name: 'Delete role' }).click();
      await page.getByRole('textbox', { name: /to confirm/ }).fill('delete Night shift role');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Delete Night shift role' }),
    request: ['DELETE', /admin\/roles\/\d+$/],
    count: ({ roles }) => -roles.length,
    message: /Role deleted/,
    // Renames the role that the dialog is about. The check looks for the object itself, so the new
    // name doesn't matter, just whether the role is still in the list.
    concurrentChange: ({ roles }) => {
      const role = roles.find(({ id }) => id === 90)!;
      role.name = 'Early shift';
      return () => roles.includes(role);
    },
  },
  {
    name: 'Management: grant full access to a role',
    as: idris,
    changeWorld: addNightShift,
    goToLastStep: async (page) => {
      await openConfiguration(page, 'Roles');
      await page.getByRole('row', { name: 'Night Shift' }).click();
      await page.getByRole('dialog').getByRole('button', { name: 'Full access' }).click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Grant full access' }),
    request: ['POST', /admin\/roles\/\d+\/permissions$/],
    // The role starts with no permissions, so this is 0 before. Full access can add many at once,
    // so the result isn't limited to 0 or 1.
    count: ({ roles }) => roles.find(({ id }) => id === 90)!.permissions.length,
    message: /Role saved/,
    // Renames the role after the operator has opened it. The check holds while the role has no
    // permissions, so it fails once full access has been granted to the renamed role.
    concurrentChange: ({ roles }) => {
      const role = roles.find(({ id }) => id === 90)!;
      role.name = 'Interns';
      return () => !role.permissions.length;
    },
  },
  {
    name: 'Management: save a role’s permissions',
    as: idris,
    changeWorld: addNightShift,
    goToLastStep: async (page) => {
      await openConfiguration(page, 'Roles');
      await page.getByRole('row', { name: 'Night Shift' }).click();
      // The click toggles the box. It ends up ticked because addNightShift creates the role
      // without permissions.
      await page.getByRole('checkbox', { name: 'See Orders' }).click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Save permissions' }),
    request: ['POST', /admin\/roles\/\d+\/permissions$/],
    count: ({ roles }) => roles.find(({ id }) => id === 90)!.permissions.length,
    repeatable: true,
    message: /Role saved/,
    // Reads the state of the box, as there's no text to compare.
    typed: (page) => page.getByRole('checkbox', { name: 'See Orders' }).isChecked(),
    concurrentChange: ({ roles }) => {
      const role = roles.find(({ id }) => id === 90)!;
      // Borrows a grant that really exists from an operator role with more than one permission.
      // The new role can't be picked by mistake, as its own list is empty.
      const [grant] = roles.find(({ permissions, isClient }) => !isClient && permissions.length > 1)!.permissions;
      role.permissions = [grant];
      // Compares by permission id, since saving may replace the list with new objects. The check
      // fails if the operator's save drops the grant that was added meanwhile.
      return () => role.permissions.some(({ permission }) => permission.id === grant.permission.id);
    },
  },
  withConfirmation('Set this password?', {
    name: 'Management: set an operator’s password',
    as: idris,
    goToLastStep: async (page) => {
      await openConfiguration(page, 'Admin Users');
      await page.getByRole('button', { name: 'Actions for Tomas Berg' }).click();
      await page.getByRole('menuitem', { name: 'Set a password' }).click();
      await page.getByLabel('New password').fill('Harbour-2026');
      // Both fields need the same text. The entry's typed check reads this one, which is filled
      // last.
      await page.getByLabel('Repeat it').fill('Harbour-2026');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Set password' }),
    request: ['POST', /users\/profiles\/\d+\/password$/],
    repeatable: true,
    message: /Password updated/,
    typed: inputValue('Repeat it'),
    concurrentChange: 'The new password applies, whatever the previous one was.',
  }),
  {
    name: 'Management: add a plan',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/manage/pricing');
      await page.getByRole('button', { name: 'Add plan' }).click();
      const panel = page.getByRole('dialog');
      await panel.getByLabel('Name').fill('Harbour');
      // The same 5 goes into all ten number fields, as just the plan's existence matters here. The
      // match is exact because Spread is also the start of Spread, exotic currencies.
      for (const label of [
        ...[
          'Price per month',
          'Discount on our margin',
          'Local transfers per month',
          'International transfers per month',
        ],
        ...['Each extra local transfer', 'Each extra international transfer', 'Spread', 'Spread, exotic currencies'],
        ...['Marketplace seller fee', 'Rate limit'],
      ])
        await panel.getByLabel(label, { exact: true }).fill('5');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add plan' }),
    request: ['POST', /\/plans$/],
    count: ({ plans }) => plans.length,
    message: /Pricing plan was created successfully/,
    typed: inputValue('Name'),
    concurrentChange: 'Nobody has the plan yet.',
  },
  {
    name: 'Management: edit a plan',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/manage/pricing');
      await page.getByRole('row', { name: /Grow/ }).click();
      await page.getByRole('dialog').getByLabel('Name').fill('Grow on');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Save plan' }),
    request: ['PUT', /\/plans\/plan-grow$/],
    // Counts plans by the new name, so it goes from 0 to 1 and stays there when the same save is
    // repeated.
    count: ({ plans }) => plans.filter(({ name }) => name === 'Grow on').length,
    repeatable: true,
    message: /Pricing plan was updated successfully/,
    typed: inputValue('Name'),
    // Switches the plan off while the form still holds the older values. The check fails if saving
    // the name switches the plan on again.
    concurrentChange: ({ plans }) => {
      const plan = plans.find(({ id }) => id === 'plan-grow')!;
      plan.isActive = false;
      return () => !plan.isActive;
    },
  },
  {
    name: 'Management: move a plan’s clients to another plan',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/manage/plan-mover');
      await chooseOption(page, 'From', 'Grow');
      await chooseOption(page, 'To', 'Scale');
      await page.getByRole('button', { name: 'Move clients' }).click();
      // The phrase names both plans, so it has to change along with the two choices above. The
      // request pattern and the message depend on them too.
      await page.getByRole('textbox', { name: /to confirm/ }).fill('move all clients from Grow to Scale');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Move clients' }),
    request: ['POST', /\/plans\/plan-grow\/move$/],
    message: /All clients on Grow move to Scale/,
    // Changes the price of the target plan, which affects what the clients would be moved to. The
    // check holds if no subscription has changed since.
    concurrentChange: ({ plans, subscriptions }) => {
      plans.find(({ id }) => id === 'plan-scale')!.price.amount = 990;
      // Keeps the subscriptions as text, because a reference to the same objects would change
      // along with them and the comparison would always succeed.
      const before = JSON.stringify(subscriptions);
      return () => JSON.stringify(subscriptions) === before;
    },
  },
  {
    name: 'Management: add a question',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/manage/questionnaire');
      await page.getByRole('button', { name: 'Add question' }).click();
      await page.getByRole('dialog').getByLabel('Question').fill('Who keeps your books?');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add question' }),
    request: ['POST', /admin\/questions$/],
    // Counts the whole list, so a question added twice raises it by two.
    count: ({ questions }) => questions.length,
    message: /Question added successfully/,
    typed: inputValue('Question'),
    concurrentChange: 'Nobody has been asked yet.',
  },
  {
    name: 'Management: delete a question',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/manage/questionnaire');
      await page.getByRole('button', { name: 'Actions for What do your customers pay you for?' }).click();
      await page.getByRole('menuitem', { name: 'Delete' }).click();
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Delete question' }),
    request: ['DELETE', /admin\/questions\/\d+$/],
    count: ({ questions }) => -questions.length,
    message: /Question successfully deleted/,
    // Rewords the question that the operator is about to delete. The title serves just to find it;
    // the check then looks for the same object, so it fails once the question is gone.
    concurrentChange: ({ questions }) => {
      const question = questions.find(({ title }) => title === 'What do your customers pay you for?')!;
      question.title = 'What do you sell?';
      return () => questions.includes(question);
    },
  },
  {
    name: 'Management: add a rule that sends messages to clients',
    as: idris,
    // Gives the rule a client to match. The condition chosen below asks for a demo that was given,
    // so without such a client there might be no message to count.
    changeWorld: (world) => {
      world.onboarding.get(611)!.company!.isDemoConducted = true;
    },
    goToLastStep: async (page) => {
      await page.goto('/admin/manage/templates');
      await page.getByRole('button', { name: 'Add template' }).click();
      const panel = page.getByRole('dialog');
      await panel.getByLabel('Title').fill('How was the demo?');
      // The order matters: the rule type comes before the condition, and the second combobox
      // carries the name of the condition chosen in the first.
      await panel.getByRole('radio', { name: /^Rule Based/ }).click();
      await panel.getByRole('button', { name: 'Add condition' }).click();
      await panel.getByRole('combobox', { name: 'What to check' }).click();
      await page.getByRole('option', { name: 'Demo Given' }).click();
      await panel.getByRole('combobox', { name: 'Demo Given' }).click();
      await page.getByRole('option', { name: 'Yes' }).click();
      // Ticked before the message is written, as the message for users belongs to this choice.
      await panel.getByRole('checkbox', { name: 'Show to users' }).click();
      await panel.getByLabel('Message for users').fill('Tell us what was missing.');
    },
    button: (page) => page.getByRole('dialog').getByRole('button', { name: 'Add template' }),
    request: ['POST', /admin\/email-templates$/],
    // Counts the messages sent, not the templates, so a client who gets the same one twice adds
    // two. The type contains the title typed above, so both have to change together.
    count: ({ notifications }) => notifications.filter(({ type }) => type === 'Chaser - How was the demo?').length,
    message: /Template created/,
    typed: (page) => page.getByRole('dialog').getByLabel('Title').inputValue(),
    concurrentChange: 'Nobody has received a message yet.',
  },
  {
    name: 'Management: delete a template',
    as: idris,
    goToLastStep: async (page) => {
      await page.goto('/admin/manage/templates');
      await page.getByText('Missing document').click();
      await page.getByRole('button', { name: 'Delete template' }).click();
    },
    // The question also closes after a failure.
    beforeEachClick: async (page) => {
      const question = page.getByRole('dialog', { name: 'Delete template?' });
      // Opens the question again just when it's gone; otherwise the button behind the open dialog
      // would be clicked.
      if (!(await question.isVisible())) await page.getByRole('button', { name: 'Delete template' }).click();
    },
    // The button that opens the question has the same name as the one that confirms it, so the
    // dialog's title tells them apart.
    button: (page) =>
      page.getByRole('dialog', { name: 'Delete template?' }).getByRole('button', { name: 'Delete template' }),
    request: ['DELETE', /email-templates\/\d+$/],
    count: ({ templates }) => -templates.length,
    message: /Template deleted/,
    // Edits the template's subject while the question is open. The check holds as long as that
    // same template is still in the list.
    concurrentChange: ({ templates }) => {
      const template = templates.find(({ type }) => type === 'Missing document')!;
      template.emailSubject = 'What we still need from you';
      return () => templates.includes(template);
    },
  },
];
