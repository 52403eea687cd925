import { Component, ElementRef, booleanAttribute, computed, input, output, signal, viewChild } from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { Subject } from 'rxjs';

import { BrioButtonComponent } from './button.component';
import { fileError, rulesInWords, sizeInWords } from './file-rules';
import { BrioFileNameComponent } from './file-name.component';
import { BrioIconButtonComponent } from './icon-button.component';
import { BrioIconComponent } from './icon.component';
import { BrioProgressBarComponent } from './progress-bar.component';

/** A file as the host knows it: uploading while it has a `progress`, failed while it has an `error`. */
export interface BrioFile {
  name: string;
  size?: number;
  /** From 0 to 100. */
  progress?: number | null;
  error?: string | null;
  /** False if there is nothing to open, such as for a file that was only selected. */
  canOpen?: boolean;
}

/**
 * A drop zone with a file picker, and the list of `files` below it. It rejects files that it can't accept, and says why. The host
 * uploads what was `picked`, and passes the progress of each file back in.
 */
@Component({
  selector: 'br-file-drop',
  imports: [
    BrioButtonComponent,
    BrioFileNameComponent,
    BrioIconButtonComponent,
    BrioIconComponent,
    BrioProgressBarComponent,
  ],
  templateUrl: './file-drop.component.html',
  host: { class: 'block', '(document:dragover)': 'keepPage($event)', '(document:drop)': 'keepPage($event)' },
})
export class BrioFileDropComponent<F extends BrioFile> {
  readonly label = input.required<string>();
  readonly hideLabel = input(false, { transform: booleanAttribute });
  readonly optional = input(false, { transform: booleanAttribute });
  readonly accept = input('.pdf, .jpg, .jpeg, .png');
  readonly maxMegabytes = input(10);
  readonly multiple = input(false, { transform: booleanAttribute });
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly error = input<string | null>();
  /** Returns why a selection or drop can't be accepted as a whole, before its files are checked, or an empty text if it can. */
  readonly selectionError = input<(choice: { count: number; hasFolder: boolean }) => string>(() => '');
  readonly files = input<readonly F[]>([]);

  readonly picked = output<File[]>();
  /** Follows `picked` if the files were dropped rather than selected. */
  readonly dropped = output<void>();
  readonly rejected = output<{ file: File; reason: string }[]>();
  readonly removed = output<F>();
  /** Asks the host, which still has the file, to send it again. */
  readonly retry = output<F>();
  protected readonly openedFiles = new Subject<F>();
  /** With a listener, the names of files that can be opened are clickable. */
  readonly opened = outputFromObservable(this.openedFiles);

  protected readonly isDraggedOver = signal(false);
  protected readonly shownSelectionError = signal('');
  protected readonly rejectedFiles = signal<{ file: File; reason: string }[]>([]);
  protected readonly rules = computed(() => rulesInWords(this.accept(), this.maxMegabytes()));
  protected readonly sizeInWords = sizeInWords;
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  protected isSending({ error, progress }: BrioFile): boolean {
    return !error && typeof progress === 'number';
  }

  openFilePicker(): void {
    this.field().nativeElement.click();
  }

  protected handleSelection(): void {
    const field = this.field().nativeElement;
    this.handleFiles([...(field.files ?? [])]);
    field.value = ''; // allows selecting the same file again
  }

  protected drop(event: DragEvent): void {
    this.isDraggedOver.set(false);
    const items = [...(event.dataTransfer?.items ?? [])].filter((item) => item.kind === 'file');
    const isFile = (item: DataTransferItem) => !item.webkitGetAsEntry()?.isDirectory;
    const files = items.filter(isFile).map((item) => item.getAsFile()!);
    if (this.handleFiles(files, items.length)) this.dropped.emit();
  }

  protected leave({ currentTarget, relatedTarget }: DragEvent): void {
    if (!(currentTarget as Element).contains(relatedTarget as Node | null)) this.isDraggedOver.set(false);
  }

  /** A file dropped beside the zone mustn't replace the page, and with it everything that was typed. */
  protected keepPage(event: DragEvent): void {
    if (event.dataTransfer?.types.includes('Files')) event.preventDefault();
  }

  /** Returns whether any file was accepted. */
  private handleFiles(files: File[], count = files.length): boolean {
    if (!count || this.disabled()) return false;
    this.shownSelectionError.set(this.selectionError()({ count, hasFolder: count > files.length }));
    if (!files.length || this.shownSelectionError()) return false;
    const selected = this.multiple() ? files : files.slice(0, 1);
    const checked = selected.map((file) => ({ file, reason: fileError(file, this.accept(), this.maxMegabytes()) }));
    const rejected = checked.filter(({ reason }) => reason);
    const accepted = checked.filter(({ reason }) => !reason).map(({ file }) => file);
    this.rejectedFiles.set(rejected);
    if (rejected.length) this.rejected.emit(rejected);
    if (accepted.length) this.picked.emit(accepted);
    return !!accepted.length;
  }
}
