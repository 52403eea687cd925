/*
 * Lists API keys and lets the user create, switch and delete them. Creating has its own path,
 * which ends in a panel with the new secret, while switching and deleting share `changeWithCode`,
 * which asks, hands the code to a callback and then reloads the list. The requests go out through
 * `once`, and for an existing key `recheck` first compares the stored key with the row that the
 * user saw. `readKeys` serves the table as well as these checks.
 */
import { Component, booleanAttribute, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom } from 'rxjs';

import { OtpV2ModalService } from '@app/core/codes/otp.v2.modal.service';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { type Badges, badgeOf } from '@app/core/helpers/status.badge';
import { RowsPage } from '@app/core/lists/rows.page';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import { AuthenticatorService } from '@app/core/session/authenticator.service';
import type { ApiClient, NewApiKey } from '@app/core/session/session';
import { getUserProfileData } from '@app/core/session/session.selector';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioColumnDirective, BrioRowMenuDirective } from '@brio/column.directive';
import { BrioIconComponent } from '@brio/icon.component';
import { lazy } from '@brio/lazy';
import { BrioMenuComponent, type BrioMenuEntry } from '@brio/menu.component';
import { PanelService } from '@brio/panel.service';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTableComponent } from '@brio/table.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';

/**
 * Also decides which keys can be switched, as `menuOf` offers that just for a status listed here.
 */
const badges = {
  active: ['Active', 'success'],
  inactive: ['Inactive', 'light'],
} satisfies Badges<ApiClient['status']>;

/** The API keys of the company's own systems. Each change needs a one-time code. */
@Component({
  selector: 'app-generate-api-key, v-generate-api-key',
  imports: [
    BrioButtonComponent,
    BrioButtonDirective,
    BrioColumnDirective,
    BrioIconComponent,
    BrioMenuComponent,
    BrioRowMenuDirective,
    BrioStateComponent,
    BrioTableComponent,
    BrioTooltipDirective,
  ],
  host: { class: 'block' },
  template: `
    <div class="mb-3 flex flex-wrap items-center justify-between gap-3">
      <p class="max-w-prose text-ink-soft">
        Your systems sign in with a key. Its secret is shown once, when it is created.
      </p>
      <div class="br-next">
        <br-button icon="add" label="Create API key" [busy]="creating.busy()" (onClick)="confirmKeyGeneration()" />
      </div>
    </div>
    <br-table
      label="API keys"
      [rows]="list.rows()"
      [filtered]="false"
      [loading]="list.loading()"
      [placeholderRows]="3"
      [failed]="list.failure()"
      (retry)="list.load()"
    >
      <ng-template brColumn="Key" phone="title" [of]="list.rows()" let-row>
        <span class="font-bold">{{ row.id }}</span>
      </ng-template>
      <ng-template brColumn="Status" phone="note" [of]="list.rows()" let-row>
        @let badge = badgeOf(badges, row.status);
        <span [class]="'br-badge br-badge-' + badge[1]">{{ badge[0] }}</span>
      </ng-template>
      <ng-template brRowMenu [of]="list.rows()" let-row>
        <button
          type="button"
          brButton
          variant="icon"
          size="sm"
          [brTooltip]="'More for key ' + row.id"
          [brMenu]="menuOf(row)"
        >
          <br-icon name="more_vert" />
        </button>
      </ng-template>
      <br-state
        whenEmpty
        icon="code"
        heading="No API keys yet"
        text="Create one, and give it to the system that will call the platform."
      />
    </br-table>
  `,
})
export class GenerateApiKeyComponent {
  /** Whether to ask for confirmation before a key is switched or deleted, and to accept another code if creating one fails. */
  readonly classic = input(false, { transform: booleanAttribute });

  private readonly session = inject(AuthenticatorService);
  private readonly codes = inject(OtpV2ModalService);
  private readonly panels = inject(PanelService);
  private readonly toaster = inject(ToasterService);
  private readonly profile = inject(Store).selectSignal(getUserProfileData);
  /**
   * Needs a loaded profile: the `!` has no effect at run time, so reading this without one throws.
   */
  private readonly userId = computed(() => this.profile()!.id);
  private readonly once = onceOnly();
  protected readonly creating = oneAtATime();
  protected readonly badges = badges;
  protected readonly badgeOf = badgeOf;

  /**
   * The keys come in one piece, so no total is given with them.
   */
  protected readonly list = new RowsPage<ApiClient>(async () => ({ items: await this.readKeys() }));

  constructor() {
    void this.list.load();
  }

  protected confirmKeyGeneration(): Promise<void> {
    // The run spans the whole attempt, including the wait for the code, so the create button is
    // busy until the dialog has ended.
    return this.creating.run(async () => {
      // Filled by the callback once a key exists. It stays undefined if the user closes the dialog
      // or the request fails, and then no panel opens.
      let generatedApiKeyData: NewApiKey | undefined;
      const callbackFn = async (code: string) => {
        try {
          generatedApiKeyData = await this.generateUserApiKey(code);
        } catch (failure) {
          // A rethrown failure is left to the code dialog. Otherwise the callback resolves, so the
          // dialog learns of no failure and the message has to be shown here.
          if (this.classic()) throw failure;
          this.toaster.error(messageOf(failure));
        }
      };
      await this.codes.open({ authorises: 'create a new API key', callbackFn });
      // The result of `open` can't tell whether a key was created, as the callback also resolves
      // after a failure that it has reported itself. The key is the proof.
      if (generatedApiKeyData) this.showAPI(generatedApiKeyData);
    });
  }

  private isActive({ status }: ApiClient): boolean {
    return status === 'active';
  }

  protected menuOf(client: ApiClient): BrioMenuEntry[] {
    const isActive = this.isActive(client);
    const toggle: BrioMenuEntry = {
      title: isActive ? 'Switch off' : 'Switch on',
      icon: isActive ? 'lock' : 'check',
      action: () => void this.changeStatus(client),
    };
    // `isActive` treats an unknown status like an inactive one, and would offer to switch such a
    // key on. The entry is therefore left out, and a key with the status `suspended` can just be
    // deleted.
    return [
      ...(client.status in badges ? [toggle] : []),
      { title: 'Delete key', icon: 'delete', danger: true, action: () => void this.deleteApiKey(client) },
    ];
  }

  private async readKeys(): Promise<ApiClient[]> {
    // An answer without a `result` counts as no keys.
    return (await this.session.getUserApiKey(this.userId())).result ?? [];
  }

  private generateUserApiKey(code: string): Promise<NewApiKey> {
    // A new key has no id to name the action by, so the user's id is used, whereas switching and
    // deleting name the record of the key itself.
    return this.once.run<NewApiKey>({
      actionKey: ['API key', this.userId()],
      // The secret of an existing key can't be read again.
      existing: async () => (await this.readKeys()).map(({ id }) => ({ id, apiKey: '' })),
      sent: {},
      send: () => this.session.generateUserApiKey(this.userId(), code),
      // Meant for a key that was found through `existing`, so it tells the user how to get a
      // usable one.
      message: ({ id }) => `Key ${id} was created, but its secret was not shown. Delete it, and create another one.`,
      noticeType: 'warning',
    });
  }

  private showAPI(generatedApiKeyData: NewApiKey): void {
    // A key without its secret is useless, which the panel explains.
    if (generatedApiKeyData.apiKey) this.toaster.success('Api key generated.');
    // Reloads whether or not the secret is known, as there is a new key in both cases.
    void this.list.load();
    // Passed as a function, so the viewer's code is loaded when the panel needs it and not with
    // this component.
    const load = () => lazy(import('./api-key-viewer.component')).then((m) => m.ApiKeyViewerComponent);
    // The secret can't be shown a second time, so the backdrop is static, to keep a stray click
    // from closing the panel.
    this.panels.open(load, { inputs: { generatedApiKeyData }, staticBackdrop: true });
  }

  private changeStatus(client: ApiClient): Promise<void> {
    const { id } = client;
    // An active key gives "Switch off" with the target `inactive`, any other gives "Switch on"
    // with `active`. The target isn't sent; it serves to recognise afterwards that the change has
    // taken place.
    const [actionLabel, text, status] = this.isActive(client)
      ? ['Switch off', 'Systems that use it are refused until you switch it on again.', 'inactive']
      : ['Switch on', 'Systems that use it can call the platform again.', 'active'];
    const question = {
      heading: `${actionLabel} key ${id}?`,
      text,
      confirmLabel: actionLabel,
      authorises: `${actionLabel.toLowerCase()} key ${id}`,
    };
    return this.changeWithCode(question, 'Api key status changed.', (code) =>
      this.once.run({
        record: ['API key', id],
        // A key shown as active that a colleague has since switched off would be switched on again
        // by the request, so the stored status is compared first.
        check: () => this.recheck(client),
        // The back end toggles the status, whatever it currently is.
        send: async (seen): Promise<unknown> => (await this.session.changeStatusUserApiKey(seen, code)) ?? true,
        // Compares with the target status, so a key being switched off counts as done once it
        // reads `inactive`. `|| undefined` turns false into no result.
        resultIfDoneByAnyone: async () =>
          (await this.readKeys()).some((key) => key.id === id && key.status === status) || undefined,
        message: 'Api key status changed.',
      }),
    );
  }

  /** A colleague may have switched the key in the meantime. */
  private recheck(shown: ApiClient): Promise<Seen<ApiClient['id']>> {
    return ensureUnchanged(shown.id, {
      recordLabel: 'key',
      shown,
      // Gives undefined if the key has been deleted in the meantime.
      read: async () => (await this.readKeys()).find(({ id }) => id === shown.id),
      // Just the status is compared, so a change to another field of the key doesn't stop the
      // action.
      dependsOn: ({ status }) => [status],
      // Reloads the table, so the user can decide again from the current status.
      show: () => void this.list.load(),
    });
  }

  private deleteApiKey(client: ApiClient): Promise<void> {
    const { id } = client;
    const question = {
      heading: `Delete key ${id}?`,
      text: 'Systems that use it are refused from now on. This cannot be undone.',
      confirmLabel: 'Delete key',
      authorises: `delete key ${id}`,
      danger: true,
    };
    return this.changeWithCode(question, 'Api key deleted.', (code) =>
      this.once.run({
        record: ['API key', id],
        // The status matters for a deletion too: a key that was shown as inactive may have been
        // switched on and be in use by now.
        check: () => this.recheck(client),
        // `?? true` gives an answer without content a value, since undefined stands for a change
        // that wasn't made in `resultIfDoneByAnyone`.
        send: async (seen): Promise<unknown> => (await this.session.deleteApiKey(seen, code)) ?? true,
        // Done as soon as no key has this id, whoever deleted it.
        resultIfDoneByAnyone: async () => !(await this.readKeys()).some((key) => key.id === id) || undefined,
        message: 'Api key deleted.',
      }),
    );
  }

  /**
   * Resolves quietly if the user backs out at either question or the change fails, without a
   * notice or a reload. `authorises` is split off because it belongs to the code dialog, while the
   * rest of the question goes to the confirmation.
   */
  private async changeWithCode(
    {
      authorises,
      ...question
    }: { heading: string; text: string; confirmLabel: string; authorises: string; danger?: boolean },
    message: string,
    callbackFn: (code: string) => Promise<unknown>,
  ): Promise<void> {
    if (this.classic()) {
      const load = () => lazy(import('@brio/confirmation.component')).then((m) => m.BrioConfirmationComponent);
      // The dialog's action does nothing but agree; the change itself waits for the code.
      const inputs = { ...question, cancelLabel: 'Keep it as it is', action: async () => true };
      // `closed` emits undefined if the dialog is dismissed, which counts as a refusal.
      if (!(await firstValueFrom(this.panels.openDialog(load, { inputs }).closed))) return;
    }
    if (!(await this.codes.open({ authorises, callbackFn }))) return;
    this.toaster.success(message);
    void this.list.load();
  }
}
