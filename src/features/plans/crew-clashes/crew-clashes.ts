import { cached } from '@core/reactive/cached';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import { Store } from '@data/store/store';
import { addDaysInZone } from '@lib/dates/time-of-day';
import { whyUnable } from '@lib/hauling/who-can-work';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { zoneOf } from '@records/zones/zone-of';
import { shownList } from './shown-list';

type CrewPlan = RecordOf<'crew-assignment-only.job-production-plan'>;

interface Absence {
  /** The person's user id, or the machine's own. */
  readonly resourceId: Maybe<string>;
  readonly startAt: Maybe<Date>;
  readonly endAt: Maybe<Date>;
  readonly description: Maybe<string>;
}

export interface CrewAbsences {
  readonly laborers: readonly Absence[];
  readonly equipment: readonly Absence[];
}

/** Finds those who are on a plan although they are away or work elsewhere at that time. */
export class CrewClashes extends Service {
  /** The loaded requirements of each person and machine, under all classifications. */
  @cached private get bookings(): ReadonlyMap<string, readonly AssignableRequirement[]> {
    const store = this.use(Store);
    const held: readonly AssignableRequirement[] = [
      ...store.peekAll('crew-assignment-only.labor-requirement'),
      ...store.peekAll('crew-assignment-only.equipment-requirement'),
    ];

    return groupToMap(held.filter(isBooked), holderOf);
  }

  /**
   * Why the holder of a place is not free for it: "Also on Elm Court", "Away: Vacation". With `daysMoved` it says so of
   * the time after some plans have moved by that many days.
   */
  of(
    requirement: AssignableRequirement,
    absences: CrewAbsences,
    daysMoved: (plan: Maybe<CrewPlan>) => number = () => 0,
  ): string[] {
    const { crewType, jobProductionPlan: plan, resource } = requirement;
    const [start, end] = timesOf(requirement, daysMoved(plan));
    if (!isBooked(requirement) || !start || !end) return [];

    const isMeanwhile = (from: Maybe<Date>, until: Maybe<Date>) =>
      (!from || from < end) && (!until || until > start);

    // Each plan that arrives changes the bookings, but hardly those of this one.
    const bookings = shownList(() => this.bookings.get(holderOf(requirement)) ?? []);
    const elsewhere = bookings.filter((booking) => {
      const { jobProductionPlan: other } = booking;
      const [from, until] = timesOf(booking, daysMoved(other));

      return other !== plan && from && isMeanwhile(from, until);
    });
    const away = (crewType === 'labor' ? absences.laborers : absences.equipment).filter(
      ({ resourceId, startAt, endAt }) =>
        resourceId === resource?.resourceIdentifier && isMeanwhile(startAt, endAt),
    );

    const unable = resource && end > this.use(Clock).now() && whyUnable(resource);

    return uniq([
      ...(unable ? [unable] : []),
      ...elsewhere.map(({ jobProductionPlan: other }) => `Also on ${other?.label ?? 'another plan'}`),
      ...away.map(({ description }) => (description ? `Away: ${description}` : 'Away')),
    ]);
  }
}

function timesOf(requirement: AssignableRequirement, days: number): Maybe<Date>[] {
  const { startAtEffective: start, endAtEffective: end } = requirement;
  const times = [start, end ?? start];

  return days === 0 ? times : times.map((at) => at && addDaysInZone(at, days, zoneOf(requirement)));
}

/** A template's crew is nowhere yet, and a plan that was called off needs nobody. */
function isBooked({ isNew, isAssigned, jobProductionPlan: plan }: AssignableRequirement): boolean {
  return !isNew && isAssigned && !!plan && !plan.isTemplate && !isCalledOff(plan);
}

function holderOf({ crewType, resource, resourceId }: AssignableRequirement): string {
  return `${crewType}/${resource?.resourceIdentifier ?? resourceId ?? ''}`;
}
