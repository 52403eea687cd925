import { Pipe, PipeTransform } from '@angular/core';

import { parseJson } from '@app/core/helpers/parse.json';
import { titleCase } from './title.case';

/** Joins a list of texts, which may come as JSON; empty for anything else. */
@Pipe({ name: 'jsonArrayFormatter' })
export class JsonArrayFormatterPipe implements PipeTransform {
  transform(value: readonly string[] | string | null | undefined): string {
    const list = typeof value === 'string' ? parseJson(value) : value;
    const isReadable = Array.isArray(list) && list.every((item) => typeof item === 'string');
    return isReadable ? titleCase(list.join(', ')) : '';
  }
}
