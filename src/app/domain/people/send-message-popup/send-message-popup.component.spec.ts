/*
 * Checks how template fields are replaced, and how the message panel confirms, sends and reports a
 * message. The composer tests share `openComposer`, which renders the panel against a fake back
 * end and replaces the confirmation's `show` with a spy, so nothing is sent until a test calls
 * `confirmAndRespond`. That helper takes the callbacks from the last `show` call and plays both
 * halves of a confirmation. A test therefore has to submit a complete form first, or there's no
 * call to take them from.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { NgxPermissionsModule } from 'ngx-permissions';
import { layerStub } from '@brio/layer.testing';

import { onceOnlyStub } from '@app/core/requests/once.only.testing';
import { senders } from '@app/domain/messages/senders';
import { ConfirmationModalService } from '@app/core/panels/confirmation.modal.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { escapeHtml } from '@app/core/format/escape.html';
import { fillFields } from './fill.fields';
import { SendMessagePopupComponent } from './send-message-popup.component';
import { getAdmin } from '@app/domain/people/admin.state';

/**
 * The odd values matter: the blank phone number counts as no value, the spaces around the last
 * name are kept, and `$&` would be expanded by `replace` if the detail were passed as a
 * replacement string instead of being returned by a function.
 */
const client = {
  profile: { firstName: 'Ada', lastName: ' Wren ', telephone: ' ' },
  company: { companyName: 'Hollis & <b>Wren</b> $&' },
} as never;

describe('a message to a client', () => {
  // An expected `undefined` means that the text stays as it is, through `filled ?? text`. Field
  // names are case-sensitive, `constructor` finds nothing because the details are in a `Map`, and
  // a line break within the braces prevents a match because `.` doesn't match it.
  it.each([
    ['Dear {{firstName}} {{ lastName }},', 'Dear Ada  Wren ,'],
    ['{{ companyName }}', 'Hollis & <b>Wren</b> $&'],
    ['{{FirstName}} {{telephone}} {{email}} {{constructor}} {{}}', undefined],
    ['{{first\nName}}', undefined],
    [null, ''],
  ])('fills in the fields of %j', (text, filled) => expect(fillFields(text, client)).toBe(filled ?? text));

  it('escapes names in markup', () =>
    expect(fillFields('<p>{{companyName}}</p>', client, escapeHtml)).toBe(
      '<p>Hollis &amp; &lt;b&gt;Wren&lt;/b&gt; $&amp;</p>',
    ));

  const openComposer = async (inputs: object = {}) => {
    const close = vi.fn();
    TestBed.configureTestingModule({
      imports: [NgxPermissionsModule.forRoot()],
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        onceOnlyStub,
        { provide: DialogRef, useValue: layerStub(close) },
      ],
    });
    const fixture = TestBed.createComponent(SendMessagePopupComponent);
    for (const [name, value] of Object.entries({ entityId: 103, user: client, ...inputs }))
      fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
    const backEnd = TestBed.inject(HttpTestingController);
    const composer = fixture.componentInstance;
    // The confirmation runs the action, then tells the composer to close.
    const confirm = vi.spyOn(TestBed.inject(ConfirmationModalService), 'show').mockReturnValue(undefined);
    const confirmAndRespond = async (respond: (request: ReturnType<typeof backEnd.expectOne>) => void) => {
      // The action is the second argument of `show`, and the callback for afterwards the fifth.
      const [, send, , , onDone] = confirm.mock.lastCall!;
      // Awaited only after the response, as the promise can't settle before its request is
      // answered.
      const sending = send() as Promise<void>;
      const request = backEnd.expectOne(({ method, url }) => method === 'POST' && url.endsWith('/messages'));
      respond(request);
      await sending;
      // Runs after a failed send too, which lets a test show that the panel then stays open.
      onDone!();
      return request.request;
    };
    return {
      fixture,
      backEnd,
      composer,
      close,
      confirm,
      confirmAndRespond,
      toaster: TestBed.inject(ToasterService),
    };
  };
  const template = { emailSubject: 'For {{ firstName }}', emailBody: '<p>Hello</p>' };

  it('starts with the suggested sender, and stays open until the message is sent', async () => {
    const { composer, close, confirm, confirmAndRespond, toaster } = await openComposer({ from: senders.compliance });
    const error = vi.spyOn(toaster, 'error');
    composer.fillTemplate(template);
    composer.onSubmit();
    const body = { from: senders.compliance, subject: 'For Ada', message: '<p>Hello</p>', attachments: [] };
    expect(confirm.mock.lastCall!.slice(0, 1)).toEqual(['send this message']);
    // `forMessage` goes to the confirmation but isn't part of the request's body.
    expect(confirm.mock.lastCall![2]).toEqual({ ...body, forMessage: true });

    await confirmAndRespond((request) => request.flush(null, { status: 500, statusText: 'failed' }));
    expect(error).toHaveBeenCalledWith('Sorry, an error occurred. Please try again');
    expect(close).not.toHaveBeenCalled();

    // The form still has its contents, so a second attempt needs no new submit and sends the same
    // body.
    const request = await confirmAndRespond((request) => request.flush({ message: { id: 1 } }));
    expect([request.url, request.body]).toEqual([expect.stringContaining('/users/103/'), body]);
    expect(close).toHaveBeenCalledOnce();
    expect(TestBed.inject(Store).selectSignal(getAdmin)().messages).toEqual([{ id: 1 }]);
  });

  it.each(['order', 'request'])('about %s 7 names no sender', async (entity) => {
    const { composer, confirmAndRespond } = await openComposer({ entity, entityId: 7 });
    composer.fillTemplate(template);
    composer.onSubmit();
    const request = await confirmAndRespond((request) => request.flush({ message: { id: 1 } }));
    expect(request.url).toContain(`/${entity}s/7/`);
    // Comparing the exact keys shows that `from` is left out rather than sent empty.
    expect(Object.keys(request.body)).toEqual(['subject', 'message', 'attachments']);
  });

  it('is not sent while something is missing', async () => {
    const { composer, confirm, fixture } = await openComposer();
    // `fillFields` leaves the space alone and turns the null body into an empty string, so neither
    // field has any text.
    composer.fillTemplate({ emailSubject: ' ', emailBody: null });
    composer.onSubmit();
    await fixture.whenStable();
    expect(confirm).not.toHaveBeenCalled();
    expect(fixture.nativeElement.textContent).toContain('Write a message.');
  });

  it('attaches files in the order in which their uploads finish, and reports those that fail', async () => {
    const { composer, backEnd, confirm, toaster } = await openComposer();
    const error = vi.spyOn(toaster, 'error');
    const { attachments } = composer as unknown as { attachments: import('./attachments').Attachments };
    attachments.add([new File(['1'], 'first.pdf'), new File(['2'], 'second.pdf'), new File(['3'], 'third.pdf')]);
    const uploadRequests = backEnd.match(({ url }) => url.endsWith('/upload-link'));
    uploadRequests[2].flush({ message: 'This file is infected.' }, { status: 422, statusText: 'refused' });
    // Answers the second file before the first. Waiting for each key before the next answer fixes
    // the order in which they are added.
    for (const index of [1, 0]) {
      uploadRequests[index].flush({ link: `/files/${index}`, key: `key-${index}` });
      backEnd.expectOne(`/files/${index}`).flush('');
      await vi.waitFor(() => expect(attachments.keys()).toContain(`key-${index}`));
    }
    expect(attachments.keys()).toEqual(['key-1', 'key-0']);
    expect(error).toHaveBeenCalledWith('This file is infected.');

    composer.fillTemplate(template);
    composer.onSubmit();
    // The refused third file has no key, which holds the message back until that file is removed.
    expect(confirm).not.toHaveBeenCalled();
    attachments.remove(attachments.files()[2]);
    // Takes `key-1` out as well, so only the first file's key is left to send.
    attachments.remove(attachments.files()[1]);
    composer.onSubmit();
    expect(confirm.mock.lastCall![2]).toMatchObject({ attachments: ['key-0'] });
  });
});
