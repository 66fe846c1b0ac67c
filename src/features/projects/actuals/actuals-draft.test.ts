import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import { startSession } from '@testing/start-session';
import { assert, expect, test } from 'vitest';
import { ActualsDraft } from './actuals-draft';

test('what a colleague has entered for the plan meanwhile is counted twice only on purpose', async () => {
  const { app, demo } = await startSession({ as: 'planner' });
  const { db } = demo;
  const item = db.all('project-phase-revenue-items')[0];
  assert(item);
  const { id } = db.add('job-production-plans', { customer: 1, 'start-on': db.calendar.today });
  const plan = await app.use(Store).find('job-production-plan', id);

  const draft = new ActualsDraft(app, {
    projectPhaseRevenueItemId: item.id,
    plan,
    actual: undefined,
    costItems: [],
    costActuals: [],
  });
  draft.quantity = 40;
  const save = () => spawn(app, () => draft.save()).then(() => 'saved', String);
  const actuals = () => db.where('project-phase-revenue-item-actuals', { 'job-production-plan': id });

  const theirs = db.add('project-phase-revenue-item-actuals', {
    'project-phase-revenue-item': item,
    'job-production-plan': id,
    quantity: 35,
  });
  db.add('project-phase-cost-item-actuals', { 'project-phase-revenue-item-actual': theirs, quantity: 35 });
  expect(await save()).toContain('Somebody else has entered 35');
  expect(actuals()).toHaveLength(1);
  expect(app.use(Store).peekAll('project-phase-cost-item-actual')).toHaveLength(1);

  expect(await save()).toBe('saved');
  expect(actuals()).toHaveLength(2);
});
