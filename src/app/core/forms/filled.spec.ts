/*
 * Checks filled in three situations: a source that changes quickly, a user who types during a
 * look-up, and a record that has saved values. start builds the fields around shared signals, set
 * moves the source and flushes the effect that passes it on, and answer completes the Subject that
 * was handed out for a code. Since asked gains an entry only when a look-up is requested, it also
 * shows which ones never were.
 */
import { Injector, runInInjectionContext, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { type Filled, type Values, filled } from './filled';

describe('an automatically filled field', () => {
  const code = signal<{ code: string } | undefined>(undefined);
  const shown = signal<Values>({});
  let asked: Record<string, Subject<Values>>;
  let fields: Filled;

  const start = (first?: string, saved?: Values) => {
    asked = {};
    code.set(first ? { code: first } : undefined);
    shown.set({ name: '', city: '', ...saved });
    fields = runInInjectionContext(TestBed.inject(Injector), () =>
      filled(code, ({ code }) => (asked[code] = new Subject()), {
        read: shown,
        write: (texts) => shown.update((before) => ({ ...before, ...texts })),
        saved: () => saved,
      }),
    );
    TestBed.tick();
  };
  const type = (texts: Values) => shown.update((before) => ({ ...before, ...texts }));
  const set = (next?: string) => {
    code.set(next ? { code: next } : undefined);
    TestBed.tick();
  };
  const answer = (to: string, texts: Values) => {
    asked[to].next(texts);
    asked[to].complete();
  };

  it('is cleared as soon as its source changes, and ignores stale responses', () => {
    start();
    set('A');
    answer('A', { name: 'Pennine', city: 'Leeds' });
    set('B');
    expect([shown(), fields.pending()]).toEqual([{ name: '', city: '' }, true]);
    set('C');
    // switchMap let go of B's Subject when C arrived, so a late answer for B could no longer reach
    // the fields.
    expect(asked['B'].observed).toBe(false);
    answer('C', { name: 'Severn' });
    expect([shown(), fields.pending()]).toEqual([{ name: 'Severn', city: '' }, false]);
    set();
    expect([shown(), fields.pending()]).toEqual([{ name: '', city: '' }, false]);
  });

  it('keeps text typed while loading, until a later source has a value for the field', () => {
    start('A');
    type({ name: 'Mine' });
    answer('A', { name: 'Pennine', city: 'Leeds' });
    expect(shown()).toEqual({ name: 'Mine', city: 'Leeds' });
    set('B');
    // Only "Leeds" came from the look-up, so only the city is emptied.
    expect(shown()).toEqual({ name: 'Mine', city: '' });
    // A failed look-up counts as one that found nothing: the fields stay as they are and pending
    // ends.
    asked['B'].error(new Error('lost'));
    expect([shown(), fields.pending()]).toEqual([{ name: 'Mine', city: '' }, false]);
    set('C');
    answer('C', { name: 'Severn' });
    expect(shown()).toEqual({ name: 'Severn', city: '' });
  });

  it('uses the saved value for the initial source, also when that returns, and requests nothing for it', async () => {
    start('A', { name: 'Pennine' });
    // This is a new object with the same content, which isAlike takes for the same source, so
    // nothing is cleared or requested.
    set('A');
    expect([shown(), asked]).toEqual([{ name: 'Pennine', city: '' }, {}]);
    set('B');
    expect(shown()).toEqual({ name: '', city: '' });
    const settled = fields.settled();
    set('A');
    await settled;
    expect([shown(), Object.keys(asked)]).toEqual([{ name: 'Pennine', city: '' }, ['B']]);
  });
});
