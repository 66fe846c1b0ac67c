import { spawn } from '@core/tasks/spawn';
import { waitUntil } from '@core/tasks/waits';
import { startCrews } from '@testing/start-crews';
import { Confirm } from '@ui/overlays/confirm';
import { expect, test } from 'vitest';
import { setManagesCrew } from './manages-crew';

test('a plan gives up its crew only once nobody is booked on it any more', async () => {
  const { app, db, targetRow, place, hire, load } = await startCrews();
  targetRow.set({ 'is-managing-crew-requirements': true });
  const row = place(targetRow, hire('Laborer', 1));
  const { target } = await load();
  const turnOff = async (isSure: boolean) => {
    const work = spawn(target, () => setManagesCrew(target, false));
    (await waitUntil(() => app.use(Confirm).current)).answer(isSure);
    await work;
    return [!!row.one('resource'), targetRow.flag('is-managing-crew-requirements')];
  };

  const closed = place(targetRow, hire('Laborer', 2));
  const sheet = db.add('time-sheets', { subject: closed });
  await expect(spawn(target, () => setManagesCrew(target, false))).rejects.toThrow();
  expect([row, closed].every((each) => each.one('resource'))).toBe(true);
  sheet.remove();

  expect(await turnOff(false)).toEqual([true, true]);
  expect(await turnOff(true)).toEqual([false, false]);
});
