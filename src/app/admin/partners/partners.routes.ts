import type { Routes } from '@angular/router';

export const partnerPages: Routes = [];
