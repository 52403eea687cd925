import { Injector, Service, inject } from '@angular/core';

import type { DraftMessage } from './confirmation-modal.component';
import type { PanelHandle } from '@brio/panel.service';
import type { ConfirmationCode } from '@app/core/requests/requests.with.code';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { SharedPanels, onceTrue } from './shared.panels';

/** The wording of a confirmation besides its question. */
export interface ConfirmationTexts {
  /** A question with names, if `text` has to be typed or says less. */
  heading?: string;
  /** What confirming brings or costs, in a sentence with amount and name. */
  summary?: string;
  /** The label of the confirming button, if it can say more than the question. */
  confirmLabel?: string;
  /** The label of the cancelling button, which says what stays. */
  cancelLabel?: string;
}

export interface ConfirmationConfig extends ConfirmationTexts {
  /** The action in question, such as "cancel this order". */
  text: string;
  /** Returns `false` to keep the question open for another attempt, after the callback has shown the reason. */
  callback: () => unknown;
  transactionMonitoringWarning?: boolean;
  isSidePanel?: boolean;
  /** Called once the action is over, even if it failed. Needs `isSidePanel`. */
  close?: () => void;
}

export interface CodeConfirmationConfig extends Omit<ConfirmationConfig, 'callback'> {
  /** Receives the code that the back end requires for the action. */
  callback: (code: ConfirmationCode) => unknown;
  /** Whether operators have to type the action as well, for rare and final ones. */
  isFinal?: boolean;
}

/** Asks the user to confirm an action, then runs it. Switches should only ask if they affect more than their own record. */
@Service()
export class ConfirmationModalService {
  /** The most recently opened confirmation. */
  bsModalRef?: PanelHandle;
  private readonly panels = inject(SharedPanels);
  private readonly injector = inject(Injector);

  /** `payload` is shown for a last check before it's sent. */
  show(
    text: string,
    callback: () => unknown,
    payload?: DraftMessage | null,
    isSidePanel?: boolean,
    close?: () => void,
    texts: ConfirmationTexts = {},
  ): void {
    this.open({ text, ...texts, callback, isSidePanel, close }, { payload, displayToken: false });
  }

  /** Asks a question that a single click confirms. */
  confirm(config: ConfirmationConfig): void {
    this.open(config, { displayToken: false });
  }

  /**
   * Operators confirm with a code from their authenticator app, once per window; clients type the action. Requests that need such
   * a code take the one passed to the callback.
   */
  showWithCode(config: CodeConfirmationConfig): void {
    this.open(config, { displayToken: true });
  }

  /** Like `showWithCode`, but clients, who act for themselves, confirm with a single click. */
  confirmWithCode(config: CodeConfirmationConfig): void {
    this.open(config, { displayToken: this.injector.get(AuthenticatorService).isAdmin() });
  }

  showWithCodeSidePanel(config: CodeConfirmationConfig): void {
    this.open({ ...config, isSidePanel: true }, { displayToken: true });
  }

  /**
   * Like `showWithCode`, for forms that send the request and show its result themselves. Resolves with the code, or with
   * `undefined` if the operator goes back. Clients aren't asked.
   */
  async codeFor(
    config: Omit<CodeConfirmationConfig, 'callback' | 'isSidePanel' | 'close'>,
  ): Promise<ConfirmationCode | undefined> {
    // eslint-disable-next-line no-restricted-syntax -- clients need none
    if (!this.injector.get(AuthenticatorService).isAdmin()) return '' as ConfirmationCode;
    return new Promise((resolve) => {
      this.showWithCode({ ...config, callback: resolve });
      this.bsModalRef!.closed.subscribe(() => resolve(undefined));
    });
  }

  /** Shows a message without an action. */
  showBlockerMessage(text: string): void {
    const inputs = { text, isBlocker: true };
    this.bsModalRef = this.panels.open('ConfirmationModalComponent', { inputs, dialog: true });
  }

  private open(
    { close, ...config }: CodeConfirmationConfig,
    extra: { displayToken: boolean; payload?: DraftMessage | null },
  ): void {
    this.bsModalRef = this.panels.open('ConfirmationModalComponent', {
      inputs: { ...config, ...extra },
      outputs: config.isSidePanel ? onceTrue('onConfirmPressed', close) : {},
      dialog: !extra.payload,
      size: 'xl',
    });
  }
}
