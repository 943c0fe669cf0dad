import { Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@app/components/ion-icon';
import { Group } from '@app/components/group/group';
import { injectCondo } from '@app/core/condo';
import { Residence } from '@app/models/residence';
import { residenceRoleLabels, roleAskedIn } from '@app/models/residence-role';
import { User } from '@app/models/user';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import type { UnitPeople } from '@app/pages/condo/residences/unit-people';
import { PersonRow } from '@app/pages/condo/person-row';

/** The people of a unit: who asks to join it, its owner and its residents. */
@Component({
  selector: 'residence-people',
  imports: [CustomLabelsPipe, Group, IonButton, IonIcon, PersonRow],
  templateUrl: './residence-people.html',
  styleUrl: './residence-people.scss',
})
export class ResidencePeople {
  readonly residence = input.required<Residence>();
  readonly people = input.required<UnitPeople>();
  readonly showRequests = input(false);
  /** Offers to change the owner and to add residents. */
  readonly canManage = input(false);
  readonly canOpen = input<(person: User) => boolean>(() => this.canManage());
  /** The second line of a person. */
  readonly noteOf = input<(person: User, isOwner: boolean) => string>(() => '');
  readonly addText = input('Adicionar');

  private readonly roles = residenceRoleLabels(injectCondo().words.resident.singular);

  protected wishOf(person: User): string {
    const role = roleAskedIn(this.residence()._id, person);
    return role ? this.roles[role] : '';
  }
}
