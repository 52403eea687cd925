import { Component } from '@angular/core';

@Component({
  selector: 'sheet-data',
  template: `<h2 class="mb-6 text-xl font-black">Dates, files and tables</h2>`,
})
export class DataSectionComponent {}
