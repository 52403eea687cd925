import { Routes } from '@angular/router';

export const sheetRoutes: Routes = [
  { path: 'kit', title: 'Kit', loadComponent: () => import('./sheet.component').then((m) => m.SheetComponent) },
  {
    path: 'kit/money',
    title: 'Recipients and money',
    loadComponent: () => import('./money.section').then((m) => m.MoneySectionComponent),
  },
  {
    path: 'kit/messages',
    title: 'Messages and shortcuts',
    loadComponent: () => import('./messages.section').then((m) => m.MessagesSectionComponent),
  },
  {
    path: 'kit/people',
    title: 'People and companies',
    loadComponent: () => import('./people.section').then((m) => m.PeopleSectionComponent),
  },
  {
    path: 'kit/documents',
    title: 'Documents and checks',
    loadComponent: () => import('./documents.section').then((m) => m.DocumentsSectionComponent),
  },
  {
    path: 'kit/money',
    title: 'Recipients and money',
    loadComponent: () => import('./money.section').then((m) => m.MoneySectionComponent),
  },
];
