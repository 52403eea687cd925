/*
 * Checks which entries become pictures and which become initials, and that only pictures report
 * clicks.
 */
import { TestBed } from '@angular/core/testing';

import { BrioAvatarComponent } from './avatar.component';

describe('BrioAvatarComponent', () => {
  // Repeated and trailing spaces add no initials, and the case is kept. An ftp address and a
  // relative path don't count as web links, so they are treated as names.
  it.each([
    ['Blue Harbour Trading', 'BH'],
    ['blue  harbour', 'bh'],
    ['Harbour ', 'H'],
    [' ', ''],
    ['ftp://files.example/a.png', 'f'],
    ['images/a.png', 'i'],
  ])('shows "%s" as "%s"', async (name, initials) => {
    const fixture = TestBed.createComponent(BrioAvatarComponent);
    fixture.componentRef.setInput('avatars', [name]);
    await fixture.whenStable();
    expect(fixture.nativeElement.querySelector('.br-avatar-initials').textContent).toBe(initials);
  });

  // Both portraits are clicked, so a count of 1 shows that the click on the initials was left out.
  it('shows a web link as a clickable picture', async () => {
    const fixture = TestBed.createComponent(BrioAvatarComponent);
    fixture.componentRef.setInput('avatars', ['https://pictures.example/a.png', 'Mara Okafor']);
    let clicks = 0;
    fixture.componentInstance.onClick.subscribe(() => clicks++);
    await fixture.whenStable();
    const picture = fixture.nativeElement.querySelector('img.br-avatar-icon.br-avatar-round.br-avatar-md');
    picture.click();
    fixture.nativeElement.querySelector('.br-avatar-initials').click();
    expect([picture.src, clicks]).toEqual(['https://pictures.example/a.png', 1]);
  });
});
