import { effect } from '@angular/core';
import { randomHex } from '@app/util/random';

/**
 * Marks the calls with which a form or a conversation creates something. When an answer got lost and the same is sent
 * again, the service knows the record by its mark.
 */
export class Once {
  /** The marks of calls without an answer: any of them may have arrived. */
  private open: string[] = [];
  /** The fields that those have named. */
  private readonly named = new Set<string>();
  private readonly marks = new Map<string, { mark: string; end: number }>();

  /** @param life milliseconds after which the same body means something new; without it, never */
  constructor(private readonly life = Infinity) {}

  /** The query for the address of a call. */
  queryFor(body: object): string {
    const text = JSON.stringify(body);
    const known = this.marks.get(text);
    const call = known && known.end > Date.now() ? known : { mark: randomHex(16), end: Date.now() + this.life };
    this.marks.set(text, call);
    return `?once=${call.mark}`;
  }

  /** The query for a form, which means the same record even if it was changed before it is sent again. */
  queryForForm(body: object): string {
    const query = this.queryFor(body);
    const mark = query.slice(query.indexOf('=') + 1);
    const former = this.open.filter((one) => one !== mark);
    this.open = [...former, mark];
    Object.keys(body).forEach((name) => this.named.add(name));
    return former.length ? `${query}&instead=${former.join()}` : query;
  }

  /** What a form leaves out that its former tries have named is empty by now: unnamed it would stay. */
  withEmptied(body: object): object {
    const given = Object.entries(body).filter(([, value]) => value !== undefined);
    return this.named.size ? Object.fromEntries([...[...this.named].map((name) => [name, null]), ...given]) : body;
  }

  /** What a form sends from now on is another record. */
  arrived(): void {
    this.open = [];
    this.named.clear();
  }

  /** Notes an answer after which one can go on: the same body is another record from now on. */
  answered(body: object): void {
    this.marks.delete(JSON.stringify(body));
  }
}

/** What somebody writes in a conversation, as it is sent and as it is listed. */
interface Message {
  description?: string;
  messageBody?: string;
}

const textOf = ({ description, messageBody }: Message) => description ?? messageBody;

/**
 * For a conversation, in which what seemed lost may show up. Whoever then sends the text that still stands in the box means
 * the same message; once it's gone from there, the same words are another one. To be created among a page's fields.
 */
export class OnceInThread extends Once {
  /** What has no answer yet, with the messages that were listed before. */
  private readonly sent = new Map<string, { body: Message; listed: ReadonlySet<string> }>();

  constructor(
    private readonly messages: () => readonly (Message & { _id: string })[],
    box: () => string,
  ) {
    super();
    effect(() => {
      const typed = box();
      const present = messages();
      for (const { body, listed } of [...this.sent.values()]) {
        const text = textOf(body);
        if (text !== typed && present.some((one) => textOf(one) === text && !listed.has(one._id))) {
          this.arrived();
          this.answered(body);
        }
      }
    });
  }

  override queryForForm(body: Message): string {
    const text = JSON.stringify(body);
    const listed = new Set(this.messages().map(({ _id }) => _id));
    // The first try may have been listed before the second.
    this.sent.set(text, this.sent.get(text) ?? { body, listed });
    return super.queryForForm(body);
  }

  override answered(body: object): void {
    this.sent.delete(JSON.stringify(body));
    super.answered(body);
  }
}
