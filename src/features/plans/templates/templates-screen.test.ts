import { addPlan } from '@demo/domains/plans/add-plan';
import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const PLANS = '/browse/branches/1/customers/1/job-production-plans';

test('a filter narrows the templates without asking again, and the next visit finds a new one', async () => {
  const { demo, visit } = await startApp({ at: '/browse' });
  const addTemplate = (name: string) =>
    addPlan(demo.db.get('job-sites', 1), { 'is-template': true, 'template-name': name });
  const asked = () => demo.requests.filter(({ address }) => address.includes('is-template')).length;

  addTemplate('Night milling');
  await visit(`${PLANS}/templates`);
  await screen.findByText('Night milling');
  const askedBefore = asked();

  await visit(`${PLANS}/templates?templateSearchQuery=wedge`);
  await waitFor(() => expect(screen.queryByText('Night milling')).toBeNull());
  expect(asked()).toBe(askedBefore);

  await visit('/browse');
  addTemplate('Wedge course');
  await visit(`${PLANS}/templates?templateSearchQuery=wedge`);
  await screen.findByText('Wedge course');
});

test('an outdated template is abandoned on its page, and is then no longer offered', async () => {
  const { demo, user, visit } = await startApp({ as: 'planner', at: '/browse' });
  const template = addPlan(demo.db.get('job-sites', 1), {
    'is-template': true,
    'template-name': 'Night milling',
    'start-on': null,
  });

  await visit(`${PLANS}/${template.id}`);
  await user.click(await screen.findByRole('button', { name: 'More actions' }));
  const abandon = await screen.findByRole('menuitem', { name: 'Abandon Plan' });
  expect(screen.queryByRole('menuitem', { name: /^(Submit|Approve) Plan/ })).toBeNull();
  await user.click(abandon);
  await user.click(await screen.findByRole('button', { name: 'Abandon Plan' }));
  await waitFor(() => expect(template.text('status')).toBe('abandoned'));

  await visit(`${PLANS}/templates`);
  await screen.findByRole('list', { name: 'Templates' });
  expect(screen.queryByText('Night milling')).toBeNull();
});

test('a plan of a day that is also a template can be approved, and shows its shifts', async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: '/browse' });
  const plan = addPlan(demo.db.get('job-sites', 1), {
    'is-template': true,
    'template-name': 'Night milling',
    status: 'submitted',
  });

  await visit(`${PLANS}/${plan.id}`);

  expect(await screen.findByRole('button', { name: 'Approve' })).toBeVisible();
  expect(await screen.findByRole('button', { name: /^Shifts/ })).toBeVisible();
});
