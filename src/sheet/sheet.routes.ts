import { Routes } from '@angular/router';

/** The sheet of all controls is for us: the shipped build has none. */
export const sheetRoutes: Routes = [];
