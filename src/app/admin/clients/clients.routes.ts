import type { Routes } from '@angular/router';

export const clientPages: Routes = [];
