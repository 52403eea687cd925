import { DOCUMENT, DestroyRef, ElementRef, Injector, Service, afterNextRender, inject } from '@angular/core';
import type { WritableSignal } from '@angular/core';

/** A collapsible section, which hides its fields while closed. */
export abstract class Fold {
  abstract readonly open: WritableSignal<boolean>;
  abstract readonly element: HTMLElement;
}

/** Something that the user enters or chooses. */
export interface Entry {
  /** Whether it mustn't be sent as it is. */
  readonly isFaulty: boolean;
  /** Shows why, and takes the focus. */
  refuse(): void;
}

interface Place {
  field: Entry;
  element: HTMLElement;
  fold: Fold | null;
}

/** In milliseconds. Later clicks are deliberate, however long the system waits for the second click of a double click. */
const DOUBLE = 600;

/**
 * While a field is invalid, nothing is sent: a click on a main button is blocked, and leads to that field. This also works
 * without a form, and if the page itself doesn't check. The second click of a double click is blocked too, as it could hit a
 * button that has replaced the first.
 */
@Service()
export class FaultyFields {
  private readonly places = new Set<Place>();
  private readonly injector = inject(Injector);
  private pressedAt = -DOUBLE;

  /** Registers a field for as long as it exists. */
  static watch(field: Entry): void {
    const { places } = inject(FaultyFields);
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const place = { field, element, fold: inject(Fold, { optional: true }) };
    places.add(place);
    inject(DestroyRef).onDestroy(() => places.delete(place));
  }

  constructor() {
    const document = inject(DOCUMENT);
    const hold = (press: MouseEvent) => this.hold(press);
    document.addEventListener('click', hold, true);
    inject(DestroyRef).onDestroy(() => document.removeEventListener('click', hold, true));
  }

  private hold(press: MouseEvent): void {
    const isDouble = press.detail > 1 && press.timeStamp - this.pressedAt < DOUBLE;
    const pressed = press.target as Element;
    // A click that only closed a calendar or an explanation doesn't start a double click.
    this.pressedAt = pressed.matches('.cdk-overlay-transparent-backdrop') ? -DOUBLE : press.timeStamp;
    const button = pressed.closest('button');
    const isSubmit = button?.type === 'submit' && !!button.form;
    if (!button || !(isSubmit || button.matches('[data-main]'))) return;
    if (isDouble) return stop(press);
    const [first] = [...this.places]
      .filter((place) => place.field.isFaulty && isSentBy(button, shownOf(place)) && isReachable(shownOf(place)))
      .sort((one, other) => (comesBefore(shownOf(one), shownOf(other)) ? -1 : 1));
    if (!first) return;
    stop(press);
    first.fold?.open.set(true);
    afterNextRender(() => first.field.refuse(), { injector: this.injector });
  }
}

function stop(press: Event): void {
  press.preventDefault();
  press.stopPropagation();
}

/** The field, or the closed section that hides it. */
function shownOf({ element, fold }: Place): HTMLElement {
  return fold && !fold.open() ? fold.element : element;
}

/**
 * A form submits all its fields. Without one, a button sends what comes before it in its panel or page; what follows belongs to
 * another step. Fields in a form or section with a button of its own belong to that button.
 */
export function isSentBy(button: HTMLButtonElement, field: HTMLElement): boolean {
  const form = field.closest('form');
  if (button.form) return button.form === form;
  const section = field.closest('section');
  const hasOwnButton =
    [...(form?.elements ?? [])].some((one) => (one as HTMLButtonElement).type === 'submit') ||
    (!section?.contains(button) &&
      [...(section?.querySelectorAll('[data-main]') ?? [])].some((one) => comesBefore(field, one)));
  const ground = button.closest('br-panel, cdk-dialog-container, main');
  return !hasOwnButton && !!ground?.contains(field) && !field.contains(button) && comesBefore(field, button);
}

function isReachable(field: HTMLElement): boolean {
  return field.checkVisibility({ visibilityProperty: true }) && !field.closest('[inert]');
}

function comesBefore(one: Element, other: Element): boolean {
  return !!(one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING);
}
