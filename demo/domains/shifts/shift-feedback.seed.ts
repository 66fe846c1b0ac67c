import { seed } from '@demo/engine/seed';
import { LOVE_SLUG } from '@records/shift-feedback/shift-feedback-reason';
import { shiftsSeed } from './shifts.seed';

const REASONS = [
  ['driver', 'Driver demonstrated outstanding professionalism', 5, null],
  ['driver', 'Driver checked in late', 3, 'Plan to be at the start site ten minutes early.', 'bot'],
  ['driver', 'Driver did not wear protective equipment', 2, 'Wear a hard hat and a vest outside the cab.'],
  ['driver', 'Driver took an unplanned break', 3, 'Agree breaks with the foreman.'],
  ['equipment', 'Truck bed was not clean', 3, 'Clean the bed before loading asphalt.'],
  ['equipment', 'Tarp was missing or torn', 2, 'Repair the tarp before the next shift.'],
  ['admin', 'Time card was submitted late', 4, 'Submit the time card on the day of the shift.', 'bot'],
] as const;

export const shiftFeedbackSeed = seed('shift-feedback', [shiftsSeed], ({ db, calendar, random }) => {
  const reasons = REASONS.map(([kind, name, rating, action, bot]) =>
    db.add('shift-feedback-reasons', {
      kind,
      name,
      slug: rating === 5 ? LOVE_SLUG : name.replaceAll(' ', '-').toLowerCase(),
      'default-rating': rating,
      'corrective-action': action,
      'has-bot': Boolean(bot),
    }),
  );

  const worked = db
    .all('service-events')
    .flatMap((checkIn) => checkIn.many('tender-job-schedule-shift'))
    .filter((shift) => shift.text('end-at') < calendar.now);

  for (const [index, shift] of random.sample(worked, 18).entries()) {
    const reason = index % 2 === 0 ? db.get('shift-feedback-reasons', 1) : random.pick(reasons);

    db.add('shift-feedbacks', {
      reason,
      rating: reason.get('default-rating'),
      'tender-job-schedule-shift': shift,
      trucker: shift.one('accepted-trucker'),
      'created-by-bot': reason.flag('has-bot'),
      'created-by': reason.flag('has-bot')
        ? null
        : shift.one('job-schedule-shift.job-production-plan.planner'),
      'created-at': shift.get('end-at'),
    });
  }
});
