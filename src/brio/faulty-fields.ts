import { DOCUMENT, DestroyRef, ElementRef, Injector, Service, afterNextRender, inject } from '@angular/core';
import type { WritableSignal } from '@angular/core';

/** A collapsible section, which hides its fields while closed. */
export abstract class CollapsibleSection {
  abstract readonly open: WritableSignal<boolean>;
  abstract readonly element: HTMLElement;
}

/** Something that the user enters or chooses. */
export interface ValidatedField {
  /** Whether it mustn't be sent as it is. */
  readonly isFaulty: boolean;
  /** Shows why, and takes the focus. */
  showError(): void;
}

interface RegisteredField {
  field: ValidatedField;
  element: HTMLElement;
  section: CollapsibleSection | null;
}

/** In milliseconds. Later clicks are deliberate, however long the system waits for the second click of a double click. */
const DOUBLE_CLICK_TIME = 600;

/**
 * While a field is invalid, nothing is sent: a click on a main button is blocked, and leads to that field. This also works
 * without a form, and if the page itself doesn't check. The second click of a double click is blocked too, as it could hit a
 * button that has replaced the first.
 */
@Service()
export class FaultyFields {
  private readonly fields = new Set<RegisteredField>();
  private readonly injector = inject(Injector);
  private lastClickAt = -DOUBLE_CLICK_TIME;

  /** Registers a field for as long as it exists. */
  static register(field: ValidatedField): void {
    const { fields } = inject(FaultyFields);
    const element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    const registered = { field, element, section: inject(CollapsibleSection, { optional: true }) };
    fields.add(registered);
    inject(DestroyRef).onDestroy(() => fields.delete(registered));
  }

  constructor() {
    const document = inject(DOCUMENT);
    const listener = (click: MouseEvent) => this.checkClick(click);
    document.addEventListener('click', listener, true);
    inject(DestroyRef).onDestroy(() => document.removeEventListener('click', listener, true));
  }

  private checkClick(click: MouseEvent): void {
    const isDouble = click.detail > 1 && click.timeStamp - this.lastClickAt < DOUBLE_CLICK_TIME;
    const target = click.target as Element;
    // A click that only closed a calendar or an explanation doesn't start a double click.
    this.lastClickAt = target.matches('.cdk-overlay-transparent-backdrop') ? -DOUBLE_CLICK_TIME : click.timeStamp;
    const button = target.closest('button');
    const isSubmit = button?.type === 'submit' && !!button.form;
    if (!button || !(isSubmit || button.matches('[data-main]'))) return;
    if (isDouble) return stopEvent(click);
    const [firstFaulty] = [...this.fields]
      .filter(
        (registered) =>
          registered.field.isFaulty &&
          isSentBy(button, visibleElementOf(registered)) &&
          isReachable(visibleElementOf(registered)),
      )
      .sort((a, b) => (comesBefore(visibleElementOf(a), visibleElementOf(b)) ? -1 : 1));
    if (!firstFaulty) return;
    stopEvent(click);
    firstFaulty.section?.open.set(true);
    afterNextRender(() => firstFaulty.field.showError(), { injector: this.injector });
  }
}

function stopEvent(event: Event): void {
  event.preventDefault();
  event.stopPropagation();
}

/** The field, or the closed section that hides it. */
function visibleElementOf({ element, section }: RegisteredField): HTMLElement {
  return section && !section.open() ? section.element : element;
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
    [...(form?.elements ?? [])].some((element) => (element as HTMLButtonElement).type === 'submit') ||
    (!section?.contains(button) &&
      [...(section?.querySelectorAll('[data-main]') ?? [])].some((mainButton) => comesBefore(field, mainButton)));
  const container = button.closest('br-panel, cdk-dialog-container, main');
  return !hasOwnButton && !!container?.contains(field) && !field.contains(button) && comesBefore(field, button);
}

function isReachable(field: HTMLElement): boolean {
  return field.checkVisibility({ visibilityProperty: true }) && !field.closest('[inert]');
}

function comesBefore(a: Element, b: Element): boolean {
  return !!(a.compareDocumentPosition(b) & Node.DOCUMENT_POSITION_FOLLOWING);
}
