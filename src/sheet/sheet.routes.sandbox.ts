import { Routes } from '@angular/router';

export const sheetRoutes: Routes = [
  { path: 'kit', title: 'Kit', loadComponent: () => import('./sheet.component').then((m) => m.SheetComponent) },
  {
    path: 'kit/messages',
    title: 'Messages and shortcuts',
    loadComponent: () => import('./messages.section').then((m) => m.MessagesSectionComponent),
  },
];
