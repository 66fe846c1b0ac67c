import { seed } from '@demo/engine/seed';
import { membersOf } from '../people/members';
import { LINES, SIDES } from './pricing';
import { timeCardsSeed } from './time-cards.seed';

/** Adds cards that a reviewer must look at: one without a rate, one with a pre-approval, and one with changed times. */
export const cardReviewSeed = seed('card-review', [timeCardsSeed], ({ db, calendar }) => {
  const [unrated, preApproved, changed] = db
    .where('time-cards', { status: 'submitted' })
    .filter((card) => card.one('broker')?.id === '1');
  if (!unrated || !preApproved || !changed) return;

  const reviewer = changed.many('broker').flatMap((branch) => membersOf(branch))[0];

  db.add(LINES, {
    quantifies: unrated,
    'service-type-unit-of-measure': db.where('service-type-unit-of-measures', {
      name: 'Transportation Held Hour',
    })[0],
    quantity: 1.5,
    'show-on-time-card': true,
    ...Object.fromEntries(
      SIDES.flatMap((side) => [
        [`quantity-${side}`, 1.5],
        [`rate-status-${side}`, 'missing'],
      ]),
    ),
  });

  db.add('time-card-pre-approvals', {
    'tender-job-schedule-shift': preApproved.one('tender-job-schedule-shift'),
    'explicit-start-at': preApproved.get('start-at'),
    'explicit-end-at': preApproved.get('end-at'),
    'explicit-down-minutes': preApproved.get('down-minutes'),
    'created-by': reviewer,
    'created-at': preApproved.get('end-at'),
  });

  const addChange = (comment: string, isProcessed: boolean, times: object) =>
    db.add('time-card-time-changes', {
      'time-card': changed,
      comment,
      'is-processed': isProcessed,
      'time-changes-attributes': {
        start_at: null,
        end_at: null,
        down_minutes: null,
        submitted_travel_minutes: null,
        ...times,
      },
      'created-by': reviewer,
      'created-at': calendar.minutesAfter(isProcessed ? 20 : 40, changed.text('end-at')),
    });

  addChange('Lunch was not entered.', true, {
    down_minutes: changed.number('down-minutes'),
  });
  addChange('Washed out at the plant after the last load.', false, {
    end_at: new Date(calendar.minutesAfter(15, changed.text('end-at'))).toISOString(),
  });
});
