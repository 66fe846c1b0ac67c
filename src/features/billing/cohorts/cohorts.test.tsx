import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a new cohort belongs to the customer, and is listed with its units', async () => {
  const at = '/browse/branches/1/customers/1/rate-agreements/service-type-unit-of-measure-cohorts/new';
  const { user, demo } = await startApp({ as: 'planner', at });

  await user.type(await screen.findByLabelText('Name'), 'Loads');
  await pickOption(user, 'Trigger', 'Material / Ton');
  await pickOption(user, 'Units', 'Material / Load');
  await user.keyboard('{Escape}');
  await user.click(await screen.findByRole('button', { name: 'Create' }));
  await screen.findByRole('link', { name: 'Loads' });
  await screen.findByText('Material / Load');

  expect(demo.db.all('service-type-unit-of-measure-cohorts').at(-1)?.one('customer')?.id).toBe('1');
});

test.each(['', '/1'])(
  'a unit that a colleague has deleted is no longer named on a later visit%s',
  async (page) => {
    const at = `/browse/branches/1/customers/1/rate-agreements/service-type-unit-of-measure-cohorts${page}`;
    const { demo, clock, visit } = await startApp({ as: 'planner', at });
    await screen.findByText(/Fuel Surcharge Load/);

    const [, surcharge] = demo.db
      .get('service-type-unit-of-measure-cohorts', 1)
      .get('service-type-unit-of-measure-ids') as number[];
    demo.db.get('service-type-unit-of-measures', surcharge ?? 0).remove();
    clock.advance(6 * 60_000);
    await visit('/about');
    await visit(at);
    await waitFor(() => expect(screen.queryByText(/Fuel Surcharge Load/)).toBeNull());
    expect(screen.getAllByText('Transportation / Ton')).not.toEqual([]);
  },
);
