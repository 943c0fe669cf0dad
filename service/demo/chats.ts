import dayjs from 'dayjs';
import { chatMessages, chats } from '../records/chats';
import { residences } from '../records/residences';

const MINUTES_AGO = 180;

/** What residents and the gate have written to each other: nobody at the gate has read the last line of each room yet. */
export function seedChats(gatekeeper: string, talks: { resident: string; unit: string; lines: string[] }[]): void {
  for (const { resident, unit, lines } of talks) {
    const { condo, identification } = residences.get(unit)!;
    const room = chats.insert({ condo, residence: unit, user: resident, identification, createdBy: resident, agentUnreadMessagesCount: 1 });
    // They take turns, and the resident has the last word.
    lines.forEach((messageBody, index) => {
      const isResident = (lines.length - index) % 2 === 1;
      const isLast = index === lines.length - 1;
      const createdAt = dayjs()
        .subtract(MINUTES_AGO - index * 7, 'minute')
        .toISOString();
      chatMessages.insert({
        condo,
        chatRoom: room._id,
        createdBy: isResident ? resident : gatekeeper,
        createdAt,
        messageBody,
        readBy: isLast ? [] : [isResident ? gatekeeper : resident],
      });
      chats.set(room._id, { updatedAt: createdAt });
    });
  }
}
