import { addPlan } from '@demo/domains/plans/add-plan';
import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test.each(['customer', 'trucker'])(
  "a %s's cost code needs a code, and is saved as its own and active",
  async (owner) => {
    const { user, demo } = await startApp({
      as: 'planner',
      at: `/browse/branches/1/${owner}s/1/cost-codes/new`,
    });

    await user.type(await screen.findByLabelText(/^Code/), ' {Enter}');
    await screen.findAllByText(/Code cannot be blank/);
    await user.clear(screen.getByLabelText(/^Code/));
    await user.type(screen.getByLabelText(/^Code/), '077{Enter}');
    await screen.findByRole('link', { name: '077' });

    const code = demo.db.all('cost-codes').at(-1);

    expect([code?.one(owner)?.id, code?.flag('is-active')]).toEqual(['1', true]);
  },
);

test("a customer's cost code may be described as another one is", async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/cost-codes/new',
  });

  await user.type(await screen.findByLabelText(/^Code/), '077');
  await user.type(screen.getByLabelText(/^Description/), 'Milling{Enter}');
  await waitFor(() => expect(demo.db.where('cost-codes', { code: '077', customer: 1 })).toHaveLength(1));
});

test('whoever deletes a cost code reads first what past invoices lose, and lands on the list', async () => {
  const { user, router } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/cost-codes/1/edit',
  });

  await screen.findByText(/If you delete it, past invoices no longer name it/);
  await user.click(screen.getByRole('button', { name: 'Delete' }));
  await user.click(screen.getByRole('button', { name: 'Confirm Delete' }));
  await waitFor(() => expect(router.current?.address).toMatch(/cost-codes$/));
});

test("a customer's cost code leads to the plans that use it, but not to those of last year", async () => {
  const { demo, visit } = await startApp({ as: 'planner', at: '/browse' });
  const { db } = demo;
  const code = db.add('cost-codes', { customer: 1, code: '077' });
  const addNamed = (name: string, day: number) =>
    addPlan(db.get('job-sites', 1), { 'job-name': name, 'start-on': db.calendar.day(day) });
  addNamed('Oak Court', 1);
  for (const plan of [addNamed('Elm Street', 1), addNamed('Old Mill', -365)])
    db.add('job-production-plan-cost-codes', { 'job-production-plan': plan, 'cost-code': code });

  await visit(`/browse/branches/1/customers/1/cost-codes/${code.id}`);

  const plans = within(await screen.findByRole('list', { name: 'Plans' }));
  expect(plans.getAllByRole('link').map((link) => link.textContent)).toEqual([
    expect.stringMatching(/^Elm Street/),
  ]);
});
