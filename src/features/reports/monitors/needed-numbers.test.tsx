import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const MONITOR = '/browse/branches/1/monitor';

test.each([
  [`${MONITOR}/lane-monitoring`, 'Target cost per truck hour', '95', '80'],
  ['/browse/branches/1/customers/1/monitor/trucking-analysis', 'Target surplus, %', '12.5', '10'],
  [`${MONITOR}/plans/job-history`, 'Possible tons', '98765', undefined],
])('at %s "%s" can be emptied and typed anew, and is never left empty', async (at, label, typed, usual) => {
  const { user } = await startApp({ as: 'planner', at });
  const field = await screen.findByRole('textbox', { name: label });
  if (usual) expect(field).toHaveValue(usual);

  await user.clear(field);
  await user.type(field, typed);
  await user.tab();

  expect(field).toHaveValue(typed);

  await user.clear(field);
  expect(field).toHaveValue('');
  await user.tab();
  expect(field).not.toHaveValue('');
});
