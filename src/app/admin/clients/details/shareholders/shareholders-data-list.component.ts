/*
 * Shows a client's shareholders in an accordion and lets an editor add, correct and approve them.
 * The `officers` resource is the one source of the list: it loads by client id, and `shareholders`
 * is a filtered view of it. The functions from `shareholder.rows` turn each person into the rows
 * on screen. An approval first reads the person again, then sends the change and writes the
 * returned state into the resource. Edits made in the cards or the add panel lead to a reload
 * instead.
 */
import { Component, booleanAttribute, computed, inject, input, linkedSignal, resource } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, of } from 'rxjs';

import { isSame } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId, replaceById } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import { onceOnly } from '@app/core/requests/once.only';
import { type Seen, ensureUnchanged } from '@app/core/requests/seen';
import type { UserRecord } from '@app/core/session/user.record';
import { ShuftiDataTableComponent } from '@app/domain/onboarding/shufti-data-table/shufti-data-table.component';
import type { ShuftiRecord } from '@app/domain/onboarding/shufti-data-table/shufti.rows';
import { type Officer, SupplementaryUsersService } from '@app/domain/onboarding/supplementary.users.service';
import { RegistrationService } from '@app/domain/people/registration.service';
import { BrioAccordionItemComponent } from '@brio/accordion-item.component';
import { BrioAccordionComponent } from '@brio/accordion.component';
import { BrioButtonComponent } from '@brio/button.component';
import { PanelService } from '@brio/panel.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { InformationCardComponent } from '../../information-card/information-card.component';
import { EditPanelComponent } from '../edit-panel.component';
import { AdminUserKycComponent } from '../kyc-documents/admin-user-kyc.component';
import { AddShareholderPanelComponent } from './add-shareholder-panel.component';
import { IdentityPicturesComponent } from './identity-pictures.component';
import { PassfortComponent } from './passfort.component';
import { addressOf, bvnRows, detailsOf, photoOf, proofsOf, shareholderStatus } from './shareholder.rows';

/** The shareholders of a client's company, with the results of their checks. */
@Component({
  selector: 'app-shareholders-data-list',
  imports: [
    AdminUserKycComponent,
    BrioAccordionComponent,
    BrioAccordionItemComponent,
    BrioButtonComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioSwitchComponent,
    EditPanelComponent,
    IdentityPicturesComponent,
    InformationCardComponent,
    PassfortComponent,
    ShuftiDataTableComponent,
  ],
  host: { class: 'block text-control' },
  template: `
    <app-edit-panel heading="Shareholders">
      @if (allowEdit()) {
        <br-button editTools size="sm" icon="add" label="Add shareholder" (onClick)="add()" />
      }
      @if (officers.error(); as failure) {
        <br-state
          kind="failed"
          heading="The shareholders did not load"
          [text]="messageOf(failure)"
          (action)="officers.reload()"
        />
      } @else if (officers.hasValue()) {
        <br-accordion>
          @for (person of shareholders(); track person.id) {
            <br-accordion-item
              [heading]="person.fullName || 'No name'"
              [open]="openedItem() === person.id"
              (openChange)="openedItem.set($event ? person.id : undefined)"
            >
              <span
                itemStatus
                class="br-badge"
                [class]="person.isUBOApproved ? 'br-badge-success' : 'br-badge-warning'"
              >
                {{ person.isUBOApproved ? 'Approved' : 'Pending' }}
              </span>
              @let checks = person.kycVendorData;
              <div class="flex flex-col gap-6">
                <div class="flex flex-wrap items-center justify-between gap-3">
                  <br-switch
                    showState
                    label="UBO details are approved"
                    [checked]="!!person.isUBOApproved"
                    [disabled]="!allowEdit()"
                    [busy]="saving.busy()"
                    (checkedChange)="toggleUBOState(person, $event)"
                  />
                  @if (statusOf(checks); as status) {
                    <span [class]="status.classes.startsWith('text') ? status.classes : 'br-badge ' + status.classes">
                      {{ status.heading }}
                    </span>
                  }
                </div>
                <app-information-card
                  isUBO
                  title="Details"
                  [record]="allowEdit() ? person : null"
                  [countryCodes]="countryCodes()"
                  [data]="detailsOf(person)"
                  (onUpdateUser)="refreshShareholders($event)"
                />
                <app-information-card
                  isUBO
                  title="Address"
                  [record]="allowEdit() ? person : null"
                  [countryCodes]="countryCodes()"
                  [data]="addressOf(person)"
                  (onUpdateUser)="refreshShareholders($event)"
                />
                @if (bvnRows(person); as rows) {
                  @if (rows.length) {
                    <app-information-card title="BVN check" [data]="rows" />
                    @if (photoOf(checks); as photo) {
                      <img class="w-32 rounded-lg" [src]="photo" [alt]="'Photo of ' + person.fullName" />
                    }
                  }
                }
                @if (checks?.shuftiProVerificationResponse; as response) {
                  <app-edit-panel heading="Identity check">
                    <app-shufti-data-table [shuftiProData]="asRecord(response)" />
                    <app-identity-pictures class="mt-3" [pictures]="proofsOf(checks)" />
                  </app-edit-panel>
                }
                <app-admin-user-kyc
                  [user]="user()"
                  [shareholderId]="person.id"
                  [allowEdit]="allowEdit()"
                  [allowViewAndUpload]="allowViewAndUpload()"
                />
              </div>
            </br-accordion-item>
          } @empty {
            <br-state
              heading="No shareholders yet"
              [filtered]="false"
              text="People who own a quarter of the company or more appear here."
            />
          }
        </br-accordion>
      } @else {
        <br-skeleton rows="4" />
      }
    </app-edit-panel>
    @if (user().company?.reference; as reference) {
      <br-accordion class="mt-6">
        <br-accordion-item heading="Profile at the identity vendor">
          <app-passfort [reference]="reference" />
        </br-accordion-item>
      </br-accordion>
    }
  `,
})
export class ShareholdersDataListComponent {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });
  readonly allowViewAndUpload = input(false, { transform: booleanAttribute });

  private readonly service = inject(SupplementaryUsersService);
  private readonly toaster = inject(ToasterService);
  private readonly panels = inject(PanelService);
  /**
   * One guard serves the whole list, so saving one person marks the switches of all of them as
   * busy.
   */
  protected readonly saving = oneAtATime();
  private readonly approving = onceOnly();
  /**
   * Templates reach only members of the class, so the imported functions are exposed as fields
   * from here on.
   */
  protected readonly messageOf = messageOf;
  protected readonly detailsOf = detailsOf;
  protected readonly addressOf = addressOf;
  protected readonly bvnRows = bvnRows;
  protected readonly photoOf = photoOf;
  protected readonly proofsOf = proofsOf;
  protected readonly statusOf = shareholderStatus;
  /**
   * This is a change of type only; the response is not checked or converted at run time.
   */
  protected readonly asRecord = (response: object) => response as ShuftiRecord;

  /**
   * A failed request gives an empty list, so the cards still render without country codes. Without
   * `catchError`, reading this signal would throw the failure into the template.
   */
  protected readonly countryCodes = toSignal(
    inject(RegistrationService)
      .getCountryCodes()
      .pipe(catchError(() => of([]))),
    { initialValue: [] },
  );

  protected readonly officers = resource({
    // The list loads again when the id changes. A new user record with the same id doesn't cause a
    // request.
    params: () => this.user().id,
    loader: ({ params }) => this.service.listOfficers(params, true),
  });
  /**
   * Holds all officers, not just shareholders, because updates are written back as a whole list.
   * Asking `hasValue` first makes a list that is loading for the first time or has failed read as
   * empty.
   */
  private readonly officerList = computed(() => (this.officers.hasValue() ? this.officers.value().items : []));
  /**
   * For display only. Writing this filtered list back to `officers` would drop the people who
   * aren't shareholders.
   */
  protected readonly shareholders = computed(() => this.officerList().filter(({ isShareholder }) => isShareholder));
  /**
   * Holds a single id, so opening one person closes another. It is cleared when the client's id
   * changes, but a refreshed record of the same client leaves the open item as it is, since the
   * source is the id and not the record.
   */
  protected readonly openedItem = linkedSignal<number, Officer['id']>({
    source: computed(() => this.user().id),
    computation: () => undefined,
  });

  protected refreshShareholders(isChanged: boolean): void {
    // Reads the whole list again, so both cards and the approval badge show what the server now
    // holds.
    if (isChanged) this.officers.reload();
  }

  protected add(): void {
    // The client is read once, when the panel opens, so the panel keeps that client as its input.
    // The reload after adding is for whichever client is displayed by then.
    this.panels.open(async () => AddShareholderPanelComponent, {
      inputs: { user: this.user() },
      outputs: { added: () => void this.officers.reload() },
    });
  }

  /** Ensures that only the details on screen are approved. */
  private recheck(shown: Officer): Promise<Seen<number | string>> {
    // Remembered before the request, so that `show` can tell whether another client was opened in
    // the meantime.
    const userId = this.user().id;
    // Kept outside `read` because `read` returns one person, while `show` needs the full list from
    // the same response.
    let items: Officer[] = [];
    return ensureUnchanged(shown.id!, {
      recordLabel: 'shareholder',
      shown,
      read: async () => {
        ({ items } = await this.service.listOfficers(userId, true));
        // A person who has since been removed gives undefined, not an error.
        return items.find(({ id }) => isSameId(id, shown.id));
      },
      dependsOn: approvalBasisOf,
      // Without the id comparison, a slow answer for client 7 could fill the list of client 8.
      show: () => isSameId(userId, this.user().id) && this.officers.set({ items }),
    });
  }

  /** Shows the state from the response, for the person the request was about. */
  protected toggleUBOState(person: Officer, isUBOApproved: boolean): Promise<void> {
    return this.saving.run(async () => {
      try {
        // The client's id is kept for the later read of the list, as the input may have changed by
        // the time that read is made.
        const userId = this.user().id;
        const { result } = await this.approving.run<{ result: Officer }, Seen<number | string>>({
          record: ['shareholder', person.id],
          // Compares the approval state, details and address with the record that was on screen
          // when the switch was used.
          check: () => this.recheck(person),
          // The id comes in as the `Seen` value that `recheck` promises, not from `person`, which
          // ties the update to the check in the types.
          send: (id) => this.service.updateOfficer({ id, isUBOApproved }),
          // Looks for a record that equals the one on screen except for the wanted approval state.
          // If a person was shown as pending and is now approved with the same details, that
          // counts as done. If the telephone number has changed as well, the result is undefined,
          // because the approval would cover details that this operator hasn't seen.
          resultIfDoneByAnyone: async () => {
            const { items } = await this.service.listOfficers(userId, true);
            const result = items.find(({ id }) => isSameId(id, person.id));
            return result && isSame(approvalBasisOf(result), approvalBasisOf({ ...person, isUBOApproved }))
              ? { result }
              : undefined;
          },
        });
        // Looked up after the wait, because the list may have been reloaded or may belong to
        // another client by now. If the person isn't in it, the list stays untouched and only the
        // message appears.
        const current = this.officerList().find((officer) => isSameId(officer.id, person.id));
        if (current) {
          // Just the approval state is taken from the response; the other fields stay as they were
          // loaded.
          const items = replaceById(this.officerList(), { ...current, isUBOApproved: result.isUBOApproved });
          this.officers.set({ items });
        }
        // The list already shows the server's state at this point. `!!` makes a missing state
        // equal to false: after a request for false it counts as success, after a request for true
        // it is reported as an error.
        if (!!result.isUBOApproved !== isUBOApproved) return this.toaster.error('The UBO details were not changed.');
        this.toaster.success(`UBO Details moved to ${isUBOApproved ? 'Approved' : 'Pending'} status`);
      } catch (failure) {
        // The failure ends here as a message and isn't thrown on to the template's event handler.
        this.toaster.error(messageOf(failure));
      }
    });
  }
}

/** The details that an approval is based on. */
const approvalBasisOf = (person: Officer) => [!!person.isUBOApproved, detailsOf(person), addressOf(person)];
