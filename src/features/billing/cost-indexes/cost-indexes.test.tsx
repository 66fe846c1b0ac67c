import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a branch manager makes an index for the branch, whose entries follow one another', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: '/browse/branches/1/cost-indexes/new' });
  const save = () => user.click(screen.getByRole('button', { name: 'Create' }));

  await screen.findByLabelText(/Cost Index Name/);
  await save();
  await screen.findAllByText(/Name cannot be blank/);
  await user.type(screen.getByLabelText(/Cost Index Name/), 'Gulf Diesel');
  await user.type(screen.getByLabelText('URL'), 'javascript:alert(1)');
  await save();
  await screen.findByRole('link', { name: /Gulf Diesel/ });

  const index = demo.db.all('cost-indexes').at(-1);

  expect(index?.one('broker')?.id).toBe('1');
  demo.db.add('cost-index-entries', {
    'cost-index': index,
    value: '3.1',
    'start-on': '2024-03-01',
    'end-on': '2024-03-31',
    'was-used-in-adjustment-calculation': true,
  });
  await visit(`/browse/branches/1/cost-indexes/${index?.id}`);
  await screen.findByText('3.1');
  expect(screen.queryByRole('link', { name: /javascript/ })).toBeNull();
  expect(screen.queryByRole('button', { name: /Delete/ })).toBeNull();

  await user.click(screen.getByRole('button', { name: 'New Entry' }));
  await user.type(await screen.findByLabelText(/^Value/), '3.2');
  await user.type(screen.getByRole('textbox', { name: /End date/ }), '2024-03-31');
  await save();
  await screen.findAllByText(/End date must be greater than the start date/);
  await user.clear(screen.getByRole('textbox', { name: /End date/ }));
  await user.type(screen.getByRole('textbox', { name: /End date/ }), '2024-04-01');
  await save();

  await screen.findByText('Apr 1, 2024 – Apr 1, 2024');
  await screen.findByRole('button', { name: /Delete/ });
});

test('the source of an index opens although its address was typed without "https://"', async () => {
  await startApp({
    as: 'planner',
    at: '/browse/branches/1/cost-indexes/1',
    prepare: ({ db }) => db.get('cost-indexes', 1).set({ url: 'www.eia.gov/diesel' }),
  });

  const link = await screen.findByRole('link', { name: 'www.eia.gov/diesel' });
  expect(link).toHaveAttribute('href', 'https://www.eia.gov/diesel');
});

test("the administrators' list has only the indexes of no branch, and is searched in any case", async () => {
  const { visit } = await startApp({ at: '/browse/branches/1/cost-indexes?costIndexSearchQuery=MIDWEST' });

  await screen.findByText('Midwest Diesel');
  await visit('/browse/admin/cost-indexes');
  await screen.findByText('Asphalt Binder');
  expect(screen.queryByText('Midwest Diesel')).toBeNull();
});

test('a second value for the same days, also one that a colleague has entered meanwhile, is saved only once the user knows', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: '/browse/branches/1/cost-indexes/1' });
  const { calendar } = demo.db;
  const entries = () => demo.db.where('cost-index-entries', { 'cost-index': 1 });
  const countBefore = entries().length;
  const save = () => user.click(screen.getByRole('button', { name: 'Create' }));

  await user.click(await screen.findByRole('button', { name: 'New Entry' }));
  await user.type(await screen.findByLabelText(/^Value/), '3.89');
  await user.type(screen.getByRole('textbox', { name: /End date/ }), calendar.day(30));
  demo.db.add('cost-index-entries', {
    'cost-index': 1,
    value: '3.85',
    'start-on': calendar.day(20),
    'end-on': calendar.day(26),
  });
  await save();
  await screen.findByText(/already has the value 3.85/);
  expect(entries()).toHaveLength(countBefore + 1);
  await save();
  await screen.findByText('3.89');
  expect(entries()).toHaveLength(countBefore + 2);
});
