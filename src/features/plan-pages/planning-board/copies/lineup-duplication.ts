import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all, allSettled, sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { ListedLineup } from '@features/plans/lineups/records/lineup-list';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { countOf } from '@lib/text/pluralize';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { Board } from '../board';
import type { BoardPlan } from '../records/schedule';
import { notCopied } from './board-copies';

const PAUSE_BEFORE_SAVE_MS = 400;

/** The result for one day. Without a `lineupId`, nothing was saved. */
interface LineupCopy {
  day: Day;
  lineupId?: string;
  derivedPlanIds: readonly string[];
  duplicationServerErrors: readonly ErrorObject[];
}

interface Props {
  lineup: ListedLineup;
  board: Board;
  afterSave: () => void;
  /** Gets the days that the user can try again. */
  onRefused: (days: Day[]) => void;
}

/** Copies one lineup with its plans to several days at once. If one day fails, the others are still copied. */
export class LineupDuplication extends ViewState<Props> {
  @tracked accessor failedCopies: readonly LineupCopy[] = [];

  // This goes on after the user has left the board. Otherwise, a copied lineup could miss its plans.
  duplicateLineupWithPlansTask = task({ app: this.app }, { policy: 'drop' }, (days: readonly Day[]) =>
    this.copyToDays(days),
  );

  private *copyToDays(days: readonly Day[]): Flow {
    const { lineup, board, afterSave, onRefused } = this.props;
    const { plans, lineups, copies } = board;

    this.failedCopies = [];
    const toCopy = yield* copies.plansToCopyWith(lineup);
    const results = yield* all(days.map((day) => spawn(this.use(Store), () => this.copyToDay(toCopy, day))));

    this.failedCopies = results.filter((result) => result.duplicationServerErrors.length > 0);
    onRefused(this.failedCopies.filter(({ lineupId }) => !lineupId).map(({ day }) => day));

    yield* lineups.loadByIds(results.map(({ lineupId }) => lineupId));
    yield* plans.loadByIds(results.flatMap(({ derivedPlanIds }) => derivedPlanIds));
    if (this.failedCopies.length > 0) {
      if (this.isDestroyed) this.tellUnseen();
      return;
    }

    this.use(FlashMessages).success(`Duplicated to ${countOf(days.length, 'day')}`);
    afterSave();
  }

  /** Names the days that have failed, because the dialog that would show them is closed. */
  private tellUnseen(): void {
    const days = this.failedCopies.map(({ day }) => formatDay(day, 'ddd, MMM D')).join('; ');
    this.use(FlashMessages).error(`The lineup was not copied whole to ${days}`);
  }

  private *copyToDay(plans: readonly BoardPlan[], day: Day): Flow<LineupCopy> {
    const { lineup: source, board } = this.props;
    const { lineups, copies } = board;

    yield* sleep(PAUSE_BEFORE_SAVE_MS);
    const lineup = lineups.build({ ...lineups.valuesOf(source), date: day });

    try {
      yield* saveValues(lineup);
    } catch (failure) {
      return { day, derivedPlanIds: [], duplicationServerErrors: errorObjectsOf(failure) };
    }

    const { copyIds: derivedPlanIds, refused } = yield* copies.copyPlaced(plans, day);
    const placements = lineups.placementsFor(lineup.id, derivedPlanIds);
    const outcomes = yield* allSettled(placements.map((placement) => saveValues(placement)));

    const duplicationServerErrors = [
      ...(refused.length > 0 ? [{ detail: notCopied(refused) }] : []),
      ...errorObjectsOf(outcomes.flatMap((outcome) => (outcome.state === 'failed' ? [outcome.error] : []))),
    ];

    return { day, lineupId: lineup.id, derivedPlanIds, duplicationServerErrors };
  }
}
