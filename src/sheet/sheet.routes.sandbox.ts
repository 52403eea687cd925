import { Routes } from '@angular/router';

export const sheetRoutes: Routes = [
  { path: 'kit', title: 'Kit', loadComponent: () => import('./sheet.component').then((m) => m.SheetComponent) },
  {
    path: 'kit/documents',
    title: 'Documents and checks',
    loadComponent: () => import('./documents.section').then((m) => m.DocumentsSectionComponent),
  },
];
