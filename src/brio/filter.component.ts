import { NgTemplateOutlet } from '@angular/common';
import { Component, booleanAttribute, computed, input } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { NgSelectModule } from '@ng-select/ng-select';

import { BrioButtonDirective } from './button.directive';
import { provideControl } from './control';
import { BrioFieldComponent } from './field.component';
import { BrioIconComponent } from './icon.component';
import { BrioRingComponent } from './ring.component';
import { BrioSelectComponent } from './select.component';

/**
 * Filters a list by what is selected, and turns teal when set. Without a selection the value is `null`, or the value of `all`,
 * whose option may be left out; with `multiple` it is an empty list.
 * For dates there is `br-date-filter`, for custom fields `br-filter-card`.
 */
@Component({
  selector: 'br-filter',
  imports: [
    BrioButtonDirective,
    BrioFieldComponent,
    BrioIconComponent,
    BrioRingComponent,
    FormsModule,
    NgSelectModule,
    NgTemplateOutlet,
  ],
  providers: [provideControl(() => BrioFilterComponent)],
  host: { class: 'block shrink-0' },
  templateUrl: './select.component.html',
})
export class BrioFilterComponent extends BrioSelectComponent {
  override readonly hideLabel = input(true, { transform: booleanAttribute });
  readonly all = input<unknown>(null);

  protected override readonly isFilter = true;
  protected override readonly listedOptions = computed(() =>
    this.options().filter(({ value }) => value !== this.all()),
  );
  protected override readonly selectedValue = computed(() => (this.value() === this.all() ? null : this.value()));

  protected override enter(value: unknown): void {
    super.enter(value ?? this.all());
  }
}
