/*
 * Checks that a search overtakes a load still on its way: the later request is answered first, and
 * the late answer to the earlier one must not replace its contacts.
 */
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { PageAnswer } from '@app/core/paged-list';
import { CondoContact } from '@app/models/contact';
import { ContactList } from './contact-list';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

it('searches for what was typed while the list was still loading', async () => {
  const answers: Subject<PageAnswer<CondoContact>>[] = [];
  // `push` returns the new length, so one less is the place of the subject just added.
  const ask = () => answers[answers.push(new Subject()) - 1]!;
  const list = TestBed.runInInjectionContext(() => new ContactList(ask));
  void list.contacts.load();
  list.searchControl.setValue('rosa');
  // Exactly the pause of the search field; before it has passed, there is no second request to
  // answer.
  await vi.advanceTimersByTimeAsync(700);
  answers[1]!.next({ count: 1, items: [new CondoContact({ _id: 'rosa' })] });
  answers[0]!.next({ count: 1, items: [new CondoContact({ _id: 'alice' })] });
  await vi.advanceTimersByTimeAsync(0);
  expect(list.contacts.items().map(({ _id }) => _id)).toEqual(['rosa']);
  expect(list.searching()).toBe(false);
});
