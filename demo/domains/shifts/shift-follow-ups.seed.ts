import { seed } from '@demo/engine/seed';
import { timeCardsSeed } from '../time-cards/time-cards.seed';
import { shiftFeedbackSeed } from './shift-feedback.seed';

const NOTES = ['Kept the paver fed all day. Thank you!', 'Millings in the bed at the first load.', null];

/** This morning the office went through the last shifts: it had some time cards made, and rated a few drivers. */
export const shiftFollowUpsSeed = seed(
  'shift-follow-ups',
  [timeCardsSeed, shiftFeedbackSeed],
  ({ db, calendar }) => {
    const cards = db
      .all('time-cards')
      .toSorted((a, b) => b.text('start-at').localeCompare(a.text('start-at')));
    const reasonIds = [1, 5, 4];

    for (const [index, card] of cards.slice(0, 6).entries()) {
      const shift = card.one('tender-job-schedule-shift');
      const byPlanner = {
        'tender-job-schedule-shift': shift,
        'created-by': card.one('job-production-plan.planner'),
        'created-at': [calendar.at(0, '06:15'), calendar.now].toSorted()[0],
      };
      const requisition = { ...byPlanner, status: 'closed', 'created-at': card.get('created-at') };

      if (index === 0) {
        db.add('shift-time-card-requisitions', {
          ...requisition,
          'created-at': calendar.minutesAfter(-20, card.text('created-at')),
          'fulfillment-error-messages': {
            'Tickets are not accepted yet': [
              shift?.one('material-transactions')?.text('ticket-number') ?? '1',
            ],
          },
        });
      }
      db.add('shift-time-card-requisitions', { ...requisition, 'time-card': card });

      const reasonId = reasonIds[index];
      if (!reasonId) continue;

      const reason = db.get('shift-feedback-reasons', reasonId);
      db.add('shift-feedbacks', {
        ...byPlanner,
        reason,
        rating: reason.get('default-rating'),
        note: NOTES[index],
        trucker: card.one('trucker'),
      });
    }
  },
);
