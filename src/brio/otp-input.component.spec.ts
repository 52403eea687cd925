/*
 * Drives the component through DOM events and compares its value, the focused box and the reported
 * codes. Six empty boxes are rendered before each test, with the focus in the first. Typing and
 * key presses go to whichever box has the focus, so the component's own focus moves decide where
 * the next character lands.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';

import { BrioOtpInputComponent } from './otp-input.component';

describe('BrioOtpInputComponent', () => {
  let fixture: ComponentFixture<BrioOtpInputComponent>;
  let code: BrioOtpInputComponent;
  let boxes: HTMLInputElement[];
  let reported: string[];

  beforeEach(async () => {
    fixture = TestBed.createComponent(BrioOtpInputComponent);
    fixture.componentRef.setInput('label', 'Code');
    await fixture.whenStable();
    // Elements outside the document can't take the focus, on which the helpers rely.
    document.body.append(fixture.nativeElement);
    code = fixture.componentInstance;
    boxes = [...fixture.nativeElement.querySelectorAll('input')];
    reported = [];
    code.onComplete.subscribe((value) => reported.push(value));
    boxes[0].focus();
  });

  const focusedBox = () => boxes.indexOf(document.activeElement as HTMLInputElement);

  /** Types into the focused box, like a keyboard. */
  function type(text: string): void {
    for (const data of text) {
      const box = document.activeElement as HTMLInputElement;
      box.value = data;
      box.dispatchEvent(new InputEvent('input', { data, bubbles: true }));
    }
  }

  function press(key: string): void {
    const box = document.activeElement as HTMLInputElement;
    // The result is false if a handler prevented the default, and then a browser deletes nothing.
    // Backspace in a filled box isn't prevented, so the deletion follows as an input event without
    // data.
    const native = box.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
    if (!native || key !== 'Backspace') return;
    box.value = '';
    box.dispatchEvent(new InputEvent('input', { bubbles: true }));
  }

  function paste(box: number, text: string): void {
    const event = new Event('paste', { bubbles: true, cancelable: true });
    boxes[box].dispatchEvent(Object.assign(event, { clipboardData: { getData: () => text } }));
  }

  it('moves on after each digit, and reports the complete code', () => {
    // The x yields no digit, so its box is emptied again and keeps the focus for the 1.
    type('48x1');
    expect([code.value(), focusedBox(), reported]).toEqual(['481', 3, []]);
    type('902');
    expect([code.value(), focusedBox(), reported]).toEqual(['481902', 5, ['481902']]);
  });

  // A complete code starts at the first box wherever it is pasted. The short "19" fills boxes 2
  // and 3, and the empty boxes before them don't show in the value.
  it.each([
    { pasted: '481902', box: 3, value: '481902', focus: 5 },
    { pasted: 'Your code is 481 902.', box: 0, value: '481902', focus: 5 },
    { pasted: '19', box: 2, value: '19', focus: 4 },
    { pasted: 'none', box: 2, value: '', focus: 0 },
  ])('handles "$pasted" pasted into box $box', ({ pasted, box, value, focus }) => {
    paste(box, pasted);
    expect([code.value(), focusedBox()]).toEqual([value, focus]);
  });

  it('accepts a whole code that the browser fills into one box', () => {
    boxes[0].value = '481902';
    // A plain event has no `data`, so the component reads the whole text of the box.
    boxes[0].dispatchEvent(new Event('input', { bubbles: true }));
    expect(reported).toEqual(['481902']);
  });

  it('reports an overwritten code only after its last digit', () => {
    type('481902');
    boxes[0].focus();
    // The old last digit keeps the code six long throughout, so its length alone can't tell when
    // to report.
    type('22222');
    expect([code.value(), reported]).toEqual(['222222', ['481902']]);
    type('3');
    expect(reported).toEqual(['481902', '222223']);
  });

  it('is empty after a code that was rejected at once', async () => {
    type('481902');
    code.writeValue('');
    await fixture.whenStable();
    expect(boxes.map((box) => box.value).join('')).toBe('');
  });

  it('accepts letters if the code may contain them', () => {
    fixture.componentRef.setInput('letters', true);
    type('4x19a2');
    expect(reported).toEqual(['4x19a2']);
    // Exactly six digits are found, so they win over the letters of the message.
    paste(0, 'Your code is 481 902.');
    expect(reported).toEqual(['4x19a2', '481902']);
  });

  it('goes back with Backspace, and lets the user correct a digit in the middle', async () => {
    type('4819');
    press('Backspace');
    expect([code.value(), focusedBox()]).toEqual(['481', 3]);
    press('ArrowLeft');
    press('ArrowLeft');
    press('Backspace');
    // The first Backspace hit an empty box and deleted the digit before it. This one hits the 8
    // itself, and leaves a gap that the 7 then fills.
    expect([code.value(), focusedBox()]).toEqual(['41', 1]);
    type('7');
    expect([code.value(), focusedBox()]).toEqual(['471', 2]);
  });
});
