import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

import { OnboardingBannerComponent } from '../../banners/onboarding-banner/onboarding-banner.component';
import { MainFrame } from '../../main/main.frame';
import { MfaTrackerComponent } from '../../mfa-tracker/mfa-tracker.component';
import { HeaderComponent } from '../header/header.component';
import { SidebarComponent } from '../sidebar/sidebar.component';

/** The new frame: products, their offerings, header and page. */
@Component({
  selector: 'v-main',
  imports: [HeaderComponent, MfaTrackerComponent, OnboardingBannerComponent, RouterOutlet, SidebarComponent],
  templateUrl: './main.component.html',
})
export class MainComponent extends MainFrame {}
