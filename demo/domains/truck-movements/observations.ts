import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { groupToMap } from '@lib/lists/group-by';
import { sumBy } from '@lib/numbers/statistics';
import { type Leg, minutesOfLegs, roundsOf } from './itinerary';
import { recordingsOf } from './recording';

export const workingShiftsOf = (plan: Row | undefined) =>
  plan?.many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift') ?? [];

export const observations = resource('driver-movement-observations', {
  filters: { 'is-current': (_observation, { isTrue }) => isTrue },
  computed: {
    plan: (observation) => observation.one('job-production-plan'),

    'segment-movement-fragments': (observation) =>
      workingShiftsOf(observation.one('job-production-plan')).flatMap((shift) =>
        recordingsOf(shift).map(({ segments }) => ({ shift_id: Number(shift.id), segments })),
      ),

    'driving-minutes': (observation) => sumBy(cyclesOf(observation), ({ cycle }) => cycle.driving_minutes),
    'job-site-minutes': (observation) => cyclesOf(observation).map(({ jobSiteStay }) => jobSiteStay),
    'material-site-minutes': (observation) => byMaterialSite(observation, 'materialSiteStay'),
    'cycles-by-material-site': (observation) => byMaterialSite(observation, 'cycle'),
  },
});

function byMaterialSite(observation: Row, part: 'materialSiteStay' | 'cycle') {
  const groups = [...groupToMap(cyclesOf(observation), (each) => each.materialSiteId)];

  return Object.fromEntries(groups.map(([id, cycles]) => [id, cycles.map((cycle) => cycle[part])]));
}

/** Returns the finished rounds, each with one stay at either site. */
function cyclesOf(observation: Row) {
  const now = Date.parse(observation.db.calendar.now);

  return workingShiftsOf(observation.one('job-production-plan')).flatMap((shift) => {
    const since = (start: number) => ({
      shift_id: Number(shift.id),
      start_at: new Date(start).toISOString(),
    });
    const stayOf = (leg: Leg) => ({ ...since(leg.start), minutes: minutesOfLegs([leg]) });

    return roundsOf(shift)
      .filter(({ unloading }) => unloading.end <= now)
      .map(({ ticket, loading, loaded, unloading, empty }) => {
        const [atJob, atPlant] = loading.site?.is('job-sites') ? [loading, unloading] : [unloading, loading];

        return {
          materialSiteId: atPlant.site?.id,
          jobSiteStay: stayOf(atJob),
          materialSiteStay: stayOf(atPlant),
          cycle: {
            ...since(loading.end),
            job_site_minutes: minutesOfLegs([atJob]),
            material_site_minutes: minutesOfLegs([atPlant]),
            driving_minutes: minutesOfLegs([...loaded, ...empty]),
            material_transaction_ids: [Number(ticket.id)],
          },
        };
      });
  });
}
