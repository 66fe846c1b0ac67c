import { errorObjectsOf, refusal, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { failuresOf } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plans/editor/plan-editor';
import { type StartSiteKey, startSiteKey, startSiteValues } from '@features/shifts/editing/start-site-key';
import {
  liveShiftsOf,
  PlanShifts,
  whatHappenedTo,
  withHolders,
} from '@features/shifts/plan-shifts/plan-shifts';
import { addHours } from '@lib/dates/instant';
import { uniqBy } from '@lib/lists/uniq';
import { dasherize } from '@lib/text/casing';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { followUp } from '@ui/forms/follow-up';

/** The number of trucks that the segments need from this time on. */
export interface DemandPoint {
  readonly at: Date;
  readonly demand: number;
}

const SAVE_QUERY = {
  include:
    'start-site,accepted-driver,accepted-trailer,accepted-broker-tender-job-schedule-shift,lineup-job-schedule-shift',
};

/** Returns a start time for each additional truck. If the demand rises from 2 to 5 at 7 AM, that is 7 AM three times. */
export function startsFor(points: readonly DemandPoint[]): Date[] {
  return points.flatMap(({ at, demand }, index) =>
    Array.from({ length: Math.max(0, demand - (points[index - 1]?.demand ?? 0)) }, () => at),
  );
}

function describeChange(count: number, what: string): string | null {
  return count > 0 ? `${countOf(count, 'shift')} ${count === 1 ? 'was' : 'were'} ${what}` : null;
}

/** Builds a plan's shifts in one go, from the demand of its segments. */
export class ShiftDemandBuilder extends ViewState<{ plan: Plan; demand: readonly DemandPoint[] }> {
  @tracked accessor dispatchInstructions = '';
  @tracked accessor suppressAutomatedShiftFeedback = false;
  @tracked accessor trailerClassificationId: Maybe<string>;
  @tracked private accessor chosenStartSite: Maybe<StartSiteKey>;
  @tracked private accessor isClearing: boolean | undefined;

  /** The new shifts, by the index of their start. So a second try builds only the missing ones. */
  private readonly built = new Map<number, RecordOf<'job-schedule-shift'>>();

  /** The shifts that can be removed. Those that this builder has made stay, because a second try goes on with them. */
  get removableShifts(): RecordOf<'job-schedule-shift'>[] {
    const built = new Set(this.built.values());

    return this.props.plan.cancellableJobScheduleShifts.filter((shift) => !built.has(shift));
  }

  /** Whether the existing shifts are removed. By default, they all stay if a trucker has accepted one of them. */
  get shouldClearExistingShifts(): boolean {
    return this.isClearing ?? !this.removableShifts.some((shift) => shift.acceptedTruckerId);
  }

  set shouldClearExistingShifts(isClearing: boolean) {
    this.isClearing = isClearing;
  }

  get startSiteOptions() {
    const { jobSite, materialSites } = this.props.plan;
    return compact([jobSite, ...materialSites.filter((site) => site.canBeStartSite)]);
  }

  /**
   * The chosen start site, or else the plan's. If there is neither, it is a site of the kind at which the first segment starts.
   */
  get startSite(): Maybe<StartSiteKey> {
    const { startSite, jobProductionPlanSegmentsSorted: segments } = this.props.plan;
    const kind = dasherize(segments[0]?.startSiteKind ?? '');

    return (
      this.chosenStartSite ??
      startSiteKey(startSite ?? this.startSiteOptions.find((site) => site.modelName === kind))
    );
  }

  set startSite(key: Maybe<StartSiteKey>) {
    this.chosenStartSite = key;
  }

  get errors(): string[] {
    return compact([
      this.startSite
        ? null
        : 'This plan has no start site selected. Please select a start site to build shifts',
      this.props.plan.jobProductionPlanTrailerClassifications.length > 0
        ? null
        : 'This plan has no trailer classifications. Please add a trailer classification to the plan to build shifts.',
    ]);
  }

  *save(): Flow {
    const { plan, demand } = this.props;
    const planShifts = this.use(PlanShifts);
    if (this.errors.length > 0) throw new ServerError(this.errors.map((detail) => ({ detail })));

    const starts = startsFor(demand);
    yield* this.failIfShiftsChanged(planShifts);

    let failures = yield* this.clear(planShifts);
    if (failures.length === 0) failures = yield* this.create(starts);

    yield* followUp(this, () => planShifts.refreshTask.perform(plan));
    if (failures.length > 0) throw new ServerError(uniqBy(errorObjectsOf(failures), 'detail'));

    this.use(FlashMessages).success(
      `${starts.length} shifts were built to match the demand of the segments.`,
    );
  }

  /** The user decides by the start and the shifts on the screen, and a colleague may have changed them. */
  private *failIfShiftsChanged(planShifts: PlanShifts): Flow {
    const { plan } = this.props;
    const shownStart = plan.startAtComputed?.getTime();
    const shown = withHolders(liveShiftsOf(plan));
    yield* planShifts.fetchJobScheduleShiftsTask.perform(plan);

    const shifts = liveShiftsOf(plan).map((shift) => ({ shift, before: shown.get(shift.id) }));
    const changes = compact([
      plan.startAtComputed?.getTime() !== shownStart && 'the plan was moved',
      describeChange(shifts.filter(({ before }) => !before).length, 'added'),
      describeChange(
        shifts.filter(({ shift, before }) => before && whatHappenedTo(shift, before)).length,
        'accepted or worked',
      ),
    ]);
    if (changes.length > 0)
      throw refusal(
        `Nothing was built. Meanwhile ${changes.join(', and ')}. Build again if the plan still needs it.`,
      );
  }

  private *clear(planShifts: PlanShifts): Flow<readonly unknown[]> {
    if (!this.shouldClearExistingShifts) return [];

    return yield* failuresOf([
      planShifts.cancelTask.perform(this.props.plan, withHolders(this.removableShifts)),
    ]);
  }

  private *create(starts: readonly Date[]): Flow<readonly unknown[]> {
    const values = {
      jobId: this.props.plan.zombieJobId,
      ...startSiteValues(this.startSite),
      trailerClassificationId: this.trailerClassificationId ?? null,
      dispatchInstructions: this.dispatchInstructions,
      suppressAutomatedShiftFeedback: this.suppressAutomatedShiftFeedback,
    };

    const { built } = this;
    const missing = [...starts.entries()].filter(([index]) => built.get(index)?.isDestroyed !== false);

    return yield* failuresOf(
      missing.map(([index, startAt]) =>
        spawn(this.use(Store), function* () {
          const shift = yield* saveValues(
            this.create('job-schedule-shift'),
            { ...values, startAt, endAt: addHours(startAt, USUAL_SHIFT_HOURS) },
            SAVE_QUERY,
          );
          built.set(index, shift);
        }),
      ),
    );
  }
}
