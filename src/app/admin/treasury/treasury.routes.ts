import type { Routes } from '@angular/router';

export const treasuryPages: Routes = [];
