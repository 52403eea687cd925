/*
 * Shows the files of an upload box in a panel and turns what the user does there into calls on
 * that box. It keeps no files itself: rows, label and busy state are read from the box, so picks
 * survive when the panel closes. "Done", a retry and a drop all end in onDoneClick, which sends
 * only files without a key. A drop relies on its files being added first, since onDoneClick closes
 * the drawer if none are picked.
 */
import { Component, inject, input } from '@angular/core';

import { ToasterService } from '@app/core/notices/toaster.service';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioFileDropComponent } from '@brio/file-drop.component';
import { BrioPanelComponent } from '@brio/panel.component';
import type { UploadBoxComponent } from './upload-box.component';

/** Where the files of an upload box are picked and removed. Dropped files are uploaded at once, others with "Done". */
@Component({
  selector: 'app-upload-drawer',
  imports: [BrioButtonComponent, BrioFileDropComponent, BrioPanelComponent],
  template: `
    <br-panel [heading]="box().label() || 'Documents'" [busy]="box().busy()">
      <br-file-drop
        hideLabel
        [label]="box().label() || 'Documents'"
        [accept]="box().accept()"
        [multiple]="box().allowMultiple()"
        [files]="box().drawerFiles()"
        (picked)="box().addFiles($event)"
        (dropped)="box().onDoneClick()"
        (rejected)="toaster.error('Invalid file, please upload the correct file')"
        (removed)="box().removeFile($event)"
        (retry)="box().onDoneClick()"
        (opened)="box().openFile($event.url)"
      />
      <ng-container panelFooter>
        <br-button variant="secondary" label="Cancel" [disabled]="box().busy()" (onClick)="box().onCancelClick()" />
        <br-button label="Done" [busy]="box().busy()" (onClick)="box().onDoneClick()" />
      </ng-container>
    </br-panel>
  `,
})
export class UploadDrawerComponent {
  /**
   * Imported only as a type, since the box itself loads this component on demand.
   */
  readonly box = input.required<UploadBoxComponent>();
  protected readonly toaster = inject(ToasterService);
}
