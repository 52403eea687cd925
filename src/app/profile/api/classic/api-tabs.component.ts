import { Component } from '@angular/core';

import { ApiSectionsComponent } from '@app/profile/api/api-sections.component';

/** The developer API as a separate page. */
@Component({
  selector: 'app-api-tabs',
  imports: [ApiSectionsComponent],
  host: { class: 'block flex-1 px-gutter pt-2 pb-6 md:min-h-0 md:overflow-y-auto' },
  template: '<app-api-sections classic />',
})
export class ApiTabsComponent {}
