import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { isBefore } from '@lib/dates/compare-dates';
import { dayOf } from '@lib/dates/day';
import { addHours, hoursBetween } from '@lib/dates/instant';
import { instantAt } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { planZone } from '@records/plans/plan-zone';
import { DEFAULT_EXPECTING_MATERIAL_TRANSACTIONS_MESSAGE } from '@records/shifts/tender-job-schedule-shift';
import { isShiftStartAtValid } from './is-shift-start-at-valid';
import type { ShiftFormData } from './load-shift-form';
import { SHIFT_HOURS, ShiftBuilder } from './shift-builder';
import { type StartSiteKey, startSiteKey, startSiteValues } from './start-site-key';

type Shift = RecordOf<'job-schedule-shift'>;

const SAVE_QUERY = {
  include: [
    'trailer-classification',
    'start-site',
    'accepted-driver',
    'accepted-trailer',
    'job',
    'lineup-job-schedule-shift',
    { 'project-labor-classification': ['project', 'labor-classification'] },
  ],
};

interface Props extends ShiftFormData {
  isCreating: boolean;
  startAt?: Date;
}

/** The values of one shift, or of several new ones, kept apart from any record until they are saved. */
export class JobScheduleShiftForm extends ViewState<Props> {
  private readonly source = this.props.shift;
  readonly shiftBuilder = new ShiftBuilder();

  @tracked accessor startAt: Maybe<Date> = this.props.startAt ?? this.source?.startAt ?? this.usualStartAt;
  @tracked accessor isFlexible = this.source?.isFlexible ?? false;
  @tracked accessor startAtMin = this.source?.startAtMin;
  @tracked accessor startAtMax = this.source?.startAtMax;

  @tracked accessor startSite: Maybe<StartSiteKey> = startSiteKey(
    this.source?.startSite ?? this.props.plan.startSite,
  );
  @tracked accessor trailerClassificationId: Maybe<string> = this.source?.trailerClassificationId;
  @tracked accessor projectLaborClassificationId: Maybe<string> = this.source?.projectLaborClassificationId;
  @tracked accessor dispatchInstructions = this.source?.dispatchInstructions;

  @tracked accessor expectedMaterialTransactionCount = this.source?.expectedMaterialTransactionCount;
  @tracked accessor expectedMaterialTransactionTons = this.source?.expectedMaterialTransactionTons;
  @tracked accessor materialTransactionTonsMax = this.workingShift?.materialTransactionTonsMax;
  @tracked accessor isExpectingMaterialTransactions = this.workingShift?.isExpectingMaterialTransactions;
  @tracked accessor expectingMaterialTransactionsMessage =
    this.workingShift?.expectingMaterialTransactionsMessage;

  @tracked accessor isPlannedProductive = this.source?.isPlannedProductive ?? true;
  @tracked accessor suppressAutomatedShiftFeedback = this.source?.suppressAutomatedShiftFeedback ?? false;
  @tracked accessor isTruckerIncidentCreationAutomatedExplicit: Maybe<boolean> =
    this.source?.isTruckerIncidentCreationAutomatedExplicit;

  /** What an attempt that was refused halfway has created already. The next attempt makes only the rest. */
  @tracked accessor created: readonly Shift[] = [];

  readonly validations = validations(this, () => ({
    startAt: validates.presence(),
    startSite: validates.presence(),
    startAtMax:
      this.isFlexibleRange &&
      validates.inline(
        () => !isBefore(this.startAtMax, this.startAtMin) || 'This must not be before the earliest start.',
      ),
    expectedMaterialTransactionCount: validates.number({ integer: true, gte: 0, allowBlank: true }),
    expectedMaterialTransactionTons: validates.number({ gte: 0, allowBlank: true }),
    materialTransactionTonsMax: validates.number({ gte: 0, allowBlank: true }),
    shiftBuilder: this.isNew && validates.belongsTo(),
  }));

  get isNew(): boolean {
    return this.props.isCreating;
  }

  get timeZoneId(): string {
    return planZone(this.props.plan);
  }

  /** Only the time of day counts for the shifts of a template, which has no day. Today stands in. */
  private get usualStartAt(): Date | null {
    const { startAtComputed, startTime } = this.props.plan;
    if (startAtComputed || !startTime) return startAtComputed;

    return instantAt(dayOf(this.use(Clock).now(), this.timeZoneId), startTime, this.timeZoneId);
  }

  get isFlexibleRange(): boolean {
    return this.isFlexible || Boolean(this.startAtMin ?? this.startAtMax);
  }

  get isShiftStartAtValid(): boolean {
    return !this.startAt || isShiftStartAtValid(this.startAt, this.props.plan);
  }

  /** Only a shift that a trucker has accepted has ticket settings. */
  get workingShift(): Maybe<RecordOf<'tender-job-schedule-shift'>> {
    return this.isNew ? null : this.source?.acceptedBrokerTenderJobScheduleShift;
  }

  get startAts(): Date[] {
    return this.startAt ? this.shiftBuilder.buildStartAts(this.startAt) : [];
  }

  readonly setFlexible = (isFlexible: boolean): void => {
    this.isFlexible = isFlexible;

    // A template's form shows no days, so its range must begin on the day that the start has.
    if (this.props.plan.isTemplate || !isFlexible)
      this.startAtMin = this.startAtMax = isFlexible ? this.startAt : null;
  };

  /** Answers the saved shifts, earliest first. */
  *save(): Flow<readonly Shift[]> {
    if (!this.isNew && this.source && this.startAt) return [yield* this.update(this.source, this.startAt)];

    for (const startAt of this.startAts.slice(this.created.length)) {
      const shift = this.use(Store).create('job-schedule-shift', { jobId: this.props.plan.zombieJobId });

      yield* saveValues(shift, this.valuesFor(startAt, SHIFT_HOURS), SAVE_QUERY);
      this.created = [...this.created, shift];
    }

    return this.created;
  }

  private *update(shift: Shift, startAt: Date): Flow<Shift> {
    const { workingShift, isExpectingMaterialTransactions, materialTransactionTonsMax } = this;
    const hours = shift.startAt && shift.endAt ? hoursBetween(shift.startAt, shift.endAt) : SHIFT_HOURS;

    yield* saveValues(shift, this.valuesFor(startAt, hours), SAVE_QUERY);
    if (!workingShift) return shift;

    const isSwitchedOn = isExpectingMaterialTransactions && !workingShift.isExpectingMaterialTransactions;
    const ticketSettings = {
      isExpectingMaterialTransactions,
      materialTransactionTonsMax,
      expectingMaterialTransactionsMessage:
        isSwitchedOn && !this.expectingMaterialTransactionsMessage
          ? DEFAULT_EXPECTING_MATERIAL_TRANSACTIONS_MESSAGE
          : this.expectingMaterialTransactionsMessage,
    };

    const isChanged = Object.entries(ticketSettings).some(
      ([name, value]) => workingShift.getValue(name) !== value,
    );
    if (isChanged) yield* saveValues(workingShift, ticketSettings);

    return shift;
  }

  private valuesFor(startAt: Date, hours: number): Partial<Shift> {
    return {
      startAt,
      endAt: addHours(startAt, hours),
      ...startSiteValues(this.startSite),
      isFlexible: this.isFlexible,
      startAtMin: this.startAtMin,
      startAtMax: this.startAtMax,
      trailerClassificationId: this.trailerClassificationId ?? null,
      projectLaborClassificationId: this.projectLaborClassificationId ?? null,
      dispatchInstructions: this.dispatchInstructions,
      expectedMaterialTransactionCount: this.expectedMaterialTransactionCount,
      expectedMaterialTransactionTons: this.expectedMaterialTransactionTons,
      isPlannedProductive: this.isPlannedProductive,
      suppressAutomatedShiftFeedback: this.suppressAutomatedShiftFeedback,
      isTruckerIncidentCreationAutomatedExplicit: this.isTruckerIncidentCreationAutomatedExplicit,
    };
  }
}
