/** Fields whose text is lost with them. What is only searched for, or turns the pages of a list, is not. */
const written =
  'textarea, [contenteditable], input:not([type=search], [type=radio], [type=checkbox], [role=combobox], br-pagination *)';

/** The fields of a panel or tab that were typed into. */
export class WrittenFields extends Set<HTMLElement> {
  note(target: EventTarget | null): void {
    if ((target as HTMLElement).matches(written)) this.add(target as HTMLElement);
  }
}

export const isFilled = (field: HTMLElement) => !!((field as HTMLInputElement).value ?? field.textContent);
