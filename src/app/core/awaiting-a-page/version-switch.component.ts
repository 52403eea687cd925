/*
 * Shows banners that switch between an old and a new layout, one for the whole platform and one
 * for a single page. On init, both read the stored choice from localStorage, take the new layout
 * if there is none, and apply it at once. The platform's banner hands the choice to the function
 * from `interfaceChoice`, while the page's banner emits it to its parent. Hiding a banner only
 * sets a signal, so it's back when the component is next created.
 */
import { Component, OnInit, input, output, signal } from '@angular/core';

import { interfaceChoice } from '@app/core/state/interface.choice';
import { BrioBannerComponent } from '@brio/banner.component';
import { BrioButtonComponent } from '@brio/button.component';

/** Offers to switch the whole platform to the other interface generation. */
@Component({
  selector: 'v-platform-version-switch',
  imports: [BrioBannerComponent, BrioButtonComponent],
  host: { class: 'sticky top-0 z-header block' },
  template: `
    @if (showBanner()) {
      <br-banner kind="info">
        <div class="flex flex-wrap items-center gap-3">
          <span class="mr-auto">{{
            showNewUI()
              ? 'You are currently using the new layout for Lumra Platform.'
              : 'We are working on a new layout for Lumra Platform. Do you want to try?'
          }}</span>
          <br-button label="Hide" variant="gray" size="small" (onClick)="showBanner.set(false)" />
          <br-button
            variant="dark"
            size="small"
            [label]="showNewUI() ? 'Switch to old layout' : 'Try new layout'"
            (onClick)="changeView(!showNewUI())"
          />
        </div>
      </br-banner>
    }
  `,
})
export class PlatformVersionSwitchComponent implements OnInit {
  protected readonly showNewUI = signal(true);
  protected readonly showBanner = signal(true);
  private readonly chooseInterface = interfaceChoice();

  ngOnInit(): void {
    // Storage holds text, hence the comparison: a missing or empty entry counts as the new layout,
    // and anything but 'true' as the old one.
    this.changeView((localStorage.getItem('showNewUI') || 'true') === 'true');
  }

  changeView(showNewUI: boolean): void {
    this.showNewUI.set(showNewUI);
    this.chooseInterface(showNewUI);
  }
}

/** Offers the other layout of a page, and stores the choice under the page's name. */
@Component({
  selector: 'v-feature-version-switch',
  imports: [BrioBannerComponent, BrioButtonComponent],
  template: `
    @if (showBanner()) {
      <br-banner kind="info">
        <div class="flex flex-wrap items-center gap-3">
          <span class="mr-auto">
            @if (viewBannerState() === 'old') {
              We are working on a new layout for {{ pageName() }}. Do you want to try?
            } @else if (viewBannerState() === 'new') {
              You are currently using the new layout for {{ pageName() }}.
            }
          </span>
          <br-button label="Hide" variant="gray" size="sm" (onClick)="showBanner.set(false)" />
          @if (viewBannerState() === 'new') {
            <br-button label="Switch to old layout" variant="gray" size="sm" (onClick)="changeView('old')" />
          } @else if (viewBannerState() === 'old') {
            <br-button label="Try new layout" variant="gray" size="sm" (onClick)="changeView('new')" />
          }
        </div>
      </br-banner>
    }
  `,
})
export class VersionSwitchComponent implements OnInit {
  readonly pageName = input.required<string>();
  readonly onViewChange = output<string>();

  protected readonly viewBannerState = signal('new');
  protected readonly showBanner = signal(true);

  ngOnInit(): void {
    // Read here and not in a field initialiser, because a required input has no value until the
    // parent has set it.
    this.viewBannerState.set(localStorage.getItem(this.pageName()) || 'new');
    // Emitted without a click too, so that the parent learns which layout to show first.
    this.onViewChange.emit(this.viewBannerState());
  }

  changeView(state: 'new' | 'old'): void {
    this.viewBannerState.set(state);
    // The page's name is the whole key: pages of the same name share a choice, and renaming a page
    // forgets it.
    localStorage.setItem(this.pageName(), state);
    this.onViewChange.emit(state);
  }
}
