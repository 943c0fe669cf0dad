import { inject, Injectable } from '@angular/core';
import { Actions, answerOf } from '@app/core/actions';
import { SessionService } from '@app/core/session.service';
import { idOf } from '@app/models/entity';
import { isManager, User } from '@app/models/user';
import { CondoService } from '@app/services/condo.service';

/** Whoever has lost their last unit still reads the condo's notices: the management decides whether they leave the condo as well. */
@Injectable({ providedIn: 'root' })
export class LastUnit {
  private readonly actions = inject(Actions);
  private readonly condoService = inject(CondoService);
  private readonly session = inject(SessionService);

  /** To be called after somebody was taken out of a unit, or lost it to another owner. */
  async ask(leaving?: User | null): Promise<void> {
    const { user } = this.session;
    const condo = user?.defaultCondo;
    if (!leaving || !condo || !isManager(user) || leaving._id === user!._id) {
      return;
    }
    const { _id } = leaving;
    const query = { _id, $populate: 'residencesUser residencesVoter residencesRequester' };
    // The question can wait for another time.
    const [person] = await answerOf(this.condoService.getUsersFromCondo(condo._id, query)).catch(() => []);
    // Whoever asks for another unit stays as well.
    const units = person ? [...person.residencesUser, ...person.residencesVoter, ...person.residencesRequester] : [];
    // Whoever works here stays without a home, too.
    if (!person || units.some((unit) => idOf(unit['condo']) === condo._id) || person.postsOn(condo._id).join() !== User.ROLES_LABEL.USER) {
      return;
    }
    const { condo: word, residence } = condo.words;
    await this.actions.run({
      confirm: {
        title: `Remover também do(a) ${word.singular}?`,
        message: `${person.fullName} não tem mais ${residence.singular}, mas continua lendo os avisos do(a) ${word.singular}.`,
        destructive: true,
      },
      loading: 'Removendo...',
      request: () => this.condoService.removeUserFromCondo(condo._id, _id),
      timeout: 0,
      success: `${person.fullName} não faz mais parte do(a) ${word.singular}`,
      failure: (error) => error.message || 'Não foi possível remover. Tente novamente!',
    });
  }
}
