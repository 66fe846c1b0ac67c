import { screen } from '@testing-library/react';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, test } from 'vitest';
import { CrewRequirements } from './crew-requirements';

test('the cost items of a revenue item can be chosen as soon as the plan counts towards it', async () => {
  const { row, plan, demo, show, user } = await startWithPlan();
  row.set({ project: 1 });
  await plan.reload();
  demo.db.add('equipment-requirements', {
    'job-production-plan': row,
    'resource-classification': demo.db.where('equipment-classifications', {})[0],
  });
  show(<CrewRequirements plan={plan} resourceType="equipment" />);
  await user.click(await screen.findByRole('button', { name: /^Details of/ }));
  const select = await screen.findByRole('combobox', { name: 'Cost classification' });
  await user.click(select);
  await screen.findByText("No cost item of the plan's revenue items matches");
  await user.keyboard('{Escape}');

  const [costItem] = demo.db.where('project-phase-cost-items', {
    'project-cost-classification': demo.db.where('project-cost-classifications', { name: 'Skid Steer' })[0],
  });
  demo.db.add('job-production-plan-project-phase-revenue-items', {
    'job-production-plan': row,
    'project-phase-revenue-item': costItem?.one('project-phase-revenue-item'),
  });
  await user.click(select);

  expect(await screen.findByRole('option', { name: /Skid Steer/ })).toBeTruthy();
});
