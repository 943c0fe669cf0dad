import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonTextarea } from '@ionic/angular/ion-textarea';
import { Header } from '../../../components/header/header';
import { AutosizeDirective } from '../../../directives/autosize.directive';
import { Occurrence } from '../../../models/occurrence';
import { Actions } from '../../../services/actions';
import { injectPage } from '../../../services/navigation';
import { OccurrenceService } from '../../../services/occurrence.service';
import { SessionService } from '../../../services/session.service';

/** Closes an occurrence for good. Yields the details, which may be empty; nothing when it stays open. */
@Component({
  selector: 'close-occurrence',
  imports: [AutosizeDirective, Header, IonButton, IonContent, IonTextarea],
  template: `
    <app-header title="Fechar ocorrência">
      <ion-button end (click)="onSubmit()">Salvar</ion-button>
    </app-header>
    <ion-content>
      <div class="page-column">
        <ion-textarea
          autosize
          autosizeMaxHeight="30vh"
          fill="outline"
          labelPlacement="stacked"
          label="Insira os detalhes do fechamento"
          placeholder="Detalhes do fechamento"
          [rows]="5"
          [spellcheck]="true"
          [value]="closingDetails()"
          (ionInput)="closingDetails.set($event.detail.value ?? '')"
        />
      </div>
    </ion-content>
  `,
})
export class CloseOccurrenceComponent {
  readonly occurrence = input.required<Occurrence>();

  private readonly actions = inject(Actions);
  private readonly occurrences = inject(OccurrenceService);
  private readonly session = inject(SessionService);
  readonly page = injectPage<{ closingDetails: string }>();
  protected readonly closingDetails = signal('');

  protected async onSubmit(): Promise<void> {
    const closingDetails = this.closingDetails();
    const outcome = await this.actions.run({
      loading: 'Encerrando ocorrência',
      request: () => this.occurrences.updateOcurrence(this.session.user?.defaultCondo?._id ?? '', this.occurrence()._id, { status: 'CLOSED', closingDetails }),
      failure: { message: 'Não foi possível encerrar, verifique sua conexão e tente novmente' },
    });
    if (outcome.done) {
      await this.page.close({ closingDetails });
    }
  }
}
