/*
 * Seeds a job that is already under way and the balances of recent plans. The first seed starts a
 * plan in the past, adds trucks, hauls loads at a fixed interval up to now and then has each truck
 * followed. The second seed depends on the first, so that the new plan gets a balance row as well.
 */
import { seed } from '@demo/engine/seed';
import { minutesBetween } from '@lib/dates/instant';
import { timeOf } from '@lib/dates/time-of-day';
import { addPlan } from '../plans/add-plan';
import type { KindOfWork } from '../plans/kinds-of-work';
import { segmentsOf } from '../plans/segments';
import { haul } from '../tickets/tickets.seed';
import { livePlanSeed } from '../truck-movements/live-plan.seed';
import { followTruck } from '../truck-movements/live-positions';
import { addLiveTrucks } from '../truck-movements/live-trucks';

const JOB_SITE_ID = 2;
const MINUTES_UNDER_WAY = 105;
const MINUTES_BETWEEN_LOADS = 12;
const FIRST_TICKET_NUMBER = 591_500;
const TONS = 20;

const WORK: KindOfWork = {
  name: 'Lot Overlay',
  startTime: '06:00',
  trailer: 'Semi End Dump',
  steps: [{ description: 'Overlay', material: 'Surface', tons: 240, perHour: 100 }],
};

/** A short job that will soon be done, whose trucks could then help another plan of the day. */
export const trucksToMoveSeed = seed('trucks-to-move', [livePlanSeed], ({ db, calendar }) => {
  // The plan's day and start time are both taken from this instant, so a run shortly after
  // midnight gives a plan that started yesterday.
  const startAt = calendar.quarterAfter(-MINUTES_UNDER_WAY);
  const plan = addPlan(
    db.get('job-sites', JOB_SITE_ID),
    {
      status: 'approved',
      'job-name': 'Market Lot Overlay',
      'start-on': calendar.dayOf(startAt),
      'start-time': timeOf(startAt, calendar.zone),
      'created-at': calendar.at(-3, '09:00'),
    },
    WORK,
  );

  const shifts = addLiveTrucks(plan, { truckerIds: [1, 3], trucksPerTrucker: 2, hasDemoDriver: false });
  const [segment] = segmentsOf(plan);
  const [materialSite, materialType] = [segment?.one('material-site'), segment?.one('material-type')];
  // Without a site and a material no load can be hauled. The plan and its trucks stay, but the
  // trucks are not followed.
  if (!materialSite || !materialType) return;

  const lastLoadAt = new Map<unknown, string>();
  // A start exactly 105 minutes ago gives floor(105 / 12) = 8 loads, which is 160 of the 240 tons,
  // so the job is still unfinished.
  const loadCount = Math.floor(minutesBetween(startAt, calendar.now) / MINUTES_BETWEEN_LOADS);

  // Loads go round the shifts in turn: with four shifts, the first takes loads 0 and 4. An empty
  // list makes the index NaN, finds no shift and ends the seed.
  for (let index = 0; index < loadCount; index++) {
    const shift = shifts[index % shifts.length];
    if (!shift) return;

    // Loads come 8, 20, 32 minutes after the start and so on. The last of n loads is at 12n - 4
    // minutes, so it lies at least four minutes in the past.
    const at = calendar.minutesAfter(8 + index * MINUTES_BETWEEN_LOADS, startAt);
    const load = { at, status: 'accepted', materialSite, materialType, tons: TONS };
    // A shift's first load has no earlier one, so `get` passes undefined here.
    haul({ ...load, ticketNumber: FIRST_TICKET_NUMBER + index }, plan, shift, lastLoadAt.get(shift));
    lastLoadAt.set(shift, at);
  }
  for (const shift of shifts) followTruck(shift);
});

/** The large company has no stored balances, because the server would work out every one of them on each read. */
export const balancesSeed = seed('stored-balances', [trucksToMoveSeed], ({ db, calendar, scale }) => {
  for (const plan of scale === 'large' ? [] : db.all('job-production-plans')) {
    // Plans from yesterday onwards get a balance, and older ones are skipped.
    if (plan.text('start-on') < calendar.day(-1)) continue;

    plan.set({
      'actual-supply-demand-balance': db.add('job-production-plan-supply-demand-balances', {
        'job-production-plan': plan,
      }),
    });
  }
});
