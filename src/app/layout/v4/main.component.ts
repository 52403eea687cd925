/*
 * Supplies the sidebar and the header as functions, and leaves the rest to MainFrame and the
 * template.
 */
import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

import { lazy } from '@brio/lazy';
import { ArrivingComponent } from '@app/core/pages/arriving.component';
import { MainFrame } from '@app/layout/main.frame';

/** The new frame: products, their offerings, header and page. */
@Component({
  selector: 'v-main',
  imports: [ArrivingComponent, RouterOutlet],
  templateUrl: './main.component.html',
})
export class MainComponent extends MainFrame {
  /**
   * The import runs when the function is called, not when this module loads; a static import here
   * would undo that.
   */
  protected readonly sidebar = () => lazy(import('./sidebar/sidebar.component')).then((m) => m.SidebarComponent);
  protected readonly header = () => lazy(import('./header.component')).then((m) => m.HeaderComponent);
}
