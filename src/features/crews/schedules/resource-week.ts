import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Loadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { CrewAssignmentTasks } from '@features/crews/assigning/crew-assignment-tasks';
import { type Day, daysBetween, endOfDay, firstDayOf, lastDayOf, startOfDay, validDay } from '@lib/dates/day';
import { sortBy } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import { capitalize } from '@lib/text/casing';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { AssignableRequirement } from '@records/crew-assignment/requirements';
import { crewIsActiveOn } from '@records/crews/crew-is-active-on';
import { countsInTotals } from '@records/time-sheets/counts-in-totals';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { loadSchedule, startingOn } from './load-schedule';
import type { WeekScreen } from './week-screen';

type Resource = RecordOf<'laborer' | 'equipment'>;

/** The work of a machine or a person in one week. A person has a resource for each classification. */
export class ResourceWeek extends ViewState<{ resources: readonly Resource[]; address?: WeekScreen }> {
  @tracked private accessor chosenDay: Day = this.use(DateTimeFormatter).today(
    this.use(NavHierarchy).timeZoneId,
  );
  @tracked accessor isShowingAssignmentOptions = false;
  @tracked private accessor loadedWeekStart: Day | undefined;

  readonly schedule = computedTask(
    this,
    () => [this.days[0], this.isShowingAssignmentOptions, this.props.resources.map(({ id }) => id)].join(),
    function* (): Flow<AssignableRequirement[]> {
      const [firstDay] = this.days;
      const lists = yield* all(
        this.props.resources.flatMap((resource) => [
          ...this.loadAssigned(resource),
          ...(this.isShowingAssignmentOptions ? [this.loadOpen(resource)] : []),
        ]),
      );

      this.loadedWeekStart = firstDay;
      return sortBy([...new Set(lists.flat())], 'startAtEffective');
    },
  );

  /** The week's work, also while it reloads. While another week loads, this is empty. Otherwise, everybody would seem free. */
  get shownSchedule(): Loadable<AssignableRequirement[]> {
    return this.loadedWeekStart === this.days[0] ? this.schedule : this.schedule.current;
  }

  get day(): Day {
    const startOn = this.props.address?.startOn;

    return validDay(startOn) ?? this.chosenDay;
  }

  set day(day: Day) {
    if (!this.props.address) this.chosenDay = day;
    else this.props.address.setDateRange({ startOn: firstDayOf('week', day), endOn: lastDayOf('week', day) });
  }

  get days(): Day[] {
    return daysBetween(this.range.startOn, this.range.endOn);
  }

  private get range() {
    return { startOn: firstDayOf('week', this.day), endOn: lastDayOf('week', this.day) };
  }

  get assigned(): AssignableRequirement[] {
    return (this.schedule.value ?? []).filter(({ resourceId }) =>
      this.props.resources.some(({ id }) => id === resourceId),
    );
  }

  get timeSheetMinutes(): number {
    const ofWeek = this.assigned.filter(({ startOnEffective }) => this.days.includes(startOnEffective ?? ''));

    return sumBy(ofWeek, ({ timeSheet }) => (countsInTotals(timeSheet) ? timeSheet?.durationMinutes : 0));
  }

  assignedOn(day: Day): AssignableRequirement[] {
    return crewIsActiveOn(day, this.assigned);
  }

  /** Returns the day's open requirements that this person or machine may fill. */
  optionsOn(day: Day): AssignableRequirement[] {
    if (!this.isShowingAssignmentOptions) return [];

    return (this.schedule.value ?? []).filter(
      (each) => !each.isAssigned && each.startOnEffective === day && this.candidateFor(each),
    );
  }

  /** Assigns the resource, or takes it off. If the user leaves the page, this goes on, also with the changes that are queued. */
  readonly assignTask = task(
    { app: this.app },
    { policy: 'enqueue' },
    (requirement: AssignableRequirement, isAssigning: boolean) => this.assign(requirement, isAssigning),
  );

  /** Then reloads the week, because the server may now allow other assignments. */
  private *assign(requirement: AssignableRequirement, isAssigning: boolean): Flow {
    const resource = isAssigning ? this.candidateFor(requirement) : null;
    if (resource !== undefined)
      yield* this.use(CrewAssignmentTasks).assignRequirementTask.perform(resource, requirement);

    this.schedule.retry();
  }

  private candidateFor({ assignmentCandidates }: AssignableRequirement): Resource | undefined {
    return this.props.resources.find(({ id }) => assignmentCandidates.includes(id));
  }

  /**
   * Loads everything that overlaps the week, also work that began long before. The server finds work without a start time only by
   * its day, so this takes a second request. Otherwise, that day would seem free.
   */
  private loadAssigned(resource: Resource): Run<AssignableRequirement[]>[] {
    const { timeZoneId } = this.use(NavHierarchy);
    const { startOn, endOn } = this.range;
    const overlapping = {
      start_at_effective_max: endOfDay(endOn, timeZoneId).toISOString(),
      end_at_effective_min: startOfDay(startOn, timeZoneId).toISOString(),
    };

    return [overlapping, startingOn(this.range)].map((filter) =>
      loadSchedule(this.use(QueryAll), resource.crewType, {
        filter: { resource: `${capitalize(resource.modelName)}|${resource.id}`, ...filter },
      }),
    );
  }

  private loadOpen(resource: Resource): Run<AssignableRequirement[]> {
    const { crewType: kind, classificationId, organizationId, organizationModelName } = resource;

    return loadSchedule(this.use(QueryAll), kind, {
      filter: {
        ...startingOn(this.range),
        [organizationModelName === 'broker' ? 'broker' : 'customer']: organizationId,
        resource_classification: `${capitalize(kind)}Classification|${classificationId ?? ''}`,
        has_resource: false,
      },
      meta: { [`${kind}_requirements`]: 'assignment_candidates' },
    });
  }
}
