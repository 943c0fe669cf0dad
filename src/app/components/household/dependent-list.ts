/*
 * Draws the dependents of a residence as rows and supplies what `HouseholdRegister` leaves open:
 * the form, the noun, the removing request and the wording of its question. A tap on a row goes to
 * the inherited `showOptions`, the add button to the inherited `create`. Neither changes
 * `dependents`: a result leaves through one of the three outputs, and the rows change when the
 * parent passes a new array.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { map, Observable } from 'rxjs';
import { IonIcon } from '@app/components/ion-icon';
import { RecordRow } from '@app/components/record-row/record-row';
import { Dependent } from '@app/models/dependent';
import { PhonePipe } from '@app/pipes/phone.pipe';
import { ResidenceService } from '@app/services/residence.service';
import { capitalizeText } from '@app/util/texts';
import { HouseholdList } from './household-list';
import { HouseholdRegister } from './household-register';

/** The family of a residence or, in a business condo, its employees. */
@Component({
  selector: 'app-dependent-list',
  imports: [HouseholdList, IonIcon, PhonePipe, RecordRow],
  template: `
    <household-list
      [heading]="capitalize(nounOf()) + 's'"
      [things]="nounOf() + 's'"
      [isEmpty]="!dependents().length"
      [canWrite]="hasWriteAccess()"
      (add)="create()"
    >
      @for (dependent of dependents(); track dependent) {
        <record-row [picture]="dependent.picture" [canOpen]="hasWriteAccess()" [hasArrow]="false" (open)="showOptions(dependent)">
          <strong>
            {{ dependent.name }}
            @if (dependent.specialNeeds) {
              - <ion-icon name="wheelchair" aria-label="Necessidades especiais" />
            }
          </strong>
          <span><ion-icon name="call-outline" aria-hidden="true" /> {{ (dependent.phone | phonePipe) || 'Telefone não informado' }}</span>
          <small><b>Parentesco:</b> {{ dependent.kinship || 'Não informado' }} - <b>Idade:</b> {{ dependent.ageLabel }}</small>
          <small><b>RG:</b> {{ dependent.rg || 'Não informado' }} - <b>CPF:</b> {{ dependent.cpf || 'Não informado' }}</small>
        </record-row>
      }
    </household-list>
  `,
})
export class DependentList extends HouseholdRegister<Dependent> {
  readonly dependents = input<readonly Dependent[]>([]);

  readonly dependentCreated = output<Dependent>();
  readonly dependentUpdated = output<Dependent>();
  readonly dependentDeleted = output<Dependent>();
  protected readonly events = { created: this.dependentCreated, updated: this.dependentUpdated, deleted: this.dependentDeleted };

  private readonly service = inject(ResidenceService);
  protected readonly capitalize = capitalizeText;
  /**
   * A signal stands in for the method of the base class. Callers there pass an entry, which it
   * ignores, so the word depends on the condo and is the same for each row. With the word
   * "funcionário", the list's `things` is "funcionários".
   */
  protected readonly nounOf = computed(() => this.condo().dependentWord);

  protected openForm(dependent?: Dependent): Promise<Dependent | undefined> {
    return this.navigation.openModal('CreateDependentPage', { dependent, dependentResidence: this.residence() });
  }

  protected removal(dependent: Dependent): Observable<Dependent> {
    // The event has to tell a `Dependent`, so the answer is swapped for the one removed. A
    // residence must be set by then.
    return this.service.removeDependent(this.condo()._id, this.residence()!._id, dependent._id).pipe(map(() => dependent));
  }

  protected override removalTexts(): ReturnType<HouseholdRegister<Dependent>['removalTexts']> {
    const message = `Você realmente deseja excluir este ${this.nounOf()} da ${this.residenceWord()}?`;
    // Title and failure come from the base class; the message replaces its own because it stands
    // after the spread. The empty `Dependent` only fills the parameter, as `nounOf` reads nothing
    // from it.
    return { ...super.removalTexts(new Dependent()), message };
  }
}
