import { inject } from '@angular/core';
import type { CanDeactivateFn } from '@angular/router';

import { type LeaveQuestion, Unsaved } from '@brio/unsaved';

/** A page that saves by itself what was typed there. */
export interface KeepsTyped {
  /** Gives whether all is saved; else a notice has told why not. */
  keep(): Promise<boolean>;
}

const notSaved: LeaveQuestion = {
  heading: 'Leave without saving?',
  text: 'What you typed here could not be saved.',
  verb: 'Leave',
  cancelLabel: 'Keep editing',
  danger: true,
};

/** Nobody is held back by what cannot be saved. */
export async function keptOrGivenUp(page: KeepsTyped, unsaved: Unsaved): Promise<boolean> {
  return (await page.keep()) || unsaved.ask(notSaved);
}

/** Saves on every way to another page, also the browser's own. Whose session has ended has to go. */
export const keepsTyped: CanDeactivateFn<KeepsTyped> = (page, _route, _from, to) =>
  to.url.startsWith('/auth/logout') || keptOrGivenUp(page, inject(Unsaved));
