import { inject } from '@angular/core';
import { map, Observable, switchMap } from 'rxjs';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { SessionService } from '@app/core/session.service';
import { FIRST_TRY_COUNTS } from '@app/models/app-error';
import { idOf } from '@app/models/entity';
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
  private readonly user = inject(SessionService).user!;
  /** An earlier try may have arrived. Several phones at the gate may share a sign-in. */
  private isAgain = false;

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
    const before = outcome.done && outcome.value;
    if (before && this.isAgain && before.updatedBy?._id === this.user._id) {
      const taken = before.receivedBy && `\nRetirado por: ${before.receivedBy}`;
      await this.dialogs.alert({ title: 'Já encerrada', message: FIRST_TRY_COUNTS + taken });
    } else if (before) {
      void this.dialogs.failure(closedBefore);
    }
    this.isAgain = true;
    return outcome.done;
  }

  /** Yields the record where it had been closed before, in another way. */
  private send(id: string, details: ClosingDetails): Observable<GateOccurrence | undefined> {
    const { signature, receivedBy = '', subTypeAttachments, closingDetails } = details;
    const isAsSent = (stored: GateOccurrence) =>
      stored.signature?._id === signature &&
      stored.receivedBy === receivedBy &&
      stored.closingDetails === closingDetails &&
      stored.subTypeAttachments.map(idOf).join() === subTypeAttachments.join();
    return this.occurrences
      .closeOccurrence<GateOccurrence>(this.condo._id, id, details)
      .pipe(map((stored) => (stored && !isAsSent(stored) ? stored : undefined)));
  }
}
