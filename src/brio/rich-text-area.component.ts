import { Component, input } from '@angular/core';
import { QuillEditorComponent } from 'ngx-quill';
import type Quill from 'quill';

import { contentsOf, editorModules, letterFormats, markupOf } from './rich-text.formats';

/** The running editor, with the functions that read and write its markup. */
export interface RichTextEditor {
  quill: Quill;
  contentsOf: typeof contentsOf;
  markupOf: typeof markupOf;
}

/** The writing area of `br-rich-text`, which loads it separately, as it has as much code as a page. */
@Component({
  selector: 'br-rich-text-area',
  imports: [QuillEditorComponent],
  template: `
    <quill-editor
      class="block!"
      theme="default"
      placeholder=""
      [modules]="$any(modules)"
      [formats]="formats"
      [style.height.px]="height()"
      (onEditorCreated)="onCreated()({ quill: $event, contentsOf, markupOf })"
    />
  `,
})
export class BrioRichTextAreaComponent {
  readonly height = input.required<number>();
  readonly onCreated = input.required<(editor: RichTextEditor) => void>();

  protected readonly modules = editorModules;
  protected readonly formats = letterFormats;
  protected readonly contentsOf = contentsOf;
  protected readonly markupOf = markupOf;
}
