import { signal } from '@angular/core';
import { FormControl } from '@angular/forms';
import { GateOccurrence, GateSubType, OccurrenceStatus } from '@app/models/occurrence';
import { Query, QueryValue } from '@app/util/query';
import { Feed } from './feed';

interface GateFeedOptions {
  /** Without one, the records of every kind. */
  subType?: GateSubType;
  /** The records that come along with each. */
  populate: QueryValue[];
  limit?: number;
}

/**
 * What the gate of the default condo keeps, with a filter by status and unit: `app-gate-filter`. To be built where the
 * page's fields are.
 */
export class GateFeed extends Feed<GateOccurrence> {
  readonly filterOpened = new FormControl(true, { nonNullable: true });
  readonly filterClosed = new FormControl(false, { nonNullable: true });
  readonly residenceToFilterBy = signal<{ _id: string; identification: string } | undefined>(undefined);

  constructor(protected readonly options: GateFeedOptions) {
    super(options.limit ?? 10);
  }

  protected buildQuery(): Query {
    const { subType, populate } = this.options;
    const unit = this.residenceToFilterBy()?._id;
    const statuses = this.statuses();
    return {
      $populate: populate,
      $and: [
        { type: 'GATE' },
        ...(subType ? [{ subType }] : []),
        ...(unit ? [{ $or: [{ residence: unit }, { 'viewers.residences': unit }] }] : []),
        ...(statuses.length ? [{ $or: statuses.map((status) => ({ status })) }] : []),
      ],
    };
  }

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
