import { Component } from '@angular/core';

import { ApiSectionsComponent } from '@app/profile/api/api-sections.component';

/** The developer API as a section of the settings. */
@Component({
  selector: 'v-api',
  imports: [ApiSectionsComponent],
  host: { class: 'block' },
  template: `
    <h2 class="mb-3 text-xl font-black">Lumra API</h2>
    <app-api-sections />
  `,
})
export class ApiComponent {}
