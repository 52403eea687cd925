import { Component, computed, input } from '@angular/core';

import { ChecklistComponent } from '@app/core/forms/checklist.component';

/** Shows how strong the typed password is. The surrounding form decides whether it's accepted. */
@Component({
  selector: 'v-password-checkpoints, app-password-validation-checkpoints',
  imports: [ChecklistComponent],
  host: { class: 'block' },
  template: `
    <div class="mb-2.5 flex gap-1.5" aria-hidden="true">
      @for (bar of [1, 2, 3, 4]; track bar) {
        <span class="h-1 flex-1 rounded-full transition-colors duration-quick" [class]="barColor(bar)"></span>
      }
    </div>
    <app-checklist
      class="grid-cols-2"
      [checks]="[
        { text: 'At least 8 characters', met: passwordMinLength() },
        { text: 'A capital letter', met: passwordUpperCharacter() },
        { text: 'A lower-case letter', met: passwordLowerCharacter() },
        { text: 'A digit', met: passwordDigit() },
        { text: 'A special character', met: passwordSpecialCharacter() },
      ]"
    />
  `,
})
export class PasswordValidationCheckpointsComponent {
  readonly password = input<string | null>();

  readonly passwordMinLength = computed(() => (this.password() ?? '').length >= 8);
  readonly passwordUpperCharacter = computed(() => this.has(/[A-Z]/));
  readonly passwordLowerCharacter = computed(() => this.has(/[a-z]/));
  readonly passwordDigit = computed(() => this.has(/\d/));
  /** A space or an ASCII punctuation character. */
  readonly passwordSpecialCharacter = computed(() => this.has(/[ -/:-@[-`{-~]/));
  readonly isStrong = computed(() => this.score() === 4);

  /** The lower-case letter is on the checklist, but doesn't count towards the score. */
  private readonly score = computed(
    () =>
      [
        this.passwordMinLength(),
        this.passwordUpperCharacter(),
        this.passwordDigit(),
        this.passwordSpecialCharacter(),
      ].filter(Boolean).length,
  );

  /** The colour of one of the four bars. */
  barColor(bar: number): string {
    if (bar > this.score()) return 'bg-sunken';
    return ['bg-error', 'bg-warning', 'bg-warning', 'bg-success'][this.score() - 1];
  }

  private has(characters: RegExp): boolean {
    return characters.test(this.password() ?? '');
  }
}
