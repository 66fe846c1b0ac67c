import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, it } from 'vitest';
import { applyPattern } from './vehicle-pattern';

it.each([
  ['T-04', '^T-?0*(\\d+)$', { vehicle: 'T4' }],
  ['T17', '^T-?0*(\\d+)$', { vehicle: 'T17' }],
  ['Barge', '^T-?0*(\\d+)$', {}],
  [`${'a'.repeat(60)}!`, '^(\\w+\\s?)+$', {}],
  ['T17', '^T(?=1)', { problem: expect.stringContaining('not be tried') }],
])('the vehicle %s under the pattern %s gives %j', (input, pattern, expected) => {
  expect(applyPattern({ pattern, normalization: 'T$1' }, input)).toEqual(expected);
});

it("stores a trucker's pattern once, although the server refused it at first", async () => {
  const { user, demo, store } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/ticket-report-types/2',
  });
  const type = demo.db.get('ticket-report-types', 2);
  const trucker = demo.db.get('truckers', 2).text('company-name');

  await user.click(await screen.findByRole('button', { name: 'Add Trucker' }));
  const form = within(await screen.findByRole('dialog'));
  await user.click(form.getByRole('combobox', { name: 'Trucker' }));
  await user.keyboard(trucker.slice(0, 6));
  await user.click(await screen.findByRole('option', { name: trucker }));
  await user.type(form.getByLabelText(/^Name/), 'Fleet');
  await user.type(form.getByLabelText(/^Pattern/), '^T(');
  await user.type(form.getByLabelText('Try a vehicle number'), 'T4');
  expect(await form.findAllByText(/cannot be applied/)).not.toEqual([]);
  await user.type(form.getByLabelText(/^Pattern/), '.+)$');
  await user.type(form.getByLabelText('Becomes'), '$1');
  await form.findByText('Becomes "4"');

  demo.faults.add({
    method: 'PATCH',
    path: '/v1/ticket-report-types',
    status: 422,
    detail: 'Locked',
    times: 1,
  });
  await user.click(form.getByRole('button', { name: 'Create' }));
  await form.findByText('Locked');
  expect(store.peek('ticket-report-type', '2')?.truckersConfig).toEqual([]);

  await user.click(form.getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(type.get('truckers-config')).toMatchObject([
    { vehicles_patterns: [{ name: 'Fleet', pattern: '^T(.+)$', normalization: '$1' }] },
  ]);

  // The user gives the patterns to another trucker.
  const other = demo.db.get('truckers', 3).text('company-name');
  await user.click(screen.getByRole('button', { name: 'Edit' }));
  await user.click(await screen.findByRole('combobox', { name: 'Trucker' }));
  await user.keyboard(other.slice(0, 6));
  await user.click(await screen.findByRole('option', { name: other }));
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(screen.getByRole('list', { name: 'Truckers' })).toHaveTextContent(other);
  expect(type.get('truckers-config')).toMatchObject([
    { id: '3', vehicles_patterns: [{ name: 'Fleet', pattern: '^T(.+)$' }] },
  ]);
});

it('edits and removes one of two entries of the same trucker', async () => {
  const config = (name: string) => ({
    id: '2',
    vehicles_patterns: [{ name, pattern: '^T', normalization: '', examples: [], formatted_examples: [] }],
  });
  const colleagues = { ...config('Barges'), id: '3' };
  const { user, demo, clock } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/ticket-report-types/2',
    prepare: ({ db }) =>
      db.get('ticket-report-types', 2).set({ 'truckers-config': [config('Fleet'), config('Second')] }),
  });
  const saved = () => demo.db.get('ticket-report-types', 2).get('truckers-config');

  const rows = async () =>
    within(await screen.findByRole('list', { name: 'Truckers' })).getAllByRole('listitem');
  const press = async (row: number, name: string) =>
    user.click(within((await rows())[row] ?? document.body).getByRole('button', { name }));

  await press(1, 'Edit');
  await user.type(within(await screen.findByRole('dialog')).getByLabelText(/^Name/), ' one');

  // A colleague adds a trucker. The first save reads this addition, and is then refused.
  demo.db.get('ticket-report-types', 2).set({ 'truckers-config': [...(saved() as object[]), colleagues] });
  clock.advance(11_000);
  demo.faults.add({
    method: 'PATCH',
    path: '/v1/ticket-report-types',
    status: 422,
    detail: 'Locked',
    times: 1,
  });
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText('Locked');
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(saved()).toMatchObject([config('Fleet'), config('Second one'), colleagues]));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  await press(0, 'Remove');
  await user.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Remove' }));
  await waitFor(() => expect(saved()).toMatchObject([config('Second one'), colleagues]));

  // The user changes nothing in this form. So saving it must keep what a colleague changes meanwhile.
  await press(0, 'Edit');
  await screen.findByRole('dialog');
  demo.db.get('ticket-report-types', 2).set({ 'truckers-config': [config('Newer'), colleagues] });
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(saved()).toMatchObject([config('Newer'), colleagues]);
});
