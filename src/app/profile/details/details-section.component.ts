/*
 * Draws the frame that the details sections share and decides what fills it. The flags of the
 * given CompanyDetails are tested in order: loading, failed, no record, and only then the
 * projected content. That content is created by the page even while the frame doesn't show it.
 */
import { Component, inject, input } from '@angular/core';

import { TitleService } from '@app/core/pages/title.service';
import { BrioBreadcrumbComponent } from '@brio/breadcrumb.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { type CompanyDetails, noRecordTexts } from './company.details';

/** The frame of a company details section: breadcrumb, help, and what is shown if there is no content (yet). */
@Component({
  selector: 'app-details-section',
  imports: [BrioBreadcrumbComponent, BrioButtonComponent, BrioSkeletonComponent, BrioStateComponent],
  host: { class: 'block flex-1 px-gutter py-6 md:min-h-0 md:overflow-y-auto' },
  template: `
    <div class="mb-6 flex flex-wrap items-center justify-between gap-3">
      <br-breadcrumb [entries]="[{ title: 'Company details', path: '/profile/details' }, { title: heading() }]" />
      <br-button variant="quiet" icon="support_agent" label="Get help" (onClick)="details().getHelp()" />
    </div>
    @if (details().isLoading()) {
      <br-skeleton rows="4" />
    } @else if (details().hasFailed()) {
      <br-state kind="failed" heading="Your company's details did not load" (action)="details().load()" />
    } @else if (details().hasNoRecord()) {
      <br-state icon="domain" [heading]="noRecordTexts.heading" [text]="noRecordTexts.text" />
    } @else {
      <ng-content />
    }
  `,
})
export class DetailsSectionComponent {
  readonly heading = input.required<string>();
  /**
   * The page's own instance, so retry and help act on the same state that the page reads, and the
   * frame starts no load itself.
   */
  readonly details = input.required<CompanyDetails>();

  protected readonly noRecordTexts = noRecordTexts;

  /**
   * Required inputs can't be read yet in a constructor. This header is the same for every section,
   * and the section's own heading appears in the breadcrumb.
   */
  constructor() {
    inject(TitleService).setDashboardHeader('Company Details');
  }
}
