/*
 * Loads the identity vendor's results for a client and shows a panel for each check that has a
 * record. `load` runs at the start and again from the retry button, and writes either the results
 * or a failure text. The template looks at the failure first, then at the results, and shows the
 * skeleton while there is neither. The panels are derived from the results, so they follow each
 * load.
 */
import { Component, OnInit, computed, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { messageOf } from '@app/core/requests/failure';
import type { IdentityChecks } from '@app/core/session/user.record';
import { ShuftiDataTableComponent } from '@app/domain/onboarding/shufti-data-table/shufti-data-table.component';
import type { ShuftiRecord } from '@app/domain/onboarding/shufti-data-table/shufti.rows';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BaseDetailsComponent } from '../base-details.component';
import { EditPanelComponent } from '../edit-panel.component';
import { getShuftiVerificationStatus } from './verification.status';

/** Results of the identity vendor's checks on a client. */
@Component({
  selector: 'app-amp-details',
  imports: [BrioSkeletonComponent, BrioStateComponent, EditPanelComponent, ShuftiDataTableComponent],
  host: { class: 'flex flex-col gap-6 text-control' },
  template: `
    @if (failure(); as text) {
      <br-state kind="failed" heading="The results did not load" [text]="text" (action)="load()" />
    } @else if (kycVendorData()) {
      @for (check of checks(); track check.heading) {
        <app-edit-panel [heading]="check.heading">
          @if (check.status; as status) {
            <span editTools class="br-badge" [class]="status.classes">{{ status.heading }}</span>
          }
          <app-shufti-data-table [shuftiProData]="check.record" [forAML]="check.isBusiness" />
        </app-edit-panel>
      } @empty {
        <br-state heading="No checks here" [filtered]="false" text="Checks of new clients are under “Onboarding”." />
      }
    } @else {
      <br-skeleton rows="6" />
    }
  `,
})
export class AmpDetailsComponent extends BaseDetailsComponent implements OnInit {
  /**
   * Undefined means not loaded yet, which differs from an empty object: loaded, but without
   * checks.
   */
  protected readonly kycVendorData = signal<IdentityChecks | undefined>(undefined);
  protected readonly failure = signal('');

  protected readonly checks = computed(() => {
    const { shuftiProVerificationResponse: person, shuftiProBusinessAMLResponse: business } =
      this.kycVendorData() ?? {};
    // The business counts as screened only if its response has a reference; otherwise its record
    // becomes undefined and the filter drops it. With only a person's response, the list has one
    // panel, "Identity of the owner".
    return [
      { heading: 'Identity of the owner', record: person, isBusiness: false },
      {
        heading: 'AML screening of the business',
        record: business?.reference ? business : undefined,
        isBusiness: true,
      },
    ]
      .filter(({ record }) => record)
      .map((check) => ({
        ...check,
        record: check.record as ShuftiRecord,
        status: getShuftiVerificationStatus(check.record?.event),
      }));
  });

  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    const id = this.original()?.id;
    if (!id) return;
    this.failure.set('');
    try {
      const { kycVendorData } = await firstValueFrom(this.admin.getUserAMLDetails(`${id}`));
      // The fallback object is truthy, so a client without results gets the "No checks here" text
      // instead of an endless skeleton.
      this.kycVendorData.set(kycVendorData ?? {});
    } catch (failure) {
      this.failure.set(messageOf(failure));
    }
  }
}
