/*
 * Tests the behaviour that switch and checkbox share, in the two ways a host can bind them. The
 * switch has a one-way `checked`, so a click is only a request, which the host records in
 * `requested`. The checkbox is bound with `ngModel` inside a form, where a click changes the value
 * itself.
 */
import { Component, signal } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { FormsModule, NgForm } from '@angular/forms';
import { By } from '@angular/platform-browser';

import { BrioCheckboxComponent } from './checkbox.component';
import { BrioSwitchComponent } from './switch.component';

@Component({
  imports: [BrioCheckboxComponent, BrioSwitchComponent, FormsModule],
  template: `
    <br-switch label="Active" [checked]="active()" [busy]="busy()" (onChange)="requested.push($event.checked)" />
    <form><br-checkbox name="terms" label="I accept" required [(ngModel)]="accepted" /></form>
  `,
})
class HostComponent {
  readonly active = signal(false);
  readonly busy = signal(false);
  readonly accepted = signal(false);
  readonly requested: boolean[] = [];
}

describe('BrioToggle', () => {
  let fixture: ComponentFixture<HostComponent>;
  let active: HTMLInputElement;
  let terms: HTMLInputElement;

  beforeEach(async () => {
    fixture = TestBed.createComponent(HostComponent);
    await fixture.whenStable();
    // Relies on the order in the template: the switch comes before the checkbox.
    [active, terms] = fixture.nativeElement.querySelectorAll('input');
  });

  it('shows the actual state, not the clicked one', async () => {
    active.click();
    await fixture.whenStable();
    // The browser ticks the box at once. As `active` is still false, the box is set back after the
    // next render.
    expect([fixture.componentInstance.requested, active.checked]).toEqual([[true], false]);
    fixture.componentInstance.active.set(true);
    await fixture.whenStable();
    expect(active.checked).toBe(true);
  });

  it('ignores clicks while it is busy', async () => {
    fixture.componentInstance.busy.set(true);
    // `busy` has to reach the switch before the click.
    await fixture.whenStable();
    active.click();
    expect([fixture.componentInstance.requested, active.checked]).toEqual([[], false]);
  });

  it('keeps a form invalid until a required box is ticked', async () => {
    const form = fixture.debugElement.query(By.directive(NgForm)).injector.get(NgForm);
    // `ngModel` registers with the form asynchronously, so this relies on the wait in
    // `beforeEach`.
    expect(form.valid).toBe(false);
    terms.click();
    await fixture.whenStable();
    expect([form.valid, fixture.componentInstance.accepted(), terms.checked]).toEqual([true, true, true]);
  });
});
