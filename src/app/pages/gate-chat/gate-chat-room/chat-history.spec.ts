import { of, Subject } from 'rxjs';
import type { PageAnswer } from '@app/core/paged-list';
import { buildChatMessage, ChatMessage } from '@app/models/chat-message';
import { User } from '@app/models/user';
import { ChatHistory, PAGE_SIZE } from './chat-history';

const message = (n: number, readBy: string[] = []) =>
  buildChatMessage({ _id: `${n}`, createdAt: `2027-01-01T10:00:${n}Z`, createdBy: 'gate', readBy });
/** What the service answers: the newest of all that were written, or those before a moment. */
function pageOf(count: number, before = '9'): PageAnswer<ChatMessage> {
  // A count of 20 gives 10 to 29, newest first. The default '9' sorts after any moment that starts
  // with "2027", so it leaves nothing out.
  const matches = Array.from({ length: count }, (_, index) => message(10 + index))
    .filter(({ createdAt }) => createdAt! < before)
    .reverse();
  return { count: matches.length, items: matches.slice(0, PAGE_SIZE) };
}
const ids = (history: ChatHistory) => history.messages().map(({ _id }) => Number(_id));
const range = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, index) => from + index);

describe('the history of a chat room', () => {
  it('closes a gap of several pages, with each message once', async () => {
    let written = 20;
    const history = new ChatHistory((before) => of(pageOf(written, before)), new User('me'));
    await history.load();
    written = 60;
    const missed = history.catchUp();
    history.add(message(69));
    // The first load shows 15 to 29. The gap is closed by pages 69–55, 54–40 and 39–25, and 69 is
    // already listed through the channel, so 30 to 68 are new: 39 messages.
    expect((await missed).length).toBe(39);
    expect(ids(history)).toEqual(range(15, 69));
    expect(await history.catchUp()).toEqual([]);
    await history.older();
    expect(ids(history)).toEqual(range(10, 69));
    expect(history.hasOlder()).toBe(false);
  });

  it('keeps what the channel tells while the newest page is on its way', async () => {
    const answer = new Subject<PageAnswer<ChatMessage>>();
    const history = new ChatHistory(() => answer, new User('me'));
    const loaded = history.load();
    history.add(message(12));
    history.markRead(new User('ana'), '12');
    // The page knows no reader of 12, so the copy marked by the channel must win; on 11 the
    // signed-in reader is dropped.
    answer.next({ count: 2, items: [message(12), message(11, ['me', 'ana'])] });
    await loaded;
    expect(history.messages().map(({ _id, readBy }) => [_id, readBy!.map((reader) => reader._id)])).toEqual([
      ['11', ['ana']],
      ['12', ['ana']],
    ]);
  });

  it('counts neither the author nor the reader themself among the readers, and nobody twice', async () => {
    const history = new ChatHistory(() => of(pageOf(2)), new User('me'));
    await history.load();
    // "gate" wrote both messages and "me" is the reader, so only "ana" may be left, once.
    for (const reader of ['gate', 'me', 'ana', 'ana']) history.markRead(new User(reader));
    expect(history.messages().map(({ readBy }) => readBy!.map(({ _id }) => _id))).toEqual([['ana'], ['ana']]);
  });
});
