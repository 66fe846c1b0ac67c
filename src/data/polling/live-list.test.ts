import { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import { expect, test } from 'vitest';
import { LiveList } from './live-list';

test('a record can join or leave the list without being edited', async () => {
  const [first, second] = [{ id: '1' }, { id: '2' }];
  let listed = [first, second];
  const list = new LiveList(new Owner(new App()), {
    subject: () => 'today',
    *fetch(changes) {
      return changes['updated-at-min'] ? [] : listed;
    },
    *fetchIds() {
      return listed.map(({ id }) => id);
    },
  });
  const poll = () => {
    list.retry();
    return list.wait();
  };

  expect(await list.wait()).toEqual([first, second]);
  listed = [second];
  expect(await poll()).toEqual([second]);
  listed = [first, second];
  expect(await poll()).toEqual([first, second]);
});
