/*
 * Turns ['pdf', 'png'] into '.pdf, .png', and a missing list into an empty text.
 */
import { Pipe, PipeTransform } from '@angular/core';

@Pipe({ name: 'fileExtensionFormatter' })
export class FileExtensionFormatter implements PipeTransform {
  transform(extensions: readonly string[] | null | undefined): string {
    return (extensions ?? []).map((extension) => `.${extension}`).join(', ');
  }
}
