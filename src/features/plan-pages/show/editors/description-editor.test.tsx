import { Store } from '@data/store/store';
import { act, screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { DescriptionEditor } from './description-editor';

test('a risk reads as a colleague has described it meanwhile, and typing goes on from there', async () => {
  const { app, demo, show, user } = await startPiece({ as: 'planner' });
  const plan = demo.db.add('job-production-plans', { customer: 1, 'start-on': demo.db.calendar.today });
  const row = demo.db.add('job-production-plan-safety-risks', {
    'job-production-plan': plan,
    description: 'Power line',
  });
  const risk = await app.use(Store).find('job-production-plan-safety-risk', row.id);
  show(<DescriptionEditor planId={plan.id} label="Risk 1" risk={risk} />);

  row.set({ description: 'Low power line' });
  await act(async () => {
    await risk.reload();
  });
  expect(screen.getByRole('textbox')).toHaveValue('Low power line');

  await user.type(screen.getByRole('textbox'), ' at the gate ');
  await waitFor(() => expect(row.text('description')).toBe('Low power line at the gate'));
  expect(screen.getByRole('textbox')).toHaveValue('Low power line at the gate ');
});
