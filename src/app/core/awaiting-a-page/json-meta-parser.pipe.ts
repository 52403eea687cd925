import { Pipe, PipeTransform } from '@angular/core';

import { parseJson } from '@app/core/helpers/parse.json';

/** The content of a JSON text, or one field of it. */
@Pipe({ name: 'jsonMetaParser' })
export class JSONMetaParserPipe implements PipeTransform {
  transform(value: string | null | undefined, field?: string): any {
    const parsed = parseJson(value ?? '');
    return field ? parsed?.[field] : parsed;
  }
}
