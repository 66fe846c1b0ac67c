import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test, vi } from 'vitest';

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
  await user.click(button('Create'));
  await screen.findAllByText(/Classification can't be blank/);
  expect(added()).toEqual([]);

  await user.click(within(screen.getByRole('dialog')).getByRole('combobox', { name: 'Classification' }));
  await user.click(await screen.findByRole('option', { name: 'Tandem' }));
  await user.type(screen.getByRole('textbox', { name: 'Number' }), ', R-2');
  await user.click(button('Create'));
  await screen.findByRole('link', { name: 'R-2' });
  expect(added()).toEqual(['R-1', 'R-2']);
  expect(demo.db.get('truckers', 1).one('default-trailer')?.text('number')).toBe('R-1');
});

test('the map comes into view for a trailer further down the list', async () => {
  const { user } = await startApp({ as: 'trucker', at: EQUIPMENT });
  const scrolled = vi.spyOn(Element.prototype, 'scrollIntoView');

  const [row] = within(await screen.findByRole('list', { name: 'Trailers' })).getAllByRole('listitem');
  await user.click(within(row as HTMLElement).getByRole('button', { name: /actions/i }));
  await user.click(await screen.findByRole('menuitem', { name: 'Show on Map' }));
  await waitFor(() => expect(scrolled).toHaveBeenCalled());
});

test.each([
  ['another trailer leaves the default alone', '2', '1'],
  ['the default trailer leaves the trucker without one', '1', undefined],
])('taking out of service %s', async (_, id, expected) => {
  const { user, demo, router } = await startApp({ as: 'trucker', at: `${EQUIPMENT}/trailers/${id}/edit` });

  await user.click(await screen.findByRole('checkbox', { name: 'In service' }));
  await user.click(button('Update'));

  await waitFor(() => expect(router.current?.path).toBe(`${EQUIPMENT}/trailers/${id}`));
  expect(demo.db.get('truckers', 1).one('default-trailer')?.id).toBe(expected);
});

test('a quick edit deletes a trailer that no shift has used, and sets where it is parked', async () => {
  const { user, demo } = await startApp({
    as: 'trucker',
    at: EQUIPMENT,
    prepare: ({ db }) => db.add('trailers', { number: '1-Spare', trucker: 1, 'trailer-classification': 1 }),
  });
  const open = async (number: string) => {
    const row = (await screen.findByRole('link', { name: number })).closest('li') as HTMLElement;
    await user.click(within(row).getByRole('button', { name: /^More actions/ }));
    await user.click(await screen.findByRole('menuitem', { name: 'Quick Edit' }));
  };
  const used = demo.db
    .all('tender-job-schedule-shifts')
    .flatMap((shift) => shift.many('trailer'))
    .find((trailer) => trailer.one('trucker')?.id === '1');

  await open(used?.text('number') ?? '');
  await user.click(await screen.findByRole('button', { name: 'Set a parking address' }));
  await user.click(await screen.findByRole('button', { name: "Use the trucker's address" }));
  expect(screen.queryByRole('button', { name: 'Delete' })).toBeNull();
  await user.click(button('Update'));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  const trucker = demo.db.get('truckers', 1);
  expect(
    ['', '-formatted', '-latitude', '-longitude'].map((part) => used?.text(`parking-address${part}`)),
  ).toEqual(
    ['', '-formatted', '-latitude', '-longitude'].map((part) => trucker.text(`company-address${part}`)),
  );

  await open('1-Spare');
  await user.click(await screen.findByRole('button', { name: 'Delete' }));
  await user.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Delete' }));
  await waitFor(() => expect(screen.queryByRole('link', { name: '1-Spare' })).toBeNull());
  expect(demo.db.where('trailers', { number: '1-Spare' })).toEqual([]);
});

test("the branch's summary counts the trailers in service of its managed truckers", async () => {
  const { demo } = await startApp({ as: 'planner', at: '/browse/branches/1/trailers' });
  const tandems = demo.db
    .where('trailers', { 'in-service': true })
    .filter(
      (row) =>
        row.one('trailer-classification')?.text('name') === 'Tandem' &&
        row.one('trucker')?.flag('is-managed'),
    );

  const summary = await screen.findByRole('list', { name: 'Trailer summary' });
  expect(within(summary).getByText('Tandem').closest('li')).toHaveTextContent(`Tandem${tandems.length}`);
});

test('a branch finds a trailer by its number, whenever it was added', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/trailers?trailerNumberSearchQuery=1-Old',
    prepare: ({ db }) =>
      db.add('trailers', { number: '1-Old', trucker: 1, 'created-at': db.calendar.at(-400, '08:00') }),
  });
  await screen.findByText('Nothing matches these filters');

  await user.click(screen.getByRole('combobox', { name: 'Dates' }));
  await user.click(await screen.findByRole('button', { name: 'Any Time' }));
  await screen.findByRole('link', { name: '1-Old' });
});

test('the way up from the trailers does not lead back to them', async () => {
  await startApp({ as: 'trucker', at: EQUIPMENT });
  await screen.findByRole('button', { name: 'Add Trailers' });

  const links = within(screen.getByRole('banner')).getAllByRole('link');
  expect(links.map(({ textContent }) => textContent).filter((text) => text?.endsWith('Equipment'))).toEqual(
    [],
  );
});
