import { Component } from '@angular/core';

/** The spinner for everything that is busy, in the colour of the surrounding text. */
@Component({
  selector: 'br-ring',
  host: {
    class: 'inline-block size-4 shrink-0 animate-spin rounded-full border-2 border-current border-r-transparent',
    'aria-hidden': 'true',
  },
  template: '',
})
export class BrioRingComponent {}
