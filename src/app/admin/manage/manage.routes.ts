import type { Routes } from '@angular/router';

export const managePages: Routes = [];
