/*
 * Drives the panel of pending profile changes against a stubbed onboarding service, dialog and
 * toaster, and checks what it displays and sends. One panel goes through a refused withdrawal, a
 * successful one and one that comes too late. These steps share the mocks and the shrinking list,
 * so their order matters.
 */
import { DialogRef } from '@angular/cdk/dialog';
import { TestBed } from '@angular/core/testing';
import { of } from 'rxjs';

import { ToasterService } from '@app/core/notices/toaster.service';
import type { UserRecord } from '@app/core/session/user.record';
import { OnboardingService } from '@app/domain/onboarding/onboarding.service';
import { EProfileActionType, type FieldChange } from '@app/domain/onboarding/profile.action';
import { layerStub } from '@brio/layer.testing';
import { ProfileChangesComponent } from './profile-changes.component';

const type = EProfileActionType.UBO_DETAILS;
const change = (field: string, uboId?: number | string): FieldChange => ({
  field,
  type,
  uboId,
  changes: { oldValue: 'Old', newValue: `New ${field}` },
});

describe('changes under review', () => {
  const withdraw = vi.fn();
  // The stub reads this variable at each call, so assigning a new array changes what the panel
  // gets the next time it asks which changes are pending.
  let pendingChanges: FieldChange[];
  const close = vi.fn();

  async function open(inputs: object) {
    TestBed.configureTestingModule({
      providers: [
        {
          provide: OnboardingService,
          useValue: { deleteProfileChange: withdraw, getProfileChanges: () => of({ changes: pendingChanges }) },
        },
        { provide: DialogRef, useValue: layerStub(close) },
      ],
    });
    const panel = TestBed.createComponent(ProfileChangesComponent);
    // Inputs are set before the first rendering, because `changes` is required and the panel
    // copies it once, in `ngOnInit`. A caller's inputs come last and can replace the user with ID
    // 7.
    for (const [name, value] of Object.entries({ overrideUser: { id: 7 } as UserRecord, ...inputs }))
      panel.componentRef.setInput(name, value);
    await panel.whenStable();
    const element: HTMLElement = panel.nativeElement;
    return {
      text: () => element.textContent,
      async clickWithdraw(index: number) {
        // The buttons are queried again for each click, as a withdrawal removes rows. The index
        // counts "Withdraw" buttons only.
        const buttons = [...element.querySelectorAll('button')];
        buttons.filter((button) => button.textContent.includes('Withdraw'))[index].click();
        await panel.whenStable();
      },
    };
  }

  it('are grouped by director, and leave the list once withdrawn', async () => {
    // The string '3' has to match the director with the number 3. No director has ID 9, so the
    // email change must stay hidden, as must Cleo, who has no changes.
    const changes = [change('dateOfBirth', '3'), change('lastName', 4), change('email', 9)];
    pendingChanges = changes;
    const directors = [
      { id: 3, firstName: 'Ada' },
      { id: 4, firstName: 'Ben' },
      { id: 5, firstName: 'Cleo' },
    ];
    const panel = await open({ changes, directors });
    expect(panel.text()).toMatch(/Ada.*date Of Birth.*Ben.*last Name/s);
    expect(panel.text()).not.toMatch(/Cleo|New email/);

    withdraw.mockRejectedValueOnce({ status: 400, error: { message: 'Not now.' } });
    const error = vi.spyOn(TestBed.inject(ToasterService), 'error').mockReturnValue();
    await panel.clickWithdraw(0);
    expect(error).toHaveBeenCalledWith('Not now.');
    expect(panel.text()).toContain('Ada');

    withdraw.mockResolvedValue({});
    await panel.clickWithdraw(0);
    expect(withdraw).toHaveBeenLastCalledWith({ userRecordId: 7, action: { field: 'dateOfBirth', uboId: '3', type } });
    // Ben's change is still listed, so the panel must not close yet.
    expect([panel.text().includes('Ada'), close.mock.calls.length]).toEqual([false, 0]);
    // In the meantime, operators have decided on the last change.
    pendingChanges = [];
    // Forgets the two earlier calls, so that the check below covers only the last click.
    withdraw.mockClear();
    await panel.clickWithdraw(0);
    expect(error).toHaveBeenLastCalledWith(expect.stringContaining('is no longer pending'));
    expect(withdraw).not.toHaveBeenCalled();
    expect(close).toHaveBeenCalledOnce();
  });
});
