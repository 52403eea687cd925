/*
 * Shows an onboarding status as a badge, with a formatted label and a colour that follow the
 * status input.
 */
import { Directive, computed, input } from '@angular/core';

import { EOnboardingStatusV4 } from './onboarding.record';
import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';
import { Badge, BadgeKind, StatusBadge } from '@app/core/helpers/status.badge';

/**
 * The satisfies clause makes a status without a kind a compile error. Null or unknown values
 * aren't found here and get 'light'.
 */
const kinds = {
  [EOnboardingStatusV4.IN_PROGRESS]: 'warning',
  [EOnboardingStatusV4.USER_COMPLETED]: 'secondary',
  [EOnboardingStatusV4.APPROVED]: 'success',
  [EOnboardingStatusV4.REJECTED]: 'error',
} satisfies Record<EOnboardingStatusV4, BadgeKind>;

@Directive({ selector: '[onboardingStatus]' })
export class OnboardingStatusDirective extends StatusBadge {
  readonly status = input<string | null>();
  protected readonly badge = computed((): Badge => [
    new EnumFormatterPipe().transform(this.status()),
    kinds[this.status() as EOnboardingStatusV4] ?? 'light',
  ]);
}
