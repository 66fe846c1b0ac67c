import type { RecordName } from '@core/store/record-types';
import { validationsOf } from '@core/validation/validations';
import type { Rows } from '@demo/database/row';
import { startSession } from '@testing/start-session';
import { assert, expect, test } from 'vitest';

interface Case {
  type: RecordName;
  field: string;
  /** Adds a record to the server, and returns the values of a new one that breaks the rule. */
  colliding: (db: Rows) => object;
  /** The change with which the new record passes. */
  change: object;
  message: string;
}

test.each<Case>([
  {
    type: 'cost-code',
    field: 'code',
    colliding: (db) => ({
      customerId: '1',
      code: db.add('cost-codes', { customer: 1, code: 'Z9' }).text('code'),
    }),
    change: { customerId: '2' },
    message: 'This field must be unique',
  },
  {
    type: 'cost-code',
    field: 'description',
    colliding: (db) => ({
      customerId: '1',
      description: db.add('cost-codes', { customer: 1, description: 'Sweep' }).text('description'),
    }),
    change: { description: '' },
    message: 'must be unique',
  },
  {
    type: 'contractor',
    field: 'name',
    colliding: (db) => ({
      brokerId: '1',
      name: db.add('contractors', { broker: 1, name: 'Zed' }).text('name'),
    }),
    change: { brokerId: '2' },
    message: 'This field must be unique',
  },
  {
    type: 'job-production-plan',
    field: 'templateName',
    colliding(db) {
      db.get('job-production-plans', 1).set({ 'is-template': true, 'template-name': 'Overlay' });
      return { customerId: '1', isTemplate: true, templateName: 'Overlay' };
    },
    change: { isTemplate: false },
    message: 'Template name must be unique',
  },
  {
    type: 'material-type',
    field: 'name',
    colliding: (db) => ({ name: db.add('material-types', { name: 'Pumice' }).text('name') }),
    change: { name: 'Basalt' },
    message: 'This field must be unique.',
  },
  {
    type: 'time-card-pre-approval',
    field: 'tenderJobScheduleShift',
    colliding(db) {
      db.add('time-card-pre-approvals', { 'tender-job-schedule-shift': 1 });
      return { tenderJobScheduleShiftId: '1' };
    },
    change: { tenderJobScheduleShiftId: '2' },
    message: 'Shift may only have one time card pre-approval',
  },
  {
    type: 'time-card',
    field: 'ticketNumber',
    colliding(db) {
      const card = db.get('time-cards', 1).set({ 'ticket-number': 'T-77' });
      return { brokerTenderId: card.one('broker-tender')?.id, ticketNumber: 'T-77' };
    },
    change: { ticketNumber: 'T-78' },
    message: 'Ticket number must be unique.',
  },
])('a second $type with the same $field is refused', async ({ type, field, colliding, change, message }) => {
  const { store, demo } = await startSession();
  const record = Object.assign(store.create(type), colliding(demo.db));
  const rules = validationsOf(record);
  assert(rules);

  async function messages(): Promise<string[]> {
    // Load the related record, because the rule reads it.
    if (record.recordSchema.fields.get(field)?.kind === 'belongsTo') await record.load(field as never);
    await rules?.validate();
    return rules?.attr(field).messages ?? [];
  }

  expect(await messages()).toEqual([message]);

  Object.assign(record, change);
  expect(await messages()).toEqual([]);
});
