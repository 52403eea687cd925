import { Routes } from '@angular/router';

/** Released builds don't include the overview of controls. The sandbox build replaces this file. */
export const sheetRoutes: Routes = [];
