import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const EQUIPMENT = '/browse/branches/1/truckers/1/equipment';
const button = (name: string) => screen.getByRole('button', { name });

test('an invalid batch saves nothing; a valid one adds each number and sets the default', async () => {
  const { user, demo } = await startApp({ as: 'trucker', at: EQUIPMENT });
  const added = () =>
    demo.db
      .all('trailers')
      .map((row) => row.text('number'))
      .filter((number) => number.includes('R-'));

  await user.click(await screen.findByRole('button', { name: 'Add Trailers' }));
  await user.type(screen.getByRole('textbox', { name: 'Number' }), 'R-1');
  await user.click(screen.getByRole('checkbox', { name: 'Default trailer' }));
  await user.click(button('Save'));
  await screen.findAllByText(/Classification can't be blank/);
  expect(added()).toEqual([]);

  await user.click(within(screen.getByRole('dialog')).getByRole('combobox', { name: 'Classification' }));
  await user.click(await screen.findByRole('option', { name: 'Tandem' }));
  await user.type(screen.getByRole('textbox', { name: 'Number' }), ', R-2');
  await user.click(button('Save'));
  await screen.findByRole('link', { name: 'R-2' });
  expect(added()).toEqual(['R-1', 'R-2']);
  expect(demo.db.get('truckers', 1).one('default-trailer')?.text('number')).toBe('R-1');
});

test.each([
  ['another trailer leaves the default alone', '2', '1'],
  ['the default trailer leaves the trucker without one', '1', undefined],
])('taking out of service %s', async (_, id, expected) => {
  const { user, demo, router } = await startApp({ as: 'trucker', at: `${EQUIPMENT}/trailers/${id}/edit` });

  await user.click(await screen.findByRole('checkbox', { name: 'In service' }));
  await user.click(button('Save'));

  await waitFor(() => expect(router.current?.path).toBe(`${EQUIPMENT}/trailers/${id}`));
  expect(demo.db.get('truckers', 1).one('default-trailer')?.id).toBe(expected);
});
