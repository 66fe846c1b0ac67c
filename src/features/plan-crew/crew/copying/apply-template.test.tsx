import type { Row } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { test } from 'vitest';
import { ApplyTemplate } from './apply-template';

test('an earlier crew is offered for the open positions of the plan, also when nothing else has loaded these', async () => {
  const { show, user, store, demo } = await startPiece();
  const laborer = demo.db.get('laborers', 1);
  const planOn = (day: string, resource?: Row) => {
    const values = { 'start-on': day, 'job-name': 'Elm Court', 'job-number': '77' };
    const plan = addPlan(demo.db.get('job-sites', 1), values);
    demo.db.add('labor-requirements', {
      'job-production-plan': plan,
      'resource-classification': laborer.one('labor-classification'),
      resource,
    });
    return plan;
  };
  planOn('2031-05-12', laborer);
  const plan = await store.find('job-production-plan', planOn('2031-05-13').id);

  show(<ApplyTemplate plan={plan} />);
  await user.click(await screen.findByRole('button', { name: 'Use This Crew' }));
  await screen.findByRole('button', { name: 'Assign 1 Requirement' });
});
