/*
 * Lets the client tick products and stores the ticked titles, with at least one needed to
 * continue. The form has one checkbox per product, keyed by its title, and `selectedProducts`
 * derives the choice from it for the label, the check and the save. The form's dirty flag records
 * whether there are changes to save: ticking sets it, and a successful save clears it. Both ways
 * out of the step wait for their result and emit nothing if the component has been destroyed
 * meanwhile.
 */
import { Component, inject, output } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';

import { products } from '@app/domain/onboarding/onboarding.data';
import type { EProduct } from '@app/domain/onboarding/onboarding.record';
import { getOnboardingSelectedProducts } from '@app/domain/onboarding/onboarding.v4.selector';
import { OnboardingSheetComponent } from '@app/platform/onboarding/onboarding-sheet.component';
import { SectionStep } from '@app/platform/onboarding/section.step';
import { saveOrAskToLeave } from '@app/platform/save.before.leaving';
import { BrioButtonComponent } from '@brio/button.component';
import { BrioCheckboxComponent } from '@brio/checkbox.component';
import { BrioNeededComponent } from '@brio/needed.component';
import { Unsaved } from '@brio/unsaved';

/** Asks which products the company wants to use. */
@Component({
  selector: 'v-product-selection',
  imports: [
    BrioNeededComponent,
    BrioButtonComponent,
    BrioCheckboxComponent,
    OnboardingSheetComponent,
    ReactiveFormsModule,
  ],
  host: { class: 'contents' },
  template: `
    <v-onboarding-sheet
      heading="What will you use Lumra for?"
      lead="Choose all that apply. You can add others later."
      note=""
      [busy]="saves.busy()"
      (back)="goBack()"
      (next)="submitProductSelection()"
    >
      @let toggleLabel = getLabel();
      <div class="mb-4 flex justify-end">
        <br-button size="sm" variant="secondary" [label]="toggleLabel" (onClick)="selectAll()" />
      </div>
      <br-needed text="Choose at least one." [missing]="!selectedProducts().length">
        <div class="grid gap-4 sm:grid-cols-2" [formGroup]="productSelectionForm">
          @for (product of products; track product.title) {
            <div
              class="relative flex items-start gap-4 rounded-lg border bg-raised p-4 transition-colors duration-quick hover:border-line-strong"
              [class]="getFieldValue(product.title) ? 'border-brand' : 'border-line'"
            >
              <img class="size-10" [src]="product.imgSrc" [alt]="product.imgAlt" />
              <span class="min-w-0 flex-1">
                <b class="block">{{ product.title }}</b>
                <span class="text-sm text-ink-soft" [innerHTML]="product.body"></span>
              </span>
              <br-checkbox
                hideLabel
                class="[&_label]:static [&_label]:after:absolute [&_label]:after:inset-0 [&_label]:after:cursor-pointer"
                [label]="product.title"
                [formControlName]="product.title"
              />
            </div>
          }
        </div>
      </br-needed>
    </v-onboarding-sheet>
  `,
})
export class ProductSelectionComponent extends SectionStep {
  readonly onPrevious = output<void>();

  private readonly unsaved = inject(Unsaved);
  protected readonly products = products;
  /**
   * The keys are product titles, so titles must be unique: two equal ones would share a single
   * control.
   */
  readonly productSelectionForm: FormGroup<Record<string, FormControl<boolean>>>;

  constructor() {
    super();
    // Read once to fill the form. Later changes in the store don't alter the boxes, so they can't
    // overwrite what the client is ticking.
    const selected: readonly string[] = this.store.selectSignal(getOnboardingSelectedProducts)();
    this.productSelectionForm = new FormGroup(
      Object.fromEntries(
        products.map(({ title }) => [title, new FormControl(selected.includes(title), { nonNullable: true })]),
      ),
    );
  }

  getFieldValue(product: string): boolean {
    // Expects a title from `products`; another string has no control to read.
    return this.productSelectionForm.controls[product].value;
  }

  protected getLabel(): string {
    // One ticked product is enough for "Remove All", so from a partial choice it takes two clicks
    // to select everything.
    return this.selectedProducts().length ? 'Remove All' : 'Select All';
  }

  protected selectAll(): void {
    // Worked out before the loop, because the first `setValue` already changes what
    // `selectedProducts` returns. With none ticked it is true and ticks all; with one or more it
    // is false and clears all.
    const isSelected = !this.selectedProducts().length;
    for (const control of Object.values(this.productSelectionForm.controls)) control.setValue(isSelected);
    // Setting values from code doesn't mark a form as dirty, so without this the change wouldn't
    // count as unsaved input.
    this.productSelectionForm.markAsDirty();
  }

  protected async goBack(): Promise<void> {
    if ((await saveOrAskToLeave(this, this.unsaved)) && !this.destroyRef.destroyed) this.onPrevious.emit();
  }

  protected async submitProductSelection(): Promise<void> {
    // With nothing ticked the step stays where it is, without a request. Otherwise the choice is
    // saved even if it wasn't changed, and the client continues only after that succeeds.
    if (this.selectedProducts().length && (await this.saveSelection()) && !this.destroyRef.destroyed)
      this.onContinue.emit();
  }

  protected override hasUnsavedInput(): boolean {
    // An empty choice doesn't count as unsaved, because the step doesn't accept one: clearing all
    // the boxes and leaving keeps the products stored before.
    return this.productSelectionForm.dirty && !!this.selectedProducts().length;
  }

  override async saveTypedInput(): Promise<boolean> {
    // Returns true if there is nothing to save, and otherwise whether saving succeeded.
    return !this.hasUnsavedInput() || this.saveSelection();
  }

  private async saveSelection(): Promise<boolean> {
    const isSaved = await this.saves.save({ selectedProducts: this.selectedProducts() as EProduct[] });
    // After a failure the form stays dirty, so the choice still counts as unsaved and can be saved
    // later.
    if (isSaved) this.productSelectionForm.markAsPristine();
    return isSaved;
  }

  protected selectedProducts(): string[] {
    // Follows the order of `products`, not the order of clicking: ticking the third and then the
    // first gives the first, then the third.
    return products.map(({ title }) => title).filter((title) => this.getFieldValue(title));
  }
}
