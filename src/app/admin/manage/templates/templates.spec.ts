/*
 * Tests the conversion, validation and merging of notification templates, and then the edit panel
 * itself. The first tests call the functions of the form directly, with rules built by
 * `storedRule`. Those of `withTypedTags` and `withoutScripts` fix how typed markup is treated, on
 * which saving and opening depend. The last two render the real panel through `open`, with a fake
 * HTTP backend and stubs for the dialog, the toaster and the permissions.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import type { FormGroup } from '@angular/forms';

import { withTypedTags, withoutScripts } from '@app/core/format/letter';
import { ToasterService } from '@app/core/notices/toaster.service';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import type { NotificationTemplate } from '@app/domain/messages/notification.template';
import { layerStub } from '@brio/layer.testing';
import { type Rule, readChaser, ruleText } from './chaser.rules';
import { TemplateContentComponent } from './template-content.component';
import { type TemplateForm, recordToSave, mergedRecordToSave, formOf, templateSchema } from './template.form';

const conditionOn = (field: string, value: unknown, operator = '=') => ({ field, operator, value, entity: 'user' });
/**
 * `collapsed: true` and `or` differ from the defaults in `formOf`, so a test notices if stored
 * values are replaced by defaults.
 */
const groupOf = (...rules: Rule[]) => ({ collapsed: true, condition: 'or' as const, rules });
/**
 * The keys are in the order in which `recordToSave` writes them: `collapsed`, `condition`,
 * `rules`, `value`, `trigger`. One test compares the texts, so another order would fail it.
 */
const storedRule = (...rules: Rule[]) =>
  JSON.stringify({ ...groupOf(...rules), value: ['2 days'], trigger: 'updatedAt' });

describe('notification templates', () => {
  // Starts from a valid form with a title, so that each case lists only what it changes.
  const form = (fields: Partial<TemplateForm>): TemplateForm => ({ ...formOf({ type: 'Hello' }), ...fields });

  // `undefined` stands for a valid form. Only the first issue is compared, so the cases depend on
  // the order of the checks in `templateSchema`. The case with a nested `groupOf()` shows that an
  // empty inner group makes the whole rule incomplete.
  it.each<[string | undefined, Partial<TemplateForm>]>([
    [undefined, {}],
    ['Title cannot be blank', { type: ' ', isVisibleToUser: true }],
    ['Please enter a valid message for User', { isVisibleToUser: true, userMessage: ' ' }],
    ['Please enter a valid message for Admin', { isVisibleToAdmin: true }],
    ['Please enter a valid email subject', { notificationType: 'email', isVisibleToAdmin: true }],
    ['Please enter a valid email body', { notificationType: 'email', emailSubject: 'Hello' }],
    ['Please specify at least one rule', { notificationType: 'rule' }],
    ['Please specify at least one rule', { notificationType: 'rule', rules: groupOf(conditionOn('a', 1), groupOf()) }],
    [
      'Please enter at least one delay period',
      { notificationType: 'rule', rules: groupOf(conditionOn('a', 1)), delay: [] },
    ],
  ])('are validated, with the first error: %s', (message, fields) => {
    expect(templateSchema.safeParse(form(fields)).error?.issues[0].message).toBe(message);
  });

  it("keep a stored rule, including conditions that the editor doesn't know", () => {
    const rule = storedRule(conditionOn('isKYCDone', true), groupOf(conditionOn('country', 'NG', '!=')));
    // `other` is a property that the form doesn't know and must survive saving. The attachment
    // name is cleared, as only `hook` templates keep attachments.
    const template = { id: 7, type: 'Chase', rule, attachmentName: 'old.pdf', other: 1 } as NotificationTemplate;
    const saved = recordToSave(template, formOf(template));
    expect(saved).toMatchObject({ id: 7, rule, attachmentName: null, shouldSendAttachment: false, other: 1 });
    // `isKYCDone` has a label of its own, while the unknown field `country` is shown as it is
    // stored.
    expect(ruleText(readChaser(rule)!)).toBe('KYC Verified is Yes or country != NG');
  });

  it("keep a colleague's new conditions if only the delay was edited", () => {
    const opened: NotificationTemplate = { type: 'Chase', rule: storedRule(conditionOn('isKYCDone', true)) };
    // The colleague has put a `country` condition in front, and the user changes the delay from 2
    // to 5 days. The result must contain both.
    const current = { ...opened, rule: storedRule(conditionOn('country', 'NG'), conditionOn('isKYCDone', true)) };
    const { rule } = mergedRecordToSave(current, opened, { ...formOf(opened), delay: ['5 days'] });
    expect(readChaser(rule!)).toEqual({ ...readChaser(current.rule), value: ['5 days'] });
    // Fields that another kind of template doesn't use are still cleared.
    expect(mergedRecordToSave(current, opened, { ...formOf(opened), notificationType: 'hook' }).rule).toBeNull();
  });

  it("are saved without what their kind doesn't use, and with placeholders unescaped", () => {
    const template = { type: 'Hello', rule: storedRule(), isVisibleToUser: true, userMessage: 'Hi' };
    // `formOf` finds the kind `rule` here, and the test switches it to `email`, so the rule, the
    // user message and its flag must all go.
    const fields = { ...formOf(template), notificationType: 'email' as const, emailBody: '&lt;%= a %&gt; &amp; b' };
    expect(recordToSave(template, fields)).toMatchObject({
      isEmailTemplate: true,
      shouldSendEmail: true,
      rule: null,
      isVisibleToUser: false,
      userMessage: null,
      emailBody: '<%= a %> &amp; b',
    });
    // Saving must build a new record, because the panel still needs the opened one for comparison.
    expect(template.userMessage).toBe('Hi');
  });

  // A case without a second entry expects the text unchanged: addresses and `someone` in angle
  // brackets aren't tags and stay escaped.
  it.each([
    ['Write to Compliance &lt;papers@lumra.example&gt;, &lt;a@b.example&gt; or &lt;someone&gt;'],
    ['&lt;% if (a &gt; 1) { %&gt;A&lt;br/&gt;&lt;b class=x&gt;B&lt;/b&gt;', '<% if (a > 1) { %>A<br/><b class=x>B</b>'],
  ])('keep text in angle brackets, but turn typed tags into markup: %s', (typed, expected = typed) => {
    expect(withTypedTags(typed)).toBe(expected);
  });

  // Script elements, event attributes and `javascript:` links are removed, even with a line break
  // inside the word. Placeholders, styles and the page structure stay.
  it.each([
    ['<p>A & <%= b %></p>', '<p>A & <%= b %></p>'],
    ['<p onclick="x()">A</p><script>x()</script>', '<p>A</p>'],
    ['<a href=" java\nscript:x()" title="T">A</a>', '<a title="T">A</a>'],
    [
      '<style>p{}</style><table><tbody><% for (;;) { %><tr><td onload=x>A</td></tr><% } %></tbody></table>',
      '<style>p{}</style><table><tbody><% for (;;) { %><tr><td>A</td></tr><% } %></tbody></table>',
    ],
    [
      '<!doctype html><html><head><style>p{}</style></head><body bgcolor="red" onload="x()">A</body></html>',
      '<!doctype html><html><head><style>p{}</style></head><body bgcolor="red">A</body></html>',
    ],
  ])('open without anything that could run: %s', (markup, clean) => {
    expect(withoutScripts(markup)).toBe(clean);
  });

  // Created once for all tests, so counted calls include those of earlier tests unless the test
  // setup clears the mocks.
  const [panel, toaster] = [layerStub(vi.fn()), { error: vi.fn(), success: vi.fn() }];
  async function open(template: NotificationTemplate): Promise<ComponentFixture<TemplateContentComponent>> {
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        onceOnlyStub,
        { provide: DialogRef, useValue: panel },
        { provide: ToasterService, useValue: toaster },
        { provide: AppDataService, useValue: { checkIfPermissionExist: () => true } },
      ],
    });
    const fixture = TestBed.createComponent(TemplateContentComponent);
    // `template` is a required input, and `ngOnInit` reads it, so it has to be set before the
    // first change detection.
    fixture.componentRef.setInput('template', template);
    await fixture.whenStable();
    return fixture;
  }

  it('are unchanged if another kind is chosen and given up', async () => {
    const fixture = await open({ id: 7, type: 'Receipt', shouldSendAttachment: true, attachmentName: 'receipt.pdf' });
    const { form } = fixture.componentInstance as unknown as { form: FormGroup };
    const original = form.getRawValue();
    const [hook, email, rule] = fixture.nativeElement.querySelectorAll('[type=radio]');
    // Ends with `hook`, the kind that the template had at first, so nothing may differ from the
    // original values.
    for (const kind of [rule, email, hook]) {
      kind.click();
      await fixture.whenStable();
    }
    expect(form.getRawValue()).toEqual(original);
  });

  it('keep the edits if saving fails, and are sent only once', async () => {
    // This rule is valid JSON but not a readable chaser, so opening the panel must report one
    // error.
    const fixture = await open({ id: 7, type: 'Chase', rule: '{"rules": 3}' });
    expect(toaster.error).toHaveBeenCalledOnce();
    const page = fixture.nativeElement as HTMLElement;
    const click = async (name: string) => {
      [...page.querySelectorAll('button')].find(({ textContent }) => textContent.includes(name))!.click();
      await fixture.whenStable();
    };
    // This first attempt fails validation because the unreadable rule left no conditions, so it
    // sends nothing.
    await click('Save template');
    expect(page.textContent).toContain('Please specify at least one rule');
    await click('Add condition');
    await click('Save template');
    await click('Save template');
    const http = TestBed.inject(HttpTestingController);
    const template = { id: 7, type: 'Chase', userMessage: 'New' };
    // `expectOne` fails on a second request, which proves that the two clicks on the save button
    // led to one save.
    http.expectOne(({ method, url }) => method === 'GET' && url.endsWith('/7')).flush({ template });
    // The update is sent only after the template has been read and merged, some promise steps
    // later, so the test has to wait for it.
    const update = await vi.waitFor(() => http.expectOne(({ method }) => method === 'PUT'));
    // The colleague's message was not edited in the form, so the merge must keep it.
    expect(update.request.body.userMessage).toBe('New');
    update.flush({ message: 'No' }, { status: 500, statusText: 'x' });
    await vi.waitFor(() => expect(toaster.error).toHaveBeenLastCalledWith('No'));
    // The condition added before saving is still shown, so the failure hasn't reset the form.
    expect(page.textContent).toContain('Email Verified');
    expect(panel.close).not.toHaveBeenCalled();
  });
});
