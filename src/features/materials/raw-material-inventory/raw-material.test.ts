import { spawn } from '@core/tasks/spawn';
import { startServices } from '@testing/start-services';
import { CHICAGO } from '@testing/zones';
import { expect, test } from 'vitest';
import { loadMixedTickets, weeksBetween } from './load-tickets';
import { chosenTickets, type MixedTicket, rawMaterialsOf } from './raw-material';

const mix = (...quantities: number[]) => ({
  id: '7',
  mix: quantities.map((quantity, index) => ({ materialTypeId: `raw-${index}`, quantity })),
});

const ticket = (id: string, status: string, values: Partial<MixedTicket> = {}): MixedTicket => ({
  id,
  status,
  tons: 10,
  transactionAt: new Date('2030-05-14T15:00Z'),
  jobSiteName: 'Elm Street',
  materialSiteName: 'Elgin Plant',
  materialSite: { id: '2' },
  materialTypeId: 'mix',
  materialMixDesign: mix(95, 5),
  ...values,
});

test('a ticket counts for every raw material of its mix, accepted or not', () => {
  const [stone, binder] = rawMaterialsOf([ticket('1', 'accepted'), ticket('2', 'submitted')]);

  expect(stone?.acceptedQuantity).toBeCloseTo(9.5);
  expect(binder?.acceptedQuantity).toBeCloseTo(0.5);
  expect(binder?.unacceptedQuantity).toBeCloseTo(0.5);
  expect(stone?.quantityForSite('2')).toBeCloseTo(19);
  expect(stone?.quantityForDay('2030-05-14', CHICAGO)).toBeCloseTo(19);
  expect(stone?.mixDesigns).toHaveLength(1);
});

test('a ticket that was taken back has used no raw materials', async () => {
  const { app, store, demo } = await startServices();
  const { calendar } = demo.db;
  const scope = { startOn: calendar.day(-7), endOn: calendar.today, supplierId: '1' };
  const load = () => spawn(store, () => loadMixedTickets(app, scope));

  const [voided, invalidated, ...others] = await load();
  demo.db.get('material-transactions', voided?.id ?? '').set({ 'is-voided': true });
  demo.db.get('material-transactions', invalidated?.id ?? '').set({ status: 'invalidated' });

  expect(others.length).toBeGreaterThan(0);
  expect(await load()).toEqual(others);
});

test('hauls between plants, and mixes that are not chosen, are left out', () => {
  const tickets = [
    ticket('1', 'accepted'),
    ticket('2', 'accepted', { jobSiteName: 'Elgin Plant' }),
    ticket('3', 'accepted', { materialTypeId: 'other' }),
  ];
  const idsFor = (materialTypeIds: string[], hidesInterplantHauls: boolean) =>
    chosenTickets(tickets, { materialTypeIds, hidesInterplantHauls }).map(({ id }) => id);

  expect(idsFor([], false)).toEqual(['1', '2', '3']);
  expect(idsFor(['mix'], true)).toEqual(['1']);
});

test('20 days are asked for in 7, 7 and 6, also over a change of the clocks', () => {
  const weeks = weeksBetween('2030-03-01', '2030-03-20', CHICAGO);

  expect(weeks.map(([from]) => from.toISOString())).toEqual([
    '2030-03-01T06:00:00.000Z',
    '2030-03-08T06:00:00.000Z',
    '2030-03-15T05:00:00.000Z',
  ]);
  expect(weeks.at(-1)?.[1].toISOString()).toBe('2030-03-21T04:59:59.999Z');
});
