/*
 * Feeds the bookings of the person's residences, five per page, from a filter by status, area and
 * order. On a load, buildQuery turns the filter into conditions, and the function given to the
 * base class either sends them or answers with an empty page. The areas to choose from are loaded
 * apart by loadLocals.
 */
import { computed, inject, signal } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { of } from 'rxjs';
import { Choice, choicesOf } from '@app/components/form/select-field';
import { answerOf } from '@app/core/actions';
import { SessionService } from '@app/core/session.service';
import { Reservation } from '@app/models/reservation';
import { Feed } from '@app/services/feed';
import { ReservationService } from '@app/services/reservation.service';
import { Query } from '@app/util/query';
import { NAME, UNIT } from '@app/util/selections';

export const STATUSES = choicesOf(Reservation.STATUS_PLURAL);
/**
 * The values go into `$sort` as they are, where a minus means descending. The first one is the
 * filter's initial order, so its place matters.
 */
export const ORDERS: readonly Choice<string>[] = [
  { label: 'Ordenação padrão', value: '-startDate -endDate' },
  { label: 'Mais recentes', value: '-createdAt' },
  { label: 'Mais antigos', value: 'createdAt' },
  { label: 'Maior valor', value: '-value' },
  { label: 'Menor valor', value: 'value' },
];

/** The bookings of the person's residences in the default condo, with a filter by status and area. */
export class OwnReservations extends Feed<Reservation> {
  private readonly reservationService = inject(ReservationService);
  private readonly session = inject(SessionService);

  /**
   * nonNullable makes reset() return to these values, with all statuses chosen, and not to null.
   */
  readonly filter = new FormGroup({
    status: new FormControl(
      STATUSES.map(({ value }) => value),
      { nonNullable: true },
    ),
    order: new FormControl(ORDERS[0]!.value, { nonNullable: true }),
    local: new FormControl('', { nonNullable: true }),
  });
  private readonly areas = signal<{ _id: string; name: string }[]>([]);
  readonly locals = computed<Choice<string>[]>(() => this.areas().map(({ _id, name }) => ({ value: _id, label: name })));

  constructor() {
    // The function may name `this` inside the super() call because it runs only later, on a load.
    // The empty page is an Observable like the service's, so the feed handles both alike.
    super(5, 'RESERVATIONS-CHANGED', (condoId, query) =>
      this.isEmpty() ? of({ count: 0, items: [] }) : this.reservationService.getReservations(condoId, query),
    );
  }

  /** An empty list of alternatives would ask for all bookings of the condo. */
  private isEmpty(): boolean {
    return !this.session.user?.hasResidence() || !this.filter.controls.status.value.length;
  }

  protected buildQuery(): Query {
    const { status, order, local } = this.filter.getRawValue();
    // Residences and statuses are alternatives each, but an object can hold only one `$or` key;
    // the second therefore stands inside `$and`. PENDING and DONE with residence r1 means r1 and
    // either status. No chosen area is '', which becomes undefined and sets no condition.
    return {
      $select: 'reservationLocal residence canceledBy createdBy startDate endDate value canceledAt status',
      $populate: [
        { path: 'reservationLocal', select: 'name penalties' },
        UNIT,
        { path: 'canceledBy', select: NAME },
        { path: 'createdBy', select: NAME },
      ],
      $or: this.session.user!.getResidences().map(({ _id }) => ({ residence: _id })),
      $and: [{ $or: status.map((code) => ({ status: code })) }],
      reservationLocal: local || undefined,
      $sort: order,
    };
  }

  /** The areas that residents book. Without an answer the filter does without them. */
  async loadLocals(): Promise<void> {
    const query = { $select: 'name', 'params.residentCanReserve': true };
    // A failure becomes undefined here and an empty list below, so callers need no catch.
    const answer = await answerOf(this.reservationService.getReservationLocals(this.condo._id, query)).catch(() => undefined);
    this.areas.set(answer?.items ?? []);
  }

  applyFilter(): Promise<void> {
    return this.load();
  }

  resetFilter(): Promise<void> {
    // Must come before closeFilter, which leads to the request: the query is built from the values
    // in the filter at that time.
    this.filter.reset();
    return this.closeFilter();
  }
}
