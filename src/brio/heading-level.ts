import { DialogRef } from '@angular/cdk/dialog';
import { inject } from '@angular/core';

/** Headings in a panel or dialog come below its own heading, those on a page directly below the page's title. */
export function headingLevel(): number {
  return inject(DialogRef, { optional: true }) ? 3 : 2;
}
