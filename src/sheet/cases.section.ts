import { Component, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { from } from 'rxjs';

import type { UserRecord } from '@app/core/session/user.record';
import type { SupportCase } from '@app/domain/cases/case';
import { CaseManagementService } from '@app/domain/cases/case-management.service';
import { CaseStatusDirective } from '@app/domain/cases/case.status.directive';
import { BrioButtonComponent } from '@brio/button.component';
import { lazy } from '@brio/lazy';
import { PanelService } from '@brio/panel.service';
import type { FoundMacro } from '../app/domain/cases/operators/macros/find-macro.component';

/** What operators do with a case, as their inbox will open it. */
@Component({
  selector: 'sheet-cases',
  imports: [BrioButtonComponent, CaseStatusDirective],
  template: `
    <div class="flex min-h-dvh flex-col gap-6 bg-raised px-gutter py-8">
      <h1 class="text-xl font-black">Cases of operators</h1>
      <div class="flex flex-wrap items-center gap-3">
        <br-button variant="secondary" icon="bolt" label="Insert a macro" (onClick)="findMacro()" />
        <p aria-live="polite">{{ inserted() }}</p>
      </div>
      <ul class="max-w-200 divide-y divide-line border-y border-line">
        @for (ticket of found.value()?.items; track ticket.id) {
          <li class="flex flex-wrap items-center gap-3 py-2">
            <b class="mr-auto">{{ ticket.summary }}</b>
            <span [caseStatus]="ticket.status"></span>
            <br-button size="sm" variant="quiet" label="Settings" (onClick)="settings(ticket)">
              <span class="sr-only">of {{ ticket.summary }}</span>
            </br-button>
            <br-button size="sm" variant="quiet" label="History" (onClick)="history(ticket)">
              <span class="sr-only">of {{ ticket.summary }}</span>
            </br-button>
          </li>
        }
      </ul>
    </div>
  `,
})
export class CasesSectionComponent {
  private readonly cases = inject(CaseManagementService);
  private readonly panels = inject(PanelService);
  protected readonly found = rxResource({
    stream: () => from(this.cases.getCasesForClientAndAdmins({ limit: 20, skip: 0, isClient: false })),
  });
  protected readonly inserted = signal('');

  protected async settings(ticket: SupportCase): Promise<void> {
    const { clientReference = '' } = ticket.permissions[0].user;
    const answer = await this.cases.loadLumraData(clientReference);
    this.panels.open(
      () =>
        lazy(import('../app/domain/cases/operators/settings/ticket-setting.component')).then(
          (m) => m.TicketSettingComponent,
        ),
      {
        inputs: { ticket, user: answer?.entity as UserRecord },
        outputs: {
          changed: (changed) =>
            this.found.update(
              (held) =>
                held && {
                  ...held,
                  items: held.items.map((one) => (one.id === changed.id ? { ...one, ...changed } : one)),
                },
            ),
        },
        size: 'md',
      },
    );
  }

  protected history({ ticketId }: SupportCase): void {
    const load = () =>
      lazy(import('../app/domain/cases/operators/ticket-history.component')).then((m) => m.TicketHistoryComponent);
    this.panels.open(load, { inputs: { ticketId } });
  }

  protected findMacro(): void {
    const load = () =>
      lazy(import('../app/domain/cases/operators/macros/find-macro.component')).then((m) => m.FindMacroComponent);
    this.panels
      .open<unknown, FoundMacro>(load, { size: 'md' })
      .closed.subscribe((found) => this.inserted.set(found?.macro.response ?? ''));
  }
}
