import { spawn } from '@core/tasks/spawn';
import { addPlan } from '@demo/domains/plans/add-plan';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { valuesOf } from './change-set-draft';
import { ChangeSetDrafts } from './change-set-drafts';
import { ChangeSetForm } from './change-set-form';
import { followChangeSet } from './follow-change-set';

test('changes that got no answer cannot be applied again without another dry run', async () => {
  const { app, store, demo, show, user } = await startPiece();
  addPlan(demo.db.get('job-sites', 1), { 'start-on': '2031-01-03', status: 'editing' });

  const drafts = app.use(ChangeSetDrafts);
  const draft = drafts.forCustomer('1');
  Object.assign(draft, { scopeStartOnMin: '2031-01-03', kinds: ['startOn'], changeNewDaysOffset: 1 });
  const values = valuesOf(draft);
  const changeSet = store.create('job-production-plan-change-set', { ...values, customerId: '1' });
  await changeSet.save();
  demo.finishWork();
  await spawn(changeSet, () => followChangeSet(changeSet));
  drafts.lastAttempts.set('1', { changeSet, values });

  show(<ChangeSetForm customerId="1" />);
  const apply = await screen.findByRole('button', { name: 'Apply to 1 Plan' });
  demo.faults.add({ method: 'POST', path: '/v1/job-production-plan-change-sets', drop: true });
  await user.click(apply);
  await user.click(await screen.findByRole('button', { name: 'Apply Changes' }));

  await screen.findByText('Could not apply the changes');
  expect(apply).not.toBeInTheDocument();
  screen.getByText('This dry run is out of date');
});
