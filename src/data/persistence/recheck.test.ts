import { ServerError } from '@core/errors/server-error';
import { App } from '@core/services/app';
import { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { flashTexts } from '@testing/flash-texts';
import { expect, test } from 'vitest';
import { asShown, recheck } from './recheck';

interface Plan {
  id: string;
  status: string;
}

const SHOWN: readonly Plan[] = ['1', '2', '3'].map((id) => ({ id, status: 'submitted' }));

function start(shown: readonly Plan[], load: () => Plan[]) {
  const owner = new Owner(new App());
  const run = spawn(owner, () =>
    recheck(
      owner,
      asShown(shown, ({ status }) => status),
      {
        noun: 'plan',
        *load(): Flow<Plan[]> {
          return load();
        },
        whyNot: ({ status }, before) => status !== before && status,
      },
    ),
  );

  return { run, messages: () => flashTexts(owner.app) };
}

test.each<[string, Record<string, string>, string[]]>([
  ['nothing has changed', { 3: 'submitted', 2: 'submitted', 1: 'submitted' }, []],
  [
    'one has changed',
    { 1: 'submitted', 2: 'approved', 3: 'submitted' },
    ['1 of 3 plans left out: now approved.'],
  ],
  [
    'some have changed',
    { 1: 'submitted', 2: 'approved' },
    ['2 of 3 plans left out: 1 now approved, 1 now deleted.'],
  ],
])('of several, when %s, the user is told what is left out', async (_, now, messages) => {
  const started = start(SHOWN, () => Object.entries(now).map(([id, status]) => ({ id, status })));

  const suited = SHOWN.filter(({ id }) => now[id] === 'submitted').map(({ id }) => id);
  expect((await started.run).map(({ id }) => id)).toEqual(suited);
  expect(started.messages()).toEqual(messages);
});

test('a single one that is gone is told of, and no other failure passes for that', async () => {
  const fail = (status: string) => () => {
    throw new ServerError([{ status, detail: 'No' }]);
  };
  const gone = start(SHOWN.slice(0, 1), fail('404'));

  expect(await gone.run).toEqual([]);
  expect(gone.messages()).toEqual(['The plan is now deleted. Nothing was changed.']);
  await expect(start(SHOWN.slice(0, 1), fail('503')).run).rejects.toThrow('No');
});
