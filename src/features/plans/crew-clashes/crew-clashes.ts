import { cached } from '@core/reactive/cached';
import type { Owner } from '@core/services/owner';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import { Store } from '@data/store/store';
import { addDaysInZone } from '@lib/dates/time-of-day';
import { whyUnable } from '@lib/hauling/who-can-work';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { awayDuring } from '@records/crews/unavailability-days';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { zoneOf } from '@records/zones/zone-of';
import { shownList } from './shown-list';

type CrewPlan = RecordOf<'crew-assignment-only.job-production-plan'>;

interface Absence extends Pick<Owner, 'use'> {
  /** The user id of a person, or the id of a machine. */
  readonly resourceId: Maybe<string>;
  readonly startAt: Maybe<Date>;
  readonly endAt: Maybe<Date>;
  readonly description: Maybe<string>;
}

export interface CrewAbsences {
  readonly laborers: readonly Absence[];
  readonly equipment: readonly Absence[];
}

/** Finds people and machines that are on a plan, but are away or work elsewhere at that time. */
export class CrewClashes extends Service {
  /** The loaded places on crews, by the person or machine that holds them. */
  @cached private get bookings(): ReadonlyMap<string, readonly AssignableRequirement[]> {
    const store = this.use(Store);
    const held: readonly AssignableRequirement[] = [
      ...store.peekAll('crew-assignment-only.labor-requirement'),
      ...store.peekAll('crew-assignment-only.equipment-requirement'),
    ];

    return groupToMap(held.filter(isBooked), holderOf);
  }

  /**
   * Returns why a person or machine is not free: "Also on Elm Court", "Away from 1:00 PM: Dentist". With `daysMoved`, it checks the
   * times that the plans would have after a move by that many days.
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

    // Keeps the list if it has the same items. Otherwise, each plan that loads would redraw the whole crew.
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
    const awayText = (absence: Absence) =>
      capitalize(awayDuring({ startAt: start, endAt: end }, absence, zoneOf(requirement)));

    return uniq([
      ...(unable ? [unable] : []),
      ...elsewhere.map(({ jobProductionPlan: other }) => `Also on ${other?.label ?? 'another plan'}`),
      ...away.map((absence) => joinPresent([awayText(absence), absence.description], ': ')),
    ]);
  }
}

function timesOf(requirement: AssignableRequirement, days: number): Maybe<Date>[] {
  const { startAtEffective: start, endAtEffective: end } = requirement;
  const times = [start, end ?? start];

  return days === 0 ? times : times.map((at) => at && addDaysInZone(at, days, zoneOf(requirement)));
}

/** A template has no day, and a plan that was called off needs nobody. So neither books its crew. */
function isBooked({ isNew, isAssigned, jobProductionPlan: plan }: AssignableRequirement): boolean {
  return !isNew && isAssigned && !!plan && !plan.isTemplate && !isCalledOff(plan);
}

function holderOf({ crewType, resource, resourceId }: AssignableRequirement): string {
  return `${crewType}/${resource?.resourceIdentifier ?? resourceId ?? ''}`;
}
