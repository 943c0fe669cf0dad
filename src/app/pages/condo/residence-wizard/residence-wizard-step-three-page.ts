/*
 * Turns the building into apartments by block, lets the user strike some out, and creates the rest
 * in the condo. Every attempt reads anew what the condo has, so only what it lacks is sent, and a
 * repeated attempt picks up where the last one stopped. What was sent is remembered between
 * attempts, to tell work whose answer got lost from a request with nothing to do. A clash of
 * identifications ends the attempt before anything is sent.
 */
import { Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@app/components/ion-icon';
import { from, map } from 'rxjs';
import { Header } from '@app/components/header/header';
import { Condo } from '@app/models/condo';
import { ApartmentResidence } from '@app/models/residence';
import { Actions, answerOf, withTimeout } from '@app/core/actions';
import { CondoService } from '@app/services/condo.service';
import { injectCondo } from '@app/core/condo';
import { AlertOptions, Dialogs } from '@app/core/dialogs';
import { orFound } from '@app/core/lost-answer';
import { Navigation } from '@app/core/navigation';
import { ResidenceService } from '@app/services/residence.service';
import { Block, Building, createBlocks, findClash, missingFrom, NewApartment } from './building';

/** Thousands of apartments take the service a while. */
const CREATION_TIMEOUT = 120_000;
/** The service takes no more in one request. */
const MOST_AT_ONCE = 5000;

/** Shows the apartments that follow from the shape of the buildings, and creates them in the default condo. */
@Component({
  selector: 'residence-wizard-step-three-page',
  imports: [Header, IonButton, IonContent, IonIcon],
  templateUrl: './residence-wizard-step-three-page.html',
  styleUrl: './residence-wizard-step-three-page.scss',
})
export class ResidenceWizardStepThreePage {
  readonly building = input.required<Building>();
  readonly signup = input(false);

  private readonly actions = inject(Actions);
  private readonly condos = inject(CondoService);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(Navigation);
  private readonly residences = inject(ResidenceService);
  private readonly condo = injectCondo();

  /**
   * The blocks live as long as the building stays the same; their open state and removals are kept
   * in them. Another building would make new blocks and lose both.
   */
  protected readonly residencesByBlock = computed(() => createBlocks(this.building()));
  /** What went out: without an answer, the service may have done its work all the same. */
  private sent: NewApartment[] = [];
  /**
   * Keeps a second tap from starting a creation beside the running one, which would read the condo
   * before the first has finished and send the same apartments again.
   */
  private isCreating = false;

  protected toggleItem(group: Block): void {
    // Read before all the blocks are closed; otherwise a tap on the open block would open it
    // again.
    const expanded = !group.expanded;
    this.residencesByBlock().forEach((other) => (other.expanded = false));
    group.expanded = expanded;
  }

  protected async deleteResidence(group: Block, apartment: NewApartment): Promise<void> {
    const remove = await this.dialogs.confirm({
      title: 'Remover apartamento',
      message: `Deseja remover o apartamento ${apartment.identification}?`,
      no: 'Cancelar',
      yes: 'Remover',
      destructive: true,
    });
    if (remove) {
      // Strikes the apartment from the list on this page only; no service hears of it. Comparing
      // the objects themselves removes exactly the one tapped.
      group.residences = group.residences.filter((other) => other !== apartment);
    }
  }

  async askToCreate(): Promise<void> {
    const apartments = this.residencesByBlock().flatMap(({ residences }) => residences);
    // Whoever comes from signing up isn't asked again and goes straight to the creation.
    if (this.signup()) {
      await this.createApartmentsOnCondo(apartments);
      return;
    }
    await this.dialogs.alert({
      title: 'Criar apartamentos',
      subTitle: `Deseja realmente criar ${apartments.length} apartamentos?`,
      message: 'Obs: Caso um apartamento já tenha sido previamente cadastrado no condomínio, o mesmo não será criado novamente.',
      buttons: [
        { text: 'Cancelar', role: 'cancel' },
        { text: 'Continuar', handler: () => void this.createApartmentsOnCondo(apartments) },
      ],
    });
  }

  private async createApartmentsOnCondo(apartments: NewApartment[]): Promise<void> {
    if (this.isCreating) {
      return;
    }
    this.isCreating = true;
    const outcome = await this.actions.run({
      loading: 'Criando apartamentos...',
      timeout: 0,
      // createMissing passes limits of its own with its calls, as their number grows with the size
      // of the building.
      request: () => from(this.createMissing(apartments)),
      failure: () => ({
        title: 'Falha ao criar apartamentos',
        message: 'Não foi possível criar os apartamentos, tente novamente',
        button: 'Fechar',
      }),
    });
    this.isCreating = false;
    // A value is the reason why nothing was created, no value means success, and an outcome that
    // isn't done shows nothing more here.
    if (outcome.done && outcome.value) {
      await this.dialogs.alert({ ...outcome.value, buttons: ['Fechar'] });
    } else if (outcome.done) {
      await this.dialogs.toast('Apartamentos criados com sucesso! Clique em meu condomínio no menu para visualizá-los', 0, 'OK', 'success');
    }
  }

  /** Creates what the condo doesn't have yet and leaves the wizard, or yields the reason why nothing can be created. */
  private async createMissing(apartments: NewApartment[]): Promise<AlertOptions | undefined> {
    const condoId = this.condo._id;
    const existing: ApartmentResidence[] = await answerOf(this.residences.getResidencesFromCondo(condoId), 30_000);
    const missing = missingFrom(existing, apartments);
    // Must be worked out before sent is overwritten below. If 11A and 12A went out, the answer got
    // lost and the condo now has both, nothing is missing, yet the attempt ends as a success
    // instead of reporting that nothing was created.
    const arrived = this.sent.length > 0 && !missingFrom(existing, this.sent).length;
    const clash = findClash(existing, missing);
    if (clash) {
      const [one, other] = clash.map(({ number, block }) => `${number} do bloco ${block}`);
      return {
        title: 'Apartamentos com a mesma identificação',
        message: `O apartamento ${one} e o ${other} teriam a mesma identificação, ${clash[1].identification}. Volte e dê outro nome a um dos blocos ou remova um dos apartamentos.`,
      };
    }
    if (missing.length) {
      // Set before the first request, since a failure leaves this method at once and the next
      // attempt needs to know what went out.
      this.sent = missing;
      // The parts go one after the other, and a failing one stops those behind it. Of 5940
      // apartments, the first 5000 may thus exist already; the next attempt finds them and sends
      // only the other 940.
      for (let first = 0; first < missing.length; first += MOST_AT_ONCE) {
        const part = missing.slice(first, first + MOST_AT_ONCE);
        const creation = this.residences.createResidenceOnCondo(condoId, part);
        // The second argument looks for the part in the condo: it yields undefined while even one
        // of its apartments is lacking, and the list once all are there.
        await answerOf(
          orFound(
            creation,
            () => this.residences.getResidencesFromCondo(condoId).pipe(map((all) => (missingFrom(all, part).length ? undefined : all))),
            CREATION_TIMEOUT,
          ),
          0,
        );
      }
    } else if (!arrived) {
      return { title: 'Nenhum apartamento criado', message: 'Todos os apartamentos já existem.' };
    }
    // Reached after a creation and also where an earlier one turns out to have arrived, but not
    // after a clash.
    this.closeCreation(condoId);
    await (this.signup() ? this.navigation.setRoot('DashboardPage') : this.navigation.popToRoot());
    return undefined;
  }

  /** From now on only the administration adds residences; nobody waits for it. */
  private closeCreation(condoId: string): void {
    const { KEY, PROHIBITED } = Condo.PARAMS.RESIDENCE_CREATION;
    // The empty error handler matters: without one, RxJS would report a failure as an unhandled
    // error.
    withTimeout(this.condos.updateCondo(condoId, { params: { [KEY]: PROHIBITED } })).subscribe({ error: () => undefined });
  }
}
