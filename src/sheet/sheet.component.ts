import { Component } from '@angular/core';

import { DataSectionComponent } from './data.section';
import { FieldsSectionComponent } from './fields.section';
import { LayersSectionComponent } from './layers.section';
import { WayfindingSectionComponent } from './wayfinding.section';

/** Every control of the kit in all its states, for visual and accessibility checks. */
@Component({
  selector: 'sheet-page',
  imports: [DataSectionComponent, FieldsSectionComponent, LayersSectionComponent, WayfindingSectionComponent],
  template: `
    <div class="min-h-dvh bg-raised px-gutter py-8">
      <h1 class="sr-only">Kit</h1>
      <sheet-fields />
      <sheet-data />
      <sheet-wayfinding />
      <sheet-layers />
    </div>
  `,
})
export class SheetComponent {}
