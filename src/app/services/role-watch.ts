import { inject, Injectable } from '@angular/core';
import { EMPTY } from 'rxjs';
import { Actions } from '@app/core/actions';
import { Dialogs } from '@app/core/dialogs';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { Condo } from '@app/models/condo';
import { Residence } from '@app/models/residence';
import { Role, User } from '@app/models/user';
import { Entrance } from './entrance';

interface Place {
  user: string;
  condo?: Condo;
  role: Role | '';
  units: readonly Residence[];
}

/**
 * Brings people home as soon as somebody has given them another role in the condo, or taken them out of it: what stands
 * open was opened with the former rights.
 */
@Injectable({ providedIn: 'root' })
export class RoleWatch {
  private readonly actions = inject(Actions);
  private readonly dialogs = inject(Dialogs);
  private readonly entrance = inject(Entrance);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(SessionService);
  private place?: Place;

  start(): void {
    this.session.userChangedEmmitter.subscribe((user) => void this.follow(user));
  }

  private async follow(user?: User): Promise<void> {
    if (user && this.entrance.isLeaving) {
      return;
    }
    const former = this.place;
    // Whoever waits for a condo stands on a page that follows the answer itself.
    this.place = user && {
      user: user._id,
      condo: user.approvedCondo(user.defaultCondo?._id),
      role: user.role,
      units: user.getResidences(),
    };
    if (!user || !former?.condo || former.user !== user._id) {
      return;
    }
    const { _id, name } = former.condo;
    if (!user.isApprovedOnCondo(_id)) {
      await this.navigation.popToRoot();
      if (!user.hasApprovedCondo()) {
        await this.navigation.setRoot('LoginPage');
        await this.entrance.enter(user, EMPTY);
      }
      // The news of it may have come while nobody looked.
      await this.dialogs.alert({ title: 'Acesso encerrado', message: `Você não faz mais parte de ${name}.` });
    } else if (user.defaultCondo?._id === _id && user.role !== former.role) {
      await this.navigation.popToRoot();
      void this.dialogs.toast(`Seu perfil em ${name} agora é ${user.roleLabel}.`, 5000);
    } else if (user.defaultCondo?._id === _id) {
      const left = former.units.filter((unit) => !user.getResidences().some((one) => one._id === unit._id));
      if (left.length) {
        // Open lists show what concerns the person's units.
        this.actions.recordsOutdated.next();
      }
      for (const { identification } of left) {
        void this.dialogs.toast(`Você não faz mais parte da(o) ${former.condo.words.residence.singular} ${identification}.`, 5000);
      }
    }
  }
}
