/*
 * Loads the company named in the URL and shows its review. An effect calls `load` whenever the ID
 * changes; `load` gets the record through the opener and then fills `loadedIds` or sets
 * `isFailed`. From these the template shows the review, a failure with a retry, or a skeleton.
 */
import { Component, effect, inject, signal, untracked } from '@angular/core';
import { Router } from '@angular/router';

import { queryParam } from '@app/core/pages/query.param';
import { TitleService } from '@app/core/pages/title.service';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { DetailsContainerComponent } from './review/details-container.component';
import { ReviewOpener } from './review.opener';

/** The review as a page of its own. Its URL contains the company, so that a reload or going back opens the same one. */
@Component({
  selector: 'app-review-page',
  imports: [BrioSkeletonComponent, BrioStateComponent, DetailsContainerComponent],
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  template: `
    @for (id of loadedIds(); track id) {
      <app-details-container
        class="flex min-h-0 flex-1 flex-col"
        [view]="view()"
        [section]="section()"
        [from]="from()"
      />
    } @empty {
      @if (isFailed()) {
        <br-state kind="failed" class="flex-1" heading="This client did not load" (action)="load(companyId())" />
      } @else {
        <br-skeleton class="m-6" rows="6" />
      }
    }
  `,
})
export class ReviewPageComponent {
  // From the URL.
  protected readonly companyId = queryParam('companyId');
  protected readonly view = queryParam('view');
  protected readonly section = queryParam('section');
  protected readonly from = queryParam('from');

  private readonly opener = inject(ReviewOpener);
  private readonly router = inject(Router);
  /** The company on the page; empty until it has loaded. */
  protected readonly loadedIds = signal<number[]>([]);
  protected readonly isFailed = signal(false);

  constructor() {
    inject(TitleService).setDashboardHeader('Client Accounts');
    effect(() => {
      const companyId = this.companyId();
      // Signals read synchronously inside `load` would otherwise become dependencies of the effect
      // and could start it again.
      untracked(() => void this.load(companyId));
    });
  }

  protected async load(id: string | undefined): Promise<void> {
    // A missing or non-numeric ID gives `NaN`, which is sent back to the client list just like 0.
    const companyId = Number(id);
    if (!companyId) {
      await this.router.navigate(['/admin/onboarding/profile'], { replaceUrl: true });
      return;
    }
    // Removes the previous review. The template tracks by ID, so another company gets a new
    // container.
    this.loadedIds.set([]);
    this.isFailed.set(false);
    // A record that a list has just loaded isn't requested twice. `takePreloaded` returns `true`
    // only once, so a retry does load it.
    const isLoaded = this.opener.takePreloaded(companyId) || (await this.opener.load(companyId));
    // The URL may have changed during the wait: if it went from company 7 to 8, the late result
    // for 7 must not be shown.
    if (id !== this.companyId()) return;
    if (isLoaded) this.loadedIds.set([companyId]);
    else this.isFailed.set(true);
  }
}
