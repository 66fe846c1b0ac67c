/*
 * Gives the demo plans a short conversation: a note by the planner, a reply by a foreman if the
 * customer has one, and a recap once the work has ended. It reads the plans that `plansSeed`
 * creates. The times are set back from a moment that is never later than now, so no comment comes
 * from the future.
 */
import { seed } from '@demo/engine/seed';
import { foremenOf } from '../people/members';
import { plansSeed } from '../plans/plans.seed';

const PLANNER_NOTES = [
  'Enter from the north end. The south approach is closed for utility work.',
  'The inspector wants a density test after the first 200 tons.',
  'No jake brakes near the school, please, and keep the bus lane clear.',
  'The plant has confirmed the mix. First load leaves on time.',
  'Clean out beds at the marked area only, not on the shoulder.',
];

const FOREMAN_REPLIES = [
  'Got it. Flaggers will be in place half an hour before the first truck.',
  'Thanks. I will walk it with the crew first thing.',
  'We could use one more truck if the haul runs long.',
];

const RECAPS = [
  'Good day. Mat looked even and we finished the mainline ahead of the rain.',
  'Slow start while we waited on traffic control, made most of it back after lunch.',
  'Two driveways are left to tie in. Cones stay up overnight.',
];

/** Adds a few comments to two plans out of three, and a recap to the plans that are over. */
export const commentsSeed = seed('comments', [plansSeed], ({ db, calendar, random }) => {
  // Templates are dropped after the cut, so fewer than 60 plans may remain.
  const plans = db
    .all('job-production-plans')
    .slice(0, 60)
    .filter((plan) => !plan.flag('is-template'));

  for (const [index, plan] of plans.entries()) {
    if (index % 3 === 2) continue;

    const [foreman] = plan.many('customer').flatMap(foremenOf);
    const planner = plan.one('planner');
    const lastMoment = [plan.text('start-at'), calendar.now].toSorted()[0];

    // Both times are the same, or the client would show the comment as edited.
    const write = (body: string, author: typeof planner, at: string, flags = {}) =>
      db.add('comments', {
        commentable: plan,
        body,
        'created-by': author,
        'created-at': at,
        'updated-at': at,
        ...flags,
      });

    // The note is 14 to 16 hours before `lastMoment` and the reply at most 13 hours and 50
    // minutes, so the reply comes at least ten minutes after the note.
    write(random.pick(PLANNER_NOTES), planner, calendar.minutesAfter(-random.integer(840, 960), lastMoment));
    if (foreman)
      write(
        random.pick(FOREMAN_REPLIES),
        foreman,
        calendar.minutesAfter(-random.integer(720, 830), lastMoment),
      );

    const endAt = plan.text('end-at');
    if (endAt && endAt < calendar.now && ['approved', 'complete'].includes(plan.text('status'))) {
      write(random.pick(RECAPS), foreman ?? planner, endAt, { 'include-in-recap': true });
    }
  }
});
