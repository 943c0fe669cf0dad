import { inject } from '@angular/core';
import { map, Observable, switchMap } from 'rxjs';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { GateOccurrence } from '@app/models/occurrence';
import { OccurrenceService } from './occurrence.service';

interface ClosingDetails {
  /** The id of the file. */
  signature?: string;
  receivedBy?: string;
  subTypeAttachments: string[];
  closingDetails: string;
}

/**
 * Ends a delivery or a notice of the gate once, also when an answer gets lost or another window is faster. To be
 * created among a page's fields.
 */
export class GateClosing {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly occurrences = inject(OccurrenceService);
  private readonly condo = injectCondo();

  /**
   * Yields whether the record is closed by now; after a failure everything is as it was.
   * @param details may have something to upload first
   * @param closedBefore what is said when somebody else has closed it
   */
  async close({ _id }: GateOccurrence, details: Observable<ClosingDetails>, closedBefore: string): Promise<boolean> {
    const outcome = await this.actions.run({
      loading: 'Enviando...',
      request: () => details.pipe(switchMap((known) => this.send(_id, known))),
      failure: ({ message }) => message || 'Não foi possível encerrar, verifique sua conexão e tente novamente',
    });
    if (outcome.done && outcome.value === 'closed before') {
      void this.dialogs.failure(closedBefore);
    }
    return outcome.done;
  }

  private send(id: string, details: ClosingDetails): Observable<'closed' | 'closed before'> {
    return this.occurrences.closeOccurrence<GateOccurrence>(this.condo._id, id, details).pipe(
      map((stored) => {
        const isOurs = !stored || (stored.signature?._id === details.signature && stored.closingDetails === details.closingDetails);
        return isOurs ? 'closed' : 'closed before';
      }),
    );
  }
}
