import { resource } from '@demo/engine/resource';
import { containsText } from '@lib/text/search';

const PLANNED = 'tender-job-schedule-shift.job-schedule-shift';

export const shiftFeedbacks = resource('shift-feedbacks', {
  required: ['tender-job-schedule-shift', 'reason', 'rating'],
  filters: {
    broker: `${PLANNED}.broker`,
    customer: `${PLANNED}.customer`,
    driver: 'tender-job-schedule-shift.seller-operations-contact',
    'job-name-or-number': (feedback, { text }) =>
      ['job-name', 'job-number'].some((key) =>
        containsText(feedback.one(`${PLANNED}.job-production-plan`)?.text(key), text),
      ),
  },
  onCreate: (feedback) =>
    feedback.set({ trucker: feedback.one('tender-job-schedule-shift.accepted-trucker') }),
});
