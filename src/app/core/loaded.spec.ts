/*
 * Plays through loads, refreshes and silent updates that overlap or fail. The tests decide when
 * each request is answered, and let pending promises run before they look at the value and status.
 */
import { Subject } from 'rxjs';
import { beforeEach, describe, expect, it } from 'vitest';
import { Loaded } from './loaded';

describe('Loaded', () => {
  let answers: Subject<string[]>[];
  let names: Loaded<string[]>;
  const settle = () => new Promise((resolve) => setTimeout(resolve));

  beforeEach(() => {
    answers = [];
    // `push` returns the new length, so each request gets the Subject it has just added.
    names = new Loaded(() => answers[answers.push(new Subject()) - 1]);
  });

  it('keeps what is there while it is read again, and after a failure of that', async () => {
    void names.load();
    answers[0].next(['Ana']);
    await settle();
    void names.refresh();
    expect([names.value(), names.status.isDownloading()]).toEqual([['Ana'], false]);
    answers[1].error(new Error('offline'));
    await settle();
    expect([names.items(), names.status.isError()]).toEqual([['Ana'], true]);
    void names.catchUp();
    answers[2].next(['Ana', 'Bia']);
    await settle();
    expect([names.items(), names.status.isSuccess()]).toEqual([['Ana', 'Bia'], true]);
  });

  it('asks again after a refresh during which something was changed, here or by others', async () => {
    void names.load();
    answers[0].next(['Ana']);
    await settle();
    void names.refresh();
    names.value.set(['Bia']);
    void names.catchUp();
    // This answer is older than the change to Bia and is dropped, which leads to request 2. Once
    // that is in, the catch-up put off above makes request 3.
    answers[1].next(['Ana']);
    await settle();
    expect(names.value()).toEqual(['Bia']);
    answers[2].next(['Bia']);
    await settle();
    answers[3].next(['Bia', 'Caio']);
    await settle();
    expect(names.value()).toEqual(['Bia', 'Caio']);
  });

  it('ends a load by a newer one', async () => {
    void names.load();
    void names.load();
    answers[1].next(['new']);
    // The second load has unsubscribed from this one, so its late answer changes nothing.
    answers[0].next(['old']);
    await settle();
    expect([names.value(), names.status.isSuccess()]).toEqual([['new'], true]);
  });
});
