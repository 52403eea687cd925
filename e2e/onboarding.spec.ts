import { type Page, devices } from '@playwright/test';

import { EOnboardingStatusV4, EShareholderKYCStatus } from '../src/app/domain/onboarding/onboarding.record';
import { judge } from '../sandbox/world/onboarding';
import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, signIn, test } from './test';

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const goOn = (page: Page) => press(page, 'Continue');
const screen = (page: Page, heading: string | RegExp) =>
  expect(page.getByRole('heading', { name: heading, level: 1 })).toBeVisible();
const choose = async (page: Page, field: string, option: string) => {
  await page.getByLabel(field).click();
  await page.getByRole('option', { name: option }).first().click();
};
const paper = (name: string) => ({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });

/** Uploads a document. For a category of documents, it's uploaded as the first type. */
async function handIn(page: Page, requirement: string, file = 'paper.pdf') {
  await page.getByRole('button', { name: requirement }).last().click();
  const panel = page.getByRole('dialog', { name: requirement });
  await panel.locator('input[type=file]').first().setInputFiles(paper(file));
  await expect(panel.getByRole('button', { name: file, exact: false }).first()).toBeVisible();
  await panel.getByRole('button', { name: 'Done' }).click();
  await expect(page.getByRole('button', { name: requirement }).last()).toContainText('Available');
}

async function register(page: Page, company: string) {
  const fillCode = () => page.getByLabel('Digit 1').pressSequentially(CODE);
  await page.goto('/auth/register');
  await page.getByLabel('First name').fill('Lena');
  await page.getByLabel('Last name').fill('Moss');
  await page.getByLabel('Company name').fill(company);
  await page.getByPlaceholder('Enter phone number').fill('020 7946 0958');
  await choose(page, 'Where did you hear', 'Event');
  await page.getByLabel('Company email').fill('lena@mossgate.tech');
  await page.getByLabel('I am not a robot').check();
  await goOn(page);
  await expect(page.getByText('It goes to l••••a@mossgate.tech.')).toBeVisible();
  await fillCode();
  await expect(page.getByText('It goes to +44')).toBeVisible();
  await fillCode();
  await page.getByLabel('Choose a password').fill('Mossgate-2026');
  await page.getByLabel('I am not a robot').check();
  await press(page, 'Create account');
  await screen(page, 'What you will need');
}

async function addOwner(page: Page, share: string) {
  await press(page, 'Add person');
  const panel = page.getByRole('dialog', { name: 'Add individual owner' });
  await panel.getByRole('button', { name: 'Add owner' }).click();
  await expect(panel.getByLabel('First name')).toBeFocused();
  await expect(panel.getByText('This is required.').first()).toBeVisible();
  await panel.getByLabel('First name').fill('Lena');
  await panel.getByLabel('Last name').fill('Moss');
  await panel.getByLabel('Email').fill('lena@mossgate.tech');
  await panel.getByPlaceholder('Enter phone number').fill('2079460958');
  await panel.getByRole('textbox', { name: 'Date of birth' }).fill('17/05/1984');
  await panel.getByLabel('Share of the company').fill(share);
  await panel.getByLabel('Nationality').click();
  await page.getByRole('option', { name: 'United Kingdom' }).click();
  await panel.getByLabel('Address', { exact: true }).fill('5 Bridge Street');
  await panel.getByLabel('City').fill('Leeds');
  await panel.getByLabel('Postcode').fill('LS2 7EW');
  await panel.getByLabel('Country', { exact: true }).click();
  await page.getByRole('option', { name: 'United Kingdom' }).click();
  await panel.getByRole('button', { name: 'Add owner' }).dblclick();
  await expect(panel).toBeHidden();
}

test('a limited company registers, completes its onboarding and is approved', async ({ page, world }) => {
  test.slow();
  await register(page, 'Mossgate');
  await expectAccessible(page);
  await goOn(page);
  await press(page, 'Select All');
  await page.getByRole('checkbox', { name: 'API' }).press('Space');
  await goOn(page);

  await page.getByRole('button', { name: 'Mossgate Group Ltd' }).click();
  await press(page, 'Confirm address');
  await expectAccessible(page);
  await goOn(page);
  await screen(page, 'Welcome, Lena Moss');
  await goOn(page);

  await expect(page.getByLabel('Company name')).toHaveValue('Mossgate Group Ltd');
  await expect(page.getByLabel('Company number')).not.toHaveValue('');
  await goOn(page);
  await choose(page, 'Company type', 'Private Limited Company');
  await choose(page, 'Company category', 'Textiles');
  await goOn(page);
  await page.getByLabel('Company website').fill('mossgate.tech/shop');
  await page
    .getByLabel('Purpose of business')
    .fill('We sell linen to hotels and pay our weavers in Portugal and India.');
  await expect(page.getByText('Enter correct url')).toBeVisible();
  await page.getByLabel('Company website').fill('shop.mossgate.co.uk');
  await goOn(page);
  await screen(page, 'Where is the business registered?');
  await expect(page.getByLabel('Business address')).not.toHaveValue('');
  await goOn(page);

  await page.getByLabel('$50K to $499.9K').check();
  await goOn(page);
  await page.getByLabel('$0 to $49.9k').check();
  await goOn(page);
  await choose(page, 'Where will you receive', 'North Korea');
  await page.keyboard.press('Escape');
  await expect(page.getByText('We cannot receive money from North Korea.')).toBeVisible();
  await choose(page, 'Where will you receive', 'North Korea');
  await page.getByRole('option', { name: 'Ireland' }).click();
  await page.keyboard.press('Escape');
  await goOn(page);
  await choose(page, 'Where will you send', 'India');
  await page.keyboard.press('Escape');
  await goOn(page);
  await page.getByLabel('No', { exact: true }).check();
  await goOn(page);
  await page.getByLabel('What do your customers').fill('Linen');
  await goOn(page);

  await screen(page, 'Which documents can you show us?');
  await handIn(page, 'Certificate of Incorporation');
  await handIn(page, 'Register of Shareholders');
  await handIn(page, 'Proof of Business Address');
  await goOn(page);

  await addOwner(page, '100');
  await expect(page.getByRole('row', { name: 'Lena Moss' })).toContainText('Complete');
  await expectAccessible(page);
  await goOn(page);
  await press(page, 'Upload documents');
  await handIn(page, 'Identification Documents');
  await handIn(page, 'Proof of Residential Address');
  await press(page, 'Close panel');
  await expect(page.getByText('Documents submitted')).toBeVisible();
  await goOn(page);
  await page.getByRole('listitem').filter({ hasText: 'Grow' }).getByRole('button', { name: 'Select' }).click();
  await goOn(page);

  await screen(page, 'We are checking Mossgate Group Ltd');
  await expectAccessible(page);
  const record = [...world.onboarding.values()].at(-1)!;
  await expect.poll(() => record.status).toBe(EOnboardingStatusV4.USER_COMPLETED);
  await expect.poll(() => record.shareholders).toHaveLength(1);
  await expect.poll(() => record.company!.addresses).toHaveLength(2);

  // The user's record contains what the company has entered, and nothing of other companies.
  const { record: user } = world.people.at(-1)!;
  expect(user.onboardingData?.onboardingState).toBe('user_completed');
  expect(user.company).toMatchObject({ companyCategory: 'Wholesale', companyWebsite: 'shop.mossgate.co.uk' });
  expect(user.company).not.toHaveProperty('companyNumberOfEmployees');

  record.status = EOnboardingStatusV4.APPROVED;
  await page.getByRole('button', { name: 'Pricing' }).click();
  user.company = { ...user.company!, isKYBDone: true };
  await press(page, 'Overview');
  await screen(page, 'Mossgate Group Ltd is verified');
  await press(page, 'Go to your dashboard');
  await expect(page).toHaveURL('/platform/dashboard');
});

test('a client who lacks a document after submitting everything is told which one, and is led there', async ({
  page,
  world,
}) => {
  const record = world.onboarding.get(640)!;
  record.companyDocuments!.pop();
  judge(record);
  await signIn(page, 'karin@haldenmarine.example');
  await screen(page, 'We need more from Halden Marine Supplies');
  await expect(page.getByText('Still missing: Business documents.')).toBeVisible();
  await press(page, 'Complete application');
  await handIn(page, 'Proof of Business Address');
  await press(page, 'Overview');
  await screen(page, 'We are checking Halden Marine Supplies');
});

test('a sole trader is not in the register, and is asked for other documents', async ({ page, world }) => {
  test.slow();
  await register(page, 'Lena Moss Weaving');
  await goOn(page);
  await page.getByRole('checkbox', { name: 'Pay' }).press('Space');
  await goOn(page);
  await press(page, 'None of these');
  await goOn(page);
  await page.getByLabel('Company number').fill('tax');
  await page.getByLabel('Company name').focus();
  await expect(page.getByText('Company Number must be a number')).toBeVisible();
  await page.getByLabel('Company number').fill('UTR 10 2938');
  await goOn(page);
  await choose(page, 'Company type', 'Sole Trader');
  await choose(page, 'Company category', 'Textiles');
  await goOn(page);
  await page.getByLabel('Purpose of business').fill('I weave blankets at home and sell them to shops in Ireland.');
  await goOn(page);
  await page.getByLabel('Business address').fill('5 Bridge Street');
  await page.getByLabel('City').fill('Leeds');
  await page.getByLabel('Postcode').fill('LS2 7EW');

  world.faults.push({ method: 'POST', path: /companies\/\d+$/, status: 500, message: 'We are closed.', times: 1 });
  await press(page, 'Finish later');
  await expect(page.getByText('We are closed.')).toBeVisible();
  await expect(page.getByLabel('City')).toHaveValue('Leeds');
  await press(page, 'Finish later');

  await page.getByRole('button', { name: 'Business documents' }).click();
  await expect(page.getByRole('button', { name: 'Last Tax Return' })).toBeVisible();
  await expect(page.getByRole('button', { name: 'Certificate of Incorporation' })).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Business owner information' })).toBeVisible();
});

test('an unfinished step can be continued on another device', async ({ page, browser, baseURL }) => {
  await signIn(page, 'ada@holliswren.example');
  await screen(page, 'Welcome back, Ada Wren');
  await page.getByRole('button', { name: 'Business information' }).click();
  await page.getByText('It trades under another name').click();
  await page.getByLabel('Trading name').fill('Wren Workshops');
  await press(page, 'Overview');
  await screen(page, 'Welcome back, Ada Wren');

  const other = await (await browser.newContext({ baseURL })).newPage();
  await signIn(other, 'ada@holliswren.example');
  await other.getByRole('button', { name: 'Business information' }).click();
  await expect(other.getByLabel('Trading name')).toHaveValue('Wren Workshops');
  await other.context().close();
});

test('the browser’s back button saves a step, asks if that fails, and lets the user leave', async ({ page, world }) => {
  const saved = () => world.onboarding.get(502)!.company!.tradingName;
  const open = () => page.getByRole('button', { name: 'Business information' }).click();
  await signIn(page, 'ada@holliswren.example');
  await open();
  await page.getByText('It trades under another name').click();
  await page.getByLabel('Trading name').fill('Wren Workshops');
  await page.goBack();
  await screen(page, 'Welcome back, Ada Wren');
  expect(saved()).toBe('Wren Workshops');

  world.faults.push({ path: '/companies/502', status: 500, message: 'Try later.' });
  await open();
  await page.getByLabel('Trading name').fill('Wren & Daughters');
  await page.goBack();
  await press(page, 'Keep editing');
  await expect(page.getByLabel('Trading name')).toHaveValue('Wren & Daughters');
  await page.goBack();
  await press(page, 'Leave');
  await expect(page.getByLabel('Trading name')).toHaveCount(0);
  expect(saved()).toBe('Wren Workshops');
});

test('a company from an unsupported country can correct this', async ({ page }) => {
  await signIn(page, 'ada@holliswren.example');
  const move = async (country: string) => {
    await choose(page, 'Country', country);
    await press(page, 'Save company');
  };
  await press(page, 'Change company');
  await move('Afghanistan');
  await screen(page, 'We cannot open an account for this company');
  await expectAccessible(page);
  await press(page, 'Edit details');
  await move('Ireland');
  await screen(page, 'Which of these is your company?');
});

test('a failed upload can be retried or replaced, and a running one shows its progress and can be stopped', async ({
  page,
  world,
}) => {
  await signIn(page, 'ada@holliswren.example');
  await page.getByRole('button', { name: 'Business documents' }).click();
  await page.getByRole('button', { name: 'Certificate of Incorporation' }).click();
  const panel = page.getByRole('dialog');
  const field = panel.locator('input[type=file]');
  const recorded = panel.getByRole('button', { name: 'Certificate of incorporation - certificate.pdf', exact: true });
  await field.setInputFiles({ ...paper('notes.txt'), mimeType: 'text/plain' });
  await expect(panel.getByText('This type is not accepted')).toBeVisible();

  world.faults.push({ method: 'PUT', path: '/files/', status: 500, times: 1 });
  await field.setInputFiles(paper('certificate.pdf'));
  await expect(panel.getByText('Some error occurred while uploading document.')).toBeVisible();
  await panel.getByRole('button', { name: 'Try again' }).click();
  await expect(recorded).toBeVisible();
  await panel.getByRole('button', { name: /^Remove/ }).click();
  await expect(recorded).toHaveCount(0);
  world.faults.push({ method: 'PUT', path: '/files/', status: 500, times: 1 });
  await field.setInputFiles(paper('blurred.pdf'));
  await expect(panel.getByText('Some error occurred while uploading document.')).toBeVisible();
  await field.setInputFiles(paper('certificate.pdf'));
  await expect(recorded).toBeVisible();
  await expect(panel.getByText('blurred.pdf')).toHaveCount(0);
  await panel.getByRole('button', { name: /^Remove/ }).click();
  await expect(recorded).toHaveCount(0);

  world.faults.push({ method: 'PUT', path: '/files/', delay: 20_000, times: 1 });
  const sending = page.waitForRequest((request) => request.method() === 'PUT');
  await field.setInputFiles({ ...paper('large.pdf'), buffer: Buffer.alloc(2_000_000) });
  await sending;
  await expect(panel.getByRole('progressbar')).toBeVisible();
  await panel.getByRole('button', { name: 'Stop upload of large.pdf' }).click();
  await expect(panel.getByText('large.pdf')).toHaveCount(0);

  // The file is recorded, but the response is lost: it must not appear twice.
  world.faults.push({ method: 'POST', path: /companies\/\d+$/, loseAnswer: true, times: 1 });
  await field.setInputFiles(paper('certificate.pdf'));
  await expect(recorded).toHaveCount(1);
  await expect
    .poll(() => world.onboarding.get(502)!.companyDocuments!.filter(({ typeId }) => typeId === 11))
    .toHaveLength(1);
});

test('a company that changes its name is chosen from the register again', async ({ page, world }) => {
  await signIn(page, 'ada@holliswren.example');
  const change = async (name: string) => {
    await press(page, 'Change company');
    await page.getByRole('dialog').getByLabel('Company name').fill(name);
    await press(page, 'Save company');
  };
  await page.getByRole('button', { name: 'Business information' }).click();
  const { identificationNumber } = world.onboarding.get(502)!.company!;
  await press(page, 'Change company');
  await choose(page, 'Business category', 'Software');
  await press(page, 'Save company');
  await goOn(page);
  await expect(page.getByText('Software')).toBeVisible();
  await press(page, 'Overview');

  world.faults.push({ method: 'POST', path: /companies\/\d+$/, status: 500, message: 'Not now.', times: 1 });
  await change('Wren Furniture');
  await expect(page.getByText('Not now.')).toBeVisible();
  await screen(page, 'Welcome back, Ada Wren');
  // What an operator corrects in the meantime is kept.
  world.onboarding.get(502)!.company!.subCategory = 'Carpentry';
  await change('Wren Furniture');
  await screen(page, 'Which of these is your company?');
  await expect(page.getByRole('button', { name: 'Wren Furniture Ltd' })).toBeVisible();
  // The company number is kept, in case the client doesn't find the company in the register.
  expect(world.onboarding.get(502)!.company).toMatchObject({
    name: 'Wren Furniture',
    subCategory: 'Carpentry',
    identificationNumber,
  });
});

test('an owner verifies her identity through her link, on a phone', async ({ browser, baseURL, world }) => {
  const owner = world.onboarding.get(502)!.shareholders![0];
  delete owner.address;
  const context = await browser.newContext({ ...devices['Pixel 7'], baseURL });
  const page = await context.newPage();
  await page.goto(`/shareholder-verification/shareholder-${owner.id}`);
  await screen(page, 'Are these your details?');
  await expectAccessible(page);
  await expect(page.getByRole('button', { name: 'Yes, that’s right' })).toHaveCount(0);
  await press(page, 'Add what is missing');
  const panel = page.getByRole('dialog');
  await panel.getByLabel('Address', { exact: true }).fill('12 Ring Road');
  await panel.getByLabel('City').fill('Accra');
  await panel.getByLabel('Postcode').fill('GA-184');
  await panel.getByLabel('Country', { exact: true }).click();
  await page.getByRole('option', { name: 'Ghana' }).click();
  await panel.getByRole('button', { name: 'Save owner' }).click();
  await press(page, 'Yes, that’s right');

  await goOn(page);
  await expect(page.getByText('Upload what is marked with * first.')).toBeVisible();
  await handIn(page, 'Proof of Residential Address');
  await expectAccessible(page);
  await goOn(page);
  await choose(page, 'Identification type', 'Passport');
  await page.getByLabel('Identification number').fill('12');
  await goOn(page);
  await expect(page.getByText('Invalid ID number')).toBeVisible();
  await page.getByLabel('Identification number').fill('g1234567');
  await goOn(page);

  await press(page, 'Take a dark picture');
  await expect(page.getByText('The picture is too dark.')).toBeVisible();
  await press(page, 'Take a clear picture');
  await screen(page, 'Thank you, that’s all');
  await expect
    .poll(() => owner)
    .toMatchObject({ kycStatus: EShareholderKYCStatus.APPROVED, address: { country: 'Ghana' } });

  await page.reload();
  await screen(page, 'This link cannot be used');
  await page.goto('/shareholder-verification/unknown');
  await screen(page, 'This link cannot be used');
  await context.close();
});

test('an owner who has proven their identity in the meantime appears as verified', async ({ page, world }) => {
  const [owner] = world.onboarding.get(502)!.shareholders!;
  await signIn(page, 'ada@holliswren.example');
  await page.getByRole('button', { name: 'Shareholder verification' }).click();
  const entry = page.getByRole('listitem').filter({ hasText: owner.firstName });
  await expect(entry.getByText('Not verified')).toBeVisible();
  await press(page, 'Back');
  await screen(page, /^Who owns/);
  await page.waitForLoadState('networkidle');
  owner.kycStatus = EShareholderKYCStatus.APPROVED;
  await goOn(page);
  await expect(entry.getByText('Verified', { exact: true })).toBeVisible();
});

test('an owner at a computer can continue on a phone, or with the identity vendor for her country', async ({
  page,
}) => {
  await page.goto('/shareholder-verification/shareholder-10301');
  await press(page, 'Continue on my phone');
  await expect(page.getByRole('img', { name: 'Your link' })).toBeVisible();
  await expectAccessible(page);
  await page.getByText('SMS', { exact: true }).click();
  await page.getByPlaceholder('Enter phone number').fill('2079460958');
  await press(page, 'Send link');
  await expect(page.getByText('Verification link sent successfully!')).toBeVisible();
  await press(page, 'Continue on this device instead');
  await press(page, 'Yes, that’s right');
  await handIn(page, 'Proof of Residential Address');
  await goOn(page);
  await expect(page).toHaveURL(/identity-check/);
});

test('a client answers the operators’ questions', async ({ page, world }) => {
  await signIn(page, 'owen@tidewell.example');
  await page.goto('/platform/questionnaire');
  await page.getByLabel('Which countries').fill('Portugal');
  await expectAccessible(page);
  await goOn(page);
  await page.getByLabel('Monthly').check();
  world.faults.push({ path: '/questions/answer/', status: 500, message: 'Try later.', times: 1 });
  await goOn(page);
  await expect(page.getByText('Try later.')).toBeVisible();
  await goOn(page);
  await choose(page, 'What do you pay for?', 'Goods');
  await page.keyboard.press('Escape');
  await press(page, 'Back');
  await expect(page.getByLabel('Monthly')).toBeChecked();
  await goOn(page);
  await press(page, 'Finish');
  await expect(page).toHaveURL('/platform/dashboard');
  const { record } = world.people.find(({ record }) => record.company?.companyName === 'Tidewell Exports')!;
  await expect.poll(() => record.companySettings?.triggerEDDQuestions).toBe(false);
  await expect
    .poll(() => world.answers.get(record.companyId))
    .toEqual({ 501: 'Portugal', 502: 'Monthly', 503: '["Goods"]' });
});
