import { Routes } from '@angular/router';

export const sheetRoutes: Routes = [
  { path: 'kit', title: 'Kit', loadComponent: () => import('./sheet.component').then((m) => m.SheetComponent) },
  {
    path: 'kit/money',
    title: 'Recipients and money',
    loadComponent: () => import('./money.section').then((m) => m.MoneySectionComponent),
  },
];
