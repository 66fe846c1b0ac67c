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
