import type { Routes } from '@angular/router';

export const analyticsPages: Routes = [];
