/*
 * Loads a client's order figures, payment settings and the vendor list together, and shows them in
 * three panels. Each result lands in its own signal, and resetVendors combines two of them by
 * marking the vendors that the saved settings disable. Ticking a vendor changes only the local
 * list until it is saved, and cancelling rebuilds that list from the saved settings. Both the
 * switch and the vendor save read the settings again before they send anything, since these may
 * have changed after the page loaded.
 */
import { Component, OnInit, booleanAttribute, computed, inject, input, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { FormatDatePipe } from '@app/core/format/format-date.pipe';
import { mergeListChanges } from '@app/core/helpers/changes';
import { oneAtATime } from '@app/core/helpers/one.at.a.time';
import { isSameId } from '@app/core/lists/by.id';
import { ToasterService } from '@app/core/notices/toaster.service';
import { messageOf } from '@app/core/requests/failure';
import type { UserRecord } from '@app/core/session/user.record';
import { AdminService, type PaymentSetting } from '@app/domain/people/admin.service';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioSkeletonComponent } from '@brio/skeleton.component';
import { BrioStateComponent } from '@brio/state.component';
import { BrioSwitchComponent } from '@brio/switch.component';
import { EditPanelComponent } from '../edit-panel.component';

interface Vendor {
  id: number;
  name?: string;
  /**
   * Worked out here: load starts it at false, then resetVendors derives it from
   * autoFxDisabledVendors. While editing, it holds the unsaved choice.
   */
  disabled: boolean;
}

/** Whether a client's exchanges are pre-booked, and which vendors automatic FX may use. */
@Component({
  selector: 'app-pre-booking',
  imports: [BrioCheckboxComponent, BrioSkeletonComponent, BrioStateComponent, BrioSwitchComponent, EditPanelComponent],
  host: { class: 'flex flex-col gap-6 text-control' },
  template: `
    <app-edit-panel heading="Orders so far">
      <dl>
        @if (loading()) {
          <br-skeleton class="py-3" rows="5" />
        }
        @for (row of analytics(); track row.name) {
          <div class="flex min-h-row items-center justify-between gap-6 border-b border-line">
            <dt>{{ row.name }}</dt>
            <dd>{{ row.text }}</dd>
          </div>
        } @empty {
          @if (!loading()) {
            <p class="py-3 text-ink-soft">
              {{ analytics() ? 'No figures yet.' : 'These figures did not load.' }}
            </p>
          }
        }
      </dl>
    </app-edit-panel>
    @if (userPaymentSetting(); as setting) {
      <app-edit-panel heading="Pre-book FX">
        <div class="flex min-h-row items-center justify-between border-b border-line py-2">
          <br-switch
            showState
            label="Pre-book exchanges"
            [checked]="!!setting.isPreBookFxEnabled"
            [disabled]="!allowEdit()"
            [busy]="switching.busy()"
            (checkedChange)="togglePreBookFx($event)"
          />
        </div>
      </app-edit-panel>
      <app-edit-panel
        heading="Automatic FX vendors"
        saveLabel="Save vendors"
        [allowEdit]="allowEdit() && !!vendorsList()"
        [busy]="saving.busy()"
        [(editMode)]="editing"
        (onUpdate)="updateDisabledProviders()"
        (onCancel)="resetVendors()"
      >
        @for (vendor of vendorsList(); track vendor.id) {
          <div class="flex min-h-row items-center justify-between gap-4 border-b border-line py-1">
            @if (editing()) {
              <br-checkbox
                [label]="vendor.name ?? 'Vendor ' + vendor.id"
                [checked]="!vendor.disabled"
                (checkedChange)="setAllowed(vendor, $event)"
              />
            } @else {
              <span>{{ vendor.name ?? 'Vendor ' + vendor.id }}</span>
            }
            <span [class]="vendor.disabled ? 'font-bold text-error' : 'text-ink-soft'">
              {{ vendor.disabled ? 'Not used' : 'Allowed' }}
            </span>
          </div>
        } @empty {
          <p class="py-3 text-ink-soft">{{ vendorsList() ? 'There are no vendors.' : 'The vendors did not load.' }}</p>
        }
      </app-edit-panel>
    } @else if (failure(); as text) {
      <br-state kind="failed" heading="The settings did not load" [text]="text" (action)="load()" />
    } @else if (!loading()) {
      <br-state heading="No settings" text="There are no payment settings for this client." />
    } @else {
      <br-skeleton rows="6" />
    }
  `,
})
export class PreBookingComponent implements OnInit {
  readonly user = input.required<UserRecord>();
  readonly allowEdit = input(false, { transform: booleanAttribute });

  private readonly admin = inject(AdminService);
  private readonly toaster = inject(ToasterService);
  private readonly datePipe = new FormatDatePipe();
  /**
   * Kept apart from `saving`, so that the switch and the vendor panel each show their own busy
   * state.
   */
  protected readonly switching = oneAtATime();
  protected readonly saving = oneAtATime();
  protected readonly editing = signal(false);
  /**
   * Starts as true, so that the first render shows skeletons and not "No settings".
   */
  protected readonly loading = signal(true);
  protected readonly failure = signal('');

  /**
   * Undefined means not loaded, while an empty object means loaded without figures. The template
   * words its message by that difference.
   */
  private readonly userOrderAnalytics = signal<Record<string, unknown> | undefined>(undefined);
  protected readonly userPaymentSetting = signal<PaymentSetting | undefined>(undefined);
  /**
   * Stays undefined until the vendors load, which also keeps their panel from being edited.
   */
  protected readonly vendorsList = signal<Vendor[] | undefined>(undefined);

  /**
   * Leaves out nested objects and lists, but keeps null, which shows as "-". A count of 0 shows as
   * "0", because `??` replaces only null and undefined. Keys ending in "At" are formatted as
   * dates.
   */
  protected readonly analytics = computed(() => {
    const record = this.userOrderAnalytics();
    return (
      record &&
      Object.entries(record)
        .filter(([, value]) => typeof value !== 'object' || value === null)
        .map(([key, value]) => ({
          name: labelOf(key),
          text: key.endsWith('At') ? this.datePipe.transform(value as string) : `${value ?? '-'}`,
        }))
    );
  });

  /**
   * The required `user` input has no value yet in the constructor, so loading has to wait for this
   * hook.
   */
  ngOnInit(): void {
    void this.load();
  }

  protected async load(): Promise<void> {
    const id = `${this.user().id}`;
    this.failure.set('');
    this.loading.set(true);
    // Waits for all three even if one fails, so that a failed request doesn't hide what the others
    // returned. Only a failure of the settings fills `failure`; the other two show theirs by
    // leaving their signal undefined.
    const [analytics, setting, vendors] = await Promise.allSettled([
      firstValueFrom(this.admin.getUserOrderAnalytics(id)),
      firstValueFrom(this.admin.getUserPaymentSetting(id)),
      firstValueFrom(this.admin.getVendorsList()),
    ]);
    this.loading.set(false);
    if (analytics.status === 'fulfilled') this.userOrderAnalytics.set(analytics.value.userRecord ?? {});
    if (vendors.status === 'fulfilled')
      this.vendorsList.set(vendors.value.vendorsList.map((vendor) => ({ ...vendor, disabled: false })));
    if (setting.status === 'rejected') return this.failure.set(messageOf(setting.reason));
    this.userPaymentSetting.set(setting.value.settings);
    // Has to follow both the vendors and the settings, as it reads the two signals. With vendors 1
    // and 2 and a saved list of [2], only vendor 2 ends up disabled.
    this.resetVendors();
  }

  /** Resets the vendors to the saved selection. */
  protected resetVendors(): void {
    // Without settings or a saved list, no vendor counts as disabled.
    const disabled = this.userPaymentSetting()?.autoFxDisabledVendors ?? [];
    this.vendorsList.update((vendors) =>
      vendors?.map((vendor) => ({ ...vendor, disabled: disabled.some((id) => isSameId(id, vendor.id)) })),
    );
  }

  /**
   * The checkbox is ticked for allowed vendors, hence the inversion. The changed vendor is copied,
   * so the objects already in the signal stay as they were.
   */
  protected setAllowed({ id }: Vendor, isAllowed: boolean): void {
    this.vendorsList.update((vendors) =>
      vendors?.map((vendor) => (vendor.id === id ? { ...vendor, disabled: !isAllowed } : vendor)),
    );
  }

  /** The back end toggles the setting, so the request is skipped if it already has the wanted value. */
  protected togglePreBookFx(isEnabled: boolean): Promise<void> {
    const id = `${this.user().id}`;
    return this.switching.run(async () => {
      try {
        // Compares with the stored value and not the one on screen. If the screen shows off but
        // the setting is already on, switching on sends no request, which would have turned it
        // off.
        const { settings } = await firstValueFrom(this.admin.getUserPaymentSetting(id));
        // Missing settings count as off, so that the comparison is between two booleans.
        const isAlreadySet = !!settings?.isPreBookFxEnabled === isEnabled;
        // Reading answers with `settings` and updating with `setting`, so the first is wrapped to
        // give both cases the same shape.
        const { setting } = isAlreadySet
          ? { setting: settings }
          : await firstValueFrom(this.admin.updateUserPaymentSetting(id));
        // Keeps the saved fields that the answer doesn't contain. An undefined answer adds
        // nothing.
        this.userPaymentSetting.update((saved) => saved && { ...saved, ...setting });
        this.toaster.success('Pre-book FX status updated');
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }

  /** Needs the settings and the vendors to have loaded, as the request could otherwise allow every vendor again. */
  protected updateDisabledProviders(): Promise<void> {
    return this.saving.run(async () => {
      const [setting, vendors] = [this.userPaymentSetting(), this.vendorsList()];
      if (!setting || !vendors) return this.toaster.error('The vendors did not load. Please try again.');
      // The back end stores the vendors that are not allowed, so the ticked ones are left out of
      // the request.
      const disabledIds = vendors.filter(({ disabled }) => disabled).map(({ id }) => id);
      try {
        // Another user may have saved a different list since this page loaded, so the merge needs
        // the current one.
        const { settings: current } = await firstValueFrom(this.admin.getUserPaymentSetting(`${this.user().id}`));
        // The order of the lists matters: the one just read, the one this page last knew as saved,
        // then the selection made here.
        const disabledVendors = mergeListChanges(
          current?.autoFxDisabledVendors ?? [],
          setting.autoFxDisabledVendors ?? [],
          disabledIds,
        );
        await firstValueFrom(this.admin.updateDisabledVendors({ disabledVendors, companyId: setting.id }));
        // Runs only after the request succeeds, and before resetVendors, which rebuilds the ticks
        // from this list. If the request fails, the panel stays in edit mode with the selection
        // intact.
        this.userPaymentSetting.update((saved) => saved && { ...saved, autoFxDisabledVendors: disabledVendors });
        this.resetVendors();
        this.editing.set(false);
      } catch (failure) {
        this.toaster.error(messageOf(failure));
      }
    });
  }
}

/** Turns "completedOrders" into "Completed orders". */
function labelOf(name: string): string {
  // "lastOrderAt" loses its ending, is split into "last Order" and becomes "last order". The
  // ending has to go first, while its capital still marks it.
  const label = name
    .replace(/At$/, '')
    .replace(/([A-Z])/g, ' $1')
    .toLowerCase();
  return label.charAt(0).toUpperCase() + label.slice(1);
}
