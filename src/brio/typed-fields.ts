/** Fields whose text is lost when they are removed. Searches and the page number of a list don't count. */
const textFields =
  'textarea, [contenteditable], input:not([type=search], [type=radio], [type=checkbox], [role=combobox], br-pagination *)';

/** The fields of a panel or tab that the user has typed into. */
export class TypedFields extends Set<HTMLElement> {
  track(target: EventTarget | null): void {
    if ((target as HTMLElement).matches(textFields)) this.add(target as HTMLElement);
  }
}

export const isFilled = (field: HTMLElement) => !!((field as HTMLInputElement).value ?? field.textContent);
