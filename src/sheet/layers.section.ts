import { Component } from '@angular/core';

@Component({
  selector: 'sheet-layers',
  template: `<h2 class="mb-6 text-xl font-black">Wayfinding and layers</h2>`,
})
export class LayersSectionComponent {}
