import { computed, effect, inject, signal, untracked } from '@angular/core';
import { FormControl } from '@angular/forms';
import { injectNow } from '@app/core/clock';
import { PagedList } from '@app/core/paged-list';
import { GateOccurrence, GateSubType, OccurrenceStatus } from '@app/models/occurrence';
import { Query, QueryValue } from '@app/util/query';
import { AUTHOR, FILE, PICTURE, UNIT } from '@app/util/selections';
import { Feed } from './feed';
import { OccurrenceService } from './occurrence.service';
import { PushNotificationService } from './push-notification.service';

/** Tells of visits whose time has run out while they are listed as open. */
export function onVisitsOver(list: PagedList<GateOccurrence>, react: (over: GateOccurrence[]) => void): void {
  const now = injectNow();
  effect(() => {
    const time = now();
    const over = untracked(list.items).filter((one) => one.isAllowAccessType() && one.isOpened() && one.endDate && +one.endDate < time);
    if (over.length) {
      untracked(() => react(over));
    }
  });
}

/** What the gate's own lists show of a record. */
const FOR_THE_GATE: QueryValue[] = [
  { ...UNIT, path: 'viewers.residences' },
  UNIT,
  { path: 'pictures', select: FILE },
  { path: 'signature', select: FILE },
  { path: 'subTypeAttachments', select: FILE },
  {
    path: 'condoContacts',
    select: 'firstName lastName condoVehicles picture ids phones type emails condo',
    populate: [PICTURE, { path: 'condoVehicles', select: 'plate color pictures model brand' }],
  },
  '_comments',
  AUTHOR,
];

interface GateFeedOptions {
  /** Without one, the records of every kind. */
  subType?: GateSubType;
  /** The records that come along with each, where they aren't those for the gate. */
  populate?: QueryValue[];
  limit?: number;
}

/** The records of the default condo's gate, with a filter by status and unit: `app-gate-filter`. To be created among a page's fields. */
export class GateFeed extends Feed<GateOccurrence> {
  private readonly push = inject(PushNotificationService);
  readonly filterOpened = new FormControl(true, { nonNullable: true });
  readonly filterClosed = new FormControl(false, { nonNullable: true });
  readonly residenceToFilterBy = signal<{ _id: string; identification: string } | undefined>(undefined);

  readonly unread = computed(() => {
    const { subType } = this.options;
    return this.push.gateNotifications.filter(
      ({ occurrence }) => !subType || (occurrence instanceof GateOccurrence && occurrence.subType === subType),
    );
  });

  constructor(protected readonly options: GateFeedOptions = {}) {
    const service = inject(OccurrenceService);
    super(options.limit ?? 10, 'GATE-RECORD-CHANGED', (condoId, query) => service.getOccurrences<GateOccurrence>(condoId, query));
    // A visit ends by itself, at midnight too: nobody announces it.
    onVisitsOver(this.list, () => void this.list.catchUp());
  }

  protected buildQuery(): Query {
    const { subType, populate = FOR_THE_GATE } = this.options;
    const unit = this.residenceToFilterBy()?._id;
    const statuses = this.statuses();
    return {
      $populate: populate,
      $sort: '-createdAt',
      $and: [
        { type: 'GATE' },
        ...(subType ? [{ subType }] : []),
        ...(unit ? [{ $or: [{ residence: unit }, { 'viewers.residences': unit }] }] : []),
        ...(statuses.length ? [{ $or: statuses.map((status) => ({ status })) }] : []),
      ],
    };
  }

  /** Whether the list may leave out records that are still open. */
  override readonly isFiltered = () => !this.filterOpened.value || !!this.residenceToFilterBy();

  protected statuses(): OccurrenceStatus[] {
    return [...(this.filterOpened.value ? (['OPENED'] as const) : []), ...(this.filterClosed.value ? (['CLOSED'] as const) : [])];
  }

  applyFilter(): Promise<void> {
    return this.closeFilter();
  }

  resetFilter(): Promise<void> {
    this.filterOpened.reset();
    this.filterClosed.reset();
    this.residenceToFilterBy.set(undefined);
    return this.closeFilter();
  }
}
