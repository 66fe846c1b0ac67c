// Two people change one list at the same time, each in a dialog or form of their own: both changes stay.
import type { Row, Rows } from '@demo/database/row';
import { screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { startApp } from './start-app';

const AGREEMENTS = '/browse/branches/1/truckers/1/rate-agreements';

const agreementOf = (db: Rows) => db.where('rate-agreements', { seller: 'Trucker|1' })[0]?.id;
const rateForm = (db: Rows) => {
  const row = db.where('rates', { name: 'Night paving' })[0];
  return { row, at: `${AGREEMENTS}/${agreementOf(db)}/rates/${row?.id}/edit` };
};

test.each([
  [
    'what a plant supplies',
    /^Supplies/,
    'supply-material-types',
    'material-types',
    (db: Rows) => ({
      row: db.get('material-sites', 1),
      at: '/browse/branches/1/material-suppliers/1/material-sites/1/material-types/edit',
    }),
  ],
  ["a rate's trailers", /^Trailer types/, 'trailer-classifications', 'trailer-classifications', rateForm],
  ["a rate's materials", /^Material types/, 'material-types', 'material-types', rateForm],
  [
    "a constraint's units",
    /^Units/,
    'service-type-unit-of-measures',
    'service-type-unit-of-measures',
    (db: Rows) => {
      const row = db.where('shift-set-time-card-constraints', { name: 'Four-hour minimum' })[0];
      const at = `${AGREEMENTS}/${agreementOf(db)}/driver-day-time-card-constraints/${row?.id}/edit`;
      return { row, at };
    },
  ],
])('%s', async (_, label, key, type, formOf) => {
  const { user, demo, visit } = await startApp();
  const { row, at } = formOf(demo.db);
  const before = row?.many(key) ?? [];
  const theirs = demo.db.all(type).findLast((each) => !before.includes(each)) as Row;

  await visit(at);
  await user.click(await screen.findByRole('combobox', { name: label }));
  const [ours] = await screen.findAllByRole('option', { selected: false });
  row?.set({ [key]: [...before, theirs] });
  await user.click(ours as HTMLElement);
  await user.keyboard('{Escape}');
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(row?.many(key)).toHaveLength(before.length + 2));
  expect(row?.many(key)).toContain(theirs);
});
