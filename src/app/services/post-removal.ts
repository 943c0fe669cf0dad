import { inject, Injectable } from '@angular/core';
import { Actions } from '@app/core/actions';
import { PagedList } from '@app/core/paged-list';
import { Occurrence } from '@app/models/occurrence';
import { OccurrenceService } from './occurrence.service';

/** Takes a post out of its condo and its list, once the person has confirmed it. */
@Injectable({ providedIn: 'root' })
export class PostRemoval {
  private readonly actions = inject(Actions);
  private readonly occurrences = inject(OccurrenceService);

  /** @param thing what the post is called, with its article */
  async remove<T extends Occurrence>(thing: `${'o' | 'a'} ${string}`, condoId: string, { _id }: T, list: PagedList<T>): Promise<void> {
    const noun = thing.slice(2);
    const { done } = await this.actions.run({
      confirm: {
        title: `Apagar ${noun}`,
        message: `Deseja realmente apagar ${thing.startsWith('o') ? 'este' : 'esta'} ${noun}?`,
        no: 'Cancelar',
        yes: 'Apagar',
        destructive: true,
      },
      loading: 'Apagando...',
      request: () => this.occurrences.deleteOccurrence(condoId, _id),
      failure: () => ({ title: 'Erro', message: `Não foi possível apagar ${thing}, tente novamente` }),
    });
    if (done) {
      list.remove(_id);
    }
  }
}
