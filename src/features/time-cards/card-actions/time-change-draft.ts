import { refusal } from '@core/errors/server-error';
import { assign } from '@core/reactive/assign';
import { isSameValue } from '@core/reactive/is-same-value';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { orIfRefused } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { addMinutes, hoursBetween } from '@lib/dates/instant';
import { normalizeEndAt } from '@lib/dates/time-ranges';
import type { Zone } from '@lib/dates/zone';
import { roundTo } from '@lib/numbers/arithmetic';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { standingInvoices } from '@records/invoices/standing-invoices';
import { UnitOptions } from '@records/option-lists/unit-options';
import type { TimeCard } from '@records/time-cards/time-card';
import {
  TIME_CHANGES_ATTRIBUTE_NAMES,
  TimeChangesAttributes,
} from '@records/time-cards/time-changes-attributes';
import { calculateTotalMinutes } from '@records/time-cards/total-minutes';
import { timesProblem } from '@records/validators/hours-rules';
import { checkSomeTimeChanges, MOST_HOURS } from '@records/validators/time-card-rules';
import { zoneOf } from '@records/zones/zone-of';
import { followUp } from '@ui/forms/follow-up';
import { STATUS_HISTORY } from './change-time-card-status';

const INVOICES_UNCONFIRMED = 'These hours are billed. Confirm that the invoices change too.';

const SPAN = ['startAt', 'endAt'] as const;

export interface TimeChangeProps {
  timeCard: TimeCard;
  /** Asks the server to change the card although it is submitted or approved. */
  skipTimeCardNotEditable?: boolean;
}

/** New times for a card, starting from its present ones, and the reason for them. */
export class TimeChangeDraft extends ViewState<TimeChangeProps> {
  readonly times = timesOf(this.props.timeCard);
  private shownTimes = timesOf(this.props.timeCard);
  private shownStatus = this.props.timeCard.status;
  @tracked accessor comment = '';
  @tracked accessor mayChangeInvoices = false;
  @tracked accessor mayBeLong = false;
  /** True while the user has cleared the duration to type another. */
  @tracked private accessor isDurationBlank = false;

  readonly validations: Validations = validations(this, () => ({
    times: [validates.inline(() => checkSomeTimeChanges(this.times)), validates.belongsTo()],
    comment: validates.presence(),
    mayChangeInvoices: validates.inline(
      () => this.mayChangeInvoices || this.invoices.length === 0 || INVOICES_UNCONFIRMED,
    ),
    mayBeLong: validates.inline(
      () => this.mayBeLong || !this.isLong || 'Time card has a very large number of hours',
    ),
  }));

  private readonly billed = computedTask(
    this,
    () => this.props.timeCard,
    () => this.loadInvoices(),
  );

  /** The invoices for this card. They change with its hours. */
  get invoices(): RecordOf<'invoice'>[] {
    return standingInvoices(this.billed.value ?? []);
  }

  get timeZoneId(): Zone {
    return zoneOf(this.props.timeCard);
  }

  get hours(): number | null {
    const { startAt, endAt } = this.times;

    return startAt && endAt && !this.isDurationBlank ? roundTo(hoursBetween(startAt, endAt), 2) : null;
  }

  /** Whether the hours are so long that they are probably a mistake. */
  get isLong(): boolean {
    const { timeZoneId, times } = this;
    const { startAt, endAt, downMinutes } = times;
    const minutes = calculateTotalMinutes({ startAt, endAt, downMinutes, timeZoneId }, 'trucker');

    return (minutes ?? 0) > MOST_HOURS * 60;
  }

  readonly setStartAt = (startAt: Date): void => {
    this.times.startAt = startAt;
    if (this.times.endAt) this.setEndAt(this.times.endAt);
  };

  /** Sets the end. A card lasts a day at most, so the end moves to within a day after the start. */
  readonly setEndAt = (endAt: Date): void => {
    const { startAt } = this.times;
    this.times.endAt = startAt ? normalizeEndAt(startAt, endAt, this.timeZoneId) : endAt;
  };

  /** Sets the end by the duration. Rounds to a minute, because the end is shown that way. */
  readonly setEndAtViaDuration = (hours: number | null): void => {
    this.isDurationBlank = hours === null;
    if (hours !== null && this.times.startAt)
      this.setEndAt(addMinutes(this.times.startAt, Math.round(hours * 60)));
  };

  readonly endDuration = (): void => {
    this.isDurationBlank = false;
  };

  *save(): Flow {
    const { timeCard, skipTimeCardNotEditable = false } = this.props;
    const wasBilled = this.invoices.length > 0;
    if (!wasBilled && standingInvoices(yield* this.loadInvoices()).length > 0) {
      this.billed.retry();
      throw refusal(INVOICES_UNCONFIRMED);
    }
    yield* this.followColleagues();
    const detail = timesProblem(this.times, this.use(Clock).now(), this.timeZoneId);
    if (detail) throw refusal(detail);

    yield* saveValues(
      this.use(Store).create('time-card-time-change', {
        timeCard,
        skipTimeCardNotEditable,
        comment: this.comment,
        timeChangesAttributes: this.times,
      }),
    );
    yield* followUp(this, () => this.reloadCard());
  }

  /** Returns no invoices if the server refuses to show them to this user. Then the form does not ask about them either. */
  private loadInvoices(): Flow<readonly RecordOf<'invoice'>[]> {
    const { timeCard } = this.props;
    return orIfRefused(timeCard.reloadRelationship('invoices'), timeCard.peek('invoices'));
  }

  private *reloadCard(): Flow {
    const { timeCard } = this.props;
    yield* timeCard.reload({ include: `service-type-unit-of-measure-quantities,${STATUS_HISTORY}` });
    // Their service types tell which lines are a shortfall.
    yield* this.use(UnitOptions).billableUnits.load();

    if (timeCard.serviceTypeUnitOfMeasureQuantities.some((line) => line.isShortfall && line.quantity))
      this.use(FlashMessages).warning(
        "This card holds a part of its day's shortfall, allocated for the earlier hours. See whether it still fits.",
      );
  }

  /**
   * Loads the card again, because a change saves all of its times. Times that the user has not changed take the colleague's
   * values. If a colleague has moved the start or the end, the user has to look again, because the hours would differ.
   */
  private *followColleagues(): Flow {
    const { times, shownTimes, shownStatus } = this;
    const { timeCard } = this.props;
    yield* timeCard.reload({ include: STATUS_HISTORY });
    const present = timesOf(timeCard);

    const untouched = TIME_CHANGES_ATTRIBUTE_NAMES.filter((name) =>
      isSameValue(times[name], shownTimes[name]),
    );
    const isOvertaken = SPAN.some(
      (name) => untouched.includes(name) && !isSameValue(present[name], shownTimes[name]),
    );
    assign(times, Object.fromEntries(untouched.map((name) => [name, present[name]])));
    this.shownTimes = present;
    this.shownStatus = timeCard.status;

    if (timeCard.status !== shownStatus)
      throw refusal(
        `This time card is now ${timeCard.status ?? 'new'}. Try again if its times are still to change.`,
      );
    if (isOvertaken && SPAN.some((name) => !untouched.includes(name)))
      throw refusal('Somebody else has changed the times meanwhile. Look at them, then try again.');
  }
}

function timesOf({ startAt, endAtDate, downMinutes }: TimeCard): TimeChangesAttributes {
  const times = new TimeChangesAttributes();

  assign(times, { startAt, endAt: endAtDate, downMinutes });

  return times;
}
