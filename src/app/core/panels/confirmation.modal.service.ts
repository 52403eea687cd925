import { Injector, Service, inject } from '@angular/core';

import type { DraftMessage } from './confirmation-modal.component';
import type { PanelHandle } from '@brio/panel.service';
import type { ConfirmationCode } from '@app/core/requests/coded.requests';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import { SharedPanels, onceTrue } from './shared.panels';

/** What a confirmation says beside its question. */
export interface Stake {
  /** Asks it with names, where the question's own words are typed or say less. */
  heading?: string;
  /** What the answer brings or takes, in a sentence with amount and name. */
  about?: string;
  /** What the button does, where that says more than the question. */
  verb?: string;
  /** What stays for those who go back. */
  cancelLabel?: string;
}

export interface ConfirmationConfig extends Stake {
  /** What is asked, as "cancel this order". */
  text: string;
  /** Gives false where the question is to stay for another attempt; the callback has told why. */
  callback: () => unknown;
  transactionMonitoringWarning?: boolean;
  isSidePanel?: boolean;
  /** Called once the action is over, also when it has failed. */
  close?: () => void;
}

export interface CodedConfig extends Omit<ConfirmationConfig, 'callback'> {
  /** Gets the code that the back end needs for it. */
  callback: (code: ConfirmationCode) => unknown;
  /** Operators type what is asked as well: for what is rare and final. */
  isFinal?: boolean;
}

/** Asks the user to confirm an action, which then runs. A switch asks only if it affects more than its record. */
@Service()
export class ConfirmationModalService {
  /** The confirmation opened last. */
  bsModalRef?: PanelHandle;
  private readonly panels = inject(SharedPanels);
  private readonly injector = inject(Injector);

  /** A `payload` is shown for a last look before it is sent. */
  show(
    text: string,
    callback: () => unknown,
    payload?: DraftMessage | null,
    isSidePanel?: boolean,
    close?: () => void,
    stake: Stake = {},
  ): void {
    this.open({ text, ...stake, callback, isSidePanel, close }, { payload, displayToken: false });
  }

  /** One question, answered with one press. */
  ask(config: ConfirmationConfig): void {
    this.open(config, { displayToken: false });
  }

  /**
   * Operators confirm it with a code of their authenticator app, once per window; clients type what is asked. Requests that
   * need such a code take the one that the callback gets.
   */
  showWithCode(config: CodedConfig): void {
    this.open(config, { displayToken: true });
  }

  /** The same where clients, for themselves, answer with one press. */
  askWithCode(config: CodedConfig): void {
    this.open(config, { displayToken: this.injector.get(AuthenticatorService).isAdmin() });
  }

  showWithCodeSidePanel(config: CodedConfig): void {
    this.open({ ...config, isSidePanel: true }, { displayToken: true });
  }

  /**
   * The same for what a form sends, and tells the result of: it gets the code, or nothing where the operator goes back. Clients
   * are not asked.
   */
  async codeFor(
    config: Omit<CodedConfig, 'callback' | 'isSidePanel' | 'close'>,
  ): Promise<ConfirmationCode | undefined> {
    // eslint-disable-next-line no-restricted-syntax -- clients need none
    if (!this.injector.get(AuthenticatorService).isAdmin()) return '' as ConfirmationCode;
    return new Promise((resolve) => {
      this.showWithCode({ ...config, callback: resolve });
      this.bsModalRef!.closed.subscribe(() => resolve(undefined));
    });
  }

  /** A message without an action. */
  showBlockerMessage(text: string): void {
    const inputs = { text, isBlocker: true };
    this.bsModalRef = this.panels.open('ConfirmationModalComponent', { inputs, dialog: true });
  }

  private open(
    { close, ...config }: CodedConfig,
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
