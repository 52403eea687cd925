/*
 * Turns a document name in capitals into a readable title for templates.
 */
import { Pipe, PipeTransform } from '@angular/core';

import { titleCase } from '@app/core/format/title.case';

/** "CERTIFICATE OF INCORPORATION" as "Certificate of Incorporation" */
@Pipe({ name: 'documentfilename' })
export class DocumentFileNamePipe implements PipeTransform {
  transform(value: string | null | undefined): string | undefined {
    if (!value) return undefined;
    // "AML POLICY" becomes "Aml Policy" first, and then gets its abbreviation back.
    return titleCase(value.toLowerCase()).replace(' Of ', ' of ').replace('Aml', 'AML').replace('Cac', 'CAC');
  }
}
