/*
 * Asks for the closing details of an occurrence, sends them, and closes the page with the result
 * for whoever opened it. The service may answer with a record; if so, that record and not the
 * typed text is what the page yields. The author and the details of the record decide which
 * message the person sees first. A request that does not succeed leaves the page open, with the
 * text still in the form.
 */
import { Component, inject, input } from '@angular/core';
import { FormGroup } from '@angular/forms';
import { FormPage } from '@app/components/form/form-page';
import { TextArea } from '@app/components/form/text-area';
import { textControl } from '@app/components/form/text-control';
import { FIRST_TRY_COUNTS } from '@app/models/app-error';
import { Occurrence } from '@app/models/occurrence';
import { Actions } from '@app/core/actions';
import { injectCondo } from '@app/core/condo';
import { Dialogs } from '@app/core/dialogs';
import { injectPage } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { OccurrenceService } from '@app/services/occurrence.service';

/** Closes an occurrence for good. Yields how it was closed, and by whom; nothing when it stays open. */
@Component({
  selector: 'close-occurrence',
  imports: [FormPage, TextArea],
  template: `
    <app-form-page title="Fechar ocorrência" [group]="form" (send)="onSubmit()">
      <app-text-area
        label="Insira os detalhes do fechamento"
        placeholder="Detalhes do fechamento"
        [rows]="5"
        [control]="form.controls.closingDetails"
      />
    </app-form-page>
  `,
})
export class CloseOccurrenceComponent {
  readonly occurrence = input.required<Occurrence>();

  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly occurrences = inject(OccurrenceService);
  private readonly condo = injectCondo();
  private readonly user = inject(SessionService).user!;
  /**
   * The opener gets just these three fields as its type, enough to update its own copy of the
   * occurrence.
   */
  readonly page = injectPage<Pick<Occurrence, 'closingDetails' | 'updatedBy' | 'updatedAt'>>();
  protected readonly form = new FormGroup({ closingDetails: textControl() });

  protected async onSubmit(): Promise<void> {
    const { closingDetails } = this.form.getRawValue();
    const outcome = await this.actions.run({
      loading: 'Encerrando ocorrência',
      request: () => this.occurrences.closeOccurrence(this.condo._id, this.occurrence()._id, { closingDetails }),
      failure: { message: 'Não foi possível encerrar, verifique sua conexão e tente novmente' },
    });
    if (outcome.done) {
      // Empty when the service returns no record, and then both messages below are skipped.
      const before = outcome.value;
      // A record without an author counts as closed by somebody else, too.
      if (before && before.updatedBy?._id !== this.user._id) {
        void this.dialogs.failure('Esta ocorrência já foi encerrada!');
      } else if (before && before.closingDetails !== closingDetails) {
        // The person's own earlier closing stands: if it says A and the form now says B, the
        // message comes up and the page yields A. It is awaited, so the page closes after it.
        await this.dialogs.alert({ title: 'Já encerrada', message: FIRST_TRY_COUNTS });
      }
      // Without a record the result is put together here, with the time of the device.
      await this.page.close(before ?? { closingDetails, updatedBy: this.user, updatedAt: new Date().toISOString() });
    }
  }
}
