/*
 * Drives the drop zone through its rendered label and records what it emits. A helper creates the
 * component, sets its inputs, subscribes to `picked` and returns a `drop` function, so that a test
 * goes from fake drag data to emitted names or a shown reason.
 */
import { TestBed } from '@angular/core/testing';

import { BrioFileDropComponent } from './file-drop.component';

describe('BrioFileDropComponent', () => {
  // `size` is a getter on the prototype, so an own property hides it and a 10 MB file needs no
  // content.
  const file = (name: string, { type = '', size = 1 } = {}) =>
    Object.defineProperty(new File([], name, { type }), 'size', { value: size });

  async function show(inputs: Record<string, unknown> = {}) {
    const fixture = TestBed.createComponent(BrioFileDropComponent);
    Object.entries({ label: 'Documents', ...inputs }).forEach(([name, value]) =>
      fixture.componentRef.setInput(name, value),
    );
    const picked: string[] = [];
    fixture.componentInstance.picked.subscribe((files) => picked.push(...files.map(({ name }) => name)));
    await fixture.whenStable();
    const drop = async (files: File[], folder = false) => {
      const items = files.map((file) => ({
        kind: 'file',
        getAsFile: () => file,
        webkitGetAsEntry: () => ({ isDirectory: folder }),
      }));
      // The event doesn't bubble, so the document's `keepPage` never sees this `dataTransfer`,
      // which has no `types` to search.
      const event = Object.assign(new Event('drop'), { dataTransfer: { items } });
      fixture.nativeElement.querySelector('label').dispatchEvent(event);
      await fixture.whenStable();
    };
    return { fixture, element: fixture.nativeElement as HTMLElement, picked, drop };
  }

  // 10 * 1024 ** 2 is 10485760 bytes, which still passes because the limit is checked with `>`;
  // one byte more is rejected. Without a MIME type, `scan.heic` can match neither `.pdf` nor
  // `image/`.
  it.each([
    { name: 'scan.PDF', size: 10 * 1024 ** 2, reason: '' },
    { name: 'scan.pdf', size: 10 * 1024 ** 2 + 1, reason: 'This file is over 10 MB' },
    { name: 'scan.heic', reason: 'This type is not accepted' },
    { name: 'photo.webp', type: 'image/webp', reason: '' },
  ])('reports "$reason" for $name with $size bytes', async ({ name, reason, ...rest }) => {
    const { element, picked, drop } = await show({ accept: '.pdf, image/*' });
    await drop([file(name, rest)]);
    expect(picked).toEqual(reason ? [] : [name]);
    if (reason) expect(element.textContent).toContain(reason);
  });

  it('accepts one file unless several are allowed, and no folders', async () => {
    const single = await show();
    await single.drop([file('a.pdf'), file('b.pdf')]);
    // The folder counts as an item but yields no file, so `handleFiles` gets a count of 1 with an
    // empty list and returns before it emits.
    await single.drop([file('folder.pdf')], true);
    expect(single.picked).toEqual(['a.pdf']);
    const several = await show({ multiple: true });
    await several.drop([file('a.pdf'), file('b.txt'), file('c.pdf')]);
    expect(several.picked).toEqual(['a.pdf', 'c.pdf']);
  });

  it('offers to retry a failed file', async () => {
    const failed = { name: 'a.pdf', error: 'The connection broke off' };
    const { fixture, element } = await show({ files: [failed, { name: 'b.pdf', progress: 40 }] });
    const retried: unknown[] = [];
    fixture.componentInstance.retry.subscribe((file) => retried.push(file));
    element.querySelector<HTMLButtonElement>('li button')!.click();
    expect(retried).toEqual([failed]);
    expect(element.querySelector('[role=progressbar]')!.ariaValueNow).toBe('40');
  });
});
