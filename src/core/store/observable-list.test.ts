import { autorun } from 'mobx';
import { expect, test } from 'vitest';
import { ObservableList } from './observable-list';

test('a reader that adds an item while it reads is told of the next one', () => {
  const list = new ObservableList<string>();
  const seen: string[] = [];

  autorun(() => {
    seen.push(list.items.join());
    if (list.items.length === 0) list.add('a');
  });
  list.add('b');

  expect(seen.at(-1)).toBe('a,b');
});
