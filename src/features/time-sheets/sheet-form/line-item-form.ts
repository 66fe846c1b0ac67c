import { type ErrorObject, errorObjectsOf, refusal } from '@core/errors/server-error';
import { assign } from '@core/reactive/assign';
import { isSameValue } from '@core/reactive/is-same-value';
import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValidValues, saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { addMinutes, minutesBetween } from '@lib/dates/instant';
import { normalizeEndAt } from '@lib/dates/time-ranges';
import type { Zone } from '@lib/dates/zone';
import { randomId } from '@lib/text/random-id';
import type { Maybe } from '@lib/values/presence';
import { workedMinutes } from '@records/time-sheets/worked-minutes';
import { checkTimeOff } from '@records/validators/hours-rules';
import { draftOf } from '@ui/forms/draft';
import { saveCostCodeShares } from './cost-code-shares';
import { findStartedSheet } from './started-sheet';

type LineItem = RecordOf<'time-sheet-line-item'>;

const FIELDS = [
  'startAt',
  'endAt',
  'breakMinutes',
  'description',
  'costCodeId',
  'craftClassId',
  'timeSheetLineItemClassificationId',
  'projectCostClassificationId',
  'equipmentRequirementId',
  'explicitJobProductionPlanId',
] as const;

const SAVE_INCLUDES = [
  'time-sheet',
  'cost-code',
  'time-sheet-line-item-classification',
  'project-cost-classification',
  'equipment-requirement',
  'job-production-plan',
  'implicit-job-production-plan',
  'explicit-job-production-plan',
];

export type LineItemValues = Partial<Pick<LineItem, (typeof FIELDS)[number] | 'implicitJobProductionPlanId'>>;

interface Props {
  /** The saved line item, or what a new one starts with. */
  values: LineItemValues;
  timeSheetLineItem?: LineItem;
  timeZoneId: Zone;
  /**
   * The down minutes of the time card that proposes these hours. Only people know whether they were a break or a breakdown, which
   * may be paid.
   */
  downMinutes?: Maybe<number>;
  /** Whether the proposed end is only that of the schedule. Then no time card shows that anybody has worked until then. */
  isPlanned?: boolean;
}

/** The form of one line of a time sheet. Create it through `TimeSheetForm`. */
export class TimeSheetLineItemForm extends draftOf('time-sheet-line-item', FIELDS, {
  from: ({ values }: Props) => values,
}) {
  /** Kept once it is created, so that a second save does not create the line again. */
  @tracked accessor timeSheetLineItem = this.props.timeSheetLineItem;
  @tracked accessor markedForDeletion = false;
  /** The next save also writes these hours on the machine's own sheet. After that, a correction needs another tick. */
  @tracked accessor autoCreatedEquipmentTimeSheet = false;
  @tracked accessor serverErrors: readonly ErrorObject[] = [];

  readonly key = randomId();

  /** The hours with which the form opened. They are kept here, because a save changes the line item. */
  private readonly firstHours = { startAt: this.props.values.startAt, endAt: this.props.values.endAt };

  /** The machine and the hours by which an earlier copy of this line is found. The copy has no link to this line. */
  private machineCopy = this.props.timeSheetLineItem && {
    ...this.firstHours,
    machineId: this.props.values.equipmentRequirementId,
  };

  /** The ends that the start has been moved past, the earliest first. `to` is the end that the last of these moves has set. */
  private passed: { ends: readonly Date[]; to: Date } | undefined;

  readonly validations: Validations = validations(this, () => ({
    startAt: validates.presence(),
    endAt: [
      validates.presence(),
      validates.inline(() => this.endsAfterStart || 'The end must be after the start'),
    ],
    breakMinutes: [
      validates.number({ integer: true, allowBlank: true }),
      validates.inline(() => checkTimeOff(this.breakMinutes, this)),
    ],
  }));

  get isNew(): boolean {
    return !this.timeSheetLineItem;
  }

  /** The minutes worked, without the break. */
  get minutes(): number {
    return workedMinutes(this);
  }

  /** Whether the line still has the planned hours, because nobody has entered others. */
  get holdsPlannedHours(): boolean {
    const { startAt, endAt } = this.firstHours;

    return !!this.props.isPlanned && isSameValue(this.startAt, startAt) && isSameValue(this.endAt, endAt);
  }

  get jobProductionPlanId(): Maybe<string> {
    return (
      this.explicitJobProductionPlanId ??
      (this.timeSheetLineItem ?? this.props.values).implicitJobProductionPlanId
    );
  }

  get isSaved(): boolean {
    const stored = this.timeSheetLineItem;

    return !!stored && !this.hasEditsFor(stored);
  }

  get hasDirtyAttributes(): boolean {
    return !this.isSaved || this.mustCopyToMachine;
  }

  /**
   * Moves the end along if the start is moved past it. If the start moves back, as after a click on PM and then on AM, the end is
   * as it was.
   */
  readonly setStartAt = (startAt: Date): void => {
    const { startAt: before, endAt: shown, passed } = this;

    if (shown) {
      const ends = passed?.to === shown ? passed.ends : [];
      const stillPassed = ends.filter((end) => end <= startAt);
      const endAt = ends[stillPassed.length] ?? shown;
      const isPassed = before && startAt > endAt;
      const to = normalizeEndAt(
        startAt,
        isPassed ? addMinutes(startAt, minutesBetween(before, endAt)) : endAt,
        this.props.timeZoneId,
      );

      this.passed = { ends: isPassed ? [...stillPassed, endAt] : stillPassed, to };
      this.endAt = to;
    }

    this.startAt = startAt;
  };

  /** Sets the end by the minutes worked, plus the break. For "8.33" hours, the end is rounded to a whole minute. */
  readonly setDuration = (minutes: number | null): void => {
    this.endAt =
      this.startAt && minutes !== null
        ? addMinutes(this.startAt, Math.round(minutes) + (this.breakMinutes ?? 0))
        : null;
  };

  /** Charges the line to a project's cost item, which also sets the cost code. Without a cost item, the cost code stays. */
  *setProjectCostClassification(costItemId: Maybe<string>): Flow {
    if (!costItemId) {
      this.projectCostClassificationId = null;

      return;
    }

    const { projectCostClassificationId, costCodeId } = yield* this.use(Store).find(
      'project-phase-cost-item',
      costItemId,
      { include: 'project-cost-classification,cost-code' },
    );

    assign<TimeSheetLineItemForm>(this, { projectCostClassificationId, costCodeId });
  }

  /** Saves the line, or deletes it if it is marked for deletion. If the server refuses, `serverErrors` says why. */
  *saveTo(timeSheetId: string): Flow {
    this.serverErrors = [];

    try {
      if (this.markedForDeletion) {
        if (this.timeSheetLineItem) yield* this.timeSheetLineItem.destroyRecord();

        return;
      }

      const record =
        this.timeSheetLineItem ?? this.use(Store).create('time-sheet-line-item', { timeSheetId });

      this.timeSheetLineItem = yield* saveValidValues(record, this.changesTo(record), {
        include: SAVE_INCLUDES,
      });
      this.settle();
      if (this.mustCopyToMachine)
        yield* this.use(MachineCopies).inTurnTask.perform(() => this.copyToEquipment(record));
    } catch (failure) {
      this.serverErrors = errorObjectsOf(failure);
    }
  }

  private get endsAfterStart(): boolean {
    return !this.startAt || !this.endAt || this.endAt > this.startAt;
  }

  /** Whether the hours were changed. If the machine's own sheet has a copy of them, the copy still has the former hours. */
  get mayLeaveMachineCopy(): boolean {
    const { machineCopy: copy, startAt, endAt } = this;

    return (
      !!copy?.machineId &&
      copy.machineId === this.equipmentRequirementId &&
      !(isSameValue(copy.startAt, startAt) && isSameValue(copy.endAt, endAt))
    );
  }

  private get mustCopyToMachine(): boolean {
    return this.autoCreatedEquipmentTimeSheet && Boolean(this.equipmentRequirementId);
  }

  private *copyToEquipment(saved: LineItem): Flow {
    const requirement = yield* saved.load('equipmentRequirement');

    if (!requirement) return;

    const subject = { subjectId: requirement.id, subjectModelName: 'equipment-requirement' };
    const timeSheet =
      (yield* findStartedSheet(this.app, subject)) ??
      (yield* saveValues(this.use(Store).create('time-sheet', subject)));
    if (!timeSheet.isEditable) this.refuseCopy(`is ${timeSheet.status ?? 'closed'} already`);

    const { startAt, endAt, breakMinutes, costCodeId, projectCostClassificationId } = this;

    const copy = { startAt, endAt, breakMinutes, costCodeId, projectCostClassificationId };
    const { machineCopy } = this;
    const lines = timeSheet.peek('timeSheetLineItems');
    const lineAt = (hours: LineItemValues) =>
      lines.find((line) => isSameValue(line.startAt, hours.startAt) && isSameValue(line.endAt, hours.endAt));
    const earlierCopy = machineCopy?.machineId === requirement.id ? lineAt(machineCopy) : undefined;

    // If two operators ran the machine together, the first one's copy stands for both.
    if (earlierCopy || !lineAt(copy)) {
      if (lines.some((line) => line !== earlierCopy && overlap(line, copy)))
        this.refuseCopy('has other hours for this time');

      // The response includes the sheet, because its own hours follow from its line items.
      yield* saveValues(earlierCopy ?? this.use(Store).create('time-sheet-line-item', { timeSheet }), copy, {
        include: 'time-sheet',
      });
    }
    this.machineCopy = { startAt, endAt, machineId: requirement.id };
    if (costCodeId) yield* saveCostCodeShares(timeSheet);
    this.autoCreatedEquipmentTimeSheet = false;
  }

  /** Takes the tick away, because another try would be refused, too. The operator's own hours are saved. */
  private refuseCopy(reason: string): never {
    this.autoCreatedEquipmentTimeSheet = false;
    throw refusal(`The machine's time sheet ${reason}, so these hours were not added to it.`);
  }
}

function overlap(a: LineItemValues, b: LineItemValues): boolean {
  return Boolean(a.startAt && a.endAt && b.startAt && b.endAt && a.startAt < b.endAt && b.startAt < a.endAt);
}

/**
 * Adds hours to machines' sheets one after the other. Two operators' sheets may be saved at once, and would each create a sheet and
 * an allocation for their machine.
 */
class MachineCopies extends Service {
  readonly inTurnTask = task(this, { policy: 'enqueue' }, function* (copy: () => Flow): Flow {
    yield* copy();
  });
}
