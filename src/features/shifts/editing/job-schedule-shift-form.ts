import { refusal } from '@core/errors/server-error';
import { isSameValue } from '@core/reactive/is-same-value';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { validations } from '@core/validation/validations';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValidValues, saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { reopenCheckInOfShift } from '@features/plans/schedule-change/reopen-check-ins';
import { isBefore, isSameInstant } from '@lib/dates/compare-dates';
import { addHours, hoursBetween, startOfMinute } from '@lib/dates/instant';
import { addDaysInZone, instantAt } from '@lib/dates/time-of-day';
import { daysInZone } from '@lib/dates/time-ranges';
import type { Zone } from '@lib/dates/zone';
import { isEmptyObject } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { expectedStartAt } from '@records/plans/plan-start';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { DEFAULT_EXPECTING_MATERIAL_TRANSACTIONS_MESSAGE } from '@records/shifts/tender-job-schedule-shift';
import { zoneOf } from '@records/zones/zone-of';
import { Changes } from '@ui/forms/changes';
import { draftOf } from '@ui/forms/draft';
import { isShiftStartAtValid } from './is-shift-start-at-valid';
import type { ShiftFormData } from './load-shift-form';
import { ShiftBuilder } from './shift-builder';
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

const FIELDS = [
  'isFlexible',
  'startAtMin',
  'startAtMax',
  'trailerClassificationId',
  'projectLaborClassificationId',
  'dispatchInstructions',
  'expectedMaterialTransactionCount',
  'expectedMaterialTransactionTons',
  'isPlannedProductive',
  'suppressAutomatedShiftFeedback',
  'isTruckerIncidentCreationAutomatedExplicit',
] as const;

function timesFrom(startAt: Date, hours: number): Partial<Shift> {
  return { startAt, endAt: addHours(startAt, hours) };
}

/** The values of one shift, or of several new ones. No record changes before the save. */
export class JobScheduleShiftForm extends draftOf('job-schedule-shift', FIELDS, {
  from: ({ shift }: Props) => shift,
  defaults: () => ({ isFlexible: false, isPlannedProductive: true, suppressAutomatedShiftFeedback: false }),
}) {
  private readonly source = this.props.shift;
  private readonly startAtBefore = this.source?.startAt;
  private readonly startSiteBefore = startSiteKey(this.source?.startSite);
  private isMoved = false;
  private hasOtherStartSite = false;
  readonly shiftBuilder = new ShiftBuilder();

  private shownProposal = this.proposedStartAt;
  @tracked private accessor chosenStartAt: Maybe<Date> = this.shownProposal;
  @tracked accessor startSite: Maybe<StartSiteKey> = startSiteKey(
    this.source?.startSite ?? this.props.plan.startSite,
  );

  @tracked accessor materialTransactionTonsMax = this.workingShift?.materialTransactionTonsMax;
  @tracked accessor isExpectingMaterialTransactions = this.workingShift?.isExpectingMaterialTransactions;
  @tracked accessor expectingMaterialTransactionsMessage =
    this.workingShift?.expectingMaterialTransactionsMessage;
  private readonly ticketSettings = Changes.of(this, [
    'materialTransactionTonsMax',
    'isExpectingMaterialTransactions',
    'expectingMaterialTransactionsMessage',
  ]);

  /** The shifts that a refused attempt has created. The next attempt creates only the rest. */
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

  get startAt(): Maybe<Date> {
    return this.chosenStartAt;
  }

  /** On another day, the flexible range goes along, because a trucker can choose a start only within it. */
  set startAt(startAt: Maybe<Date>) {
    const { chosenStartAt: before, timeZoneId: zone } = this;
    const days = before && startAt ? daysInZone(before, startAt, zone) : 0;
    this.chosenStartAt = startAt;

    // If the time has changed, too, this is not a whole number.
    if (!Number.isInteger(days)) return;
    this.startAtMin &&= addDaysInZone(this.startAtMin, days, zone);
    this.startAtMax &&= addDaysInZone(this.startAtMax, days, zone);
  }

  get isNew(): boolean {
    return this.props.isCreating;
  }

  get timeZoneId(): Zone {
    return zoneOf(this.props.plan);
  }

  /** The start of the shift to edit or to copy, or else the plan's. */
  private get proposedStartAt(): Maybe<Date> {
    return this.props.startAt ?? this.source?.startAt ?? this.usualStartAt;
  }

  /**
   * The start to assume for a truck of the plan. A template has no day, so its shifts use today's date, and only their time of day counts.
   */
  private get usualStartAt(): Date | null {
    const { plan } = this.props;
    if (plan.startOn || !plan.startTime) return expectedStartAt(plan);

    return instantAt(this.use(DateTimeFormatter).today(this.timeZoneId), plan.startTime, this.timeZoneId);
  }

  get isFlexibleRange(): boolean {
    return this.isFlexible || Boolean(this.startAtMin ?? this.startAtMax);
  }

  get isShiftStartAtValid(): boolean {
    return !this.startAt || isShiftStartAtValid(this.startAt, this.props.plan);
  }

  /** The form proposes the plan's start. If a truck is replaced at noon, that was hours ago. */
  get hasStartPassed(): boolean {
    const isForDay = this.isNew && !this.props.plan.isTemplateOnly;

    return isForDay && isBefore(this.startAt, startOfMinute(this.use(Clock).now()));
  }

  /** The length of the shift to edit or to copy. */
  private get hours(): number {
    const { startAt, endAt } = this.source ?? {};

    return startAt && endAt ? hoursBetween(startAt, endAt) : USUAL_SHIFT_HOURS;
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

    // A template's form shows no days, so the range begins and ends on the day of the start.
    if (this.props.plan.isTemplateOnly || !isFlexible)
      this.startAtMin = this.startAtMax = isFlexible ? this.startAt : null;
  };

  /** Returns the saved shifts, earliest first. */
  *save(): Flow<readonly Shift[]> {
    if (!this.isNew && this.source && this.startAt) return [yield* this.update(this.source, this.startAt)];

    yield* this.failIfStartMoved();
    for (const startAt of this.startAts.slice(this.created.length)) {
      const shift = this.use(Store).create('job-schedule-shift', { jobId: this.props.plan.zombieJobId });

      const values = { ...this.valuesFor(shift), ...timesFrom(startAt, this.hours) };
      yield* saveValidValues(shift, values, SAVE_QUERY);
      this.created = [...this.created, shift];
    }

    return this.created;
  }

  /**
   * Fails if the plan or the copied shift has moved since the form proposed its start. The form then shows the new start, and another try
   * goes through. A start that the user has typed stays.
   */
  private *failIfStartMoved(): Flow {
    const { plan, shift } = this.props;
    // On another day, the plan has left its lineup, too.
    const reloads = all([plan.reload({ include: 'lineup-job-production-plans' }), shift?.reload()]);
    yield* orIfFailed(reloads, undefined);

    const { shownProposal, proposedStartAt } = this;
    this.shownProposal = proposedStartAt;
    if (!isSameInstant(this.startAt, shownProposal) || isSameInstant(proposedStartAt, shownProposal)) return;

    this.startAt = proposedStartAt;
    throw refusal('The start has changed meanwhile. Look at the new one before you add the shifts.');
  }

  private *update(shift: Shift, startAt: Date): Flow<Shift> {
    const { workingShift } = this;

    // If the user has not moved the shift, its times are not saved, because a colleague may have changed them.
    this.isMoved ||= !isSameValue(startAt, this.startAtBefore);

    const values = { ...this.valuesFor(shift), ...(this.isMoved && timesFrom(startAt, this.hours)) };
    yield* saveValidValues(shift, values, SAVE_QUERY);
    if (!workingShift) return shift;

    const changes = this.ticketSettings.to(workingShift);
    if (changes.isExpectingMaterialTransactions && !this.expectingMaterialTransactionsMessage)
      changes.expectingMaterialTransactionsMessage = DEFAULT_EXPECTING_MATERIAL_TRANSACTIONS_MESSAGE;
    if (!isEmptyObject(changes)) yield* saveValues(workingShift, changes);
    if (this.isMoved)
      yield* reopenCheckInOfShift(this, shift.id, {
        from: this.startAtBefore,
        to: startAt,
        zone: this.timeZoneId,
      });

    return shift;
  }

  private valuesFor(shift: Shift): Partial<Shift> {
    this.hasOtherStartSite ||= shift.isNew || this.startSite !== this.startSiteBefore;

    return { ...this.changesTo(shift), ...(this.hasOtherStartSite && startSiteValues(this.startSite)) };
  }
}
