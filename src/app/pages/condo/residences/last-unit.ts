import { inject, Injectable } from '@angular/core';
import { defaultIfEmpty, forkJoin, map, Observable, switchMap } from 'rxjs';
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

  /** To be called after people were taken out of a unit, or lost it to another owner: there is one question for all of them. */
  async ask(...leaving: (User | null | undefined)[]): Promise<void> {
    const { user } = this.session;
    const condo = user?.defaultCondo;
    const ids = leaving.flatMap((person) => (person && person._id !== user?._id ? [person._id] : []));
    if (!ids.length || !condo || !isManager(user)) {
      return;
    }
    // The question can wait for another time.
    const homeless = await answerOf(this.homelessOf(condo._id, ids)).catch(() => []);
    if (!homeless.length) {
      return;
    }
    const { condo: word, residence } = condo.words;
    const names = new Intl.ListFormat('pt-BR').format(homeless.map(({ fullName }) => fullName));
    const [tem, continua, faz] = homeless.length > 1 ? ['têm', 'continuam', 'fazem'] : ['tem', 'continua', 'faz'];
    await this.actions.run({
      confirm: {
        title: `Remover também do(a) ${word.singular}?`,
        message: `${names} não ${tem} mais ${residence.singular}, mas ${continua} lendo os avisos do(a) ${word.singular}.`,
        destructive: true,
      },
      loading: 'Removendo...',
      request: () =>
        // Somebody may have been given another home while the question stood.
        this.homelessOf(condo._id, homeless.map(idOf)).pipe(
          switchMap((people) => forkJoin(people.map(({ _id }) => this.condoService.removeUserFromCondo(condo._id, _id)))),
          defaultIfEmpty([]),
        ),
      timeout: 0,
      success: ({ length }) => (length === homeless.length ? `${names} não ${faz} mais parte do(a) ${word.singular}` : ''),
      failure: (error) => error.message || 'Não foi possível remover. Tente novamente!',
    });
  }

  private homelessOf(condoId: string, ids: string[]): Observable<User[]> {
    const query = { _id: { $in: ids }, $populate: 'residencesUser residencesVoter residencesRequester', $sort: 'firstName lastName' };
    const isHomeless = (person: User) => {
      // Whoever asks for another unit stays as well.
      const units = [...person.residencesUser, ...person.residencesVoter, ...person.residencesRequester];
      // Whoever works here stays without a home, too.
      return !units.some((unit) => idOf(unit['condo']) === condoId) && person.postsOn(condoId).join() === User.ROLES_LABEL.USER;
    };
    return this.condoService.getUsersFromCondo(condoId, query).pipe(map((people) => people.filter(isHomeless)));
  }
}
