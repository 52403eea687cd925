/*
 * Turns each text into a portrait that holds both the decision between picture and initials and
 * the initials themselves, and the template renders one of the two. A single listener on the host
 * receives the clicks of all portraits as they bubble up.
 */
import { Component, booleanAttribute, computed, input, output } from '@angular/core';

/** Portraits of people or companies: a web link is shown as a picture, a name as its initials. */
@Component({
  selector: 'br-avatar',
  host: { '(click)': 'handleClick($event)' },
  template: `
    <span class="br-avatar-group">
      @for (portrait of portraits(); track $index) {
        <span class="br-avatar">
          @if (portrait.isPicture) {
            <img alt="" [class]="'br-avatar-icon ' + classes()" [src]="portrait.text" />
          } @else {
            <span
              role="img"
              [class]="'br-avatar-initials ' + classes()"
              [attr.aria-label]="portrait.text || 'Unnamed'"
              >{{ portrait.initials }}</span
            >
          }
        </span>
      }
    </span>
  `,
})
export class BrioAvatarComponent {
  readonly avatars = input<readonly string[]>([]);
  readonly size = input<'xs' | 'sm' | 'md' | 'lg' | 'xl' | '2xl'>('md');
  readonly variant = input<'round' | 'square'>('round');
  readonly grouped = input(false, { transform: booleanAttribute });
  /**
   * Added to each picture or initials element, next to the shape and size classes.
   */
  readonly class = input('');
  /** Reports clicks on pictures, not on initials. */
  readonly onClick = output<MouseEvent>();

  protected readonly classes = computed(() => `br-avatar-${this.variant()} br-avatar-${this.size()} ${this.class()}`);
  protected readonly portraits = computed(() =>
    this.avatars().map((text) => ({ text, isPicture: isWebLink(text), initials: initialsOf(text) })),
  );

  protected handleClick(event: MouseEvent): void {
    // The target is the innermost element clicked, so this leaves out initials and the space
    // between portraits.
    if (event.target instanceof HTMLImageElement) this.onClick.emit(event);
  }
}

/**
 * The URL constructor throws on a text that it can't parse, so canParse has to come first. A
 * relative path has no base here and fails that test.
 */
function isWebLink(text: string): boolean {
  return URL.canParse(text) && /^https?:$/.test(new URL(text).protocol);
}

/**
 * Takes the first character of at most two words. The filter drops the empty strings that repeated
 * spaces leave, and spreading a word keeps a character outside the basic Unicode range whole. A
 * blank name gives an empty string.
 */
function initialsOf(name: string): string {
  const words = name.split(' ').filter(Boolean);
  return words
    .slice(0, 2)
    .map((word) => [...word][0])
    .join('');
}
