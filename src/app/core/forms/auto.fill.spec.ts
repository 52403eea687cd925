/*
 * Drives autoFill with a plain signal as the fields and a hand-held Subject per look-up, so that a
 * test decides when a response arrives, fails or stays out. setUp starts a new instance on the
 * shared signals; setCode, type and respond then play the source, the user and the server. Source
 * changes reach autoFill through an effect, so they take hold only after a tick.
 */
import { Injector, runInInjectionContext, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { type AutoFill, type Values, autoFill } from './auto.fill';

describe('an automatically filled field', () => {
  const code = signal<{ code: string } | undefined>(undefined);
  const shown = signal<Values>({});
  let requests: Record<string, Subject<Values>>;
  let fields: AutoFill;

  const setUp = (initialCode?: string, saved?: Values) => {
    requests = {};
    // The source is set before autoFill starts, because the first value it sees becomes the
    // initial source, the one that the saved values belong to.
    code.set(initialCode ? { code: initialCode } : undefined);
    shown.set({ name: '', city: '', ...saved });
    fields = runInInjectionContext(TestBed.inject(Injector), () =>
      autoFill(code, ({ code }) => (requests[code] = new Subject()), {
        read: shown,
        write: (texts) => shown.update((values) => ({ ...values, ...texts })),
        saved: () => saved,
      }),
    );
    TestBed.tick();
  };
  const type = (texts: Values) => shown.update((values) => ({ ...values, ...texts }));
  const setCode = (newCode?: string) => {
    code.set(newCode ? { code: newCode } : undefined);
    TestBed.tick();
  };
  const respond = (forCode: string, texts: Values) => {
    requests[forCode].next(texts);
    requests[forCode].complete();
  };

  it('is cleared as soon as its source changes, and ignores stale responses', () => {
    setUp();
    setCode('A');
    respond('A', { name: 'Pennine', city: 'Leeds' });
    setCode('B');
    expect([shown(), fields.pending()]).toEqual([{ name: '', city: '' }, true]);
    setCode('C');
    expect(requests['B'].observed).toBe(false);
    respond('C', { name: 'Severn' });
    expect([shown(), fields.pending()]).toEqual([{ name: 'Severn', city: '' }, false]);
    setCode();
    expect([shown(), fields.pending()]).toEqual([{ name: '', city: '' }, false]);
  });

  it('keeps text typed while loading, until a later source has a value for the field', () => {
    setUp('A');
    type({ name: 'Mine' });
    // The name was empty when this look-up began and is "Mine" by now, so the response may fill
    // only the city.
    respond('A', { name: 'Pennine', city: 'Leeds' });
    expect(shown()).toEqual({ name: 'Mine', city: 'Leeds' });
    setCode('B');
    expect(shown()).toEqual({ name: 'Mine', city: '' });
    requests['B'].error(new Error('lost'));
    expect([shown(), fields.pending()]).toEqual([{ name: 'Mine', city: '' }, false]);
    setCode('C');
    // "Mine" was already there when this look-up began, so it counts as untouched and gives way to
    // "Severn".
    respond('C', { name: 'Severn' });
    expect(shown()).toEqual({ name: 'Severn', city: '' });
  });

  it('uses the saved value for the initial source, also when that returns, and requests nothing for it', async () => {
    setUp('A', { name: 'Pennine' });
    setCode('A');
    expect([shown(), requests]).toEqual([{ name: 'Pennine', city: '' }, {}]);
    setCode('B');
    expect(shown()).toEqual({ name: '', city: '' });
    // B is never answered, so this promise can resolve only through the return to A, whose saved
    // values need no request.
    const settled = fields.settled();
    setCode('A');
    await settled;
    expect([shown(), Object.keys(requests)]).toEqual([{ name: 'Pennine', city: '' }, ['B']]);
  });
});
