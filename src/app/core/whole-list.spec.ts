import { Subject } from 'rxjs';
import { expect, it } from 'vitest';
import { WholeList } from './whole-list';

it('follows what others change, below a search too, and keeps what was changed here while the answer was on its way', async () => {
  const answers: Subject<{ _id: string; name: string }[]>[] = [];
  const keys = new WholeList(() => answers[answers.push(new Subject()) - 1]);
  const answer = async (...names: string[]) => {
    answers.at(-1)!.next(names.map((name) => ({ _id: name[0], name })));
    await new Promise((resolve) => setTimeout(resolve));
    return keys.shown().map(({ name }) => name);
  };
  void keys.load();
  await answer('a', 'b');
  void keys.catchUp();
  expect(await answer('c', 'b lent', 'a')).toEqual(['a', 'c', 'b lent']);
  void keys.catchUp();
  keys.remove({ _id: 'c', name: 'c' });
  await answer('a', 'b lent', 'c');
  expect(await answer('a', 'b')).toEqual(['a', 'b']);
  keys.search(({ name }) => name.includes('a'));
  void keys.refresh();
  expect(await answer('a', 'b')).toEqual(['a']);
  keys.addFirst({ _id: 'd', name: 'd' });
  void keys.catchUp();
  expect(await answer('a', 'b', 'd', 'e')).toEqual(['d', 'a']);
});
