/*
 * Runs uploads against Angular's mock HTTP back end. An upload makes two requests, one for a
 * signed link and one that sends the file to it, and the tests have to answer them in that order.
 */
import { HttpEventType, provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';

import { UploadService } from './upload.service';

describe('an upload', () => {
  let backEnd: HttpTestingController;
  // The content is four bytes long, like the `total` of the progress event.
  const prepareUpload = () => TestBed.inject(UploadService).prepare(new File(['1234'], 'scan.pdf'));
  // The transfer is only requested once this has answered, because it needs the link.
  const respondWithLink = (key: string) =>
    backEnd.expectOne(({ url }) => url.endsWith('/upload-link')).flush({ key, link: `/store/${key}` });

  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [provideHttpClient(), provideHttpClientTesting()] });
    backEnd = TestBed.inject(HttpTestingController);
  });

  it('reports its progress, requests a new link after a failure, and is sent once', async () => {
    const upload = prepareUpload();
    const first = upload.send();
    respondWithLink('a');
    const transfer = backEnd.expectOne('/store/a');
    transfer.event({ type: HttpEventType.UploadProgress, loaded: 1, total: 4 });
    expect(upload.progress).toBe(25);
    transfer.flush('<Error/>', { status: 403, statusText: 'expired' });
    // Awaited only after the response has been flushed, since the promise can't settle before.
    await expect(first).rejects.toMatchObject({ status: 403 });
    expect([upload.error, upload.key]).toEqual(['Something went wrong. Please try again.', undefined]);

    const second = upload.send();
    respondWithLink('b');
    backEnd.expectOne('/store/b').flush('');
    // The third `send` finds the stored key and makes no request; `verify` would fail if one were
    // outstanding.
    expect([await second, await upload.send(), upload.error]).toEqual(['b', 'b', undefined]);
    backEnd.verify();
  });

  it('ends without a key if it is stopped', async () => {
    const upload = prepareUpload();
    const sent = upload.send();
    respondWithLink('a');
    // Ends the stream without a value, so `firstValueFrom` resolves with its default, `undefined`,
    // and doesn't reject.
    upload.stop();
    expect(backEnd.expectOne('/store/a').cancelled).toBe(true);
    expect([await sent, upload.progress, upload.error]).toEqual([undefined, undefined, undefined]);
  });
});
