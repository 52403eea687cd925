import type { Locator, Page } from '@playwright/test';

import type { World } from '../../sandbox/world';
import type { FaultName } from './faults';

/** Something a user does that moves money, grants access or would do harm if it were done twice. */
export interface Action {
  name: string;
  /** The email of the user who is signed in. Nobody by default. */
  as?: string;
  /** Runs before the page opens. */
  changeWorld?: (world: World) => void;
  /** Goes to the point where a single click is left, with everything typed. */
  goToLastStep: (page: Page, world: World) => Promise<unknown>;
  /** The last control to click, or the first digit box if a code is typed last. */
  button: (page: Page) => Locator;
  /** What has to be repeated before each click, such as ticking a box that a refusal clears. */
  beforeEachClick?: (page: Page) => Promise<unknown>;
  /** Whether a one-time code is asked for after the click, or typing the code is itself the last step. */
  code?: 'after' | 'last';
  /** The request that carries out the action. */
  request: [method: string, path: RegExp];
  /** A figure in the world's data that grows by one when the action is done. By default, the number of accepted requests. */
  count?: (world: World) => number;
  /** Whether repeating the action does no harm: a second email, the same name again. */
  repeatable?: boolean;
  /**
   * Whether the user needs the response itself, such as a token or an address. If it's lost, the page says so, and the user can
   * try again.
   */
  needsResponse?: boolean;
  /** How the page reports success. */
  message: RegExp | ((page: Page) => Locator);
  /** Something the user typed, which must still be there after a failure. */
  typed?: (page: Page) => Promise<unknown>;
  /** Makes a quote or link expire, and what the page says then. */
  expiry?: { simulate: (world: World) => void; message: RegExp };
  /**
   * Makes a change as a colleague or the client in the meantime, and returns a function that checks whether it's still there. If
   * no such change can matter, a text says why.
   */
  concurrentChange: ((world: World) => () => boolean) | string;
  /**
   * What a colleague adds while this request is lost: a similar record, made from the request's body. By default, it's
   * `concurrentChange`. 'same' if that does the same as the action, which skips this fault.
   */
  similarRecord?: ((body: any) => object) | 'same';
  /** What the page says instead of the server's message. */
  refusalMessage?: RegExp;
  /** The faults that don't apply to this action, each with the reason. */
  skippedFaults?: Partial<Record<FaultName, string>>;
}

/**
 * Wraps an action that operators confirm in a dialog with this question. The confirmation becomes the button, and each try opens
 * the question again.
 */
export function withConfirmation(question: string, action: Action): Action {
  const dialog = (page: Page) => page.getByRole('dialog', { name: question });
  const beforeEachClick = async (page: Page) => {
    if (await dialog(page).isVisible()) return;
    await action.button(page).click();
    await dialog(page).waitFor();
  };
  const goToLastStep = async (page: Page, world: World) => {
    await action.goToLastStep(page, world);
    await beforeEachClick(page);
  };
  return { ...action, goToLastStep, beforeEachClick, button: (page) => dialog(page).locator('[data-main]') };
}
