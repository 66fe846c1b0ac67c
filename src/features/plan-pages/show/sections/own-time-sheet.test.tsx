import { addPlan } from '@demo/domains/plans/add-plan';
import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a crew member fills in a first time sheet on the page of a finished plan', async () => {
  const { demo, user, visit } = await startApp({
    as: 'planner',
    prepare: ({ db }) => {
      const requirement = db
        .where('job-production-plans', { status: 'complete', customer: 1 })[0]
        ?.many('labor-requirements')
        .find((row) => row.one('resource'));

      requirement?.set({ note: 'Mine' }).one('time-sheet')?.remove();
      requirement
        ?.one('resource')
        ?.set({ user: db.where('users', { 'email-address': 'planner@example.com' })[0] });
    },
  });
  const [requirement] = demo.db.where('labor-requirements', { note: 'Mine' });

  await visit(
    `/browse/branches/1/customers/1/job-production-plans/${requirement?.one('job-production-plan')?.id}`,
  );
  await user.click(await screen.findByRole('button', { name: /Your Time Sheet/ }));

  const form = within(await screen.findByRole('form', { name: 'Time sheet' }));

  await user.type(form.getByLabelText('Break'), '30');
  await user.click(form.getByRole('button', { name: 'Save' }));
  await form.findByRole('button', { name: 'Edit line item 1' });
  await waitFor(() => expect(requirement?.one('time-sheet')?.number('break-minutes')).toBe(30));
  expect(requirement?.one('time-sheet')?.text('start-at')).toBe(requirement?.text('start-at-effective'));
});

test('the crew of a plan without a start time can enter its hours before the office completes the plan', async () => {
  const { demo, user, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const plan = addPlan(db.get('job-sites', 1), {
    'start-time': null,
    status: 'approved',
    'is-managing-crew-requirements': true,
  });
  const [planner] = db.where('users', { 'email-address': 'planner@example.com' });
  db.add('labor-requirements', {
    'job-production-plan': plan,
    'resource-classification': 1,
    resource: db.add('laborers', {
      user: planner,
      organization: plan.one('customer'),
      'labor-classification': 1,
    }),
  });

  await visit(`/browse/branches/1/customers/1/job-production-plans/${plan.id}`);
  await user.click(await screen.findByRole('button', { name: /Your Time Sheet/ }));
  await screen.findByRole('form', { name: 'Time sheet' });
});
