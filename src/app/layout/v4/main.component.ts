import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

import { OnboardingBannerComponent } from '@app/layout/onboarding-banner.component';
import { MainFrame } from '@app/layout/main.frame';
import { MfaTrackerComponent } from '@app/layout/mfa-tracker/mfa-tracker.component';
import { HeaderComponent } from './header.component';
import { SidebarComponent } from './sidebar/sidebar.component';

/** The new frame: products, their offerings, header and page. */
@Component({
  selector: 'v-main',
  imports: [HeaderComponent, MfaTrackerComponent, OnboardingBannerComponent, RouterOutlet, SidebarComponent],
  templateUrl: './main.component.html',
})
export class MainComponent extends MainFrame {}
