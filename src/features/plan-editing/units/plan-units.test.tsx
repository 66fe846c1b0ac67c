import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, it } from 'vitest';
import { BillableUnitsCard } from './billable-units-card';

it('adds a cohort with its units, and asks before breaking it', async () => {
  const { show, user, plan, demo, row } = await startWithPlan();
  demo.db.add('service-type-unit-of-measure-cohorts', {
    name: 'Hours and tons',
    customer: row.one('customer'),
    'service-type-unit-of-measure-ids': [1, 2],
  });
  const unitIds = () =>
    row
      .many('job-production-plan-service-type-unit-of-measures')
      .map((link) => link.one('service-type-unit-of-measure')?.id);
  show(<BillableUnitsCard plan={plan} />);

  await pickOption(user, 'Add a cohort', 'Hours and tons');
  await screen.findByRole('button', { name: 'Remove Cohort' });
  expect(unitIds()).toEqual(['1', '2']);

  await user.click(await screen.findByRole('button', { name: 'Remove Transportation/Ton' }));
  await user.click(await screen.findByRole('button', { name: 'Break Cohort' }));

  await waitFor(() => expect(unitIds()).toEqual(['1']));
  expect(row.many('job-production-plan-service-type-unit-of-measure-cohorts')).toEqual([]);
});
