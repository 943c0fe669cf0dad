/*
 * Turns the filter form into a query and fetches device requests with it by one of two routes. For
 * staff, one paged request covers the condo. For residents, the same query goes out once per unit
 * without paging, and the answers are merged into a single one. The filter starts with the past
 * year up to today, and both applying and resetting it end in closeFilter().
 */
import { inject } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { forkJoin, map, Observable, of } from 'rxjs';
import { textControl } from '@app/components/form/text-control';
import { aYearAgo, followToday, injectToday } from '@app/core/clock';
import type { PageAnswer } from '@app/core/paged-list';
import { SessionService } from '@app/core/session.service';
import { DeviceRequest } from '@app/models/device-request';
import { isWorker } from '@app/models/user';
import type { PickedResidence } from '@app/pages/condo/residence-picker/residence-picker-modal';
import { AccessDevicesService } from '@app/services/access-devices.service';
import { Feed } from '@app/services/feed';
import { containing, Query, withinDays } from '@app/util/query';
import { AUTHOR, NAME, PICTURE, UNIT } from '@app/util/selections';

/** The requests that the person may know of: the staff page through all of the condo, residents get those of their units whole. */
export class DeviceRequests extends Feed<DeviceRequest> {
  private readonly today = injectToday();
  readonly filter = new FormGroup({
    text: textControl(),
    status: textControl(),
    residence: new FormControl<PickedResidence | null>(null),
    startDate: textControl(),
    endDate: textControl(),
  });

  /**
   * The service and the user are locals because `this` can't be touched before super() returns.
   * The filter is created only after that call, so its days are set below it.
   */
  constructor() {
    const service = inject(AccessDevicesService);
    const user = inject(SessionService).user!;
    super(5, 'DEVICE-REQUESTS-CHANGED', (condoId, query) =>
      isWorker(user)
        ? service.getDeviceRequest(condoId, query)
        : joined(
            user
              .getResidences()
              .map(({ _id }) => service.getResidenceDeviceRequest(condoId, _id, { ...query, $page: undefined, $limit: undefined })),
          ),
    );
    this.filter.patchValue({ startDate: aYearAgo(), endDate: this.today() });
    followToday(this.filter.controls.endDate);
  }

  /**
   * Empty filter fields become undefined instead of empty text. The days count only as a pair: a
   * start day without an end day leaves createdAt undefined.
   */
  protected buildQuery(): Query {
    const { text, status, residence, startDate, endDate } = this.filter.getRawValue();
    return {
      $select:
        'hardware requestStatus residence user status quantity type createdBy createdAt updatedBy updatedAt requestStatusUpdatedBy requestDescription requestStatusDescription condoVehicle picture',
      $populate: [
        { path: 'user', select: NAME },
        AUTHOR,
        { path: 'updatedBy', select: NAME },
        { path: 'requestStatusUpdatedBy', select: NAME },
        PICTURE,
        UNIT,
        { path: 'condoVehicle', select: 'type model brand plate color' },
      ],
      condo: this.condo._id,
      $sort: '-createdAt',
      requestDescription: text ? containing(text) : undefined,
      residence: residence?._id,
      requestStatus: status || undefined,
      createdAt: startDate && endDate ? withinDays(startDate, endDate) : undefined,
    };
  }

  applyFilter(): Promise<void> {
    return this.closeFilter();
  }

  /** Leaves the days empty: then requests of all times come. */
  resetFilter(): Promise<void> {
    // The values patched in by the constructor are not the controls' defaults, so reset() doesn't
    // bring the past year back.
    this.filter.reset();
    return this.closeFilter();
  }
}

/**
 * Waits for the answers of all units, then counts the merged items: 3 of one unit and 2 of another
 * give a count of 5. If one request fails, the whole answer fails.
 */
function joined(answers: Observable<PageAnswer<DeviceRequest>>[]): Observable<PageAnswer<DeviceRequest>> {
  // forkJoin completes without a value on an empty array, so a resident without units would get no
  // answer. of([]) yields an empty list with count 0.
  const lists = answers.length ? forkJoin(answers) : of([]);
  return lists.pipe(
    map((lists) => {
      const items = lists.flatMap(({ items }) => items);
      return { items, count: items.length };
    }),
  );
}
