/*
 * Shows sample dates, file drops, amounts, badges, avatars, progress displays and a rating, with
 * the table section below. Fixed samples sit in the template; the class holds what changes or has
 * to be computed. The company documents go round in a circle: the `files` signal feeds the drop,
 * the drop reports events, and `add` or `remove` writes a new array that is drawn again. The due
 * date and the first date range write back to their signals through two-way bindings.
 */
import { Component, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { subDays } from 'date-fns';

import { BrioAmountComponent } from '@brio/amount.component';
import { BrioAvatarComponent } from '@brio/avatar.component';
import { BrioDateRange, BrioDateRangeComponent } from '@brio/date-range.component';
import { BrioDateComponent } from '@brio/date.component';
import { BrioFile, BrioFileDropComponent } from '@brio/file-drop.component';
import { today } from '@brio/now';
import { BrioProgressBarComponent } from '@brio/progress-bar.component';
import { BrioProgressRingComponent } from '@brio/progress-ring.component';
import { BrioRatingComponent } from '@brio/rating.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { TableSectionComponent } from './table.section';

/**
 * The host is set to `block` because a custom element is inline by default and would not hold its
 * margin and padding like a section. `FormsModule` has to stay in `imports` for `[(ngModel)]` on
 * the due date; its `required` validator yields the key that the error map there answers.
 */
@Component({
  selector: 'sheet-data',
  host: { class: 'mb-8 block border-b border-line pb-8' },
  imports: [
    BrioAmountComponent,
    BrioAvatarComponent,
    BrioDateComponent,
    BrioDateRangeComponent,
    BrioFileDropComponent,
    BrioProgressBarComponent,
    BrioProgressRingComponent,
    BrioRatingComponent,
    BrioSkeletonComponent,
    FormsModule,
    TableSectionComponent,
  ],
  template: `
    <h2 class="mb-6 text-xl font-black">Dates and files</h2>
    <div class="grid gap-x-8 gap-y-6 md:grid-cols-3">
      <br-date label="Date of birth" [value]="birthday" [max]="today()" />
      <br-date
        label="Due date"
        name="due"
        required
        [error]="{ required: 'Choose when it is due.' }"
        [min]="today()"
        [(ngModel)]="dueDate"
      />
      <br-date label="Registered on" disabled hint="Set by your registration." [value]="birthday" />
      <br-date-range label="Dates" [max]="today()" [(value)]="dates" />
      <br-date-range label="Period" placeholder="Any time" optional [presets]="[]" />
    </div>

    <div class="mt-8 grid gap-8 lg:grid-cols-2">
      <br-file-drop
        label="Company documents"
        multiple
        [files]="files()"
        (picked)="add($event)"
        (removed)="remove($event)"
        (retry)="remove($event)"
        (opened)="remove($event)"
      />
      <div class="grid content-start gap-6">
        <br-file-drop label="Invoice" accept=".pdf" error="Attach the invoice." />
        <br-file-drop label="Proof of address" disabled />
      </div>
    </div>

    <h2 class="mt-8 mb-6 border-t border-line pt-8 text-xl font-black">Figures and people</h2>
    <div class="grid gap-8 md:grid-cols-2 lg:grid-cols-3">
      <div>
        <h3 class="mb-3 text-sm font-bold text-ink-soft">Amounts</h3>
        <div class="flex w-64 flex-col items-end gap-2">
          <br-amount text="12,500.00" code="GBP" />
          <br-amount text="18,250.00" code="EUR" direction="in" />
          <br-amount text="6,480.50" code="EUR" direction="out" />
          <br-amount size="sm" text="11,642.00" code="EUR" direction="in" />
          <br-amount text="2,400.00" code="GBP" direction="out" struckThrough />
          <br-amount [text]="null" />
          <br-amount size="headline" text="128,450.20" code="GBP" />
        </div>
      </div>
      <div>
        <h3 class="mb-3 text-sm font-bold text-ink-soft">Badges</h3>
        <div class="flex max-w-80 flex-wrap gap-3">
          @for (badge of badges; track badge) {
            <span class="br-badge text-sm" [class]="'br-badge-' + badge">{{ badge }}</span>
          }
        </div>
        <h3 class="mt-6 mb-3 text-sm font-bold text-ink-soft">Avatars</h3>
        <div class="flex flex-wrap items-center gap-3">
          <br-avatar [avatars]="['Mara Okafor']" />
          <br-avatar size="sm" [avatars]="['Mara Okafor']" />
          <br-avatar size="xs" [avatars]="['Mara Okafor']" />
          <br-avatar size="sm" [avatars]="['Ida Dahl', 'Tomas Berg', 'Ruth Kane']" />
          <br-avatar variant="square" [avatars]="['Northgate Trading']" />
          <br-avatar size="lg" [avatars]="[picture]" />
        </div>
      </div>
      <div>
        <h3 class="mb-3 text-sm font-bold text-ink-soft">Progress</h3>
        <div class="flex w-52 flex-col gap-3">
          <br-progress-bar label="Cards" text="6 of 10" limit [value]="6" [max]="10" />
          <br-progress-bar label="Transfers" text="48 of 50" limit [value]="48" [max]="50" />
        </div>
        <div class="mt-5 flex gap-6">
          <br-progress-ring label="Business" [value]="100" />
          <br-progress-ring label="Documents" [value]="60" />
          <br-progress-ring label="Owners" [value]="0" />
        </div>
      </div>
      <div>
        <h3 class="mb-3 text-sm font-bold text-ink-soft">Loading</h3>
        <br-skeleton class="mb-3 h-3 w-28" />
        <br-skeleton [rows]="3" />
      </div>
      <br-rating class="md:col-span-2" label="How was it?" value="good" />
    </div>

    <div class="mt-8 border-t border-line pt-8"><sheet-tables /></div>
  `,
})
export class DataSectionComponent {
  /**
   * A template reaches members of its class, not imports, so the function itself is published. The
   * template calls it, so the limits are not frozen at construction.
   */
  protected readonly today = today;
  /**
   * Months count from zero in this constructor, so 2 means March: 5 March 1984, local midnight.
   */
  protected readonly birthday = new Date(1984, 2, 5);
  protected readonly dueDate = signal<Date | null>(null);
  /**
   * Nine days apart with both ends set: if today is the 20th, the range starts on the 11th and
   * spans ten calendar days.
   */
  protected readonly dates = signal<BrioDateRange>({ from: subDays(today(), 9), to: today() });
  /**
   * Each word gets a prefix to form a class, `success` giving `br-badge-success`, and is also the
   * track key, so no word may occur twice.
   */
  protected readonly badges = 'success warning error info light dark secondary primary default'.split(' ');
  /**
   * Resolved against the base of the document: a base path of `/demo/` gives `/demo/favicon.svg`.
   * Building the class therefore needs a DOM.
   */
  protected readonly picture = new URL('favicon.svg', document.baseURI).href;

  /**
   * One row with `progress`, one with neither extra field, one with `error`. Sizes are bytes in
   * binary units, so 820 * 1024 is 839,680.
   */
  protected readonly files = signal<BrioFile[]>([
    { name: 'Certificate of incorporation.pdf', size: 5 * 1024 ** 2, progress: 60 },
    { name: 'Articles of association.pdf', size: 1.2 * 1024 ** 2 },
    { name: 'Register of members.pdf', size: 820 * 1024, error: 'The connection broke off' },
  ]);

  /**
   * A signal compares by reference, so pushing into the old array would not refresh the view; a
   * new one is built instead. Picked files land at the end, and nothing filters out duplicates.
   */
  protected add(picked: File[]): void {
    this.files.update((files) => [...files, ...picked]);
  }

  /**
   * Matches by object identity, so two rows with the same name stay apart, and passing a copy of a
   * row removes nothing.
   */
  protected remove(file: BrioFile): void {
    this.files.update((files) => files.filter((other) => other !== file));
  }
}
