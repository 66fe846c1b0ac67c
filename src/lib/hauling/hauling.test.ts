import { materialSiteSearch } from '@spare/hauling/searches';
import { modelNameForFilterKey } from '@spare/labels/model-name-for-filter-key';
import { unitOfMeasureIcon } from '@spare/labels/unit-of-measure-icon';
import { expect, test } from 'vitest';
import { addMinutes } from '../dates/instant';
import { rigHomeAddress } from './rig-home-address';
import { crewSearch, materialTypeSearch } from './searches';
import { sortShifts, type SortableShift } from './sort-shifts';
import {
  averageLoad,
  countedLoads,
  isInShiftWindow,
  loadsOfSameNumber,
  unitOfMeasureQuantityTotal,
} from './tickets';
import { isWorkDone } from './work-done';

const at = (minutes: number) => addMinutes('2024-05-01T11:00:00Z', minutes);

test('a ticket belongs to its shift from 2 hours before to 14 hours after the start', () => {
  expect([-121, -120, 840, 841].map((minutes) => isInShiftWindow(at(minutes), at(0)))).toEqual([
    false,
    true,
    true,
    false,
  ]);
  expect(isInShiftWindow(at(0), null)).toBeUndefined();
});

test('totals one unit over the tickets that count', () => {
  const ticket = (status: string, quantity: string, name: string) => ({
    status,
    materialUnitOfMeasureQuantities: [{ quantity, unitOfMeasure: { name } }],
  });
  const tickets = [
    ticket('accepted', '20.5', 'Ton'),
    ticket('invalidated', '9', 'Ton'),
    ticket('accepted', '1', 'Load'),
  ];

  expect(unitOfMeasureQuantityTotal(tickets, 'Ton')).toBe(20.5);
});

test('a load counts unless its ticket was voided or turned down', () => {
  const statuses = ['editing', 'submitted', 'accepted', 'unmatched', 'denied', 'rejected', 'invalidated'];
  const tickets = statuses.map((status) => ({ status, isVoided: false }));

  expect(
    countedLoads([...tickets, { status: 'accepted', isVoided: true }]).map(({ status }) => status),
  ).toEqual(['editing', 'submitted', 'accepted', 'unmatched']);
});

test('loads of one site that bear the same number are told apart from others', () => {
  const load = (ticketNumber: string | null, materialSiteId: string, status = 'accepted') => ({
    ticketNumber,
    materialSiteId,
    status,
    isVoided: false,
  });
  const twins = [load('7', '1'), load('7', '1', 'submitted')];
  const others = [
    load('7', '2'),
    load('8', '1'),
    load('8', '1', 'rejected'),
    load(null, '1'),
    load(null, '1'),
  ];

  expect([...loadsOfSameNumber([...others, ...twins])]).toEqual(twins);
});

test.each([
  ['0 expected tickets expect nothing', 0, null, [], [], false],
  ['a ticket in editing does not count', 2, null, ['accepted', 'editing'], [], false],
  ['a ticket that was turned down does not count', 2, 10, ['accepted', 'denied'], [], false],
  ['the count is reached', 2, null, ['accepted', 'submitted'], [], true],
  ['the tons are reached', 0, 5, ['accepted'], [], true],
  ['a time card is being entered', 2, null, [], [{ isNew: true }], false],
  ['a time card is there', 2, null, [], [{ isNew: false }], true],
])('the work of a shift is done or not: %s', (_, count, tons, statuses, timeCards, isDone) => {
  const shift = {
    jobScheduleShift: { expectedMaterialTransactionCount: count, expectedMaterialTransactionTons: tons },
    timeCards,
  };
  const tickets = statuses.map((status) => ({ status, isVoided: false, tons: 5 }));

  expect(isWorkDone(shift, tickets)).toBe(isDone);
});

test('orders shifts by the best evidence that both have', () => {
  const first: SortableShift = {
    startAt: at(0),
    timeCards: [{ startAt: at(40) }],
    firstMaterialTransactionAt: at(70),
  };
  const calculations = {
    start_at_strategies: { first_material_transaction_loaded_at: at(60).toISOString() },
  };
  const loadedEarly: SortableShift = { startAt: at(10), meta: { calculations } };
  const clockedInEarly: SortableShift = { startAt: at(10), timeCards: [{ startAt: at(5) }] };

  expect(sortShifts([first, loadedEarly])[0]).toBe(loadedEarly);
  expect(sortShifts([first, clockedInEarly])[0]).toBe(clockedInEarly);
  expect(sortShifts([first, loadedEarly], 'timeCard')[0]).toBe(loadedEarly);
  expect(sortShifts([clockedInEarly, first], 'scheduled')[0]).toBe(first);
});

test('a crew search takes any word, and a trailing space matches nobody else', () => {
  const [smith, paver] = [{ nickname: 'Al Smith' }, { externalId: '4410', classificationName: 'Paver' }];

  expect(crewSearch([smith, paver], 'smith ')).toEqual([smith]);
  expect(crewSearch([smith, paver], 'smith 441')).toEqual([smith, paver]);
  expect(crewSearch([smith, paver], '')).toEqual([smith, paver]);
});

test('a material type’s external id must match exactly', () => {
  const types = [{ displayName: 'Binder', externalMaterialTypeId: 'N50' }];

  expect(['N50', 'n50', 'bind', ''].map((text) => materialTypeSearch(types, text).length)).toEqual([
    1, 0, 1, 0,
  ]);
});

test('a rig is at home where it parks, else at its trucker', () => {
  const trucker = {
    companyAddressLatitude: 41,
    companyAddressLongitude: -88,
    companyAddressFormatted: 'Office',
  };
  const tractor = {
    parkingAddressLatitude: '42',
    parkingAddressLongitude: '-87',
    parkingAddressFormatted: 'Yard',
  };

  expect(rigHomeAddress({ trailer: { trucker }, tractor })).toEqual({
    addressLatitude: 42,
    addressLongitude: -87,
    addressFormatted: 'Yard',
  });
  expect(rigHomeAddress({ trailer: { trucker } })?.addressFormatted).toBe('Office');
  expect(rigHomeAddress({ trailer: {} })).toBeUndefined();
});

test('a blank search finds no material site', () => {
  const sites = [{ name: 'Joliet Quarry' }, { name: null }];

  expect(['QUARRY', ' '].map((text) => materialSiteSearch(sites, text))).toEqual([[sites[0]], []]);
});

test('units and filters that the tables leave out', () => {
  expect(['Hour', 'Ton', null].map(unitOfMeasureIcon)).toEqual(['clock', 'balance-scale', 'balance-scale']);
  expect(['template_id', 'customer_id'].map(modelNameForFilterKey)).toEqual(['job-production-plan', null]);
});

test('a load whose tons are not known yet does not lower the average load', () => {
  expect(averageLoad([{ tons: 20 }, { tons: 0 }, { tons: 22 }])).toBe(21);
  expect(averageLoad([{ tons: 0 }])).toBeNull();
});
