import { spawn } from '@core/tasks/spawn';
import { flashTexts } from '@testing/flash-texts';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { createIncident } from './create-incident';

test('an incident gets only the values that suit its type, and keeps those that are not given', async () => {
  const { app, demo, store } = await startServices();
  const plan = { jobProductionPlanId: '1' };
  const values = {
    description: 'Cones blew over',
    netImpactMinutes: 5,
    equipment: await store.find('equipment', '1'),
  };
  const create = (
    ...args: Parameters<typeof createIncident> extends [unknown, ...infer Rest] ? Rest : never
  ) => spawn(app, () => createIncident(app, ...args));

  const safety = await create({ type: 'safety-incident', ...plan }, { ...values, nature: 'property' });
  const liability = await create({ type: 'liability-incident', ...plan }, values, { showFlash: false });
  if (!safety || !liability) throw new Error('Not saved');
  await create(safety, { kind: 'near_miss' }, { showFlash: false });

  const stored = (id: string, ...keys: string[]) => {
    const row = demo.db.get('incidents', id);
    return [row.one('equipment')?.id, ...keys.map((key) => row.get(key))];
  };
  expect(stored(safety.id, 'natures', 'kind', 'description')).toEqual([
    '1',
    ['property'],
    'near_miss',
    'Cones blew over',
  ]);
  expect(stored(liability.id, 'net-impact-minutes')).toEqual([undefined, 5]);
  expect(flashTexts(app)).toEqual([`Incident #${safety.id} saved`]);
});
