/*
 * Checks what the first sign-up step sends for a given user record and where it draws the age
 * limit. The helper builds the page around stubbed services but with the real Actions, so a submit
 * runs through validation, request and entrance as one chain. The tests submit through the form
 * frame and then look at the calls the stubs received.
 */
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import dayjs from '@app/util/dayjs';
import { of } from 'rxjs';
import { describe, expect, it, vi } from 'vitest';
import { FormFrame } from '@app/components/form/form-frame';
import { User } from '@app/models/user';
import { Actions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { Entrance } from '@app/services/entrance';
import { NotificationService } from '@app/services/notification.service';
import { UserService } from '@app/services/user.service';
import { SignUpStepOnePage } from './signup-step-one-page';

const PICTURE = { _id: 'p1', thumbnail: 'face.png' };

function open(source: object) {
  const updateUser = vi.fn((_id: string, _body: object) => of({}));
  const enter = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: UserService, useValue: { updateUser } },
      { provide: Entrance, useValue: { enter } },
      { provide: NotificationService, useValue: { getMyNotifications: () => of([]) } },
      { provide: Dialogs, useValue: { alert: vi.fn(), loading: () => ({ dismiss: vi.fn() }) } },
      Actions,
    ],
  });
  const template = '<app-form [group]="signUpForm" (send)="proceedToNextStep()" />';
  // Only the frame is rendered, without any fields, so the controls hold exactly what ngOnInit
  // took from the record.
  TestBed.overrideComponent(SignUpStepOnePage, { set: { template, imports: [FormFrame] } });
  const fixture = TestBed.createComponent(SignUpStepOnePage);
  // The source is spread last, so a test can replace the id or the picture as well.
  const user = new User({ _id: 'u1', picture: PICTURE, ...source });
  fixture.componentRef.setInput('user', user);
  fixture.detectChanges();
  const form: FormFrame = fixture.debugElement.query(By.directive(FormFrame)).componentInstance;
  return { form, user, updateUser, enter };
}

describe('SignUpStepOnePage', () => {
  it('takes over what the administration knew and saves it in the form that the service keeps', async () => {
    const { form, user, updateUser, enter } = open({
      firstName: ' Rita ',
      lastName: 'de  Cássia Prado',
      birthDate: '1990-05-20',
      phones: ['41987654321'],
      ids: [
        { type: 'RG', number: '1234' },
        { type: 'CPF', number: '52998224725' },
      ],
    });

    form.submit();
    await vi.waitFor(() => expect(enter).toHaveBeenCalled());

    // The name is joined, split at spaces and stripped of empty parts: "Rita" comes first, "de
    // Cássia Prado" is the rest. The RG is gone because the page writes a list with the CPF alone,
    // and the picture shrinks to its id.
    expect(updateUser).toHaveBeenCalledWith('u1', {
      firstName: 'Rita',
      lastName: 'de Cássia Prado',
      ids: [{ type: 'CPF', number: '52998224725', pictures: [] }],
      birthDate: '1990-05-20',
      phones: ['41987654321'],
      signupStep: 2,
      picture: 'p1',
    });
    // The very same object, not a copy: the page edits the record it was given.
    expect(enter.mock.calls[0][0]).toBe(user);
  });

  it.each([
    [0, 1],
    [1, 0],
  ])('lets people in from their 18th birthday: %i days before it, %i requests', async (days, requests) => {
    // With 1 day added, the 18th birthday is tomorrow, the age counts as 17 and nothing is sent.
    // With 0 it is today, and one request goes out.
    const birthDate = dayjs().subtract(18, 'years').add(days, 'days').format('YYYY-MM-DD');
    const { form, updateUser } = open({
      firstName: 'Rita',
      lastName: 'Prado',
      birthDate,
      phones: ['4133334444'],
      ids: [{ type: 'CPF', number: '52998224725' }],
    });

    form.submit();

    expect(updateUser).toHaveBeenCalledTimes(requests);
  });
});
