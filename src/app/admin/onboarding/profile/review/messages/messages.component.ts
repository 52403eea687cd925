/*
 * Lets an operator switch between emails and system messages of a client, page through them and
 * write a new one. The list loader reads both the client's ID and the chosen mode, so the two
 * kinds share one list that restarts when the mode changes. An `AddMessage` action from the store
 * reloads the list. The composer gets its sender from the route or, failing that, from the
 * `permissions` input.
 */
import { Component, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { Actions, ofType } from '@ngrx/effects';
import { firstValueFrom } from 'rxjs';

import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import { rowsOf } from '@app/core/lists/rows.page';
import { AppDataService } from '@app/core/permissions/app-data.service';
import { CorePermission } from '@app/core/permissions/core.permissions';
import type { UserRecord } from '@app/core/session/user.record';
import type { Notification } from '@app/domain/messages/notification';
import { NotificationService } from '@app/domain/messages/notification.service';
import { senders } from '@app/domain/messages/senders';
import { AddMessage } from '@app/domain/people/admin.action';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { MessagesListComponent } from './messages-list.component';

/** Sender of new messages, by the part of the back office they're written in. */
const senderOf: Readonly<Record<string, string | undefined>> = {
  transactions: senders.platform,
  business: senders.accounts,
  onboarding: senders.compliance,
};

/** The messages sent to a client, and a button to write one. */
@Component({
  selector: 'app-messages',
  imports: [BrioButtonComponent, BrioPillsComponent, ListPagesComponent, MessagesListComponent],
  host: { class: 'block' },
  template: `
    <div class="mb-4 flex flex-wrap items-center gap-3">
      <br-pills
        class="mr-auto"
        label="Kind of messages"
        [options]="modes"
        [value]="mode()"
        (onChange)="setMode($event.value)"
      />
      @if (canWrite) {
        <br-button icon="mail" label="Write message" (onClick)="showMessageComposer()" />
      }
    </div>
    <app-messages-list [user]="user()" [messages]="list.rows()" [list]="list" (retry)="list.load()" />
    <app-list-pages class="mt-4" label="messages" [list]="list" />
  `,
})
export class MessagesComponent {
  readonly user = input.required<UserRecord>();
  /** `TYPE` is the part of the back office that shows the messages. */
  readonly permissions = input<{ TYPE?: string }>({});

  private readonly notifications = inject(NotificationService);
  private readonly route = inject(ActivatedRoute, { optional: true });
  /**
   * Checked once, when the component is created. It decides only whether the button for writing is
   * shown.
   */
  protected readonly canWrite = inject(AppDataService).checkIfPermissionExist(CorePermission.writeOnboardingMessages);
  protected readonly mode = signal('chat');
  protected readonly modes = [
    { name: 'Emails', value: 'chat' },
    { name: 'System', value: 'system' },
  ];
  /**
   * The first function supplies the ID that the loader receives. The loader reads `mode()` when it
   * runs, so it requests whichever mode is set at that moment. `query` is spread last and would
   * win over `mode` if it had a key of that name.
   */
  protected readonly list = rowsOf<number, Notification>(
    () => this.user().id,
    (id, query) => firstValueFrom(this.notifications.getMessages('users', id, { mode: this.mode(), ...query })),
    10,
  );

  constructor() {
    // `inject` and `takeUntilDestroyed` without an argument need an injection context, so this is
    // set up in the constructor. The subscription ends with the component.
    inject(Actions)
      .pipe(ofType(AddMessage), takeUntilDestroyed())
      .subscribe(() => void this.list.load());
  }

  setMode(mode: string): void {
    // The mode has to be set before the restart, because the loader reads it from the signal.
    this.mode.set(mode);
    void this.list.restart();
  }

  showMessageComposer(): void {
    const user = this.user();
    // The route's `type` comes first. With `business` there, the sender is `senders.accounts`,
    // whatever `TYPE` says. Without a route, or with a type that has no entry, `TYPE` is looked up
    // instead.
    const from = senderOf[this.route?.snapshot.paramMap.get('type') ?? ''] ?? this.getEmailFromUrlType();
    // The lookup gives null when nothing matches, which is turned into undefined here.
    this.notifications.showNewMessagePopup('user', `${user.id}`, user, from ?? undefined);
  }

  getEmailFromUrlType(): string | null {
    return senderOf[this.permissions().TYPE ?? ''] ?? null;
  }
}
