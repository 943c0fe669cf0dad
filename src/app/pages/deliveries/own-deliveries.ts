import { inject } from '@angular/core';
import { SessionService } from '@app/core/session.service';
import { GateFeed } from '@app/services/gate-feed';
import { ofOwnUnits } from '@app/services/own-units';
import { Query } from '@app/util/query';
import { AUTHOR, FILE, NAME, PERSON } from '@app/util/selections';

/** The parcels for the person's own units. */
export class OwnDeliveries extends GateFeed {
  private readonly user = inject(SessionService).user;

  constructor() {
    super({
      subType: 'DELIVERY',
      limit: 5,
      populate: [
        { path: 'pictures', select: FILE },
        '_comments',
        {
          path: 'viewers.residences',
          select: 'block address number identification users voter type',
          populate: [
            { path: 'users', select: NAME },
            { path: 'voter', select: NAME },
          ],
        },
        { path: 'residence', select: 'address number identification type' },
        { path: 'viewers.users', ...PERSON },
        AUTHOR,
        { path: 'subTypeAttachments', select: FILE },
        { path: 'signature', select: FILE },
      ],
    });
  }

  protected override buildQuery(): Query {
    const [status, ...others] = this.statuses();
    return {
      $populate: this.options.populate,
      type: 'GATE',
      subType: 'DELIVERY',
      $and: [{ $or: ofOwnUnits(this.user, 'viewers.residences') }],
      ...(status && !others.length && { status }),
    };
  }
}
