import { screen, waitFor } from '@testing-library/react';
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
