/*
 * Loads one profile by its reference and shows it in three parts: the collected details, the
 * checks and the documents. The resource follows the reference, so a new one starts a new request.
 * The template asks for an error first, then for loading, and only then for the profile. What is
 * left over, a missing reference or a response without a profile, ends in the "No profile" state.
 */
import { Component, computed, inject, input, resource } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { messageOf } from '@app/core/requests/failure';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { EditPanelComponent } from '../edit-panel.component';
import { collectedRows } from './collected.rows';
import { PassfortService } from './passfort.service';

/** The identity vendor's data about one profile: details, checks and documents. */
@Component({
  selector: 'app-passfort',
  imports: [BrioSkeletonComponent, BrioStateComponent, EditPanelComponent, EnumFormatterPipe, FormatDatePipe],
  host: { class: 'flex flex-col gap-6' },
  template: `
    @if (profile.error(); as failure) {
      <br-state
        kind="failed"
        heading="The profile did not load"
        [text]="messageOf(failure)"
        (action)="profile.reload()"
      />
    } @else if (profile.isLoading()) {
      <br-skeleton rows="5" />
    } @else if (profile.value()?.passfort; as vendorProfile) {
      <app-edit-panel [heading]="vendorProfile.display_name ?? 'Profile'">
        <dl>
          @for (row of detailRows(); track row.name) {
            <div class="flex min-h-row items-center justify-between gap-6 border-b border-line">
              <dt>{{ row.name }}</dt>
              <dd class="text-right wrap-anywhere">{{ row.text }}</dd>
            </div>
          }
        </dl>
      </app-edit-panel>
      <app-edit-panel heading="Checks">
        @for (check of vendorProfile.checks; track check.id) {
          <div class="flex min-h-row items-center justify-between gap-6 border-b border-line">
            <span>{{ check.check_type | enumFormatter }}</span>
            <span class="text-right">
              <b>{{ check.result ?? check.state | enumFormatter }}</b>
              @if (check.performed_on; as day) {
                <span class="text-ink-soft"> · {{ day | formatDate }}</span>
              }
            </span>
          </div>
        } @empty {
          <p class="py-3 text-ink-soft">Nothing has been checked yet.</p>
        }
      </app-edit-panel>
      <app-edit-panel heading="Documents from the checks">
        @for (document of vendorProfile.documents; track document.id) {
          <div class="flex min-h-row items-center justify-between gap-6 border-b border-line">
            <span>{{ document.document_type | enumFormatter }}</span>
            <span class="text-ink-soft">{{ document.country }}</span>
          </div>
        } @empty {
          <p class="py-3 text-ink-soft">None have been collected yet.</p>
        }
      </app-edit-panel>
    } @else {
      <br-state heading="No profile" text="The identity vendor has no record under this reference." />
    }
  `,
})
export class PassfortComponent {
  /**
   * Optional, as a person may have no reference. The component then shows "No profile" without
   * sending a request.
   */
  readonly reference = input<string>();

  private readonly service = inject(PassfortService);
  /**
   * Makes the imported function available to the template, which can only reach members of the
   * class.
   */
  protected readonly messageOf = messageOf;
  protected readonly profile = resource({
    // An empty reference is turned into `undefined` because a resource doesn't call its loader for
    // `undefined` parameters. An empty string would count as a value and be requested.
    params: () => this.reference() || undefined,
    // The resource expects a promise, so the first response is taken from the observable. If the
    // request fails, the promise rejects and the failure appears in `profile.error()`, from where
    // the user can reload.
    loader: ({ params }) => firstValueFrom(this.service.getProfile(params)),
  });
  /**
   * Flattens nested data into rows, so that { name: { family_name: 'X' } } becomes one row with
   * the path "Name · Family Name" and the text "X". Without collected data the list is empty. The
   * template reads this only inside the branch for a loaded profile, as the value of a failed
   * resource can't be read.
   */
  protected readonly detailRows = computed(() => collectedRows(this.profile.value()?.passfort?.collected_data));
}
