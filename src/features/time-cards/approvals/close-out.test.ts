import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

test.each([
  { process: null, byDriver: false, expects: true },
  { process: 'admin', byDriver: false, expects: false },
  { process: 'field', byDriver: true, expects: false },
])(
  "under a customer that approves in the field, a plan's own process counts: %o",
  async ({ process, byDriver, expects }) => {
    const { store, demo } = await startServices();
    const { plan, shift: row } = addWorkingShift(demo.db, demo.db.calendar.now);
    plan.set({
      'default-time-card-approval-process': process,
      'is-expecting-driver-field-approval-time-card': byDriver,
    });
    demo.db.get('customer-settings', 1).set({ 'default-time-card-approval-process': 'field' });

    const shift = await store.find('time-card.status.tender-job-schedule-shift', row.id, {
      include: 'job-schedule-shift.customer,job-schedule-shift.job.job-production-plan',
    });

    expect(shift.isExpectingTimeCardPreApproval).toBe(expects);
  },
);
