/*
 * Reads and changes a condo's bookable areas and their bookings. Lists of both come from
 * `CondoRecords`, while calls about a single booking use an address nested under its area, built
 * by `reservationUrl`, and so need the area's id too. Approving and cancelling share `settle`,
 * which can look the booking up again to learn the outcome. Answers that hold a booking are turned
 * into `Reservation` objects.
 */
import { Injectable, inject } from '@angular/core';
import { map, Observable } from 'rxjs';
import { condoUrl } from '@app/core/condo';
import type { Draft } from '@app/core/draft';
import { HttpService } from '@app/core/http.service';
import { orFound } from '@app/core/lost-answer';
import { idOf, Json } from '@app/models/entity';
import { Reservation, ReservationCheck, ReservationCheckItem } from '@app/models/reservation';
import { ReservationLocal } from '@app/models/reservation-local';
import { Query, toQuery } from '@app/util/query';
import { FILE, NAME } from '@app/util/selections';
import { CondoRecords } from './condo-records';

export interface ReservationRequest {
  /** Midnight of the day, on this device's clock. */
  date: string;
  period: string;
  reservationLocal: string;
  residence: string;
  observation?: string;
}

/**
 * The same body serves check-in and check-out; just the address tells them apart.
 */
interface InspectionRequest {
  items: ReservationCheckItem[];
  /** The id of the uploaded file. */
  signature?: string;
}

/** The bookable areas of a condo and their bookings. */
@Injectable({ providedIn: 'root' })
export class ReservationService {
  private readonly http = inject(HttpService);
  /**
   * Must stay above the fields that follow, since initializers run in order and those read from
   * it.
   */
  private readonly locals = new CondoRecords('reservation-locals', (local) => new ReservationLocal(local));
  /**
   * This and the fields like it are taken off their `CondoRecords` and later called on this
   * service, so they must work without it as their `this`.
   */
  readonly getReservationLocals = this.locals.list;
  readonly getCondoReservationLocals = this.locals.all;
  readonly createReservationLocal = this.locals.create;
  readonly updateReservationLocal = this.locals.update;
  readonly deleteReservationLocal = this.locals.remove;

  enableReservationlocal(condoId: string, localId: string): Observable<unknown> {
    // The body is empty because the address alone says what is to change.
    return this.http.put(condoUrl(condoId, 'reservation-locals', localId, 'enable'), {});
  }

  disableReservationlocal(condoId: string, localId: string): Observable<unknown> {
    return this.http.put(condoUrl(condoId, 'reservation-locals', localId, 'disable'), {});
  }

  /**
   * Lists bookings across the condo's areas, unlike the calls below, which address one area.
   */
  private readonly bookings = new CondoRecords('reservations', (reservation) => new Reservation(reservation));
  readonly getReservations = this.bookings.list;
  readonly getCondoReservations = this.bookings.all;

  getReservationById(condoId: string, localId: string, id: string, query: Query = {}): Observable<Reservation> {
    return this.http
      .get<Json>(reservationUrl(condoId, localId, id), { params: toQuery(query) })
      .pipe(map((reservation) => new Reservation(reservation)));
  }

  /** What was found at a check-in or check-out, with who found it. */
  getCheck(
    condoId: string,
    { _id, reservationLocal }: Reservation,
    check: 'checkIn' | 'checkOut',
  ): Observable<ReservationCheck | undefined> {
    // Asks for the signature file and the person of the requested side alone; for 'checkIn' the
    // paths are `checkIn.signature` and `checkIn.checkedBy`.
    const $populate = [
      { path: `${check}.signature`, select: FILE },
      { path: `${check}.checkedBy`, select: NAME },
    ];
    // Emits undefined if the booking has no such check yet.
    return this.getReservationById(condoId, idOf(reservationLocal), _id, { $populate }).pipe(map((reservation) => reservation[check]));
  }

  /** Books one of the area's periods for a residence. */
  createReservation(condoId: string, draft: Draft<ReservationRequest>): Observable<Json> {
    // The area is part of the address, so it is read from the draft at the moment of the call; the
    // draft itself goes on to `create`. The empty string stands where other calls put the
    // booking's id.
    return this.http.create(reservationUrl(condoId, draft.read().reservationLocal, ''), draft);
  }

  updateReservation(condoId: string, localId: string, id: string, draft: Draft | object): Observable<unknown> {
    return this.http.update(reservationUrl(condoId, localId, id), draft);
  }

  deleteReservation(condoId: string, localId: string, id: string): Observable<unknown> {
    return this.http.remove(reservationUrl(condoId, localId, id));
  }

  approveReservation(condoId: string, localId: string, id: string): Observable<unknown> {
    return this.settle(condoId, localId, id, 'approve', ({ status }) => status === 'APPROVED');
  }

  /** @param status as whoever cancels has seen it: an approved booking may cost a fine, a request never does */
  cancelReservation(condoId: string, localId: string, id: string, status: string): Observable<unknown> {
    // Success is judged by `isCanceled()` and not by one status, because a cancellation may end
    // with or without a fine.
    return this.settle(condoId, localId, id, 'cancel', (reservation) => reservation.isCanceled(), `?status=${status}`);
  }

  /** Where the answer got lost, or somebody else was faster, the booking itself tells whether it is settled. */
  private settle(
    condoId: string,
    localId: string,
    id: string,
    action: 'approve' | 'cancel',
    isDone: (reservation: Reservation) => boolean,
    query = '',
  ): Observable<unknown> {
    // A function, so the booking is not requested before `find` is called. False becomes
    // undefined, meaning that nothing was found: a booking still pending must not pass for a
    // settled one. Just `status` is fetched, so `isDone` may look at nothing else.
    const find = () =>
      this.getReservationById(condoId, localId, id, { $select: 'status' }).pipe(map((reservation) => isDone(reservation) || undefined));
    // `query` brings its own question mark and has to follow the complete path.
    return orFound(this.http.put(reservationUrl(condoId, localId, id, action) + query, {}), find);
  }

  checkIn(condoId: string, localId: string, id: string, body: InspectionRequest): Observable<unknown> {
    return this.http.put(reservationUrl(condoId, localId, id, 'check-in'), body);
  }

  checkOut(condoId: string, localId: string, id: string, body: InspectionRequest): Observable<unknown> {
    return this.http.put(reservationUrl(condoId, localId, id, 'check-out'), body);
  }
}

/**
 * Further segments follow the bookings of the area: an id and 'check-in' give
 * `reservation-locals`, the area, `reservations`, the id, `check-in`.
 */
const reservationUrl = (condoId: string, localId: string, ...path: string[]): string =>
  condoUrl(condoId, 'reservation-locals', localId, 'reservations', ...path);
