import { Store } from '@data/store/store';
import { act, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { press } from '@testing/press';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { MixDraft } from './mix-draft';
import { getQuantityForSite } from './quantity-for-site';
import { RawMaterialRequirements } from './raw-material-requirements';

const mixOf = (...quantities: (number | null)[]) =>
  quantities.map((quantity, index) => ({ materialTypeId: String(index), quantity }));

test('a percentage is of the components entered by quantity, so switching keeps the quantity', () => {
  const mix = new MixDraft(mixOf(80, 20, null));
  const [rest, switched, blank] = mix.components;

  switched?.toggleIsEnteringAsPercentageOfTotal();
  blank?.toggleIsEnteringAsPercentageOfTotal();

  expect(mix.components.map((each) => each.percentageOfTotal)).toEqual([null, 25, 1]);
  expect(mix.value).toEqual(mixOf(80, 20, 0.8));
  expect(rest?.canToggle).toBe(false);
});

test('a second switch keeps the quantity of a component that is entered as a percentage already', () => {
  const mix = new MixDraft(mixOf(50, 20, 30));
  const [, first, second] = mix.components;

  first?.toggleIsEnteringAsPercentageOfTotal();
  second?.toggleIsEnteringAsPercentageOfTotal();
  expect(mix.value).toEqual(mixOf(50, 20, 30));
  expect(first?.shownPercentage).toBe(40);

  second?.toggleIsEnteringAsPercentageOfTotal();
  expect(mix.value).toEqual(mixOf(50, 20, 30));
  expect(first?.shownPercentage).toBe(25);
});

test("a raw material's tons are summed over one site's tickets", () => {
  const ticket = (id: string) => ({
    tons: 10,
    materialSite: { id },
    materialMixDesign: { mix: mixOf(95, 5) },
  });

  expect(
    getQuantityForSite(
      [ticket('1'), ticket('1'), ticket('2'), { ...ticket('1'), materialMixDesign: null }],
      '1',
      '1',
    ),
  ).toBe(1);
});

test('a new design is refused without quantities, and saves those typed just before the click', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/material-suppliers/2/material-sites/3/material-types',
  });

  await user.click(await screen.findByRole('button', { name: /CA-6 Crushed Stone/ }));
  await user.click(await screen.findByRole('button', { name: 'New Mix Design' }));
  await user.type(screen.getByRole('textbox', { name: /Description/ }), 'Blend');
  await pickOption(user, 'Add a component', /^Millings/);
  await pickOption(user, 'Add a component', /^Aggregate/);
  press('Create');
  await screen.findByText(/Every component needs a quantity/);

  const millings = await screen.findByLabelText('Millings');
  await user.type(millings, '0.05');
  expect(millings).toHaveValue('0.05');

  await user.clear(millings);
  await user.type(millings, '1,060');
  press('Enter Aggregate as a percentage');
  await user.clear(screen.getByLabelText('Aggregate'));
  await user.type(screen.getByLabelText('Aggregate'), '0.125');
  expect(screen.getByLabelText('Aggregate')).toHaveValue('0.125');
  await user.clear(screen.getByLabelText('Aggregate'));
  await user.type(screen.getByLabelText('Aggregate'), '5');
  press('Create');

  await waitFor(() =>
    expect(demo.db.where('material-mix-designs', { description: 'Blend' })[0]?.get('mix')).toMatchObject([
      { quantity: 1060 },
      { quantity: 53 },
    ]),
  );
});

test('where no branch is in view, a design can name any site and any supplier’s material', async () => {
  const { user, demo, visit } = await startApp({ at: '/browse/admin' });
  const [type] = demo.db.where('material-types', { name: 'Millings' });

  await visit(`/browse/admin/material-types/${type?.id}`);
  await user.click(await screen.findByRole('button', { name: 'New Mix Design' }));
  await user.type(screen.getByRole('textbox', { name: /Description/ }), 'Crushed');
  await user.click(screen.getByRole('combobox', { name: /Material sites/ }));
  await user.keyboard('Elgin');
  await user.click(await screen.findByRole('option', { name: /^Elgin Asphalt Plant/ }));
  await user.keyboard('{Escape}');
  await user.click(screen.getByRole('radio', { name: 'Supplier' }));
  await user.click(screen.getByRole('combobox', { name: 'Add a component' }));
  await user.keyboard('FA-2');
  await user.click(await screen.findByRole('option', { name: /^FA-2 Sand/ }));
  await user.type(await screen.findByLabelText('FA-2 Sand'), '1');
  press('Create');

  await waitFor(() =>
    expect(
      demo.db.where('material-mix-designs', { description: 'Crushed' })[0]?.get('material-site-ids'),
    ).toEqual(demo.db.where('material-sites', { name: 'Elgin Asphalt Plant' }).map(({ id }) => Number(id))),
  );
});

test("a site's segments are split by the design of the highest precedence, and summed with their signs, although a component's type is gone", async () => {
  const { app, demo, show } = await startPiece();
  const { db } = demo;
  const named = (name: string) => db.where('material-types', { name })[0];

  db.add('material-mix-designs', {
    'material-type': named('N50 Binder 19 mm'),
    'material-site-ids': [1],
    'start-at': db.calendar.at(-2),
    mix: [
      { material_type_id: named('Millings')?.id, quantity: 1 },
      { material_type_id: named('FA-2 Sand')?.id, quantity: 2 },
      { material_type_id: 9999, quantity: 1 },
    ],
  });
  const row = db.add('job-production-plans', { customer: 1 });
  for (const [name, site, kind, quantity] of [
    ['N50 Binder 19 mm', 1, 'material_site', 400],
    ['Millings', 1, 'job_site', 130],
    ['Millings', 2, 'job_site', 999],
  ] as const) {
    db.add('job-production-plan-segments', {
      'job-production-plan': row,
      'material-type': named(name),
      'material-site': site,
      'start-site-kind': kind,
      quantity,
    });
  }

  const plan = await app.use(Store).find('job-production-plan', row.id);
  show(<RawMaterialRequirements materialSiteId="1" plans={[plan]} date={db.calendar.today} />);

  const needs = () =>
    within(screen.getByRole('table'))
      .getAllByRole('row')
      .slice(1)
      .map((each) => each.textContent);
  await screen.findByRole('table');
  expect(needs()).toEqual(['Millings30.0', 'Unknown material-100.0', 'FA-2 Sand-200.0']);

  // A colleague changes the plan to 150 tons.
  for (const segment of db.where('job-production-plan-segments', { quantity: 130 }))
    segment.set({ quantity: 150 });
  await act(() => plan.reload({ include: 'job-production-plan-segments' }).then(() => undefined));
  await waitFor(() => expect(needs()).toEqual(['Millings50.0', 'Unknown material-100.0', 'FA-2 Sand-200.0']));
});

test('a design is archived although the user goes on to the next material at once', async () => {
  const { user, demo, visit } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/material-suppliers/1/material-types/4',
  });
  const [design] = demo.db.where('material-mix-designs', {
    'material-type': demo.db.get('material-types', 4),
  });

  await user.click((await screen.findAllByRole('button', { name: 'Archive' }))[0] as HTMLElement);
  await visit('/browse/branches/1/material-suppliers/1/material-types/3');

  await waitFor(() => expect(design?.get('end-at')).toBeTruthy());
});
