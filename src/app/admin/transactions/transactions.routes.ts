import type { Routes } from '@angular/router';

export const transactionPages: Routes = [];
