/*
 * Turns a value into rows and renders itself again, one level deeper, for each row that is nested.
 * Levels 0 and 1 start open and deeper ones closed, but closed ones are created too, so the value
 * must not contain itself.
 */
import { Component, computed, forwardRef, input, numberAttribute } from '@angular/core';

/** Shows a value as a tree, in which records and lists expand to their members. */
@Component({
  selector: 'app-object-tree',
  imports: [forwardRef(() => ObjectTreeComponent)],
  host: { class: 'block text-left' },
  template: `
    @for (member of members(); track member.name) {
      @if (member.isNested) {
        <details class="border-b border-line last:border-0" [open]="depth() < 2">
          <summary class="flex min-h-9 cursor-pointer items-center gap-2 rounded-sm py-1 font-bold hover:text-brand">
            {{ member.name }} <span class="text-sm font-normal text-ink-faint">{{ member.size }}</span>
          </summary>
          <app-object-tree class="mb-2 border-l border-line pl-4" [value]="member.value" [depth]="depth() + 1" />
        </details>
      } @else {
        <div class="flex min-h-9 flex-wrap items-center gap-x-4 border-b border-line py-1 last:border-0">
          @if (member.name) {
            <span class="text-ink-soft">{{ member.name }}</span>
          }
          <span class="ml-auto text-right wrap-anywhere">{{ member.value }}</span>
        </div>
      }
    }
  `,
})
export class ObjectTreeComponent {
  readonly value = input.required<unknown>();
  readonly depth = input(0, { transform: numberAttribute });

  /**
   * A plain value becomes a single row without a name. List items are numbered from 1: `['a', { b:
   * true }]` gives row 1 with "a" and a nested row 2 of size 1, whose own tree shows "Yes" for b.
   */
  protected readonly members = computed(() => {
    const value = this.value();
    if (!isNested(value)) return [{ name: '', value: valueText(value), isNested: false, size: '' }];
    return Object.entries(value).map(([name, memberValue]) => ({
      name: Array.isArray(value) ? `${Number(name) + 1}` : name,
      value: isNested(memberValue) ? memberValue : valueText(memberValue),
      isNested: isNested(memberValue),
      size: isNested(memberValue) ? `${Object.keys(memberValue).length}` : '',
    }));
  });
}

/**
 * `typeof null` is also "object", so the second test keeps `Object.keys` from throwing. The third
 * makes `[]` and `{}` plain values, which show a dash instead of an expander with nothing inside.
 */
const isNested = (value: unknown): value is object =>
  typeof value === 'object' && !!value && Object.keys(value).length > 0;

function valueText(value: unknown): string {
  if (value === true) return 'Yes';
  if (value === false) return 'No';
  // Only `null` and `undefined` are replaced by `??`, so 0 stays "0". Objects that get here have
  // no members and would otherwise print as "[object Object]".
  const text = typeof value === 'object' ? '' : `${value ?? ''}`;
  return text || '-';
}
