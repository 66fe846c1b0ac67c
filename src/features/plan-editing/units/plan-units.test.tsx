import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, it } from 'vitest';
import { BillableUnitsCard } from './billable-units-card';
import { DisplayUnitsCard } from './display-units-card';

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
  await screen.findByRole('button', { name: 'Remove Transportation/Hour' });

  // A colleague has just added the group's other unit.
  demo.db.add('job-production-plan-service-type-unit-of-measures', {
    'job-production-plan': row,
    'service-type-unit-of-measure': 2,
  });
  await pickOption(user, 'Add a group of units', 'Hours and tons');
  await screen.findByRole('button', { name: 'Remove Group' });
  expect(unitIds()).toEqual(['1', '2']);

  await user.click(await screen.findByRole('button', { name: 'Remove Transportation/Ton' }));
  await user.click(await screen.findByRole('button', { name: 'Break Cohort' }));

  await waitFor(() => expect(unitIds()).toEqual(['1']));
  expect(row.many('job-production-plan-service-type-unit-of-measure-cohorts')).toEqual([]);
});

it('offers a display unit once, and lists the units by importance', async () => {
  const { show, user, plan, row } = await startWithPlan();
  for (const unit of row.many('job-production-plan-display-unit-of-measures')) unit.remove();
  const listed = () =>
    within(screen.getByRole('list', { name: 'Display units' }))
      .getAllByRole('listitem')
      .map((item) => item.textContent);
  show(<DisplayUnitsCard plan={plan} />);

  for (const name of ['Ton', 'Cubic Yard']) {
    await pickOption(user, 'Add a display unit', name);
    await screen.findByRole('button', { name: `Remove ${name}` });
  }
  await user.click(screen.getByRole('combobox', { name: 'Add a display unit' }));
  expect(screen.queryByRole('option', { name: 'Ton' })).toBeNull();
  await user.keyboard('{Escape}');

  expect(listed()).toEqual(['Ton', 'Cubic Yard']);

  await user.click(screen.getByRole('button', { name: 'Move Cubic Yard up' }));
  await waitFor(() => expect(listed()).toEqual(['Cubic Yard', 'Ton']));
});

it('adds a whole cohort although the form is left meanwhile', async () => {
  const { show, user, plan, demo, row } = await startWithPlan();
  demo.db.add('service-type-unit-of-measure-cohorts', {
    name: 'Hours and tons',
    customer: row.one('customer'),
    'service-type-unit-of-measure-ids': [1, 2],
  });
  const form = show(<BillableUnitsCard plan={plan} />);
  const release = demo.faults.hold({ method: 'POST' });

  await pickOption(user, 'Add a group of units', 'Hours and tons');
  await waitFor(() => expect(demo.requests.at(-1)?.method).toBe('POST'));
  form.unmount();
  release();

  await waitFor(() =>
    expect(row.many('job-production-plan-service-type-unit-of-measure-cohorts')).toHaveLength(1),
  );
  expect(row.many('job-production-plan-service-type-unit-of-measures')).toHaveLength(2);
});

it('removes a unit with the cohort that it breaks although the form is left meanwhile', async () => {
  const { show, user, plan, demo, row } = await startWithPlan();
  const cohort = demo.db.add('service-type-unit-of-measure-cohorts', {
    name: 'Hours and tons',
    customer: row.one('customer'),
    'service-type-unit-of-measure-ids': [1, 2],
  });
  demo.db.add('job-production-plan-service-type-unit-of-measure-cohorts', {
    'job-production-plan': row,
    'service-type-unit-of-measure-cohort': cohort,
  });
  demo.db.add('job-production-plan-service-type-unit-of-measures', {
    'job-production-plan': row,
    'service-type-unit-of-measure': 2,
  });
  const unitIds = () =>
    row
      .many('job-production-plan-service-type-unit-of-measures')
      .map((link) => link.one('service-type-unit-of-measure')?.id);
  const form = show(<BillableUnitsCard plan={plan} />);

  await screen.findByRole('button', { name: 'Remove Group' });
  await user.click(await screen.findByRole('button', { name: 'Remove Transportation/Ton' }));
  const release = demo.faults.hold({ method: 'DELETE' });
  await user.click(await screen.findByRole('button', { name: 'Break Cohort' }));
  await waitFor(() => expect(demo.requests.at(-1)?.method).toBe('DELETE'));
  form.unmount();
  release();

  await waitFor(() => expect(unitIds()).not.toContain('2'));
});
