import { addPlan } from '@demo/domains/plans/add-plan';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { RecapDialog } from './recap-dialog';

test('the newest recap shows with the comments on its own plan only', async () => {
  const { demo, store, show } = await startPiece();
  const { db } = demo;
  const plan = addPlan(db.get('job-sites', 1), { status: 'complete' });

  for (const [markdown, day] of [
    ['Second thoughts', -1],
    ['First draft', -2],
  ] as const)
    db.add('job-production-plan-recaps', { plan, markdown, 'created-at': db.calendar.at(day, '18:00') });
  db.add('comments', { commentable: plan, body: 'Good mat' });

  const commentable = { data: { type: 'time-cards', id: plan.id } };
  store.push({
    data: {
      type: 'comments',
      id: '9001',
      attributes: { body: 'Wrong hours' },
      relationships: { commentable },
    },
  });

  show(<RecapDialog plan={await store.find('job-production-plan', plan.id)} onClose={() => {}} />);
  await screen.findByText('Second thoughts');
  await screen.findByText('Good mat');

  expect(screen.queryByText(/First draft|Wrong hours/)).toBeNull();
});
