import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { startPoll } from '@data/polling/poll';
import type { CrewAbsences } from '@features/plans/crew-clashes/crew-clashes';
import { type Day, dayOf, daysApart, endOfDay, startOfDay } from '@lib/dates/day';
import { addDaysInZone } from '@lib/dates/time-of-day';
import { isOnDay } from '@records/crews/unavailability-days';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { compareShallow } from 'mobx';
import type { CrewBoard } from '../board';
import type { CrewRow } from '../rows/row-rules';

const REFRESH_MS = 5 * 60_000;

export type BoardAbsence = RecordOf<'crew-assignment-only.resource-unavailability'>;

/** The absences of the customers' people and machines. The user can drag one to another day. */
export class BoardAbsences extends BoardPart<CrewBoard> {
  @tracked private accessor laborerAbsences: readonly BoardAbsence[] = [];
  @tracked private accessor machineAbsences: CrewAbsences['equipment'] = [];

  /** Includes absences that began before the first visible day. */
  readonly fetchUnavailabilityScheduleTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const { customerIds, range } = this.board;
    if (customerIds.length === 0) return;

    const { branchId, timeZoneId: zone } = this.use(NavHierarchy);
    const within = {
      'end-at-min': startOfDay(range.startOn, zone).toISOString(),
      start_at_max: endOfDay(range.endOn, zone).toISOString(),
    };
    const customers = customerIds.map((id) => `Customer|${id}`);
    const [laborerAbsences, machineAbsences] = yield* all([
      this.use(QueryAll).perform('crew-assignment-only.resource-unavailability', {
        filter: { ...within, resource_type: 'User', organization: customers.join(',') },
        include: 'resource',
      }),
      // Asks for the branch's machines, too, because it lends most of them to its customers.
      this.use(QueryAll).perform('resource-unavailability', {
        filter: {
          ...within,
          resource_type: 'Equipment',
          organization: [...customers, `Broker|${branchId ?? ''}`].join(','),
        },
        include: 'resource',
      }),
    ]);

    if (!compareShallow(laborerAbsences, this.laborerAbsences)) this.laborerAbsences = laborerAbsences;
    if (!compareShallow(machineAbsences, this.machineAbsences)) this.machineAbsences = machineAbsences;
  });

  /** Moves an absence by whole days. It keeps its times of day. */
  readonly moveUnavailabilityTask = task(this, function* (period: BoardAbsence, day: Day): Flow {
    const { startAt, endAt, resourceId } = period;
    const holder = this.board.rows.crews.find(({ resourceIdentifier }) => resourceIdentifier === resourceId);
    if (!startAt || !holder) return;

    const zone = zoneOf(holder);
    const days = daysApart(dayOf(startAt, zone), day);

    yield* trySave(period, {
      startAt: addDaysInZone(startAt, days, zone),
      endAt: endAt && addDaysInZone(endAt, days, zone),
    });
  });

  override setUp(): void {
    this.watch(() => [this.board.customerIds, this.board.range], this.fetchUnavailabilityScheduleTask.start);
    // Marks people who call in sick while the user works on the board. The rest of it only loads again when the user returns.
    startPoll(this, { every: REFRESH_MS }, () => this.fetchUnavailabilityScheduleTask.perform());
  }

  get all(): CrewAbsences {
    return { laborers: this.laborerAbsences, equipment: this.machineAbsences };
  }

  /** Counts the absences of a day. Two absences of one person count twice, as in the monitor of the crew calendar. */
  countOn(day: Day, crew: readonly CrewRow[]): number {
    const holders = new Map(crew.map((row) => [row.resourceIdentifier, row]));
    const periods = crew[0]?.crewType === 'labor' ? this.all.laborers : this.all.equipment;

    return periods.filter((period) => {
      const holder = period.resourceId && holders.get(period.resourceId);
      return holder && isOnDay(period, day, zoneOf(holder));
    }).length;
  }

  onDay(row: CrewRow, day: Day): BoardAbsence[] {
    if (row.crewType !== 'labor' || !row.userId) return [];

    return this.laborerAbsences.filter(
      (period) => period.resourceId === row.userId && isOnDay(period, day, zoneOf(row)),
    );
  }
}
