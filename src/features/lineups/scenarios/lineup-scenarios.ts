import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { toTheEnd } from '@data/persistence/to-the-end';
import { tryDelete, trySave } from '@data/persistence/try-save';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { planNamesOf } from '@features/lineups/dispatching/dispatch-as-shown';
import type { Day } from '@lib/dates/day';
import type { DayPart } from '@lib/dates/day-parts';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import type { LineupScenarioGenerator } from '@records/lineup-scenarios/lineup-scenario-generator';
import type { LineupScenarioSolution } from '@records/lineup-scenarios/lineup-scenario-solution';
import type { ViewLineupShift } from '@records/lineup-view/shift';
import { rememberLineupShifts } from '@records/lineup-view/shown-assignments';
import { Confirm } from '@ui/overlays/confirm';

const POLL_EVERY_MS = 5000;
const INCLUDES = 'lineup-scenarios.lineup-scenario-solutions,lineup-scenarios.lineup-scenario-truckers';

export interface LineupScenariosProps {
  brokerId: string;
  /** Without a customer, the scenarios are those of the whole branch. */
  customerId: string | undefined;
  date: Day;
  window: DayPart;
  lineupJobScheduleShifts: readonly ViewLineupShift[];
}

/** The solver's runs for one lineup page. Polls while one of them is being solved. */
export class LineupScenarios extends ViewState<LineupScenariosProps> {
  readonly fetchScenarioGeneratorsTask = modelTask(this, function* (): Flow<LineupScenarioGenerator[]> {
    return yield* this.fetch();
  });

  private readonly pollTask = task(this, { policy: 'drop' }, function* (): Flow {
    const until = () => !this.isGeneratorSolving;
    yield* poll(this, { every: POLL_EVERY_MS, isGated: false, until }, () => this.fetch());
  });

  override setUp(): void {
    this.watch(
      () => [this.props.brokerId, this.props.date, this.props.window],
      this.fetchScenarioGeneratorsTask.reload,
    );
    this.watch(
      () => this.isGeneratorSolving,
      (isSolving) => isSolving && this.pollTask.start(),
    );
  }

  get lineupScenarioGenerators(): LineupScenarioGenerator[] {
    const { brokerId, customerId, date, window } = this.props;
    const generators = this.use(Store)
      .peekAll('lineup-scenario-generator')
      .filter(
        (each) => !each.isNew && each.brokerId === brokerId && each.date === date && each.window === window,
      )
      .filter((each) => (each.customerId ?? undefined) === customerId);

    return sortBy(generators, (generator) => generator.createdAt?.getTime());
  }

  get isGeneratorSolving(): boolean {
    return this.lineupScenarioGenerators.some((generator) => generator.isSolving || generator.isSolvingChild);
  }

  get clearableShifts(): ViewLineupShift[] {
    return this.props.lineupJobScheduleShifts.filter(
      (shift) => shift.truckerId && !shift.hasLineupDispatchShift,
    );
  }

  readonly clearAllAssignments = task(this, { policy: 'drop' }, function* (): Flow {
    const shifts = this.clearableShifts;
    const readUnchanged = rememberLineupShifts(this, shifts, new Map(shifts.map(({ id }) => [id, null])));

    const planNames = planNamesOf(shifts);
    const isConfirmed = yield* this.use(Confirm).ask({
      title: `Clear the truckers of ${countOf(shifts.length, 'shift')}?`,
      // Names the plans, because a filter may hide some of them.
      message: joinPresent([
        planNames && `They belong to ${planNames}.`,
        'Shifts that have been dispatched keep theirs.',
      ]),
      confirmLabel: 'Clear All',
      isDestructive: true,
    });

    if (!isConfirmed) return;

    yield* toTheEnd(this, function* (): Flow {
      yield* trySave(yield* readUnchanged(), { truckerId: null, driverId: null, isReadyToDispatch: false });
    });
  });

  /** Deletes one solution, or the whole generator. Deleting the last solution also deletes its generator. */
  readonly deleteTask = task(
    this,
    { policy: 'drop' },
    function* (generator: LineupScenarioGenerator, solution?: LineupScenarioSolution): Flow {
      const isOnly =
        generator.lineupScenarios.length < 2 &&
        (solution?.lineupScenario?.lineupScenarioSolutions.length ?? 0) < 2;
      const isConfirmed = yield* this.use(Confirm).ask({
        title: solution ? 'Delete this solution?' : 'Delete this scenario?',
        message: 'The truckers on the lineup stay as they are.',
        confirmLabel: 'Delete',
        isDestructive: true,
      });

      if (isConfirmed) yield* tryDelete(solution && !isOnly ? solution : generator);
    },
  );

  private *fetch(): Flow<LineupScenarioGenerator[]> {
    const { brokerId: broker, date, window } = this.props;

    return yield* this.use(QueryAll).perform('lineup-scenario-generator', {
      filter: { broker, date, window },
      include: INCLUDES,
    });
  }
}
