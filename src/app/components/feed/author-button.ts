/*
 * Turns a native button into a link to the author's page. It can be pressed only if there is an
 * author and the session's user passes the role check. A tap then looks at where the button stands
 * in the page and either opens a modal or pushes a page.
 */
import { Component, computed, ElementRef, inject, input } from '@angular/core';
import { isManager, isStaff, User } from '@app/models/user';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';

/** The name of somebody who wrote something; it leads managers, or all staff, to the person's page. */
@Component({
  selector: 'button[author]',
  host: { type: 'button', '[disabled]': '!maySeePeople() || !author()', '(click)': 'showPerson()' },
  template: '<ng-content />',
  styles: `
    /* High enough for a thumb, without moving the lines around it. */
    :host {
      position: relative;
      margin-block: -12px;
      padding: 12px 0;
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      font-weight: 600;
      text-align: start;
    }
  `,
})
export class AuthorButton {
  readonly author = input.required<User | null | undefined>();
  readonly isForStaff = input(false);

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly navigation = inject(Navigation);
  private readonly user = inject(SessionService).user;
  /**
   * The user is read once, when the button is created, so only a change of `isForStaff` brings a
   * new answer here.
   */
  protected readonly maySeePeople = computed(() => (this.isForStaff() ? isStaff : isManager)(this.user));

  /** Above the name, wherever it stands: the stack lies under every modal. */
  protected showPerson(): void {
    const params = { resident: this.author()?._id };
    // Looked up at the tap, when the element stands in its final place; during construction it may
    // have no parents yet.
    if (this.element.closest('ion-modal')) {
      void this.navigation.openModal('CondoResidentDetailsPage', params);
    } else {
      void this.navigation.push('CondoResidentDetailsPage', params);
    }
  }
}
