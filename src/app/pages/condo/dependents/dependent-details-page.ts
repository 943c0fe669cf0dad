/*
 * Shows one dependent as a list of facts, where masked values can be revealed and the record can
 * be edited or removed. The input is just the starting point: shown holds the current record, and
 * followRecord is given the function that reads it again. Values revealed so far are kept in
 * revealed, through which each record read by that function passes. An edit is set into shown
 * directly, and a removal that is done closes the page.
 */
import { Component, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Fact } from '@app/components/facts/fact';
import { Portrait } from '@app/components/facts/portrait';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { IonIcon } from '@app/components/ion-icon';
import { Actions, followRecord } from '@app/core/actions';
import { clearValueOf, ClearValues } from '@app/core/clear-values';
import { injectCondo } from '@app/core/condo';
import { injectPage, Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { Dependent, PersonalField } from '@app/models/dependent';
import { isManager } from '@app/models/user';
import { WITH_PICTURE_AND_RESIDENCE } from '@app/pages/condo/register/query';
import { DependentService } from '@app/services/dependent.service';
import { isMaskedDate } from '@app/util/dates';
import { isMasked } from '@app/util/masked';

interface KnownFact {
  name: string;
  text?: string;
  /** Its clear value can be asked for. */
  masked?: PersonalField | false;
}

/** The card of one dependent. What the service masks is shown on demand. */
@Component({
  selector: 'dependent-details-page',
  imports: [Fact, Group, Header, IonButton, IonContent, IonIcon, Portrait],
  templateUrl: './dependent-details-page.html',
})
export class DependentDetailsPage {
  readonly dependent = input.required<Dependent>();
  readonly page = injectPage();

  private readonly actions = inject(Actions);
  private readonly condo = injectCondo();
  private readonly navigation = inject(Navigation);
  private readonly service = inject(DependentService);
  /** The gate only reads the card. */
  protected readonly canWrite = isManager(inject(SessionService).user);
  private readonly revealed = new ClearValues<Dependent>();
  protected readonly shown = followRecord(
    this.dependent,
    (id) => this.service.getById(this.condo._id, id, WITH_PICTURE_AND_RESIDENCE).pipe(map((dependent) => this.revealed.into(dependent))),
    'DEPENDENTS-CHANGED',
  );

  /**
   * Each masked ends up as false or as the name of the field to ask for, since && stops at the
   * first false. A masked cpf gives 'cpf' to a manager and false to others; the phone skips the
   * canWrite test and can be asked for by either. The age has no field of its own to ask for, so
   * birthDate decides whether it is masked and is the field requested.
   */
  protected factsOf({ ageLabel, birthDate, phone, kinship, cpf, rg, residence }: Dependent): KnownFact[] {
    return [
      { name: 'Idade', text: ageLabel, masked: this.canWrite && isMaskedDate(birthDate) && 'birthDate' },
      { name: 'Telefone', text: phone, masked: isMasked(phone) && 'phone' },
      { name: 'Parentesco', text: kinship },
      { name: 'CPF', text: cpf, masked: this.canWrite && isMasked(cpf) && 'cpf' },
      { name: 'RG', text: rg, masked: this.canWrite && isMasked(rg) && 'rg' },
      { name: 'Residência', text: residence?.identification },
    ];
  }

  protected async revealData(field: PersonalField, dependent: Dependent): Promise<void> {
    const value = await clearValueOf(this.service.getDependentUnmaskedField(this.condo._id, dependent._id, field));
    // Without a value the card stays as it is. The record is read from shown() after the wait,
    // because it may have been replaced since the click; with field 'cpf' the object is { cpf:
    // value }.
    if (value) {
      this.revealed.add(this.shown(), { [field]: value });
    }
  }

  protected async editDependent(dependent: Dependent): Promise<void> {
    const updated = await this.navigation.openModal('CreateDependentPage', { dependent });
    // The form answers with the changed record, so no further request is needed; without an answer
    // the card stays untouched.
    if (updated) {
      this.shown.set(updated);
    }
  }

  protected async deleteDependent({ _id }: Dependent): Promise<void> {
    const { done } = await this.actions.run({
      confirm: { title: 'Remover dependente', message: 'Deseja remover este dependente?', destructive: true },
      loading: '',
      request: () => this.service.delete(this.condo._id, _id),
      success: 'Dependente removido com sucesso',
      successDuration: 2500,
      failure: { message: 'Não foi possível remover este dependente' },
    });
    // Otherwise the card stays open with the record still on it.
    if (done) {
      await this.page.close();
    }
  }
}
