/*
 * Turns one movement into labelled rows with the same column definitions as the download, so the
 * panel and the file show the same values.
 */
import { Component, computed, input } from '@angular/core';

import { BrioPanelComponent } from '@brio/panel.component';
import { DetailRowsComponent } from '@app/domain/wallets/detail-rows.component';
import { type Movement, type Statement, rowsOf } from './statements';

/** One movement, with all columns of the statement. */
@Component({
  selector: 'app-movement-panel',
  imports: [BrioPanelComponent, DetailRowsComponent],
  template: `
    <br-panel [heading]="'' + (movement()[statement().party] || movement()[statement().reference] || 'Movement')">
      <app-detail-rows [rows]="rows()" />
    </br-panel>
  `,
})
export class MovementPanelComponent {
  readonly statement = input.required<Statement>();
  readonly movement = input.required<Movement>();

  protected readonly rows = computed(() => {
    // Cells and columns share their index, so empty values are filtered out only after pairing. A
    // header 'date_created' becomes 'Date created'; a value of 0 stays, as it is the non-empty
    // text '0' by then.
    const [cells] = rowsOf(this.statement(), [this.movement()]);
    return this.statement()
      .columns.map(([header], index) => ({
        key: header.replace(/^[a-z]/, (letter) => letter.toUpperCase()).replaceAll('_', ' '),
        value: `${cells[index] ?? ''}`.trim(),
      }))
      .filter(({ value }) => value);
  });
}
