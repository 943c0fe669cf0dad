import type { Condo } from '@app/models/condo';
import { idOf, recordOf } from '@app/models/entity';
import type { Reservation } from '@app/models/reservation';
import type { User } from '@app/models/user';

/** What is said before somebody cancels a booking of their own household that may cost a fine. */
export function fineWarning(reservation: Reservation, user: User | undefined, { words }: Condo): string {
  const isOwn = !!user?.getResidences().some(({ _id }) => _id === idOf(reservation.residence));
  const mayCost = isOwn && reservation.isApproved() && recordOf(reservation.reservationLocal)?.['penalties']?.length;
  return mayCost ? `Ao cancelar a reserva você estará sujeito as multas de seu(sua) ${words.condo.singular}! ` : '';
}
