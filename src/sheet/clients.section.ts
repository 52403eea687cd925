import { Component, computed, inject, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';

import { AdminService } from '@app/domain/people/admin.service';
import { EUserAction } from '@app/domain/people/admin.action.request';
import { OperationsModalService } from '@app/domain/people/operations.modal.service';
import { NotesModalService } from '@app/domain/notes/notes.modal.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioPillsComponent } from '@brio/pills.component';
import { BrioSelectComponent } from '@brio/select.component';
import { AuditLogsComponent } from '../app/admin/audit/audit-logs.component';
import { AdminActionsListComponent } from '../app/admin/clients/admin-actions-list.component';
import { MessageBoxComponent } from '../app/admin/messages/message-box.component';
import { AdminNotesComponent } from '../app/admin/notes/admin-notes.component';
import { QuickNotesComponent } from '../app/admin/notes/quick-notes.component';

/** What operators see and do around one client, as the review of clients will hold it. */
@Component({
  selector: 'sheet-clients',
  imports: [
    AdminActionsListComponent,
    AdminNotesComponent,
    AuditLogsComponent,
    BrioButtonComponent,
    BrioPillsComponent,
    BrioSelectComponent,
    MessageBoxComponent,
    QuickNotesComponent,
  ],
  template: `
    <div class="flex min-h-dvh flex-col gap-6 bg-raised px-gutter py-8">
      <h1 class="text-xl font-black">Clients of operators</h1>
      <br-select
        class="max-w-100"
        label="Client"
        [options]="options()"
        [loading]="clients.isLoading()"
        [value]="id()"
        (valueChange)="id.set($event)"
      />
      @if (client(); as user) {
        <div class="flex flex-wrap gap-3">
          <br-button variant="secondary" label="New note" (onClick)="write()" />
          <br-button variant="secondary" label="Change access" (onClick)="panels.showArchiveSidepanel({ user })" />
          <br-button variant="secondary" label="Freeze money" (onClick)="freeze()" />
        </div>
        <div class="grid gap-x-12 gap-y-10 lg:grid-cols-2">
          <section>
            <h2 class="mb-3 text-lg font-bold">Notes</h2>
            <app-quick-notes entity="user" [entityId]="user.id" [entityReference]="user.company?.reference" />
            <app-admin-notes class="mt-4" entity="user" [entityId]="user.id" />
          </section>
          <section>
            <h2 class="mb-3 text-lg font-bold">Messages</h2>
            <app-message-box [user]="user" />
          </section>
          <section>
            <h2 class="mb-3 text-lg font-bold">Actions</h2>
            <br-pills
              label="Kind of action"
              [options]="actions"
              [value]="action()"
              (valueChange)="action.set($event!)"
            />
            <app-admin-actions-list class="mt-2" [user]="user" [action]="action()" />
          </section>
          <section>
            <h2 class="mb-3 text-lg font-bold">Audit log</h2>
            <app-audit-logs [reference]="user.company?.reference ?? ''" />
          </section>
        </div>
      }
    </div>
  `,
})
export class ClientsSectionComponent {
  private readonly admin = inject(AdminService);
  private readonly notes = inject(NotesModalService);
  protected readonly panels = inject(OperationsModalService);
  protected readonly clients = rxResource({ stream: () => this.admin.getUsers({ listAll: true }) });
  protected readonly options = computed(() =>
    (this.clients.value()?.items ?? []).map(({ id, company, profile }) => ({
      name: `${company?.companyName}`,
      detail: profile?.fullName,
      value: id,
    })),
  );
  protected readonly id = linkedSignal(() => this.options()[0]?.value);
  protected readonly client = computed(() => this.clients.value()?.items.find((one) => one.id === this.id()));
  protected readonly actions = [
    { name: 'Freezes', value: EUserAction.FREEZE },
    { name: 'Access', value: EUserAction.INACTIVE },
    { name: 'Archive', value: EUserAction.ARCHIVE },
  ];
  protected readonly action = linkedSignal<EUserAction>(() => EUserAction.FREEZE);

  protected write(): void {
    const { id, company } = this.client()!;
    this.notes.showNotesPopup('user', `${id}`, false, undefined, company?.reference);
  }

  protected freeze(): void {
    this.panels.showFreezingSidepanel({ user: this.client() });
  }
}
