import { noResponse, ServerError } from '@core/errors/server-error';
import type { Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { fromPromise, resolved } from '@core/tasks/waits';
import { expect, test } from 'vitest';
import { RivalCheck } from './rival-check';

test('rivals that an outage has hidden from the first try are named by the next', async () => {
  const check = new RivalCheck();
  const save = (load: () => Run<{ id: string }[]>) =>
    spawn({}, () => check.run(load, () => 'A colleague has added the same.'));
  const rivals = [{ id: '1' }];

  await expect(save(() => fromPromise(() => Promise.reject(noResponse('No connection'))))).rejects.toThrow(
    'No connection',
  );
  await expect(save(() => resolved(rivals))).rejects.toThrow('A colleague has added the same.');
  await save(() => resolved(rivals));
});

test('a list of rivals that never comes stops only the first try', async () => {
  const check = new RivalCheck();
  const failing = () =>
    fromPromise(() => Promise.reject(new ServerError([{ detail: 'Down', status: '500' }])));
  const save = () => spawn({}, () => check.run(failing, () => ''));

  await expect(save()).rejects.toThrow('Down');
  await save();
});
