/*
 * Shows the condo's staff and lets posts be given, taken and handed over. Each action picks or
 * receives a person, words a question and a request for the post, and passes them to change(),
 * which leaves the asking and sending to ResidenceMembership. What follows depends on whose rights
 * were touched: normally the staff list is read again, but someone who gives up their own post has
 * their user record renewed and is taken back to the root page.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map, Observable } from 'rxjs';
import { Header } from '@app/components/header/header';
import { ListFrame } from '@app/components/list/list-frame';
import { injectCondo } from '@app/core/condo';
import { follow } from '@app/core/events';
import { Dialogs } from '@app/core/dialogs';
import { Loaded } from '@app/core/loaded';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { User } from '@app/models/user';
import { handOverQuestion, resignQuestion } from '@app/pages/condo/hand-over';
import { MembershipChange, ResidenceMembership } from '@app/pages/condo/residences/residence-membership';
import { Post, StaffGroups } from '@app/pages/condo/staff-groups';
import { CondoService } from '@app/services/condo.service';
import { Entrance } from '@app/services/entrance';
import { UserService } from '@app/services/user.service';

/**
 * What differs from one change of staff to another; change() adds what they have in common.
 */
type Change = Pick<MembershipChange, 'confirm' | 'loading' | 'request'> & {
  failure: string;
  /** For a change that takes the signed-in person's own rights: what is said when only their new record didn't come. */
  losesRights?: string;
};

/** Who runs the condo: the síndico hands over here, and posts are given and taken. */
@Component({
  selector: 'condo-admins-page',
  imports: [Header, IonContent, ListFrame, StaffGroups],
  template: `
    <app-header title="Colaboradores" />
    <ion-content>
      <app-list
        loadingText="Carregando..."
        errorText="Não foi possível obter os colaboradores, clique no botão abaixo para tentar novamente."
        [list]="staff"
      >
        @if (staff.value(); as people) {
          <staff-groups
            [staff]="people"
            [canChangeOwner]="user.isAdminOnCondo(condo._id)"
            [canManage]="true"
            (changeOwner)="changeCondoOwner()"
            (add)="add($event)"
            (remove)="remove($event)"
          />
        }
      </app-list>
    </ion-content>
  `,
})
export class CondoAdminsPage {
  private readonly condoService = inject(CondoService);
  private readonly dialogs = inject(Dialogs);
  private readonly entrance = inject(Entrance);
  private readonly membership = inject(ResidenceMembership);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(SessionService);
  private readonly users = inject(UserService);

  /**
   * Read once, when the page is made. A change of the person's own rights leads away from this
   * page, so it isn't read again.
   */
  protected readonly user = this.session.user!;
  protected readonly condo = injectCondo();
  private readonly words = this.condo.words;
  protected readonly staff = new Loaded(() => this.condoService.getStaff(this.condo._id));

  constructor() {
    follow(this.staff, 'PEOPLE-CHANGED');
  }

  /**
   * Ionic calls this each time the page is about to be entered, so the list is also loaded again
   * on coming back to it.
   */
  ionViewWillEnter(): void {
    void this.staff.load();
  }

  protected async changeCondoOwner(): Promise<void> {
    // No one is hidden besides the present owner, so administrators, gatekeepers and janitors can
    // take over too.
    const person = await this.pick([]);
    if (person) {
      await this.change({
        confirm: handOverQuestion(person.name, this.words, this.user),
        loading: 'Alterando síndico...',
        request: () => this.condoService.changeCondoOwner(this.condo._id, person._id),
        failure: 'Não foi possível alterar o síndico, tente novamente.',
        losesRights: this.user.isOwner() ? 'Síndico alterado com sucesso, porém não foi possível atualizar seus dados locais.' : undefined,
      });
    }
  }

  protected async add(post: Post): Promise<void> {
    const { _id } = this.condo;
    // The list must be loaded. That holds because the template draws the buttons only once there
    // is a value.
    const { admins, gatekeepers, janitors } = this.staff.value()!;
    // Entries for all three posts are built and the one for `post` is picked. Each request is a
    // function, so the other two are never sent. Administrators are hidden for every post, but a
    // gatekeeper can still be picked as janitor and the reverse.
    const { hidden, as, what, request } = {
      admins: {
        hidden: admins,
        as: 'o administrador',
        what: 'administrador',
        request: (id: string) => this.condoService.addAdminToCondo(_id, id),
      },
      gatekeepers: {
        hidden: [...admins, ...gatekeepers],
        as: 'o porteiro',
        what: 'porteiro',
        request: (id: string) => this.condoService.addGatekeeperToCondo(_id, id),
      },
      janitors: {
        hidden: [...admins, ...janitors],
        as: 'zelador',
        what: 'zelador',
        request: (id: string) => this.condoService.addJanitorToCondo(_id, id),
      },
    }[post];
    const person = await this.pick(hidden);
    if (person) {
      await this.change({
        confirm: {
          title: 'Confirmação',
          message: `Você gostaria realmente de definir ${person.name} como ${as} deste(a) ${this.words.condo.singular}?`,
        },
        loading: `Adicionando ${what}...`,
        request: () => request(person._id),
        failure: `Não foi possível adicionar um ${what}, tente novamente.`,
      });
    }
  }

  protected async remove([post, person]: [Post, User]): Promise<void> {
    const { condo, resident } = this.words;
    const loading = 'Removendo privilégios...';
    // Gatekeepers and janitors leave the condo altogether, as the question says, whereas a former
    // administrator stays on as a resident. That is why the two cases have their own texts and
    // requests.
    if (post !== 'admins') {
      const what = post === 'gatekeepers' ? 'porteiro' : 'zelador';
      await this.change({
        confirm: {
          title: 'Confirmação',
          message: `Você gostaria realmente de remover os privilégios de ${what} de ${person.fullName}? Este usuário será REMOVIDO do(a) ${condo.singular}.`,
          destructive: true,
        },
        loading,
        request: () =>
          post === 'gatekeepers'
            ? this.condoService.removeGatekeeperFromCondo(this.condo._id, person._id)
            : this.condoService.removeJanitorFromCondo(this.condo._id, person._id),
        failure: `Não foi possível remover os privilégios de ${what}, tente novamente.`,
      });
      return;
    }
    // Compared by _id, since the person from the staff list needn't be the same object as the
    // session's user. Resigning gets its own question and marks the change as one that loses
    // rights.
    const isOwn = person._id === this.user._id;
    await this.change({
      confirm: isOwn
        ? resignQuestion(resident.singular)
        : {
            title: 'Confirmação',
            message: `Você gostaria realmente de remover os privilégios de administrador de ${person.fullName}? Este usuário será redefinido para ${resident.singular}.`,
          },
      loading,
      request: () => this.condoService.removeAdminFromCondo(this.condo._id, person._id),
      failure: `Não foi possível remover os privilégios desse ${resident.singular}, tente novamente.`,
      losesRights: isOwn ? 'Perfil alterado com sucesso, porém não foi possível atualizar seus dados locais.' : undefined,
    });
  }

  /** One of the condo's people who isn't among these, nor the síndico. */
  private async pick(hidden: readonly User[]): Promise<{ _id: string; name: string } | undefined> {
    // A condo may have no owner, and then there is no extra id to hide.
    const { owner } = this.staff.value()!;
    const usersToHide = [...(owner ? [owner] : []), ...hidden].map(({ _id }) => _id);
    const person = await this.navigation.openModal('ModalResidentPicker', { usersToHide });
    // Closing the picker without a choice gives undefined, on which the callers stop. Otherwise
    // the name is joined here for the questions.
    return person && { _id: person._id, name: `${person.firstName} ${person.lastName}` };
  }

  private async change({ failure, losesRights, ...change }: Change): Promise<void> {
    const isDone = await this.membership.change({
      ...change,
      timeout: 0,
      reading: losesRights ? () => this.readOwnRole() : undefined,
      // `hasChanged` tells a failed change from one that went through but whose reading failed.
      // The first gives a text to show; the second opens the alert that asks for a new sign-in, as
      // the local role is then out of date.
      failure: (hasChanged) => (hasChanged ? this.signInAgain(losesRights!) : failure),
      failureDuration: 3000,
    });
    // This page belongs to rights that the person has just given up, so it is left and the list
    // isn't read again.
    if (isDone && losesRights) {
      await this.navigation.popToRoot();
    } else if (isDone) {
      // The requests' answers aren't used to patch the list: one change can touch several groups,
      // as a hand-over does.
      await this.staff.refresh();
      if (this.staff.status.isError()) {
        // The former staff would look as if nothing had changed.
        this.staff.value.set(undefined);
      }
    }
  }

  private readOwnRole(): Observable<void> {
    // Renewing the session is part of the stream, so the reading counts as done once the new user
    // is in place.
    return this.users.getMe().pipe(map((user) => this.session.renew(user)));
  }

  private signInAgain(message: string): void {
    void this.dialogs.alert({
      title: 'Falha de comunicação',
      message: `${message}\nPor favor, entre novamente com seu usuário e senha.`,
      buttons: [{ text: 'Ok', handler: () => void this.navigation.popToRoot().then(() => this.entrance.leave()) }],
    });
  }
}
