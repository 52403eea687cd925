import { Component } from '@angular/core';

@Component({
  selector: 'sheet-fields',
  template: `<h2 class="mb-6 text-xl font-black">Buttons and fields</h2>`,
})
export class FieldsSectionComponent {}
