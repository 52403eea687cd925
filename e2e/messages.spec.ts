/*
 * Writes a formatted message with an attachment to a client, lets the first attempt to send it
 * fail, and checks what the sandbox stores after the second.
 */
import { expectAccessible } from './expect.accessible';
import { expect, signIn, test } from './test';

test('an operator writes to a client from a template, checks the message, and sends it', async ({ page, world }) => {
  await signIn(page, 'idris@lumra.example');
  await page.goto('/kit/messages');
  await page.getByRole('button', { name: 'Write to client' }).click();
  await page.getByRole('combobox', { name: 'Template' }).click();
  await page.getByRole('option', { name: 'Company details' }).click();
  const message = page.getByRole('textbox', { name: 'Message' });
  // Clicking the greeting puts the cursor in that line and End moves it behind the text, so the
  // typing continues the template instead of replacing it.
  await message.getByText('Dear Ada,').click();
  await page.keyboard.press('End');
  await page.keyboard.type(' a ');
  await page.getByRole('button', { name: 'Bold' }).click();
  await page.keyboard.type('quick');
  await page.getByRole('button', { name: 'Bold' }).click();
  await page.keyboard.type(' question:');
  await page
    .locator('input[type=file]')
    .setInputFiles({ name: 'terms.pdf', mimeType: 'application/pdf', buffer: Buffer.from('terms') });
  await expect(page.getByRole('button', { name: 'Remove terms.pdf' })).toBeVisible();
  await expectAccessible(page);

  await page.getByRole('button', { name: 'Send message' }).click();
  await expect(page.getByRole('dialog', { name: 'Send this message?' })).toContainText('a quick question:');
  // The first request is refused with a conflict, once. The text must survive that, so that it can
  // be sent again unchanged.
  world.faults.push({ method: 'POST', path: '/messages', status: 409, times: 1 });
  await page.getByRole('button', { name: 'Send this message' }).click();
  await expect(message).toContainText('a quick question:');
  await page.getByRole('button', { name: 'Send message' }).click();
  await page.getByRole('button', { name: 'Send this message' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // The body is stored with its angle brackets escaped. The pattern wants the bold word and, later
  // on the same line, the template's table, so neither the edit nor the template may be lost.
  await expect
    .poll(() => world.messages[0])
    .toMatchObject({
      emailSubject: 'Please check your company details',
      emailBody: expect.stringMatching(/a &lt;strong&gt;quick&lt;\/strong&gt; question:.*&lt;table cellpadding="8"/),
      attachments: [expect.stringContaining('terms.pdf')],
    });
});
