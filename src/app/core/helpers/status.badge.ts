import { Directive, Signal } from '@angular/core';

import { EnumFormatterPipe } from '@app/core/format/enum-formatter.pipe';

export type BadgeKind = 'success' | 'warning' | 'error' | 'info' | 'light' | 'dark' | 'secondary';
export type Badge = readonly [text: string, kind: BadgeKind];
/** `satisfies Badges<Status>`: one for each state. */
export type Badges<State extends string = string> = Readonly<Record<State, Badge>>;

/** Makes its element a badge of the kit: the text and all classes are the badge's. */
@Directive({ host: { '[attr.class]': '"br-badge text-sm br-badge-" + badge()[1]', '[textContent]': 'badge()[0]' } })
export abstract class StatusBadge {
  protected abstract readonly badge: Signal<Badge>;
}

/** The badge of a state; a state that the table lacks shows under its own name. */
export function badgeOf(badges: Badges, state: string | null | undefined): Badge {
  return badges[state ?? ''] ?? [new EnumFormatterPipe().transform(state), 'error'];
}
