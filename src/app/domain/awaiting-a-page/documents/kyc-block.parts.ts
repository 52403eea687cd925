import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioButtonDirective } from '@brio/button.directive';
import { BrioCardComponent } from '@brio/card.component';
import { BrioFileDropComponent } from '@brio/file-drop.component';
import { BrioIconButtonComponent } from '@brio/icon-button.component';
import { BrioIconComponent } from '@brio/icon.component';
import { BrioMenuComponent } from '@brio/menu.component';
import { BrioSelectComponent } from '@brio/select.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioTooltipDirective } from '@brio/tooltip.directive';

/** The imports for the template that both document blocks share. */
export const kycBlockParts = [
  BrioBannerComponent,
  BrioButtonComponent,
  BrioButtonDirective,
  BrioCardComponent,
  BrioFileDropComponent,
  BrioIconButtonComponent,
  BrioIconComponent,
  BrioMenuComponent,
  BrioSelectComponent,
  BrioSkeletonComponent,
  BrioStateComponent,
  BrioTooltipDirective,
  FormatDatePipe,
];
