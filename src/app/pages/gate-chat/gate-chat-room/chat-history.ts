import { signal } from '@angular/core';
import { defer, firstValueFrom, Observable, retry } from 'rxjs';
import { answerOf, withTimeout } from '@app/core/actions';
import type { PageAnswer } from '@app/core/paged-list';
import { ChatMessage } from '@app/models/chat-message';
import { idOf } from '@app/models/entity';
import { Status } from '@app/models/status';
import { User } from '@app/models/user';

export const PAGE_SIZE = 15;

/** The messages of a room, oldest first: pages from the service, and what the channel tells meanwhile. */
export class ChatHistory {
  readonly status = new Status();
  readonly messages = signal<readonly ChatMessage[]>([]);
  readonly hasOlder = signal(false);

  private run = 0;
  private loading: Promise<boolean> = Promise.resolve(false);

  /**
   * @param request asks for the newest messages, or for the newest before a moment; the newest first
   * @param reader the signed-in person, who isn't counted among the readers
   */
  constructor(
    private readonly request: (before?: string) => Observable<PageAnswer<ChatMessage>>,
    private readonly reader: User,
  ) {}

  /** The newest page; it takes the place of what is shown. */
  load(): Promise<boolean> {
    const before = new Set(this.messages().map(idOf));
    return this.page(undefined, (found) => {
      // What was written while the page was on its way may not stand on it.
      const arrived = this.messages().filter(({ _id }) => !before.has(_id));
      this.messages.set(merged(arrived, found));
    });
  }

  older(): Promise<boolean> {
    return this.page(this.messages()[0]?.createdAt ?? undefined, (found) => this.messages.set(merged(this.messages(), found)));
  }

  /** Fetches what was written and read while the channel was down; yields the messages that are new. */
  async catchUp(): Promise<ChatMessage[]> {
    // Noted at once: what the channel tells from now on lies behind the gap.
    const last = this.messages().at(-1)?.createdAt;
    if (!(await this.loading)) {
      return [];
    }
    const known = last ?? this.messages().at(-1)?.createdAt;
    const found: ChatMessage[] = [];
    let page: PageAnswer<ChatMessage>;
    do {
      const asked = defer(() => withTimeout(this.request(found.at(-1)?.createdAt ?? undefined)));
      page = await firstValueFrom(asked.pipe(retry({ count: 5, delay: 3000 }))).catch(() => ({ items: [] }));
      found.push(...page.items);
    } while (known && page.items.length === PAGE_SIZE && page.items.at(-1)!.createdAt! > known);
    if (this.status.isError()) {
      return [];
    }
    const listed = new Set(this.messages().map(idOf));
    this.messages.update((messages) => merged(messages, this.withoutReader(found)));
    if (!known) {
      this.hasOlder.set(page.items.length < Number(page.count));
    }
    return found.filter(({ _id, createdAt }) => !listed.has(_id) && (!known || createdAt! > known));
  }

  add(message: ChatMessage): void {
    this.messages.update((messages) => merged(messages, [message]));
  }

  /** Notes that somebody has read one message, or all. */
  markRead(reader: User, messageId?: string): void {
    if (reader._id === this.reader._id) {
      return;
    }
    const isNews = ({ _id, createdBy, readBy = [] }: ChatMessage) =>
      (!messageId || _id === messageId) && createdBy?._id !== reader._id && !readBy.some((one) => one._id === reader._id);
    this.messages.update((messages) =>
      messages.map((message) => (isNews(message) ? { ...message, readBy: [...(message.readBy ?? []), reader] } : message)),
    );
  }

  private page(before: string | undefined, take: (found: ChatMessage[]) => void): Promise<boolean> {
    const run = ++this.run;
    this.status.setAsDownloading();
    this.loading = answerOf(this.request(before)).then(
      ({ count, items }) => {
        if (run === this.run) {
          take(this.withoutReader(items));
          this.hasOlder.set(items.length < Number(count));
          this.status.setAsSuccess();
        }
        return true;
      },
      () => {
        if (run === this.run) {
          this.messages.set([]);
          this.hasOlder.set(false);
          this.status.setAsError();
        }
        return false;
      },
    );
    return this.loading;
  }

  private withoutReader(messages: ChatMessage[]): ChatMessage[] {
    return messages.map((message) => ({ ...message, readBy: message.readBy?.filter(({ _id }) => _id !== this.reader._id) }));
  }
}

/** Both lists in the order of time, each message once: as the one that more people have read. */
function merged(listed: readonly ChatMessage[], found: readonly ChatMessage[]): ChatMessage[] {
  const all = new Map(listed.map((message) => [message._id, message]));
  for (const message of found) {
    const same = all.get(message._id);
    if (!same || same.readBy!.length < message.readBy!.length) {
      all.set(message._id, message);
    }
  }
  return [...all.values()].sort((a, b) => (a.createdAt! < b.createdAt! ? -1 : 1));
}
