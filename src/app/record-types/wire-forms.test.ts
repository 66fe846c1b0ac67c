// These spellings are written out here because the demo server reads the same declarations as the client. It would accept a wrong
// one.
import { PendingSave } from '@core/store/pending-save';
import type { RecordName } from '@core/store/record-types';
import { NODE } from '@core/store/store-record';
import { writeResource } from '@data/codec/write-resource';
import { Masking } from '@data/masking/masking';
import type { BaseModel } from '@data/records/base-model';
import type { OutgoingResource } from '@data/server/document';
import { scriptedStore } from '@testing/scripted-store';
import { describe, expect, test } from 'vitest';
import { ALL_RECORD_TYPES } from './all-record-types';

function start() {
  const { store } = scriptedStore(ALL_RECORD_TYPES);

  function load<Name extends RecordName>(name: Name, type: string, members: object) {
    store.push({ data: { type, id: '1', ...members } });

    const record = store.peek(name, '1');
    if (!record) throw new Error(`"${type}" did not load as ${name}`);
    return record;
  }

  /** Returns what a save of the record would send if every field had changed. */
  function sent(record: BaseModel): OutgoingResource {
    const node = record[NODE];
    const { id } = node;
    // Without an id, the record counts as new, and a new record sends all of its fields.
    node.id = '';
    const save = new PendingSave(node);
    node.id = id;

    const resource = writeResource(save, store.use(Masking));
    record.beforeSave?.(resource);
    save.end();
    return resource;
  }

  return { store, load, sent };
}

describe('a relationship that is set by id', () => {
  // Record type, relationship, its wire key, the type that is written and, for a polymorphic one, the type that is set.
  test.each<[RecordName, string, string, string, string?]>([
    ['comment', 'commentable', 'commentable', 'job-production-plans', 'job-production-plan'],
    ['job-schedule-shift', 'startSite', 'start-site', 'material-sites', 'material-site'],
    ['job-schedule-shift-start-site-change', 'newStartSite', 'new-start-site', 'job-sites', 'job-site'],
    ['material-transaction-inspection', 'deliverySite', 'delivery-site', 'job-sites', 'job-site'],
    ['resource-unavailability', 'resource', 'resource', 'equipments', 'equipment'],
    ['trip', 'origin', 'origin', 'material-sites', 'material-site'],
    ['trip', 'destination', 'destination', 'job-sites', 'job-site'],
    ['time-sheet', 'subject', 'subject', 'labor-requirements', 'labor-requirement'],
    ['rate-agreement-copier', 'targetOrganization', 'target-organization', 'truckers', 'trucker'],
    ['incident-subscription', 'incident', 'incident', 'safety-incidents', 'safety-incident'],
    ['incident-subscription', 'user', 'user', 'users'],
    [
      'driver-assignment-refusal',
      'tenderJobScheduleShift',
      'tender-job-schedule-shift',
      'tender-job-schedule-shifts',
    ],
    ['driver-assignment-refusal', 'driver', 'driver', 'users'],
    ['equipment-movement-requirement', 'inboundRequirement', 'inbound-requirement', 'equipment-requirements'],
    [
      'equipment-movement-requirement',
      'outboundRequirement',
      'outbound-requirement',
      'equipment-requirements',
    ],
    ['equipment-movement-requirement', 'origin', 'origin', 'equipment-movement-requirement-locations'],
    ['job-production-plan-alarm-subscriber', 'subscriber', 'subscriber', 'users'],
    [
      'job-production-plan-driver-movement',
      'jobProductionPlan',
      'job-production-plan',
      'job-production-plans',
    ],
    ['job-production-plan-driver-movement', 'driver', 'driver', 'users'],
    [
      'job-production-plan-duplication',
      'jobProductionPlanTemplate',
      'job-production-plan-template',
      'job-production-plans',
    ],
    ['job-production-plan', 'customer', 'customer', 'customers'],
    ['job-production-plan', 'jobSite', 'job-site', 'job-sites'],
    ['job-production-plan', 'project', 'project', 'projects'],
    ['job-production-plan', 'projectManager', 'project-manager', 'users'],
    ['job-production-plan', 'planner', 'planner', 'users'],
    ['job-production-plan', 'businessUnit', 'business-unit', 'business-units'],
    ['job-production-plan', 'developer', 'developer', 'developers'],
    ['job-site', 'customer', 'customer', 'customers'],
    ['lineup-job-production-plan', 'lineup', 'lineup', 'lineups'],
    ['lineup-job-production-plan', 'jobProductionPlan', 'job-production-plan', 'job-production-plans'],
    ['lineup-job-schedule-shift', 'lineup', 'lineup', 'lineups'],
    ['lineup-job-schedule-shift', 'jobScheduleShift', 'job-schedule-shift', 'job-schedule-shifts'],
    [
      'lineup-job-schedule-shift',
      'trailerClassification',
      'trailer-classification',
      'trailer-classifications',
    ],
    ['lineup-job-schedule-shift', 'trucker', 'trucker', 'truckers'],
    ['lineup-job-schedule-shift', 'driver', 'driver', 'users'],
    ['material-mix-design-match', 'materialType', 'material-type', 'material-types'],
    [
      'material-transaction-inspection',
      'materialTransaction',
      'material-transaction',
      'material-transactions',
    ],
    ['shift-feedback.form.shift-feedback', 'reason', 'reason', 'shift-feedback-reasons'],
    [
      'shift-feedback.form.shift-feedback',
      'tenderJobScheduleShift',
      'tender-job-schedule-shift',
      'tender-job-schedule-shifts',
    ],
    ['time-card-approval-audit', 'timeCard', 'time-card', 'time-cards'],
    ['time-card-approval-audit', 'user', 'user', 'users'],
    ['safety-incident', 'jobProductionPlan', 'job-production-plan', 'job-production-plans'],
    ['safety-incident', 'assignee', 'assignee', 'users'],
    ['safety-incident', 'subject', 'subject', 'tender-job-schedule-shift', 'tender-job-schedule-shift'],
    ['tractor-odometer-reading', 'driverDay', 'driver-day', 'trucker-shift-sets'],
    ['lineup', 'customer', 'customer', 'customers'],
  ])('%s writes %s', (name, relationship, key, type, modelName) => {
    const { store, sent } = start();
    const record = store.create(name);

    if (modelName) Reflect.set(record, `${relationship}ModelName`, modelName);
    Reflect.set(record, `${relationship}Id`, '12');

    expect(sent(record).relationships).toEqual({ [key]: { data: { type, id: '12' } } });
  });
});

test('lists of sites and tickets are written whole and in order', () => {
  const { store, sent } = start();
  const match = store.create('material-mix-design-match');
  match.materialSiteIds = ['9', '4'];
  const file = store.create('material-transactions-export');
  file.setIdsOf('materialTransactions', ['7']);

  expect(sent(match).relationships).toEqual({
    'material-sites': {
      data: [
        { type: 'material-sites', id: '9' },
        { type: 'material-sites', id: '4' },
      ],
    },
  });
  expect(sent(file).relationships).toEqual({
    'material-transactions': { data: [{ type: 'material-transactions', id: '7' }] },
  });
});

test('incidents link to one another under their common type, and keep the type that they first came as', () => {
  const { store, load, sent } = start();
  const parent = load('safety-incident', 'safety-incidents', {});
  store.push({ data: { type: 'incidents', id: '1', attributes: { description: 'Slip' } } });

  expect(store.peekAll('incident')).toEqual([parent]);
  expect(parent.description).toBe('Slip');
  expect(sent(store.create('production-incident', { parent })).relationships).toEqual({
    parent: { data: { type: 'incidents', id: '1' } },
  });
});

test('a saved incident sends its shift under the singular type only when it is moved to another', () => {
  const { load, sent } = start();
  const subject = { data: { type: 'tender-job-schedule-shifts', id: '3' } };
  const incident = load('safety-incident', 'safety-incidents', { relationships: { subject } });
  expect(sent(incident).relationships).toEqual({ subject });

  incident.tenderJobScheduleShiftAsSubjectId = '4';
  expect(sent(incident).relationships).toEqual({
    subject: { data: { type: 'tender-job-schedule-shift', id: '4' } },
  });
});

test.each([
  ['2000-01-01T12:00:00Z', { data: { type: 'tractors', id: '3' } }],
  ['2999-01-01T12:00:00Z', undefined],
])('a shift of %s sends its tractor only once it has ended', (at, tractor) => {
  const { load, sent } = start();
  const shift = load('tender-job-schedule-shift', 'tender-job-schedule-shifts', {
    attributes: { 'start-at': at, 'end-at': at },
  });
  shift.tractorId = '3';

  expect(sent(shift).relationships?.tractor).toEqual(tractor);
});

describe('a structured attribute', () => {
  const pattern = {
    name: 'Short',
    pattern: '^T',
    normalization: 'T#',
    examples: ['t1', 't2'],
    formatted_examples: ['T1', 'T2'],
  };

  test.each<{ name: RecordName; type: string; key: string; wire: unknown; held: object; written?: unknown }>([
    {
      name: 'shift-scope',
      type: 'shift-scopes',
      key: 'trailer-classification-ids',
      wire: [4, 9],
      held: { trailerClassificationIds: ['4', '9'] },
    },
    {
      name: 'shift-scope',
      type: 'shift-scopes',
      key: 'days-of-week',
      wire: ['3', 5],
      held: { daysOfWeek: [3, 5] },
      written: [3, 5],
    },
    {
      name: 'material-mix-design',
      type: 'material-mix-designs',
      key: 'mix',
      wire: [{ material_type_id: 4, quantity: 95 }],
      held: { mix: [{ materialTypeId: '4', quantity: 95 }] },
      written: [{ material_type_id: '4', quantity: 95 }],
    },
    {
      name: 'time-card-pre-approval',
      type: 'time-card-pre-approvals',
      key: 'maximum-quantities-attributes',
      wire: [{ quantity: 8, service_type_unit_of_measure_id: 2, label: 'Hours' }],
      held: { maximumQuantitiesAttributes: [{ quantity: 8 }] },
      written: [{ quantity: 8, service_type_unit_of_measure_id: 2, material_type_id: null }],
    },
    {
      name: 'driver-day-shortfall-allocation',
      type: 'driver-day-shortfall-allocations',
      key: 'time-card-shortfall-allocation-quantities-attributes',
      wire: [
        { quantity: 2, percentage: 0.3333, time_card_id: 5 },
        { quantity: 1, percentage: 0.125, time_card_id: 6 },
      ],
      held: { timeCardShortfallAllocationQuantitiesAttributes: [{ percentage: 0.33 }, { percentage: 0.13 }] },
      written: [
        { quantity: 2, percentage: 0.33, time_card_id: 5 },
        { quantity: 1, percentage: 0.13, time_card_id: 6 },
      ],
    },
    {
      name: 'ticket-report-type',
      type: 'ticket-report-types',
      key: 'truckers-config',
      wire: [{ id: 3, company_name: 'Hill Hauling', vehicles_patterns: [pattern] }],
      held: {
        truckersConfig: [
          {
            companyName: 'Hill Hauling',
            vehiclesPatterns: [
              {
                examples: [
                  { input: 't1', output: 'T1' },
                  { input: 't2', output: 'T2' },
                ],
              },
            ],
          },
        ],
      },
      written: [{ id: 3, vehicles_patterns: [pattern] }],
    },
    {
      name: 'time-card-time-change',
      type: 'time-card-time-changes',
      key: 'time-changes-attributes',
      wire: { start_at: '2026-06-10T12:00:00.000Z', submitted_travel_minutes: 20 },
      held: {
        timeChangesAttributes: { startAt: new Date('2026-06-10T12:00:00Z'), submittedTravelMinutes: 20 },
      },
      written: {
        start_at: '2026-06-10T12:00:00.000Z',
        end_at: null,
        down_minutes: null,
        submitted_travel_minutes: 20,
      },
    },
  ])('$key of $type', ({ name, type, key, wire, held, written = wire }) => {
    const { load, sent } = start();
    const record = load(name, type, { attributes: { [key]: wire } });

    expect(record).toMatchObject(held);
    expect(sent(record).attributes[key]).toEqual(written);
  });
});

test('a device forgets the push token that it is sent, and sends none that is blank', () => {
  const { load, sent } = start();
  const device = load('device', 'devices', { attributes: { identifier: 'a', 'fcm-push-token': 'old' } });
  expect(device.fcmPushToken).toBeUndefined();

  device.fcmPushToken = '  ';
  expect(sent(device).attributes).toEqual({ identifier: 'a' });

  device.fcmPushToken = 'new';
  expect(sent(device).attributes).toEqual({ identifier: 'a', 'fcm-push-token': 'new' });
});

test("a job site sends its coordinates only when its address is not the server's own wording", () => {
  const { load, sent } = start();
  const position = { 'address-latitude': '41.8', 'address-longitude': '-87.6' };
  const site = load('job-site', 'job-sites', {
    attributes: { address: '1 Elm St', 'address-formatted': '1 Elm St', ...position },
  });
  expect(sent(site).attributes).toEqual({ address: '1 Elm St' });

  site.address = 'Behind the mill';
  expect(sent(site).attributes).toEqual({
    address: 'Behind the mill',
    ...position,
    'skip-address-geocoding': true,
  });
});

test('a plan knows when its figures were cached, or else when it came', () => {
  const { load } = start();
  const cachedAt = (members: object) =>
    load('job-production-plan', 'job-production-plans', members).cachedAt?.getTime();

  expect(cachedAt({ meta: { cached_at: '2020-06-10T12:00:00Z' } })).toBe(Date.parse('2020-06-10T12:00:00Z'));

  const before = Date.now();
  expect(cachedAt({})).toBeGreaterThanOrEqual(before);
});

test('a response may hold resources of types that the client lacks, and links to them keep their ids', () => {
  const { store } = scriptedStore(ALL_RECORD_TYPES);
  const unknown = { type: 'weather-reports', id: '5' };
  const items = store.push(
    {
      data: [{ type: 'action-items', id: '1', relationships: { source: { data: unknown } } }],
      included: [{ ...unknown, attributes: { sky: 'clear' } }],
    },
    'action-item',
  );

  expect(items.map(({ source, sourceId }) => [source, sourceId])).toEqual([[null, '5']]);
});
