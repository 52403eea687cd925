import { inject } from '@angular/core';
import type { CanDeactivateFn } from '@angular/router';

import { type LeaveQuestion, Unsaved } from '@brio/unsaved';

/** A page that saves typed input by itself. */
export interface SavesTypedInput {
  /** Returns whether everything is saved. If not, a notice has explained why. */
  saveTypedInput(): Promise<boolean>;
}

const leaveQuestion: LeaveQuestion = {
  heading: 'Leave without saving?',
  text: 'What you typed here could not be saved.',
  confirmLabel: 'Leave',
  cancelLabel: 'Keep editing',
  danger: true,
};

/** Asks whether to leave if something couldn't be saved, so that nobody is stuck on the page. */
export async function saveOrAskToLeave(page: SavesTypedInput, unsaved: Unsaved): Promise<boolean> {
  return (await page.saveTypedInput()) || unsaved.askToLeave(leaveQuestion);
}

/** Saves before leaving the page, also with the browser's back button. Logging out isn't held up, as the session has ended. */
export const saveBeforeLeaving: CanDeactivateFn<SavesTypedInput> = (page, _route, _from, to) =>
  to.url.startsWith('/auth/logout') || saveOrAskToLeave(page, inject(Unsaved));
