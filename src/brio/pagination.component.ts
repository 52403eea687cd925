import { CdkMenu, CdkMenuItemRadio, CdkMenuTrigger } from '@angular/cdk/menu';
import { Component, booleanAttribute, computed, input, linkedSignal, output } from '@angular/core';

import { BrioIconButtonComponent } from './icon-button.component';
import { BrioIconComponent } from './icon.component';
import { pagesAround } from './pages-around';

export interface BrioPageSize {
  value: number;
}

const formatNumber = (number: number) => number.toLocaleString('en');

/**
 * The pages of a list, counted from 1. It shows what the host passes in, and reports what the user selects. With `pageSizes`, the
 * user also chooses the number of rows per page. In a long list, or with `showInput`, the page can be typed.
 */
@Component({
  selector: 'br-pagination',
  imports: [BrioIconButtonComponent, BrioIconComponent, CdkMenu, CdkMenuItemRadio, CdkMenuTrigger],
  host: { class: '@container block' },
  templateUrl: './pagination.component.html',
})
export class BrioPaginationComponent {
  /** The name for screen readers. Two lists on one page need different names. */
  readonly label = input('Pages');
  readonly page = input.required<number>();
  readonly total = input.required<number>();
  readonly pageSize = input(10);
  readonly pageSizes = input<readonly BrioPageSize[]>([]);
  readonly showInput = input(false, { transform: booleanAttribute });
  readonly pageChange = output<number>();
  readonly pageSizeChange = output<number>();

  protected readonly pageCount = computed(() => Math.max(1, Math.ceil(this.total() / this.pageSize())));
  protected readonly hasPageField = computed(() => this.showInput() || this.pageCount() > 10);
  protected readonly sizes = computed(() =>
    this.pageSizes().map(({ value }) => ({ value, disabled: value > this.total() })),
  );
  protected readonly pages = computed(() => pagesAround(this.page(), this.pageCount()));
  protected readonly range = computed(() => {
    const [page, size, total] = [this.page(), this.pageSize(), this.total()];
    const [first, last] = [Math.min((page - 1) * size + 1, total), Math.min(page * size, total)];
    return `${formatNumber(first)} to ${formatNumber(last)} of ${formatNumber(total)}`;
  });
  protected readonly formatNumber = formatNumber;
  /** The text in the page field: the current page, or what the user is typing. */
  protected readonly typedPage = linkedSignal(() => `${this.page()}`);
  protected readonly isOutOfRange = computed(() => !this.isPage(Number(this.typedPage())));

  protected goTo(page: number): void {
    if (page !== this.page() && this.isPage(page)) this.pageChange.emit(page);
  }

  private isPage(page: number): boolean {
    return Number.isInteger(page) && page >= 1 && page <= this.pageCount();
  }
}
