import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { press } from '@testing/press';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const SUPPLIER = '/browse/branches/1/material-suppliers/1';

test('an estimate of a type without a forecast: the dashboard asks for one, waits, and draws from that level', async () => {
  const { user, demo, router, visit } = await startApp({ as: 'supplier', at: SUPPLIER });
  const typeId = demo.db.where('material-types', { name: 'PG 64-22' })[0]?.id;

  await visit(
    `${SUPPLIER}/material-site-material-type-inventory-forecast?materialSite=1&materialType=${typeId}`,
  );
  await user.click(await screen.findByRole('button', { name: 'New Estimate' }));
  const dialog = within(await screen.findByRole('dialog'));
  const tons = dialog.getByRole('textbox', { name: /^Tons/ });

  await user.clear(tons);
  await user.type(dialog.getByRole('textbox', { name: /^Description/ }), 'Tank gauge');
  press('Create');
  await waitFor(() => expect(tons).toBeInvalid());
  expect(demo.db.where('inventory-estimates', { description: 'Tank gauge' })).toEqual([]);

  await user.type(tons, '1,060');
  press('Create');
  await waitFor(() =>
    expect(demo.db.where('inventory-estimates', { description: 'Tank gauge' })).toHaveLength(1),
  );
  expect(demo.db.where('inventory-estimates', { description: 'Tank gauge' })[0]?.get('amount-tons')).toBe(
    1060,
  );
  // The list shows the time in the branch's time zone, in which the user entered it.
  expect(await screen.findByRole('list', { name: 'Estimates and forecasts' })).toHaveTextContent(/C[DS]T/);

  await visit(
    `${SUPPLIER}/inventory-estimate-dashboard?materialTypeId=${typeId}&materialSiteId=1&max=soon&interval=0`,
  );
  const forecasts = () => demo.db.where('inventory-changes', { 'material-type': typeId });
  await waitFor(() => expect(forecasts()).toHaveLength(1));
  demo.finishWork();

  await screen.findByRole('figure', { name: 'Stock at North Aurora Asphalt Plant' });
  expect(forecasts()).toHaveLength(1);

  const ahead = screen.getByRole('textbox', { name: 'Ahead' });
  await user.clear(ahead);
  await user.type(ahead, '12');
  expect(router.current?.address).toContain('max=soon');
  await user.tab();
  await waitFor(() => expect(router.current?.address).toContain('max=12'));

  const back = screen.getByRole('textbox', { name: 'Back' });
  await user.clear(back);
  await user.type(back, '5');
  expect(back).toHaveValue('5');
});

test('a forecast until "5" that is asked for early in the morning ends in the afternoon', async () => {
  const { user, demo } = await startApp({
    as: 'supplier',
    now: new Date('2026-06-10T06:30-05:00'),
    at: `${SUPPLIER}/material-site-material-type-inventory-forecast?materialSite=1`,
  });
  await user.click(await screen.findByRole('button', { name: 'New Forecast' }));
  await pickOption(user, /^Material type/, /^FA-2 Sand/);
  const time = screen.getByRole('textbox', { name: 'Until: time' });
  await user.clear(time);
  await user.type(time, '5');
  press('Ask for Forecast');

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  const forecast = demo.db.all('inventory-changes').at(-1);
  expect(forecast?.text('estimate-at').slice(0, 16)).toBe(demo.db.calendar.at(0, '17:00').slice(0, 16));
});

test('a stock that was seen this morning can be entered in the afternoon, and deleted if it was the wrong one', async () => {
  const { user, demo, clock, visit } = await startApp({ as: 'supplier', at: SUPPLIER });
  clock.advance(5 * 60 * 60_000);
  await visit(`${SUPPLIER}/material-site-material-type-inventory-forecast?materialSite=1&materialType=1`);
  await user.click(await screen.findByRole('button', { name: 'New Estimate' }));
  const time = screen.getByLabelText('Seen at: time');
  await user.clear(time);
  await user.type(time, '7:15{Tab}');
  await user.type(screen.getByRole('textbox', { name: /^Description/ }), 'Dipstick');
  press('Create');

  const saved = () => demo.db.where('inventory-estimates', { description: 'Dipstick' })[0];
  await waitFor(() => expect(saved()?.text('estimated-at')).toBe(demo.db.calendar.at(0, '07:15')));

  await user.click(await screen.findByRole('button', { name: 'New Estimate' }));
  await user.type(screen.getByLabelText('Seen at: time'), '8p{Tab}');
  expect(await screen.findByText('This time is still to come')).toBeVisible();
  press('Cancel');

  await user.click(await screen.findByRole('button', { name: /7:15 AM/ }));
  expect(screen.getByRole('dialog')).toHaveTextContent('· North Aurora Asphalt Plant');
  press('Delete');
  press('Confirm Delete');
  await waitFor(() => expect(saved()).toBeUndefined());
});

test('a stock that was seen yesterday at "4" is entered for the afternoon', async () => {
  const { user, demo } = await startApp({
    as: 'supplier',
    at: `${SUPPLIER}/material-site-material-type-inventory-forecast?materialSite=1&materialType=1`,
  });
  await user.click(await screen.findByRole('button', { name: 'New Estimate' }));
  await user.clear(screen.getByLabelText('Seen at: date'));
  await user.keyboard('6/9{Tab}');
  await user.clear(screen.getByLabelText('Seen at: time'));
  await user.keyboard('4{Tab}');
  await user.type(screen.getByRole('textbox', { name: /^Description/ }), 'Dipstick');
  press('Create');

  const saved = () => demo.db.where('inventory-estimates', { description: 'Dipstick' })[0];
  await waitFor(() => expect(saved()?.text('estimated-at')).toContain('2026-06-09T21:00'));
});

test('every site gets its forecast, although the dashboard is left while they are asked for', async () => {
  const { demo, visit } = await startApp({ as: 'supplier', at: SUPPLIER });
  const typeId = demo.db.where('material-types', { name: 'PG 64-22' })[0]?.id;
  for (const site of [1, 2])
    demo.db.add('inventory-estimates', {
      'material-site': site,
      'material-type': typeId,
      'material-supplier': 1,
      'estimated-at': demo.db.calendar.at(-1, '16:00'),
      'amount-tons': 110,
    });

  const release = demo.faults.hold({ method: 'POST', path: '/v1/inventory-changes' });
  await visit(`${SUPPLIER}/inventory-estimate-dashboard?materialTypeId=${typeId}`);
  await waitFor(() =>
    expect(
      demo.requests.some(({ method, address }) => method === 'POST' && address.includes('changes')),
    ).toBe(true),
  );
  await visit(SUPPLIER);
  release();

  await waitFor(() =>
    expect(demo.db.where('inventory-changes', { 'material-type': typeId })).toHaveLength(2),
  );
});

test('a forecast that is being worked out shows its tons once they are there', async () => {
  const { demo } = await startApp({
    as: 'supplier',
    at: `${SUPPLIER}/inventory-changes`,
    prepare: ({ db }) =>
      db.add('inventory-changes', {
        id: 950,
        'material-site': 1,
        'material-type': db.where('material-types', { name: 'PG 64-22' })[0],
        'estimate-at': db.calendar.at(1, '18:00'),
      }),
  });

  await screen.findByText('Being calculated');
  demo.db.get('inventory-changes', 950).set({
    'calculated-at': demo.db.calendar.minutesAfter(0),
    'ending-amount-tons': 813,
  });

  await screen.findByText('813 tons');
  expect(screen.queryByText('Being calculated')).toBeNull();
});

test("the raw materials of a plant's tickets are summed from their mix designs", async () => {
  const { visit, demo } = await startApp({ as: 'supplier', at: SUPPLIER });

  await visit(`${SUPPLIER}/raw-material-inventory?startOn=${demo.db.calendar.day(-7)}&endOn=nonsense`);

  await screen.findByText('CA-7 Clean Stone');

  // The chosen mixes stay when the user looks at other days.
  await visit(
    `${SUPPLIER}/raw-material-inventory?startOn=${demo.db.calendar.day(-7)}&selectedMaterialTypes=["1"]`,
  );
  await screen.findByText('Nothing matches these filters');

  for (const design of demo.db.all('material-mix-designs')) design.set({ mix: [] });
  await visit(`${SUPPLIER}/raw-material-inventory?startOn=${demo.db.calendar.day(-6)}`);
  await screen.findByText('No raw materials');
});

test('tickets without a mix design that could not be loaded keep their card while they are asked for again', async () => {
  const { user, visit, demo } = await startApp({ as: 'supplier', at: SUPPLIER });
  const path = /material-transactions\?.*missing.required.mix.design/;
  const mend = demo.faults.add({ path, status: 500 });
  await visit(`${SUPPLIER}/raw-material-inventory?startOn=${demo.db.calendar.day(-7)}`);
  const retry = await screen.findByRole('button', { name: 'Try again' });

  mend();
  demo.faults.hold({ path });
  await user.click(retry);
  expect(screen.getByText('Tickets without a mix design')).toBeVisible();
});

test('a forecast lists equal movements once each, in any order', async () => {
  const { user, demo, visit } = await startApp({ as: 'supplier', at: SUPPLIER });
  const movement = { amount_tons: '-20.00', transaction_at: demo.db.calendar.at(1, '08:00'), details: [] };
  const { id } = demo.db.add('inventory-changes', {
    'material-site': 1,
    'material-type': 1,
    details: [movement, { ...movement, amount_tons: '-30.00' }, movement, movement],
  });
  await visit(`${SUPPLIER}/inventory-changes/${id}`);

  const table = within(await screen.findByRole('table', { name: 'Movements' }));
  for (let press = 0; press < 3; press++) await user.click(table.getByRole('button', { name: 'Tons' }));
  // Four movements, the header and the total.
  expect(table.getAllByRole('row')).toHaveLength(6);
});

test('of two forecasts for the same time, the user sees which is the newer one', async () => {
  await startApp({ as: 'supplier', at: `${SUPPLIER}/inventory-changes` });
  const [older, newer] = await Promise.all(
    ['4,500 tons', '3,390 tons'].map(async (tons) => (await screen.findByText(tons)).closest('li')),
  );

  const times = [older, newer].map((row) =>
    /Until (.+?M)\b.*calculated (.+?M)\b/.exec(row?.textContent ?? ''),
  );
  expect(times[0]?.[1]).toBe(times[1]?.[1]);
  expect(times[0]?.[2]).toMatch(/8:00 PM$/);
  expect(times[0]?.[2]).not.toBe(times[1]?.[2]);
});
