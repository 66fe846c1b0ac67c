import type { Run } from '@core/tasks/run';
import type { Store } from '@data/store/store';
import type { Shift } from '@features/shifts/frame/shift';

const QUERY = {
  reload: true,
  include: [
    'accepted-trucker',
    'seller-operations-contact',
    'service-events',
    'incidents',
    'time-card-pre-approval.created-by',
    'time-cards.time-card-status-changes.changed-by',
    // Needed to check that an approval is for the quantities which the user has seen.
    'time-cards.service-type-unit-of-measure-quantities',
    'trucker-shift-set.tender-job-schedule-shifts.time-cards',
    {
      'job-schedule-shift': [
        'customer',
        'job-site',
        { job: ['job-production-plan', 'material-sites', 'material-types'] },
      ],
    },
  ],
  meta: {
    tender_job_schedule_shift: [
      'shift_implied_time_card_start_at',
      'shift_implied_time_card_end_at',
      'estimated_down_minutes',
      'total_accepted_tons',
      'total_accepted_transactions',
      'total_accepted_ton_miles',
      'total_accepted_load_miles',
      'total_accepted_ton_minutes',
      'total_accepted_load_minutes',
    ].join(','),
  },
};

/**
 * Loads a working shift with its card, and with the records from which a new pre-approval takes its defaults. Drivers load it too, so pass
 * in `more` what only the office needs.
 */
export function loadShiftForForms(store: Store, shiftId: string, more: readonly string[] = []): Run<Shift> {
  return store.find('tender-job-schedule-shift', shiftId, { ...QUERY, include: [...QUERY.include, ...more] });
}
