/*
 * Keeps the filters and paging of one audit log list and loads its entries. The setters change the
 * state, refresh turns it into request parameters, and the result goes out through the stream and
 * the signals. Requests are numbered, so that only the newest may change the list. The setters for
 * reference, type and subtype do not load anything, so refresh or show must follow them.
 */
import { Injectable, inject, signal } from '@angular/core';
import { BehaviorSubject, firstValueFrom } from 'rxjs';

import { LoaderService } from '@app/core/notices/loader.service';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { AuditLog } from '@app/domain/audit/audit';
import { AdminService } from '@app/domain/people/admin.service';

const initialFilters = { listAll: false, reference: '', type: '', subType: '', searchQuery: '' };

/** A filtered list of the audit log. Each widget provides its own instance. */
@Injectable()
export class AuditLogService {
  readonly page = signal(1);
  readonly pageSize = signal(5);
  readonly total = signal(0);
  readonly loading = signal(false);
  readonly failure = signal<string | null>(null);
  readonly auditLogOutputStream$ = new BehaviorSubject<AuditLog[]>([]);
  private readonly admin = inject(AdminService);
  private readonly loader = inject(LoaderService);
  private readonly toaster = inject(ToasterService);
  private filters = initialFilters;
  /**
   * Goes up with each refresh and each new reference. A response whose number is no longer the
   * latest is ignored.
   */
  private latestRequest = 0;

  /**
   * Pass false to change several settings first and then load once.
   */
  setPage(page: number, refreshOnChange = true): void {
    this.page.set(page);
    if (refreshOnChange) void this.refresh();
  }

  /** Also returns to page 1. */
  setPageSize(pageSize: number, refreshOnChange = true): void {
    this.pageSize.set(pageSize);
    this.setPage(1, refreshOnChange);
  }

  /** Loads a page; called by the pagination. */
  async show(page: number, pageSize = this.pageSize()): Promise<void> {
    this.pageSize.set(pageSize);
    this.page.set(page);
    await this.refresh();
  }

  /** Sets the record whose entries are listed. A change empties the list and drops pending responses. */
  setReference(reference: string): void {
    if (reference === this.filters.reference) return;
    this.filters = { ...this.filters, reference };
    // Makes the number of a running request outdated, so its entries cannot appear under the new
    // reference.
    this.latestRequest++;
    this.page.set(1);
    this.total.set(0);
    this.auditLogOutputStream$.next([]);
  }

  setType(type: string): void {
    this.filters = { ...this.filters, type };
  }

  setSubType(subType: string): void {
    this.filters = { ...this.filters, subType };
  }

  transformParameters(): object {
    // listAll is taken out first, as the filter for empty texts would drop it when it is false.
    const { listAll, ...texts } = this.filters;
    // Empty filters are not sent. With only a reference set, the request has customPageSize, page,
    // listAll and reference.
    const nonEmpty = Object.fromEntries(Object.entries(texts).filter(([, text]) => text));
    return { customPageSize: this.pageSize(), page: this.page(), listAll, ...nonEmpty };
  }

  async refresh(): Promise<void> {
    const requestNumber = ++this.latestRequest;
    this.loading.set(true);
    this.failure.set(null);
    this.loader.setBusy();
    try {
      const { items, metadata } = await firstValueFrom(this.admin.getAuditLogs(this.transformParameters()));
      if (requestNumber !== this.latestRequest) return;
      this.total.set(metadata?.total ?? 0);
      // A page can lie beyond the end after the list has shrunk: with 5 entries and 5 per page,
      // page 2 is empty. Page 1 is then loaded through a new refresh. The check for a page above 1
      // prevents this from repeating.
      if (!items.length && this.total() && this.page() > 1) await this.show(1);
      else this.auditLogOutputStream$.next([...items]);
    } catch (failure) {
      if (requestNumber !== this.latestRequest) return;
      this.failure.set(messageOf(failure));
      this.toaster.error(messageOf(failure));
    } finally {
      // Runs for outdated requests too, so that each setBusy has its counterpart. The loading
      // signal belongs to the newest request, so an older one that ends first leaves it on.
      this.loader.unsetBusy();
      if (requestNumber === this.latestRequest) this.loading.set(false);
    }
  }
}
