import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { roundTo } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { milesBetween } from '@platform/maps/geometry';
import { type Leg, legsOf, minutes, placeOf, positionAt, roundsOf } from './itinerary';
import { type Recording, recordingsOf, stamp } from './recording';

export const driverMovements = resource('job-production-plan-driver-movements', {
  // To refresh a movement, the client sends the id that it has for it.
  declares: { attributes: ['id'] },
  required: ['job-production-plan', 'tender-job-schedule-shift', 'driver'],

  onCreate(movement, { later }) {
    const [plan, shift] = [movement.one('job-production-plan'), movement.one('tender-job-schedule-shift')];
    if (plan && shift)
      movement.set({ ...sitesOf(plan), 'parking-sites': parkingSitesOf(shift), ...trackOf(shift, plan) });

    // Deletes the movement after the response, so that a refresh can use the same id again.
    later(0, () => movement.remove());
  },
});

function sitesOf(plan: Row) {
  return {
    'job-site': plan.one('job-site'),
    'material-sites': plan.many('job-production-plan-material-sites.material-site'),
    'job-production-plan-locations': plan.many('job-production-plan-locations'),
  };
}

function parkingSitesOf(shift: Row): Row[] {
  return shift.many('trips.origin').filter((site) => site.is('parking-sites'));
}

function trackOf(shift: Row, plan: Row) {
  const rounds = roundsOf(shift);
  const legs = legsOf(rounds);
  const recordings = recordingsOf(shift, rounds);
  const fragments = recordings.map((recording) => samplesOf(recording, legs, plan.one('job-site')));
  const [first, last] = [recordings[0], recordings.at(-1)];

  return {
    'time-card': shift.one('time-cards'),
    'relative-location-attributes': ['at', 'latitude', 'longitude', 'miles_from_job_site'],
    'relative-location-values': fragments.flat(),
    'relative-location-fragment-start-indexes': fragments.map((_, index) =>
      sumBy(fragments.slice(0, index), 'length'),
    ),
    'segment-movement-fragments': recordings.map(({ segments }) => ({ segments })),
    'min-event-at': first && new Date(first.start).toISOString(),
    'max-event-at': last && new Date(last.end).toISOString(),
    'tracked-minutes': Math.round(sumBy(recordings, ({ start, end }) => end - start) / minutes(1)),
  };
}

/** Returns a sample for each minute. */
function samplesOf({ start, end }: Recording, legs: readonly Leg[], jobSite: Row | undefined) {
  const center = jobSite && placeOf(jobSite);

  return Array.from({ length: Math.floor((end - start) / minutes(1)) + 1 }).flatMap((_, index) => {
    const time = start + minutes(index);
    const place = positionAt(legs, time);
    if (!place) return [];

    const miles = center ? roundTo(milesBetween(center, place), 2) : 0;
    return [[`${stamp(time)} UTC`, place.lat.toFixed(5), place.lng.toFixed(5), miles]];
  });
}
