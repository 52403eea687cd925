import { Pipe, PipeTransform } from '@angular/core';

import { titleCase } from './title.case';

/** "IN_PROGRESS" becomes "In Progress"; with the type "role", "CLIENT_SUB_ADMIN" becomes "Admin". */
@Pipe({ name: 'enumFormatter' })
export class EnumFormatterPipe implements PipeTransform {
  transform(value: string | null | undefined, type?: string): string {
    const name = type === 'role' ? value?.replace('CLIENT_', '').replace(/^SUB_ADMIN$/, 'ADMIN') : value;
    return titleCase((name ?? '').toLowerCase().replaceAll('_', ' '));
  }
}
