import { Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { Fact } from '@app/components/facts/fact';
import { Portrait } from '@app/components/facts/portrait';
import { Group } from '@app/components/group/group';
import { Header } from '@app/components/header/header';
import { PageState } from '@app/components/list/page-state';
import { Actions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { Loaded } from '@app/core/loaded';
import { SessionService } from '@app/core/session.service';
import { Condo } from '@app/models/condo';
import { StaffGroups } from '@app/pages/condo/staff-groups';
import { CustomLabelsPipe } from '@app/pipes/custom-labels.pipe';
import { CondoService } from '@app/services/condo.service';
import { Entrance } from '@app/services/entrance';
import { formatCep, formatPhoneToShow } from '@app/util/formatters';
import { capitalizeText } from '@app/util/texts';

/** One of the person's condos: where it is, who runs it, and the way out of it. */
@Component({
  selector: 'condo-user-page',
  imports: [CustomLabelsPipe, Fact, Group, Header, IonButton, IonContent, IonSpinner, PageState, Portrait, StaffGroups],
  templateUrl: './condo-user-page.html',
  styleUrl: './condo-user-page.scss',
})
export class CondoUserPage {
  readonly condo = input.required<Condo>();

  private readonly actions = inject(Actions);
  private readonly condoService = inject(CondoService);
  private readonly dialogs = inject(Dialogs);
  private readonly entrance = inject(Entrance);
  private readonly user = inject(SessionService).user!;

  protected readonly isLeaving = signal(false);
  protected readonly staff = new Loaded(() => this.condoService.getStaff(this.condo()._id));
  protected readonly formatCepToShow = formatCep<string>;
  protected readonly formatPhoneToShow = formatPhoneToShow<string>;

  ionViewWillEnter(): void {
    // Who waits for an answer doesn't get to see the people.
    if (!this.user.isRequesterOnCondo(this.condo()._id)) {
      void this.staff.refresh();
    }
  }

  protected async askToRemoveUser({ _id, words }: Condo): Promise<void> {
    const word = words.condo.singular;
    const post = this.user.isOwnerOnCondo(_id) ? 'síndico' : this.user.isAdminOnCondo(_id) ? 'administrador' : '';
    if (post) {
      await this.dialogs.toast(`Você não pode deixar este(a) ${word} enquanto for ${post}.`);
      return;
    }
    const { done } = await this.actions.run({
      confirm: {
        title: 'Gostaria realmente de sair?',
        subTitle: `Você perderá todos os seus acessos e registros referente a este(a) ${word}.`,
        destructive: true,
      },
      request: () => {
        this.isLeaving.set(true);
        return this.condoService.removeUserFromCondo(_id, this.user._id);
      },
      timeout: 100_000,
      failure: `Não foi possivel realizar a sua saída do(a) ${word}!`,
    });
    if (done) {
      await this.entrance.leave();
      await this.dialogs.success(`${capitalizeText(word)} deixado com sucesso!`);
    }
    this.isLeaving.set(false);
  }
}
