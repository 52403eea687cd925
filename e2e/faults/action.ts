import type { Locator, Page } from '@playwright/test';

import type { World } from '../../sandbox/world';
import type { FaultName } from './faults';

/** One thing a user does that moves money, grants access or would do harm if it were done twice. */
export interface Action {
  name: string;
  /** Who is signed in; nobody when left out. */
  as?: string;
  /** Changes the world first. */
  arrange?: (world: World) => void;
  /** Goes to where one press is left, with everything typed. */
  ready: (page: Page, world: World) => Promise<unknown>;
  /** What is pressed last; the first box where a code is typed last. */
  button: (page: Page) => Locator;
  /** What each press needs anew, as a tick that a refusal takes away. */
  prepare?: (page: Page) => Promise<unknown>;
  /** A one-time code is asked for after the press, or the code itself is what is typed last. */
  code?: 'after' | 'last';
  /** The request that does it. */
  request: [method: string, path: RegExp];
  /** How often it has been done, as the world shows it; the requests that were accepted when left out. */
  count?: (world: World) => number;
  /** To do it twice does no harm: a second mail, the same name again. */
  repeatable?: boolean;
  /** Its answer is what was asked for, such as a token or an address: without it the page says so, for another press. */
  needsAnswer?: boolean;
  /** How the page says that it is done. */
  told: RegExp | ((page: Page) => Locator);
  /** Of what was typed, something to be found again after a refusal. */
  typed?: (page: Page) => Promise<unknown>;
  /** Makes a quote or link run out, and what the page says then. */
  expire?: { now: (world: World) => void; told: RegExp };
  /**
   * A colleague, or the client, changes something else of the same record. Gives how to tell whether it still stands. A
   * text where no such change can matter: it says why.
   */
  meanwhile: ((world: World) => () => boolean) | string;
  /**
   * Another one of the same kind, made of what is sent, that a colleague adds while this request is lost. Else it is what
   * `meanwhile` does, unless the colleague does the same by it.
   */
  rival?: ((body: any) => object) | 'same';
  /** What the page says in place of the server's words. */
  refusal?: RegExp;
  /** The faults that cannot befall it, each with the reason. */
  spared?: Partial<Record<FaultName, string>>;
}

/**
 * Operators are asked before it is done, with these words: the answer is what counts, and each try needs the question anew.
 */
export function asked(question: string, action: Action): Action {
  const dialog = (page: Page) => page.getByRole('dialog', { name: question });
  const prepare = async (page: Page) => {
    if (await dialog(page).isVisible()) return;
    await action.button(page).click();
    await dialog(page).waitFor();
  };
  const ready = async (page: Page, world: World) => {
    await action.ready(page, world);
    await prepare(page);
  };
  return { ...action, ready, prepare, button: (page) => dialog(page).locator('[data-main]') };
}
