/*
 * Draws the emergency contacts of a residence and changes them through the inherited steps, with
 * the whole list instead of one contact as the result. Opening a contact's menu keeps the array on
 * screen in `chosenFrom`; editing and removing work from that array, while adding takes the
 * current one. So `showOptions` has to come before `openForm` with a contact and before `removal`.
 */
import { Component, inject, input, output } from '@angular/core';
import { Observable } from 'rxjs';
import { RecordRow } from '@app/components/record-row/record-row';
import { EmergencyContact } from '@app/models/residence';
import { ResidenceService } from '@app/services/residence.service';
import { HouseholdList } from './household-list';
import { HouseholdRegister } from './household-register';

/** Whom to call for a residence in an emergency, in the order of its people. Each event tells the whole new list. */
@Component({
  selector: 'app-residence-emergency-contact-list',
  imports: [HouseholdList, RecordRow],
  template: `
    <household-list
      heading="Contatos de emergência"
      things="contatos de emergência"
      [isEmpty]="!emergencyContacts().length"
      [canWrite]="hasWriteAccess()"
      (add)="create()"
    >
      @for (contact of emergencyContacts(); track contact) {
        <record-row [picture]="null" [canOpen]="hasWriteAccess()" (open)="showOptions(contact)">
          <strong>{{ contact.name }}</strong>
          <span>Telefone: {{ contact.phone }}</span>
          <small class="muted">Parentesco: {{ contact.parentage || 'Não informado' }}</small>
        </record-row>
      }
    </household-list>
  `,
})
export class ResidenceEmergencyContactList extends HouseholdRegister<EmergencyContact, EmergencyContact[]> {
  readonly emergencyContacts = input<readonly EmergencyContact[]>([]);

  readonly created = output<EmergencyContact[]>();
  readonly updated = output<EmergencyContact[]>();
  readonly deleted = output<EmergencyContact[]>();
  protected readonly events = { created: this.created, updated: this.updated, deleted: this.deleted };

  private readonly service = inject(ResidenceService);
  /** The list in which somebody has chosen a contact: others may change it while the menu or the question stands. */
  private chosenFrom: readonly EmergencyContact[] = [];

  protected override showOptions(contact: EmergencyContact): Promise<void> {
    this.chosenFrom = this.emergencyContacts();
    return super.showOptions(contact);
  }

  protected nounOf(): string {
    return 'contato de emergência';
  }

  protected openForm(contact?: EmergencyContact): Promise<EmergencyContact[] | undefined> {
    // A contact is found by identity, so it must be sought in the array it was tapped in; a newer
    // array may hold other objects. The third contact gives index 2. For a new one the index is
    // -1, the same value that `indexOf` gives for a contact it can't find.
    const emergencyContacts = contact ? this.chosenFrom : this.emergencyContacts();
    const index = contact ? emergencyContacts.indexOf(contact) : -1;
    return this.navigation.openModal('ModalCreateEmergencyContact', { residence: this.residence()!, emergencyContacts, index });
  }

  protected removal(contact: EmergencyContact): Observable<EmergencyContact[]> {
    // Sends the contact as it was tapped along with the list as it was shown then. The answer is
    // the new list, so unlike for pets or vehicles nothing is mapped.
    const change = { formers: [contact], shown: this.chosenFrom };
    return this.service.changeEmergencyContact(this.condo()._id, this.residence()!._id, change);
  }

  protected override removalTexts({ name }: EmergencyContact): ReturnType<HouseholdRegister<EmergencyContact>['removalTexts']> {
    return {
      title: 'Remover contato de emergencial',
      message: `Deseja remover o ${name} da lista de contato de emergência?`,
      failure: 'Não foi possível remover o contato, tente novamente',
    };
  }
}
