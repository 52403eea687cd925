/*
 * Walks through onboarding in the browser, as clients and as owners who open a personal link,
 * while the tests read and edit the back end's state directly through `world`. `register`,
 * `addOwner` and `uploadDocument` do the long forms, and the tests continue from the page where
 * these end. Failures are arranged by pushing to `world.faults` before the action that should meet
 * them, and with `times: 1` the next attempt goes through. Where a page can move on before its
 * save has landed, the records are polled instead of read once.
 */
import { type Page, devices } from '@playwright/test';

import { EOnboardingStatusV4, EShareholderKYCStatus } from '../src/app/domain/onboarding/onboarding.record';
import { updateProgress } from '../sandbox/world/onboarding';
import { CODE } from '../sandbox/world/people';
import { expect, expectAccessible, signIn, test } from './test';

const clickButton = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();
const clickContinue = (page: Page) => clickButton(page, 'Continue');
/**
 * A string matches part of the heading and ignores case. The level keeps headings of panels and
 * sections from passing for the page's own title.
 */
const expectHeading = (page: Page, heading: string | RegExp) =>
  expect(page.getByRole('heading', { name: heading, level: 1 })).toBeVisible();
/**
 * The option is looked up on the whole page, so this doesn't depend on where the list is rendered.
 * Choosing doesn't close every list: where several options can be chosen, callers press Escape
 * afterwards.
 */
const chooseOption = async (page: Page, field: string, option: string) => {
  await page.getByLabel(field).click();
  await page.getByRole('option', { name: option }).first().click();
};
/**
 * The content is only the first bytes of a PDF. Tests that need another type or size spread the
 * result and override `mimeType` or `buffer`, as for `notes.txt` and `large.pdf`.
 */
const pdfFile = (name: string) => ({ name, mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') });

/** Uploads a document. For a category of documents, it's uploaded as the first type. */
async function uploadDocument(page: Page, requirement: string, file = 'paper.pdf') {
  // The name also matches longer names that contain it, so the last match is taken, both here and
  // in the check at the end.
  await page.getByRole('button', { name: requirement }).last().click();
  const panel = page.getByRole('dialog', { name: requirement });
  await panel.locator('input[type=file]').first().setInputFiles(pdfFile(file));
  // The file's button can also carry the document type, as in "Certificate of incorporation -
  // certificate.pdf", hence the inexact name. Waiting for it keeps Done from being clicked before
  // the file is listed.
  await expect(panel.getByRole('button', { name: file, exact: false }).first()).toBeVisible();
  await panel.getByRole('button', { name: 'Done' }).click();
  await expect(page.getByRole('button', { name: requirement }).last()).toContainText('Available');
}

/**
 * Creates an account through the form and stops at "What you will need", where callers go on with
 * Continue. The person is the same each time, and only the company's name varies.
 */
async function register(page: Page, company: string) {
  // Typing starts in the first box and goes on key by key, so the page has to move the focus
  // along. The email and the phone take the same code, which is why the text naming the recipient
  // is awaited first: without it, the second code could land in the boxes of the first.
  const enterCode = () => page.getByLabel('Digit 1').pressSequentially(CODE);
  await page.goto('/auth/register');
  await page.getByLabel('First name').fill('Lena');
  await page.getByLabel('Last name').fill('Moss');
  await page.getByLabel('Company name').fill(company);
  await page.getByPlaceholder('Enter phone number').fill('020 7946 0958');
  await chooseOption(page, 'Where did you hear', 'Event');
  await page.getByLabel('Company email').fill('lena@mossgate.tech');
  await page.getByLabel('I am not a robot').check();
  await clickContinue(page);
  await expect(page.getByText('It goes to l••••a@mossgate.tech.')).toBeVisible();
  await enterCode();
  await expect(page.getByText('It goes to +44')).toBeVisible();
  await enterCode();
  await page.getByLabel('Choose a password').fill('Mossgate-2026');
  await page.getByLabel('I am not a robot').check();
  await clickButton(page, 'Create account');
  await expectHeading(page, 'What you will need');
}

/**
 * Adds Lena Moss as an owner holding `share` percent, and returns once the panel has closed. The
 * caller has to be on the page that lists the owners.
 */
async function addOwner(page: Page, share: string) {
  await clickButton(page, 'Add person');
  const panel = page.getByRole('dialog', { name: 'Add individual owner' });
  // The empty form is submitted on purpose: the first field must get the focus, and the required
  // fields must say so.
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
  // A double click must not add her twice. The test that calls this later expects exactly one
  // shareholder in the record.
  await panel.getByRole('button', { name: 'Add owner' }).dblclick();
  await expect(panel).toBeHidden();
}

test('a limited company registers, completes its onboarding and is approved', async ({ page, world }) => {
  // Triples the timeout, as this test goes through the whole flow in one piece.
  test.slow();
  await register(page, 'Mossgate');
  await expectAccessible(page);
  await clickContinue(page);
  await clickButton(page, 'Select All');
  await page.getByRole('checkbox', { name: 'API' }).press('Space');
  await clickContinue(page);

  // The client typed just "Mossgate". The full name comes from the entry chosen here, and the next
  // pages must show it along with a company number that nobody typed.
  await page.getByRole('button', { name: 'Mossgate Group Ltd' }).click();
  await clickButton(page, 'Confirm address');
  await expectAccessible(page);
  await clickContinue(page);
  await expectHeading(page, 'Welcome, Lena Moss');
  await clickContinue(page);

  await expect(page.getByLabel('Company name')).toHaveValue('Mossgate Group Ltd');
  await expect(page.getByLabel('Company number')).not.toHaveValue('');
  await clickContinue(page);
  await chooseOption(page, 'Company type', 'Private Limited Company');
  await chooseOption(page, 'Company category', 'Textiles');
  await clickContinue(page);
  // An address with a path is refused, and the message is expected once the next field has been
  // filled. The one with a subdomain, `shop.mossgate.co.uk`, is accepted and turns up in the
  // user's record at the end.
  await page.getByLabel('Company website').fill('mossgate.tech/shop');
  await page
    .getByLabel('Purpose of business')
    .fill('We sell linen to hotels and pay our weavers in Portugal and India.');
  await expect(page.getByText('Enter correct url')).toBeVisible();
  await page.getByLabel('Company website').fill('shop.mossgate.co.uk');
  await clickContinue(page);
  await expectHeading(page, 'Where is the business registered?');
  await expect(page.getByLabel('Business address')).not.toHaveValue('');
  await clickContinue(page);

  await page.getByLabel('$50K to $499.9K').check();
  await clickContinue(page);
  await page.getByLabel('$0 to $49.9k').check();
  await clickContinue(page);
  await chooseOption(page, 'Where will you receive', 'North Korea');
  await page.keyboard.press('Escape');
  await expect(page.getByText('We cannot receive money from North Korea.')).toBeVisible();
  // Choosing the same country a second time takes it out of the selection again. The list then
  // stays open, so Ireland is clicked directly, without opening the field once more.
  await chooseOption(page, 'Where will you receive', 'North Korea');
  await page.getByRole('option', { name: 'Ireland' }).click();
  await page.keyboard.press('Escape');
  await clickContinue(page);
  await chooseOption(page, 'Where will you send', 'India');
  await page.keyboard.press('Escape');
  await clickContinue(page);
  await page.getByLabel('No', { exact: true }).check();
  await clickContinue(page);
  await page.getByLabel('What do your customers').fill('Linen');
  await clickContinue(page);

  await expectHeading(page, 'Which documents can you show us?');
  await uploadDocument(page, 'Certificate of Incorporation');
  await uploadDocument(page, 'Register of Shareholders');
  await uploadDocument(page, 'Proof of Business Address');
  await clickContinue(page);

  await addOwner(page, '100');
  await expect(page.getByRole('row', { name: 'Lena Moss' })).toContainText('Complete');
  await expectAccessible(page);
  await clickContinue(page);
  await clickButton(page, 'Upload documents');
  await uploadDocument(page, 'Identification Documents');
  await uploadDocument(page, 'Proof of Residential Address');
  await clickButton(page, 'Close panel');
  await expect(page.getByText('Documents submitted')).toBeVisible();
  await clickContinue(page);
  // Holds back the next save of the company, so that the client moves on while it may still be
  // running. The polls below give it time to arrive.
  world.faults.push({ method: 'POST', path: /companies\/\d+$/, delay: 1000, times: 1 });
  await page.getByRole('listitem').filter({ hasText: 'Grow' }).getByRole('button', { name: 'Select' }).click();
  await clickContinue(page);

  await expectHeading(page, 'We are checking Mossgate Group Ltd');
  await expectAccessible(page);
  // A map keeps the order of insertion, so the last record is the one that this test has just
  // created.
  const record = [...world.onboarding.values()].at(-1)!;
  await expect.poll(() => record.status).toBe(EOnboardingStatusV4.USER_COMPLETED);
  await expect.poll(() => record.shareholders).toHaveLength(1);
  await expect.poll(() => record.company!.addresses).toHaveLength(2);

  // The user's record contains what the company has entered, and nothing of other companies.
  const { record: user } = world.people.at(-1)!;
  expect(user.onboardingData?.onboardingState).toBe('user_completed');
  // The client chose "Textiles", yet "Wholesale" is expected here: the user's record doesn't take
  // the category over word for word.
  expect(user.company).toMatchObject({ companyCategory: 'Wholesale', companyWebsite: 'shop.mossgate.co.uk' });
  expect(user.company).not.toHaveProperty('companyNumberOfEmployees');

  // No operator takes part in this test, so the approval is written into both records by hand.
  // Going to Pricing and back opens the overview anew without reloading the whole page, and the
  // second change has to be made before that return.
  record.status = EOnboardingStatusV4.APPROVED;
  await page.getByRole('button', { name: 'Pricing' }).click();
  user.company = { ...user.company!, isKYBDone: true };
  await clickButton(page, 'Overview');
  await expectHeading(page, 'Mossgate Group Ltd is verified');
  await clickButton(page, 'Go to your dashboard');
  await expect(page).toHaveURL('/platform/dashboard');
});

test('a client who lacks a document after submitting everything is told which one, and is led there', async ({
  page,
  world,
}) => {
  const record = world.onboarding.get(640)!;
  // The last document in the list is the proof of address that gets uploaded again below. As the
  // record is edited directly, its progress has to be updated by hand too, and before the client
  // signs in and the page reads it.
  record.companyDocuments!.pop();
  updateProgress(record);
  await signIn(page, 'karin@haldenmarine.example');
  await expectHeading(page, 'We need more from Halden Marine Supplies');
  await expect(page.getByText('Still missing: Business documents.')).toBeVisible();
  await clickButton(page, 'Complete application');
  await uploadDocument(page, 'Proof of Business Address');
  await clickButton(page, 'Overview');
  await expectHeading(page, 'We are checking Halden Marine Supplies');
});

test('a sole trader is not in the register, and is asked for other documents', async ({ page, world }) => {
  test.slow();
  await register(page, 'Lena Moss Weaving');
  await clickContinue(page);
  // The checkbox is toggled with the keyboard, which shows that it works without a mouse.
  await page.getByRole('checkbox', { name: 'Pay' }).press('Space');
  await clickContinue(page);
  await clickButton(page, 'None of these');
  await clickContinue(page);
  // The message is expected once the focus has left the field. "tax" is refused, whereas "UTR 10
  // 2938" goes through in spite of its letters and spaces.
  await page.getByLabel('Company number').fill('tax');
  await page.getByLabel('Company name').focus();
  await expect(page.getByText('Company Number must be a number')).toBeVisible();
  await page.getByLabel('Company number').fill('UTR 10 2938');
  await clickContinue(page);
  await chooseOption(page, 'Company type', 'Sole Trader');
  await chooseOption(page, 'Company category', 'Textiles');
  await clickContinue(page);
  await page.getByLabel('Purpose of business').fill('I weave blankets at home and sell them to shops in Ireland.');
  await clickContinue(page);
  await page.getByLabel('Business address').fill('5 Bridge Street');
  await page.getByLabel('City').fill('Leeds');
  await page.getByLabel('Postcode').fill('LS2 7EW');

  // The first attempt to finish later fails and must leave the client on the step with the text
  // still there. The fault is used up by then, so the same button works the second time.
  world.faults.push({ method: 'POST', path: /companies\/\d+$/, status: 500, message: 'We are closed.', times: 1 });
  await clickButton(page, 'Finish later');
  await expect(page.getByText('We are closed.')).toBeVisible();
  await expect(page.getByLabel('City')).toHaveValue('Leeds');
  await clickButton(page, 'Finish later');

  await page.getByRole('button', { name: 'Business documents' }).click();
  await expect(page.getByRole('button', { name: 'Last Tax Return' })).toBeVisible();
  // An absent button would also be counted as zero while the list is still loading. The tax return
  // is therefore awaited first.
  await expect(page.getByRole('button', { name: 'Certificate of Incorporation' })).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Business owner information' })).toBeVisible();
});

test('an unfinished step can be continued on another device', async ({ page, browser, baseURL }) => {
  await signIn(page, 'ada@holliswren.example');
  await expectHeading(page, 'Welcome back, Ada Wren');
  await page.getByRole('button', { name: 'Business information' }).click();
  await page.getByText('It trades under another name').click();
  await page.getByLabel('Trading name').fill('Wren Workshops');
  // Continue is never clicked on this step. Going to the overview has to save it.
  await clickButton(page, 'Overview');
  await expectHeading(page, 'Welcome back, Ada Wren');

  // A new context shares no cookies or local storage with the first, so the trading name can reach
  // this page only through the back end.
  const otherDevice = await (await browser.newContext({ baseURL })).newPage();
  await signIn(otherDevice, 'ada@holliswren.example');
  await otherDevice.getByRole('button', { name: 'Business information' }).click();
  await expect(otherDevice.getByLabel('Trading name')).toHaveValue('Wren Workshops');
  await otherDevice.context().close();
});

test('the browser’s back button saves a step, asks if that fails, and lets the user leave', async ({ page, world }) => {
  // Looks the name up anew at each call, so that it gives the state after the latest save even if
  // the company object has been replaced.
  const savedName = () => world.onboarding.get(502)!.company!.tradingName;
  const openInformation = () => page.getByRole('button', { name: 'Business information' }).click();
  await signIn(page, 'ada@holliswren.example');
  await openInformation();
  await page.getByText('It trades under another name').click();
  await page.getByLabel('Trading name').fill('Wren Workshops');
  await page.goBack();
  await expectHeading(page, 'Welcome back, Ada Wren');
  // Read once and without polling: the save has to be finished by the time the overview appears.
  expect(savedName()).toBe('Wren Workshops');

  // Without `times` this fault stays for the rest of the test, so both attempts to go back below
  // fail to save.
  world.faults.push({ path: '/companies/502', status: 500, message: 'Try later.' });
  await openInformation();
  await page.getByLabel('Trading name').fill('Wren & Daughters');
  await page.goBack();
  await clickButton(page, 'Keep editing');
  await expect(page.getByLabel('Trading name')).toHaveValue('Wren & Daughters');
  await page.goBack();
  await clickButton(page, 'Leave');
  await expect(page.getByLabel('Trading name')).toHaveCount(0);
  // Leaving drops "Wren & Daughters", and the record still holds the name from the first,
  // successful save.
  expect(savedName()).toBe('Wren Workshops');
});

test('a company from an unsupported country can correct this', async ({ page }) => {
  await signIn(page, 'ada@holliswren.example');
  // Works on whichever form is open, so it serves both the first change and the correction after
  // the refusal.
  const changeCountry = async (country: string) => {
    await chooseOption(page, 'Country', country);
    await clickButton(page, 'Save company');
  };
  await clickButton(page, 'Change company');
  await changeCountry('Afghanistan');
  await expectHeading(page, 'We cannot open an account for this company');
  await expectAccessible(page);
  await clickButton(page, 'Edit details');
  await changeCountry('Ireland');
  await expectHeading(page, 'Which of these is your company?');
});

test('a failed upload can be retried or replaced, and a running one shows its progress and can be stopped', async ({
  page,
  world,
}) => {
  await signIn(page, 'ada@holliswren.example');
  await page.getByRole('button', { name: 'Business documents' }).click();
  await page.getByRole('button', { name: 'Certificate of Incorporation' }).click();
  const panel = page.getByRole('dialog');
  const fileInput = panel.locator('input[type=file]');
  // The exact name matters for the counts below, since other buttons can contain the file's name
  // too, such as "Stop upload of large.pdf".
  const savedDocument = panel.getByRole('button', {
    name: 'Certificate of incorporation - certificate.pdf',
    exact: true,
  });
  // Refused by its type before the fault for uploads is set, so this file can't use that fault up.
  await fileInput.setInputFiles({ ...pdfFile('notes.txt'), mimeType: 'text/plain' });
  await expect(panel.getByText('This type is not accepted')).toBeVisible();

  // An upload takes two requests: a PUT that carries the file, and a POST to the company that
  // records it. This fault hits the first one, and the fault at the end of the test hits the
  // second.
  world.faults.push({ method: 'PUT', path: '/files/', status: 500, times: 1 });
  await fileInput.setInputFiles(pdfFile('certificate.pdf'));
  await expect(panel.getByText('Some error occurred while uploading document.')).toBeVisible();
  await panel.getByRole('button', { name: 'Try again' }).click();
  await expect(savedDocument).toBeVisible();
  await panel.getByRole('button', { name: /^Remove/ }).click();
  await expect(savedDocument).toHaveCount(0);
  world.faults.push({ method: 'PUT', path: '/files/', status: 500, times: 1 });
  await fileInput.setInputFiles(pdfFile('blurred.pdf'));
  await expect(panel.getByText('Some error occurred while uploading document.')).toBeVisible();
  // Choosing another file is the second way out of a failed upload. The new file takes the place
  // of the failed one, so `blurred.pdf` has to disappear from the panel.
  await fileInput.setInputFiles(pdfFile('certificate.pdf'));
  await expect(savedDocument).toBeVisible();
  await expect(panel.getByText('blurred.pdf')).toHaveCount(0);
  await panel.getByRole('button', { name: /^Remove/ }).click();
  await expect(savedDocument).toHaveCount(0);

  // The long delay keeps the upload running until it's stopped. Without it, the progress bar could
  // be gone before it's looked for.
  world.faults.push({ method: 'PUT', path: '/files/', delay: 20_000, times: 1 });
  // Waiting has to begin before the file is chosen, because a request sent earlier would be
  // missed. The promise is awaited only afterwards.
  const uploadRequest = page.waitForRequest((request) => request.method() === 'PUT');
  await fileInput.setInputFiles({ ...pdfFile('large.pdf'), buffer: Buffer.alloc(2_000_000) });
  await uploadRequest;
  await expect(panel.getByRole('progressbar')).toBeVisible();
  await panel.getByRole('button', { name: 'Stop upload of large.pdf' }).click();
  await expect(panel.getByText('large.pdf')).toHaveCount(0);

  // The file is recorded, but the response is lost: it must not appear twice.
  world.faults.push({ method: 'POST', path: /companies\/\d+$/, loseResponse: true, times: 1 });
  await fileInput.setInputFiles(pdfFile('certificate.pdf'));
  await expect(savedDocument).toHaveCount(1);
  // The panel alone could hide a duplicate, so the record is counted as well.
  await expect
    .poll(() => world.onboarding.get(502)!.companyDocuments!.filter(({ typeId }) => typeId === 11))
    .toHaveLength(1);
});

test('a company that changes its name is chosen from the register again', async ({ page, world }) => {
  await signIn(page, 'ada@holliswren.example');
  // Ends with the click on save and waits for nothing, so that callers can check a failure or go
  // on typing while the request is under way.
  const renameCompany = async (name: string) => {
    await clickButton(page, 'Change company');
    await page.getByRole('dialog').getByLabel('Company name').fill(name);
    await clickButton(page, 'Save company');
  };
  await page.getByRole('button', { name: 'Business information' }).click();
  // Remembered before the first rename, for the comparison at the end.
  const { identificationNumber } = world.onboarding.get(502)!.company!;
  // A change of the category alone doesn't lead to the register: the client stays on the step and
  // can continue.
  await clickButton(page, 'Change company');
  await chooseOption(page, 'Business category', 'Software');
  await clickButton(page, 'Save company');
  await clickContinue(page);
  await expect(page.getByText('Software')).toBeVisible();
  await clickButton(page, 'Overview');

  // A rename that fails leaves the client on the overview, where it was started, and not at the
  // choice of companies.
  world.faults.push({ method: 'POST', path: /companies\/\d+$/, status: 500, message: 'Not now.', times: 1 });
  await renameCompany('Wren Furniture');
  await expect(page.getByText('Not now.')).toBeVisible();
  await expectHeading(page, 'Welcome back, Ada Wren');
  // What an operator corrects in the meantime is kept, and so is what the client types while the name is being saved.
  world.onboarding.get(502)!.company!.subCategory = 'Carpentry';
  await page.getByRole('button', { name: 'Business information' }).click();
  // Holds the next request to this company until the trading name has been typed. Without this
  // gate the save could finish first, and the test would no longer show that typing during a save
  // is kept. With `times: 1`, later requests pass freely.
  const typing = Promise.withResolvers<void>();
  await page.route(/companies\/502$/, (route) => typing.promise.then(() => route.continue()), { times: 1 });
  await renameCompany('Wren Furniture');
  await page.getByText('It trades under another name').click();
  await page.getByLabel('Trading name').fill('Wren Workshops');
  typing.resolve();
  await expectHeading(page, 'Which of these is your company?');
  await page.getByRole('button', { name: 'Wren Furniture Ltd' }).click();
  await clickButton(page, 'Confirm address');
  // The client has noticed that it's the wrong one.
  await renameCompany('Wren Carpentry');
  await expect(page.getByRole('button', { name: 'Wren Carpentry Ltd' })).toBeVisible();
  // The company number is kept, in case the client doesn't find the company in the register.
  expect(world.onboarding.get(502)!.company).toMatchObject({
    name: 'Wren Carpentry',
    tradingName: 'Wren Workshops',
    subCategory: 'Carpentry',
    identificationNumber,
  });
});

test('an owner verifies her identity through her link, on a phone', async ({ browser, baseURL, world }) => {
  // This is the very object that the back end holds, so removing the address makes her details
  // incomplete, and the poll at the end sees what her link has changed.
  const owner = world.onboarding.get(502)!.shareholders![0];
  delete owner.address;
  // The context imitates a phone in its screen, touch and user agent. Nobody signs in here: the
  // link with the owner's id is all she has.
  const context = await browser.newContext({ ...devices['Pixel 7'], baseURL });
  const page = await context.newPage();
  await page.goto(`/shareholder-verification/shareholder-${owner.id}`);
  await expectHeading(page, 'Are these your details?');
  await expectAccessible(page);
  // She can't confirm her details while something is missing. The button appears once the address
  // has been saved.
  await expect(page.getByRole('button', { name: 'Yes, that’s right' })).toHaveCount(0);
  await clickButton(page, 'Add what is missing');
  const panel = page.getByRole('dialog');
  await panel.getByLabel('Address', { exact: true }).fill('12 Ring Road');
  await panel.getByLabel('City').fill('Accra');
  await panel.getByLabel('Postcode').fill('GA-184');
  await panel.getByLabel('Country', { exact: true }).click();
  await page.getByRole('option', { name: 'Ghana' }).click();
  await panel.getByRole('button', { name: 'Save owner' }).click();
  await clickButton(page, 'Yes, that’s right');

  // Continuing without the required document is tried first, and must name the reason instead of
  // moving on.
  await clickContinue(page);
  await expect(page.getByText('Upload what is marked with * first.')).toBeVisible();
  await uploadDocument(page, 'Proof of Residential Address');
  await expectAccessible(page);
  await clickContinue(page);
  await chooseOption(page, 'Identification type', 'Passport');
  // "12" is refused, and "g1234567" is accepted with its small letter.
  await page.getByLabel('Identification number').fill('12');
  await clickContinue(page);
  await expect(page.getByText('Invalid ID number')).toBeVisible();
  await page.getByLabel('Identification number').fill('g1234567');
  await clickContinue(page);

  // A picture that is refused doesn't end the check: the next one can be taken on the same page.
  await clickButton(page, 'Take a dark picture');
  await expect(page.getByText('The picture is too dark.')).toBeVisible();
  await clickButton(page, 'Take a clear picture');
  await expectHeading(page, 'Thank you, that’s all');
  await expect
    .poll(() => owner)
    .toMatchObject({ kycStatus: EShareholderKYCStatus.APPROVED, address: { country: 'Ghana' } });

  // Once she is approved, her link no longer opens. It gets the same heading as a link that never
  // existed.
  await page.reload();
  await expectHeading(page, 'This link cannot be used');
  await page.goto('/shareholder-verification/unknown');
  await expectHeading(page, 'This link cannot be used');
  await context.close();
});

test('an owner who has proven their identity in the meantime appears as verified', async ({ page, world }) => {
  const [owner] = world.onboarding.get(502)!.shareholders!;
  await signIn(page, 'ada@holliswren.example');
  await page.getByRole('button', { name: 'Shareholder verification' }).click();
  const entry = page.getByRole('listitem').filter({ hasText: owner.firstName });
  await expect(entry.getByText('Not verified')).toBeVisible();
  await clickButton(page, 'Back');
  await expectHeading(page, /^Who owns/);
  // Lets the pages finish loading while the owner is still unverified. Otherwise a late response
  // could already carry the new status, and the test would pass without the list being read again
  // after Continue.
  await page.waitForLoadState('networkidle');
  owner.kycStatus = EShareholderKYCStatus.APPROVED;
  await clickContinue(page);
  // Text is matched regardless of case and in part, so without `exact` the old "Not verified"
  // would pass as well.
  await expect(entry.getByText('Verified', { exact: true })).toBeVisible();
});

test('an owner at a computer can continue on a phone, or with the identity vendor for her country', async ({
  page,
}) => {
  await page.goto('/shareholder-verification/shareholder-10301');
  await clickButton(page, 'Continue on my phone');
  // The link is shown as an image, with a text message as the other way to get it onto the phone.
  await expect(page.getByRole('img', { name: 'Your link' })).toBeVisible();
  await expectAccessible(page);
  await page.getByText('SMS', { exact: true }).click();
  await page.getByPlaceholder('Enter phone number').fill('2079460958');
  await clickButton(page, 'Send link');
  await expect(page.getByText('Verification link sent successfully!')).toBeVisible();
  await clickButton(page, 'Continue on this device instead');
  await clickButton(page, 'Yes, that’s right');
  await uploadDocument(page, 'Proof of Residential Address');
  await clickContinue(page);
  // No identification type or number is asked for here, unlike in the test on the phone: after the
  // document, this owner is sent straight to another address.
  await expect(page).toHaveURL(/identity-check/);
});

test('a client answers the operators’ questions', async ({ page, world }) => {
  await signIn(page, 'owen@tidewell.example');
  await page.goto('/platform/questionnaire');
  await page.getByLabel('Which countries').fill('Portugal');
  await expectAccessible(page);
  await clickContinue(page);
  await page.getByLabel('Monthly').check();
  // The first attempt to save "Monthly" fails. The answer has to stay selected, because the second
  // click on Continue sends it without choosing again.
  world.faults.push({ path: '/questions/answer/', status: 500, message: 'Try later.', times: 1 });
  await clickContinue(page);
  await expect(page.getByText('Try later.')).toBeVisible();
  await clickContinue(page);
  await chooseOption(page, 'What do you pay for?', 'Goods');
  await page.keyboard.press('Escape');
  // Goes back with "Goods" chosen but not confirmed. The choice has to survive the way back and
  // forth, since Finish is clicked later without choosing it again.
  await clickButton(page, 'Back');
  await expect(page.getByLabel('Monthly')).toBeChecked();
  await clickContinue(page);
  await clickButton(page, 'Finish');
  await expect(page).toHaveURL('/platform/dashboard');
  const { record } = world.people.find(({ record }) => record.company?.companyName === 'Tidewell Exports')!;
  await expect.poll(() => record.companySettings?.triggerEDDQuestions).toBe(false);
  // Answers are stored as text under the question's number. The question that allows several
  // choices is stored as a JSON list, even for one choice.
  await expect
    .poll(() => world.answers.get(record.companyId))
    .toEqual({ 501: 'Portugal', 502: 'Monthly', 503: '["Goods"]' });
});
