import { Directive, Signal } from '@angular/core';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';

export type BadgeKind = 'success' | 'warning' | 'error' | 'info' | 'light' | 'dark' | 'secondary';
export type Badge = readonly [text: string, kind: BadgeKind];
/** A badge for each state: `satisfies Badges<Status>`. */
export type Badges<State extends string = string> = Readonly<Record<State, Badge>>;

/** Turns its element into a badge of the kit, replacing its text and all of its classes. */
@Directive({ host: { '[attr.class]': '"br-badge text-sm br-badge-" + badge()[1]', '[textContent]': 'badge()[0]' } })
export abstract class StatusBadge {
  protected abstract readonly badge: Signal<Badge>;
}

/** Returns the badge for a state. States missing from the table appear under their own name. */
export function badgeOf(badges: Badges, state: string | null | undefined): Badge {
  return badges[state ?? ''] ?? [new EnumFormatterPipe().transform(state), 'error'];
}
