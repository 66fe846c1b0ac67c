import { formatEquipmentNumbers, rigEquipmentNumber } from '@spare/labels/equipment-labels';
import { errorMessageForAttribute } from '@spare/labels/key-labels';
import { statusGerund } from '@spare/labels/status-labels';
import { formatValue, shortAddress, starRatingLabel, tenderKind } from '@spare/labels/value-labels';
import { expect, test } from 'vitest';
import { formatEquipmentLabel } from './equipment-labels';
import { errorKind } from './error-kind';
import { formatJobLabel } from './job-labels';
import { formatKey, formatMembershipRole, formatTitle, titleFromRoute } from './key-labels';
import { statusAction, statusVerb } from './status-labels';
import { yesNo } from './value-labels';

test.each([
  [formatKey, 'jobSiteId', 'Job Site ID'],
  [formatKey, 'trucker_ids', 'Trucker IDs'],
  [formatKey, 'idleMinutes', 'Idle Minutes'],
  [formatTitle, 'job_production_plan - Created', 'Job production plan: Created'],
  [formatMembershipRole, 'MaterialSupplierMembership:operations', 'Material supplier (operations)'],
  [titleFromRoute, 'about.release-notes', 'Release Notes'],
  [shortAddress, '1 Main St, Joliet, IL, USA', '1 Main St, Joliet, IL'],
  [shortAddress, 'null', ''],
  [starRatingLabel, '1,2', '2 stars and below'],
  [starRatingLabel, '2,3', '2,3'],
  [tenderKind, 'customer-tender', 'tender'],
  [tenderKind, 'job', 'job'],
])('%o turns "%s" into "%s"', (format, text, label) => {
  expect(format(text)).toBe(label);
});

test.each([
  [{ id: '7', jobName: 'Route 9', jobNumber: '24-118' }, 'Route 9 | 24-118'],
  [{ id: '7', jobName: ' ', jobNumber: '24-118' }, '24-118'],
  [{ id: '7' }, '#7'],
  [{ id: null, jobName: 'Route 9' }, 'No plan'],
  [null, ''],
])('labels the plan %o', (plan, label) => {
  expect(formatJobLabel(plan)).toBe(label);
});

test('says nothing twice about equipment', () => {
  const rig = { tractor: { number: '12' }, trailer: { number: '12' } };

  expect(formatEquipmentLabel({ id: '3', nickname: 'P-4', externalEquipmentId: 'P-4' })).toBe('P-4');
  expect(formatEquipmentNumbers([rig.tractor, null, rig.trailer, { number: '9' }])).toBe('12 | 9');
  expect([rigEquipmentNumber(rig, 'tractor'), rigEquipmentNumber(rig, 'trailer')]).toEqual(['12', '-']);
});

test('writes values', () => {
  expect([0, false, null, { a: 1 }, 'x'].map((value) => formatValue(value))).toEqual([
    '0',
    'false',
    '-',
    '{"a":1}',
    'x',
  ]);
  expect([true, false, null].map((value) => yesNo(value, { showInherits: true }))).toEqual([
    'Yes',
    'No',
    'Inherits',
  ]);
  expect(yesNo(null)).toBe('No');
});

test('names status changes', () => {
  expect(statusVerb('failed', { modelName: 'organization-invoices-batch-invoice' })).toBe(
    'Mark Import Error',
  );
  expect([statusVerb('failed'), statusVerb('returned'), statusGerund('offered')]).toEqual([
    'failed',
    'cannot work',
    undefined,
  ]);
  expect(['approved', 'returned', 'unscrapped', 'on-hold'].map((status) => statusAction(status))).toEqual([
    'Approve',
    'Return',
    'Unscrap',
    'On hold',
  ]);
});

test('explains errors', () => {
  const detail = 'base - Resource must not be unavailable';

  expect([errorKind({ detail }), errorKind({ status: '403', detail }), errorKind(null)]).toEqual([
    'resource-unavailable',
    'forbidden',
    'default',
  ]);
  expect(errorMessageForAttribute({ attribute: 'startAt', message: 'This field is required' })).toBe(
    'Start at is required',
  );
});
