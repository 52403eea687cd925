/*
 * Tests the text field inside a template-driven form, a reactive form and a plain two-way binding,
 * since each passes values and state differently. The helpers type and leave by dispatching DOM
 * events, then wait until Angular has settled. The assertions read the model, the visible text and
 * the description that assistive technology gets, mostly to pin down when an error may appear.
 */
import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FormControl, FormGroup, FormsModule, ReactiveFormsModule, Validators } from '@angular/forms';

import { BrioInputComponent } from './input.component';

const texts = { required: 'Enter your email address.', email: 'This is not an email address.' };

/**
 * A server message, once not empty, takes the place of the whole map of texts, because `||` falls
 * back to the map for an empty string.
 */
@Component({
  imports: [BrioInputComponent, FormsModule],
  template: `
    <form>
      <br-input label="Email" name="email" email required [error]="serverError() || texts" [(ngModel)]="email" />
      <button>Save</button>
    </form>
  `,
})
class TemplateFormComponent {
  readonly texts = texts;
  readonly email = signal('');
  readonly serverError = signal('');
}

@Component({
  imports: [BrioInputComponent],
  template: `<br-input label="Amount" [figure]="decimals()" [(value)]="amount" />`,
})
class AmountComponent {
  readonly decimals = signal(2);
  readonly amount = signal<number | null>(null);
}

@Component({
  imports: [BrioInputComponent, ReactiveFormsModule],
  template: `
    <form [formGroup]="form">
      <br-input label="Email" formControlName="email" [error]="texts" />
      <br-input label="Share" figure="share" formControlName="share" />
    </form>
  `,
})
class ReactiveFormComponent {
  readonly texts = texts;
  readonly form = new FormGroup({
    email: new FormControl('', [Validators.required, Validators.email]),
    share: new FormControl<number | null>(25),
  });
}

describe('BrioInputComponent', () => {
  const field = (fixture: ComponentFixture<unknown>, index = 0) =>
    fixture.nativeElement.querySelectorAll('input')[index] as HTMLInputElement;

  // Setting `value` from a script fires no event, so the input event has to be dispatched by hand
  // for the component to notice.
  async function type(fixture: ComponentFixture<unknown>, text: string, index = 0): Promise<void> {
    field(fixture, index).value = text;
    field(fixture, index).dispatchEvent(new Event('input'));
    await fixture.whenStable();
  }

  async function leave(fixture: ComponentFixture<unknown>): Promise<void> {
    field(fixture).dispatchEvent(new Event('blur'));
    await fixture.whenStable();
  }

  /** What a screen reader reads after the field's name. */
  function description(fixture: ComponentFixture<unknown>): string {
    // The attribute has to exist even without an error, or `split` would fail on null. An id whose
    // element isn't rendered counts as an empty text.
    const ids = field(fixture).getAttribute('aria-describedby')!.split(' ');
    return ids.map((id) => fixture.nativeElement.querySelector(`#${id}`)?.textContent.trim() ?? '').join('');
  }

  it('shows the error after the user has left the field', async () => {
    const fixture = TestBed.createComponent(TemplateFormComponent);
    await fixture.whenStable();
    await type(fixture, 'mara');
    // The address is already invalid here, but the user is still typing, so neither the text nor
    // the invalid state may show.
    expect([description(fixture), field(fixture).ariaInvalid]).toEqual(['', null]);
    await leave(fixture);
    expect([description(fixture), field(fixture).ariaInvalid]).toEqual([texts.email, 'true']);
    await type(fixture, 'mara@northgate.example');
    expect([description(fixture), field(fixture).ariaInvalid]).toEqual(['', null]);
  });

  it('moves nothing while the mouse button is down, and shows the error once it is released', async () => {
    const fixture = TestBed.createComponent(TemplateFormComponent);
    await fixture.whenStable();
    await type(fixture, 'mara');
    // The order matters: the button goes down before the field loses focus, as in a real click on
    // Save. An error that appeared in between could push the button away from under the pointer.
    window.dispatchEvent(new MouseEvent('mousedown'));
    await leave(fixture);
    expect(description(fixture)).toBe('');
    window.dispatchEvent(new MouseEvent('mouseup'));
    // Polls until the error is there, so the test doesn't depend on how soon after the release it
    // is shown.
    await vi.waitFor(() => expect(description(fixture)).toBe(texts.email));
  });

  it('shows the error when the form is submitted untouched', async () => {
    const fixture = TestBed.createComponent(TemplateFormComponent);
    await fixture.whenStable();
    // Angular's form directive listens for this event, so no click on the button is needed. The
    // field was never left, which makes the submission the sole reason for the error.
    fixture.nativeElement.querySelector('form').dispatchEvent(new Event('submit'));
    await fixture.whenStable();
    expect(description(fixture)).toBe(texts.required);
  });

  it('immediately shows an error from the back end', async () => {
    const fixture = TestBed.createComponent(TemplateFormComponent);
    await fixture.whenStable();
    await type(fixture, 'mara@northgate.example');
    // The address is valid and the field wasn't left, so the message must show without waiting for
    // a blur.
    fixture.componentInstance.serverError.set('This address is taken.');
    await fixture.whenStable();
    expect(description(fixture)).toBe('This address is taken.');
  });

  it('follows the state of a reactive form', async () => {
    const fixture = TestBed.createComponent(ReactiveFormComponent);
    const { form } = fixture.componentInstance;
    await fixture.whenStable();
    form.markAllAsTouched();
    await fixture.whenStable();
    expect(description(fixture)).toBe(texts.required);
    // Resetting also marks the controls as untouched. `share` is left out of the new value and
    // therefore becomes null.
    form.reset({ email: 'mara@northgate.example' });
    form.disable();
    await fixture.whenStable();
    expect([field(fixture).value, field(fixture).disabled]).toEqual(['mara@northgate.example', true]);
  });

  it('has a number as its value if it takes a figure', async () => {
    const fixture = TestBed.createComponent(ReactiveFormComponent);
    const { share } = fixture.componentInstance.form.controls;
    await fixture.whenStable();
    expect(field(fixture, 1).value).toBe('25');
    await type(fixture, '12.50', 1);
    // The model gets the number 12.5 while the field keeps "12.50": rewriting the text would
    // disturb the user in the middle of typing.
    expect([share.value, field(fixture, 1).value]).toEqual([12.5, '12.50']);
    await type(fixture, '', 1);
    // An empty field means null, which keeps "nothing entered" apart from 0.
    expect(share.value).toBeNull();
  });

  it('ignores a trailing space that was copied into a search', async () => {
    const fixture = TestBed.createComponent(BrioInputComponent);
    fixture.componentRef.setInput('label', 'Search');
    fixture.componentRef.setInput('type', 'search');
    await fixture.whenStable();
    await type(fixture, 'EN-73293 ');
    // The space is removed from the value but stays in the field, so that a user can go on to type
    // a second word.
    expect([fixture.componentInstance.value(), field(fixture).value]).toEqual(['EN-73293', 'EN-73293 ']);
  });

  it('validates the decimals of an amount again when its currency changes', async () => {
    const fixture = TestBed.createComponent(AmountComponent);
    const { amount, decimals } = fixture.componentInstance;
    await fixture.whenStable();
    // The point groups thousands and the comma starts the decimals, so this text reads as 1250.5.
    await type(fixture, '1.250,50');
    expect(amount()).toBe(1250.5);
    decimals.set(0);
    await fixture.whenStable();
    await leave(fixture);
    // With no decimals allowed, ",50" makes the amount NaN, unlike the null of an empty field, and
    // the text stays as typed. `toEqual` treats NaN as equal to itself, which `===` would not.
    expect([amount(), field(fixture).value, description(fixture)]).toEqual([NaN, '1.250,50', 'Enter a whole number.']);
    // Nothing is typed again: the kept text is read anew under the old rule, giving 1250.5 and no
    // error.
    decimals.set(2);
    await fixture.whenStable();
    expect([amount(), field(fixture).value, description(fixture)]).toEqual([1250.5, '1.250,50', '']);
  });
});
