import { inject, Injectable } from '@angular/core';
import { EMPTY } from 'rxjs';
import { Navigation } from '@app/core/navigation';
import { SessionService } from '@app/core/session.service';
import { Role, User } from '@app/models/user';
import { Entrance } from './entrance';

interface Place {
  user: string;
  condo?: string;
  role: Role | '';
}

/**
 * Brings people home as soon as somebody has given them another role in the condo, or taken them out of it: what stands
 * open was opened with the former rights.
 */
@Injectable({ providedIn: 'root' })
export class RoleWatch {
  private readonly entrance = inject(Entrance);
  private readonly navigation = inject(Navigation);
  private readonly session = inject(SessionService);
  private place?: Place;

  start(): void {
    this.session.userChangedEmmitter.subscribe((user) => void this.follow(user));
  }

  private async follow(user?: User): Promise<void> {
    const former = this.place;
    this.place = user && { user: user._id, condo: user.defaultCondo?._id, role: user.role };
    // Whoever waits for a condo stands on a page that follows the answer itself.
    if (!user || !former?.condo || former.user !== user._id || former.role === 'REQUESTER' || this.entrance.isLeaving) {
      return;
    }
    if (!user.hasApprovedCondo()) {
      await this.navigation.popToRoot();
      await this.navigation.setRoot('LoginPage');
      await this.entrance.enter(user, EMPTY);
    } else if (!user.isApprovedOnCondo(former.condo) || (user.defaultCondo?._id === former.condo && user.role !== former.role)) {
      await this.navigation.popToRoot();
    }
  }
}
