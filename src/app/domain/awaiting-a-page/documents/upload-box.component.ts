import {
  Component,
  DestroyRef,
  booleanAttribute,
  computed,
  effect,
  inject,
  input,
  model,
  output,
  signal,
  untracked,
} from '@angular/core';
import { ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { FileUpload, UploadService } from '@app/domain/documents/upload.service';
import { messageOf } from '@app/core/requests/failure';
import { fileNameOf } from '@app/core/format/file.text';
import { BrioButtonComponent } from '@brio/button.component';
import type { BrioFile } from '@brio/file-drop.component';
import { BrioIconComponent } from '@brio/icon.component';
import { PanelHandle, PanelService } from '@brio/panel.service';
import { lazy } from '@brio/lazy';
import { FileBoxComponent } from './file-box.component';

/** A document saved by the host, as the form holds it. Its name is its storage key. */
export interface StoredFile {
  name: string;
  size?: number;
  url?: string | null;
  id?: number | string;
  typeId?: number | string;
}

/** A row of the drawer: a picked file, or a stored document with its `record`. */
interface DrawerFile extends BrioFile {
  url?: string | null;
  record?: StoredFile;
}

/**
 * A form field for one or more documents. Files are picked in its drawer; "Done" uploads them and passes their keys to the form.
 * The host then saves them, writes the stored documents back and sets `shouldClose`.
 */
@Component({
  selector: 'app-upload-box',
  imports: [BrioButtonComponent, BrioIconComponent, FileBoxComponent],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: UploadBoxComponent, multi: true }],
  host: { class: 'block', role: 'group', '[attr.aria-label]': 'label()' },
  templateUrl: './upload-box.component.html',
})
export class UploadBoxComponent implements ControlValueAccessor {
  readonly label = input('');
  readonly error = input('');
  readonly className = input('');
  readonly accept = input('.pdf, .jpg, .jpeg, .png');
  readonly required = input(false, { transform: booleanAttribute });
  readonly allowMultiple = input(false, { transform: booleanAttribute });
  readonly formControlName = input('');
  readonly shouldClose = model(false);

  readonly onDone = output<string>();
  readonly onDelete = output<{ file: StoredFile; control: string }>();

  readonly busy = signal(false);
  private readonly stored = signal<readonly StoredFile[]>([]);
  /** Files picked since the last reset, in that order. */
  private readonly pickedFiles = signal<readonly FileUpload[]>([]);
  private readonly storedRows = computed(() =>
    this.stored().map((file) => ({ ...file, name: fileNameOf(file.name), canOpen: !!file.url, record: file })),
  );
  private readonly uploaded = computed(() => this.pickedFiles().filter(({ key }) => key));

  /** Files shown in the closed box. */
  protected readonly files = computed(() => [...this.storedRowsBeside(this.uploaded()), ...this.uploaded()]);
  protected readonly unsent = computed(() => this.pickedFiles().filter(({ key }) => !key));
  /** Files shown in the drawer, the newest pick first. */
  readonly drawerFiles = computed((): DrawerFile[] => [
    ...this.pickedFiles().toReversed(),
    ...this.storedRowsBeside(this.pickedFiles()),
  ]);

  private readonly uploads = inject(UploadService);
  private readonly panels = inject(PanelService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private drawer?: PanelHandle;
  private onChange: (keys: string[]) => void = () => undefined;

  constructor() {
    effect((onCleanup) => {
      if (!this.shouldClose()) return;
      untracked(() => this.resetForm());
      const timer = setTimeout(() => this.shouldClose.set(false));
      onCleanup(() => clearTimeout(timer));
    });
    inject(DestroyRef).onDestroy(() => this.resetForm());
  }

  openDrawer(): void {
    const load = () => lazy(import('./upload-drawer.component')).then((m) => m.UploadDrawerComponent);
    this.closeDrawer();
    this.drawer = this.panels.open(load, { inputs: { box: this } });
  }

  /** Picked files are kept for the next time it opens. */
  closeDrawer(): void {
    this.drawer?.close();
  }

  addFiles(files: readonly File[]): void {
    const added = files.map((file) => this.uploads.prepare(file));
    if (this.allowMultiple()) return this.pickedFiles.update((earlier) => [...earlier, ...added]);
    this.pickedFiles().forEach((upload) => upload.stop());
    this.pickedFiles.set(added.slice(-1));
  }

  removeFile(row: DrawerFile): void {
    if (row.record) return this.onDelete.emit({ file: row.record, control: this.formControlName() });
    this.pickedFiles()
      .find((upload) => upload === row)
      ?.stop();
    this.pickedFiles.update((uploads) => uploads.filter((upload) => upload !== row));
  }

  openFile(url?: string | null): void {
    if (url) window.open(url, '_blank', 'noopener');
  }

  onCancelClick(): void {
    this.resetForm();
  }

  /** Uploads what isn't stored yet, one file after another, and hands over all keys. */
  async onDoneClick(): Promise<void> {
    if (this.busy()) return;
    if (!this.pickedFiles().length) return this.closeDrawer();
    if (await this.uploadAll()) this.emitKeys();
  }

  writeValue(value: readonly (StoredFile | string)[] | null): void {
    this.stored.set((value ?? []).map((file) => (typeof file === 'string' ? { name: file } : file)));
  }

  registerOnChange(onChange: (keys: string[]) => void): void {
    this.onChange = onChange;
  }

  registerOnTouched(): void {
    // Only the host decides when this field counts as touched.
  }

  private async uploadAll(): Promise<boolean> {
    this.busy.set(true);
    this.loader.setBusy();
    try {
      for (let next = this.unsent()[0]; next; next = this.unsent()[0]) await next.send();
      return true;
    } catch (failure) {
      this.toaster.error(messageOf(failure));
      return false;
    } finally {
      this.loader.unsetBusy();
      this.busy.set(false);
    }
  }

  private emitKeys(): void {
    const keys = this.pickedFiles().map(({ key }) => key!);
    if (!keys.length) return;
    this.onChange(keys);
    this.onDone.emit(this.formControlName());
  }

  private resetForm(): void {
    const uploads = this.pickedFiles();
    this.pickedFiles.set([]);
    uploads.forEach((upload) => upload.stop());
    this.closeDrawer();
  }

  /** If just one document is allowed, a picked file replaces the stored one. */
  private storedRowsBeside(uploads: readonly FileUpload[]): DrawerFile[] {
    return uploads.length && !this.allowMultiple() ? [] : this.storedRows();
  }
}
