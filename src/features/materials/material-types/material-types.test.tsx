import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { press } from '@testing/press';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';
import { descendsFrom, groupsByParent, topLevelTypes } from './type-tree';
import { readOverlap } from './unavailability-draft';

const TYPES = '/browse/branches/1/material-suppliers/1/material-types';

test("a supplier's own types hang below generic parents, in groups by the parents' names", () => {
  const type = (id: string, parentId: string | null, parentSupplierId: string | null = null) => ({
    id,
    parentMaterialTypeId: parentId,
    parentMaterialType: parentId ? { materialSupplierId: parentSupplierId, displayName: parentId } : null,
  });
  const types = [
    type('1', 'Surface'),
    type('2', 'Binder'),
    type('3', '1', '1'),
    type('4', null),
    type('5', 'Surface'),
  ];
  const top = topLevelTypes(types, true);

  expect(top.map(({ id }) => id)).toEqual(['1', '2', '4', '5']);
  expect(groupsByParent(top).map(([id, members]) => [id, members.length])).toEqual([
    ['Binder', 1],
    ['Surface', 2],
  ]);
  expect(topLevelTypes(types, false).map(({ id }) => id)).toEqual(['4']);
});

test('no descendant is a possible parent, and a circle in the data ends the search', () => {
  const parents: Record<string, string> = { '2': '1', '3': '2', '8': '9', '9': '8' };
  const isBelow = (id: string, ancestor: string) => descendsFrom({ id }, ancestor, (each) => parents[each]);

  expect(['1', '2', '3', '4', '8'].filter((id) => isBelow(id, '1'))).toEqual(['1', '2', '3']);
});

test.each([
  ['Taken | {"overlapping_job_production_plan_ids":[3,4]}', { message: 'Taken', planIds: ['3', '4'] }],
  [
    'Taken | {"overlapping_job_production_plan_ids":[3],"names":["Elm | Oak"]}',
    { message: 'Taken', planIds: ['3'] },
  ],
  ['No | such day', { message: 'No | such day', planIds: [] }],
  ['Taken', { message: 'Taken', planIds: [] }],
  ['Taken | null', { message: 'Taken | null', planIds: [] }],
])('the refusal "%s" names its plans', (detail, read) => expect(readOverlap(detail)).toEqual(read));

test("a planner adds a supplier's type, which opens; a refused archiving shows the old state", async () => {
  const { user, demo, router, app } = await startApp({ as: 'planner', at: `${TYPES}/new` });

  await user.type(await screen.findByRole('textbox', { name: /^Name/ }), 'N90 Surface');
  await pickOption(user, 'Parent type', /^Surface/);
  press('Create');

  await waitFor(() => expect(router.current?.address).toMatch(/material-types\/\d+$/));
  const [added] = demo.db.where('material-types', { name: 'N90 Surface' });
  expect(added?.one('material-supplier')?.id).toBe('1');
  expect(added?.text('fully-qualified-name')).toBe('Asphalt Mixture:Surface:N90 Surface');

  demo.faults.add({ method: 'PATCH', path: '/v1/material-types', status: 422, detail: 'In use' });
  await user.click(await screen.findByRole('button', { name: /^More actions/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Archive' }));
  await waitFor(() => expect(JSON.stringify(flashTexts(app))).toContain('In use'));
  expect(screen.queryByText('Archived')).toBeNull();
});

test('a new name of a type is also its display name, until the user types another one there', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const [type] = demo.db.where('material-types', { 'material-supplier': 1 });
  type?.set({ name: 'Surfase', 'display-name': 'Surfase' });

  await visit(`${TYPES}/${type?.id}/edit`);
  const [name, displayName] = await screen.findAllByRole('textbox', { name: /name/i });
  const retype = async (field = document.body, text = '') => {
    await user.clear(field);
    await user.type(field, text);
  };
  await retype(name, 'Surface');
  expect(displayName).toHaveProperty('value', 'Surface');

  await retype(displayName, 'Top Layer');
  await retype(name, 'Surface 9.5');
  press('Update');
  await waitFor(() => expect(type?.text('name')).toBe('Surface 9.5'));
  expect(type?.text('display-name')).toBe('Top Layer');
});

test('a display name that is only a part of the name stays while the name is corrected', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const [type] = demo.db.where('material-types', { 'material-supplier': 1 });
  type?.set({ name: 'Surface 9', 'display-name': 'Surface' });

  await visit(`${TYPES}/${type?.id}/edit`);
  const [name, displayName] = await screen.findAllByRole('textbox', { name: /name/i });
  await user.type(name ?? document.body, '{Backspace}12');
  expect(displayName).toHaveProperty('value', 'Surface');
});

test('a planned type cannot be made unavailable: the plans in the way are listed', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: TYPES });
  const planned = demo.db
    .all('job-production-plan-material-types')
    .find(
      (each) =>
        each.one('material-type.material-supplier')?.id === '1' &&
        each.one('job-production-plan')?.text('status') === 'approved' &&
        each.one('job-production-plan')?.text('start-on') === demo.db.calendar.today,
    );
  await visit(`${TYPES}/${planned?.one('material-type')?.id}`);

  await user.click(await screen.findByRole('button', { name: 'Add Days' }));
  const dialog = within(await screen.findByRole('dialog'));
  demo.faults.add({ path: '/v1/job-production-plans', status: 403, times: 1 });
  press('Create');
  await dialog.findByText(/is planned on those days/);

  press('Create');
  expect(dialog.queryByText(/overlapping_job/)).toBeNull();
  expect(await dialog.findByRole('list', { name: 'Plans in the way' })).toBeTruthy();
  expect(demo.db.all('material-type-unavailabilities')).toEqual([]);
});

test('if the user only picks a later first day, the form warns that the last day is before it', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: TYPES });
  const [type] = demo.db.where('material-types', { 'external-material-type-id': 'HMA-S50' });
  await user.click(await screen.findByRole('link', { name: type?.text('display-name') }));
  await user.click(await screen.findByRole('button', { name: 'Add Days' }));

  const lastDay = await screen.findByRole('textbox', { name: 'Last day' });
  expect(lastDay).not.toHaveAccessibleDescription(/stays available/);
  const firstDay = screen.getByRole('textbox', { name: /^First day/ });
  await user.clear(firstDay);
  await user.type(firstDay, '2031-01-06{Tab}');
  expect(lastDay).toHaveAccessibleDescription(/before the first day, so the material stays available/);
});

test('a type with sub types is not deleted, and a short address ends at the page of the type', async () => {
  const { demo, router, app, visit } = await startApp({ at: '/browse/admin/material-types/1/destroy' });
  await waitFor(() => expect(router.current?.address).toBe('/browse/admin/material-types/1'));
  expect(JSON.stringify(flashTexts(app))).toContain('Material Type cannot be deleted.');

  const [own] = demo.db.where('material-types', { 'external-material-type-id': 'HMA-S50' });
  await visit(`/browse/material-types/${own?.id}`);
  await waitFor(() => expect(router.current?.address).toBe(`${TYPES}/${own?.id}`));

  await visit('/browse/material-types/99999');
  await screen.findByText('Not found');
});

test('days without an end stay so when their description is corrected', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: TYPES });
  const [type] = demo.db.where('material-types', { 'external-material-type-id': 'HMA-S50' });
  const row = demo.db.add('material-type-unavailabilities', {
    'material-type': type,
    'start-at': demo.db.calendar.at(90, '00:00'),
    description: 'Quary closed',
  });
  await visit(`${TYPES}/${type?.id}`);

  const list = within(await screen.findByRole('list', { name: 'Unavailable days' }));
  list.getByText(/^From /);
  await user.click(list.getByRole('button', { name: 'Edit' }));
  const description = await screen.findByRole('textbox', { name: /^Description/ });
  await user.clear(description);
  await user.type(description, 'Quarry closed');
  press('Update');

  await waitFor(() => expect(row.text('description')).toBe('Quarry closed'));
  expect(row.get('end-at') ?? null).toBeNull();
});

test('the mix design that applies at one site does not stand for another', async () => {
  const { user } = await startApp({ as: 'planner', at: TYPES });

  await pickOption(user, 'Mix designs at', /^Elgin/);
  const [menu] = await screen.findAllByRole('button', { name: /^More actions/ });
  await user.click(menu as HTMLElement);
  await user.click(await screen.findByRole('menuitem', { name: 'Which mix design applies now?' }));
  await screen.findByText(/^Mix design: |^No mix design applies now/);

  await pickOption(user, 'Mix designs at', /^North Aurora/);
  expect(screen.queryByText(/^Mix design: |^No mix design applies now/)).toBeNull();
});

test("an administrator's new type below a supplier's own belongs to that supplier", async () => {
  const { user, demo } = await startApp({ at: '/browse/admin/material-types' });
  const [own] = demo.db.where('material-types', { 'external-material-type-id': 'HMA-S50' });
  const nameOf = (row: typeof own) => row?.text('display-name') || row?.text('name');

  for (const name of ['Asphalt Mixture', nameOf(own?.one('parent-material-type'))])
    await user.click(await screen.findByRole('button', { name: `Types of ${name}` }));
  await user.click(await screen.findByRole('button', { name: `More actions for ${nameOf(own)}` }));
  await user.click(await screen.findByRole('menuitem', { name: 'New Sub Type' }));
  await user.type(await screen.findByRole('textbox', { name: /^Name/ }), 'Winter');
  // The list came with all sub types, so no row has asked for its own.
  expect(demo.requests.filter(({ address }) => /\d\/material-sub-types/.test(address))).toEqual([]);
  press('Create');

  await waitFor(() =>
    expect(demo.db.where('material-types', { name: 'Winter' })[0]?.one('material-supplier')?.id).toBe('1'),
  );
});

test('an administrator picks a supplier to see its types, and a new type belongs to it', async () => {
  const { user, router } = await startApp({ as: 'admin', at: '/browse/admin/material-types' });
  await screen.findByRole('link', { name: /^Aggregate/ });

  await pickOption(user, 'Material supplier', /^Kestrel/);
  await waitFor(() => expect(router.current?.address).toContain('materialSupplierId='));
  expect(await screen.findByRole('link', { name: /^N70 Surface/ })).toBeInTheDocument();

  await user.click(screen.getByRole('link', { name: 'New Material Type' }));
  await waitFor(() => expect(router.current?.address).toMatch(/new\?materialSupplierId=\d+/));
  await screen.findByText(/^Kestrel/);
});
