import { Notification } from '@app/models/notification';
import { Residence } from '@app/models/residence';

/**
 * Whether the request that a notification tells of has been answered: its unit is no longer among those with
 * requests, or no longer lists the person whose name begins the message.
 *
 * @param total of the units with requests; the list may hold only the first of them
 */
export function isSettled(notification: Notification, withRequests: readonly Residence[], total: number): boolean {
  const residence = withRequests.find((one) => notification.isResidenceNotification([one]));
  if (!residence) {
    return withRequests.length >= total;
  }
  return !residence.requesters.some((person) => notification.isRequestBy(person));
}
