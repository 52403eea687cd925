/*
 * Renders a page of supporting documents handed in by a parent, including its loading, empty and
 * failed states. It changes nothing itself: opening a document and marking a favourite are passed
 * on as events for the parent to carry out. Retrying after an error calls load() on the parent's
 * list, and the same list drives the page controls below the rows.
 */
import { Component, booleanAttribute, input, output } from '@angular/core';

import { FormatTimePipe } from '@app/core/format/format-time.pipe';
import { fileNameOf } from '@app/core/format/file.text';
import { ListPagesComponent } from '@app/core/lists/list-pages.component';
import type { RowsPage } from '@app/core/lists/rows.page';
import type { SupportingDocument } from '@app/domain/documents/document';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioSwitchComponent } from '@brio/switch.component';

/** A paged list of supporting documents. */
@Component({
  selector: 'app-document-rows',
  imports: [
    BrioButtonComponent,
    BrioIconComponent,
    BrioSkeletonComponent,
    BrioStateComponent,
    BrioSwitchComponent,
    FormatTimePipe,
    ListPagesComponent,
  ],
  host: { class: 'block' },
  template: `
    @if (list().failure(); as text) {
      <br-state kind="failed" heading="The documents did not load" [text]="text" (action)="list().load()" />
    } @else {
      <ul class="divide-y divide-line">
        @for (document of list().rows(); track document.id) {
          <li class="flex flex-wrap items-center gap-x-4 gap-y-2 py-3">
            <br-icon class="text-ink-soft" name="description" />
            <div class="min-w-0 flex-1 basis-48">
              <p class="wrap-anywhere">{{ document.name || nameOf(document) }}</p>
              <p class="text-sm wrap-anywhere text-ink-soft">
                {{ document.reference }}
                @if (document.reference && document.createdAt) {
                  ·
                }
                {{ document.createdAt | formatTime: 'day' }}
              </p>
            </div>
            @if (canMarkFavourite()) {
              <br-switch
                label="Favourite"
                [checked]="!!document.isFavorite"
                (checkedChange)="favouriteChange.emit({ document, isFavorite: $event })"
              />
            }
            @if (document.url) {
              <br-button size="sm" variant="secondary" label="Open" (onClick)="opened.emit(document)">
                <span class="sr-only">{{ document.name || nameOf(document) }}</span>
              </br-button>
            }
          </li>
        } @empty {
          @if (list().rows()) {
            <li><br-state icon="description" heading="No documents" [text]="emptyText()" /></li>
          } @else {
            <li><br-skeleton rows="3" /></li>
          }
        }
      </ul>
      <app-list-pages class="mt-4" [label]="label()" [list]="list()" />
    }
  `,
})
export class DocumentRowsComponent {
  /**
   * The rows have two empty forms: while they are undefined the skeleton is shown, and an empty
   * array shows the "No documents" text. A failure replaces both the rows and the page controls.
   */
  readonly list = input.required<RowsPage<SupportingDocument>>();
  readonly label = input('documents');
  /**
   * Explains an empty list; a parent that shows a narrower selection can pass its own words.
   */
  readonly emptyText = input('Documents that prove what payments are for appear here.');
  /**
   * The transform lets a parent write the bare attribute to turn the switches on. Without it they
   * are hidden.
   */
  readonly canMarkFavourite = input(false, { transform: booleanAttribute });
  /**
   * Emitted from the Open button, which exists only for documents with a url, so a listener can
   * count on one.
   */
  readonly opened = output<SupportingDocument>();
  /**
   * Carries the wanted state, not a stored one. The switch is bound to the document's isFavorite,
   * so the parent has to save the change and update the row.
   */
  readonly favouriteChange = output<{ document: SupportingDocument; isFavorite: boolean }>();

  /**
   * Stands in for a missing document name, both in the row and in the hidden text that tells
   * screen readers which document an Open button belongs to. Without a url, or if no file name
   * results from it, the fixed text is used.
   */
  protected nameOf({ url }: SupportingDocument): string {
    return fileNameOf(url ?? '') || 'Without a file';
  }
}
