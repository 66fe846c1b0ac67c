import { isOutage, refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow, Run } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { orIfRefused } from '@data/loading/or-if-refused';
import { CleanUp } from '@data/persistence/clean-up';
import { expectOpen } from '@data/persistence/expect-open';
import { toTheEnd } from '@data/persistence/to-the-end';
import { isBefore } from '@lib/dates/compare-dates';
import type { Zone } from '@lib/dates/zone';
import { floatEqual } from '@lib/numbers/arithmetic';
import { compact, isPresent } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { TimeCard } from '@records/time-cards/time-card';
import { timesProblem } from '@records/validators/hours-rules';
import { zoneOf } from '@records/zones/zone-of';
import { type QuantityLine, SORT_STUOMQS } from '../card-financials/quantity-lines';

const timesOf = ({ startAt, endAt }: TimeCard) => `${startAt?.getTime() ?? ''} ${endAt?.getTime() ?? ''}`;
const entriesOf = (card: TimeCard) => JSON.stringify([timesOf(card), card.downMinutes, card.ticketNumber]);

/** A card while its form is open. It adds the lines that the card lacks. When the form closes, it drops what was not saved. */
export class CardEntry extends ViewState<{ timeCard: TimeCard }> {
  readonly prepared = computedTask(
    this,
    () => this.props.timeCard,
    function* (card): Flow<TimeCard> {
      yield* card.buildServiceTypeUnitOfMeasureQuantitiesTask.perform();
      const units = yield* all(
        card.serviceTypeUnitOfMeasureQuantities.map((line) => line.load('serviceTypeUnitOfMeasure')),
      );
      yield* all(compact(units).flatMap((unit) => [unit.load('serviceType'), unit.load('unitOfMeasure')]));
      this.lines = SORT_STUOMQS(card.serviceTypeUnitOfMeasureQuantities);
      // The server may hold the end of a night shift on the day of its start. The save would refuse that.
      if (isBefore(card.endAt, card.startAt)) card.endAt = card.endAtDate;

      return card;
    },
  );

  /** A list of its own, because the response to a save can replace the card's list. */
  @tracked accessor lines: readonly QuantityLine[] = [];

  private readonly cleanUp = new CleanUp(this, () => this.dropUnsavedLines());
  /** The entries of cards whose creation got no response, by their times. The server may have created such a card. */
  private readonly unanswered = new Map<string, string>();
  private hoursBefore = this.props.timeCard.hoursOfTimes;
  private readonly driverId = this.props.timeCard.tenderJobScheduleShift?.sellerOperationsContactId;

  override setUp(): void {
    this.watch(
      () => this.props.timeCard.hoursOfTimes,
      (hours) => this.followTimes(hours),
    );
  }

  /** Changes the hours with the times. Hours that the user has entered otherwise stay. */
  private followTimes(hours: number | null): void {
    const { hoursBefore } = this;
    if (hours === null || hours === hoursBefore) return;

    this.hoursBefore = hours;
    const follows = (line: QuantityLine) =>
      line.isTransportationHour &&
      (line.isNew || line.userCanMutate) &&
      isPresent(line.quantity) &&
      isPresent(hoursBefore) &&
      floatEqual(line.quantity, hoursBefore);

    for (const line of this.lines.filter(follows)) line.quantity = hours;
  }

  private dropUnsavedLines(): void {
    for (const line of this.lines)
      if (line.hasDirtyAttributesOrRelationships && !line.isSaving) line.rollback();
  }

  get timeZoneId(): Zone {
    const card = this.props.timeCard;

    return card.tenderJobScheduleShift?.timeZoneId ?? zoneOf(card);
  }

  /** Saves the card and its quantities, also if the form is closed meanwhile. Otherwise a card could stay without quantities. */
  save(): Run<TimeCard> {
    return toTheEnd(this, () => this.cleanUp.after(this.saveInOrder()));
  }

  private *saveInOrder(): Flow<TimeCard> {
    const card = this.props.timeCard;
    const detail = timesProblem(card, this.use(Clock).now(), this.timeZoneId);
    if (detail) throw refusal(detail);

    const wasNew = card.isNew;
    if (wasNew) yield* this.create(card);
    else {
      yield* expectOpen('time card', [card], ({ isEditable }) => isEditable);
      if (card.hasDirtyAttributes) yield* card.save();
    }
    for (const line of this.lines) if (line.takesHoursOfTimes) line.quantity = card.hoursOfTimes;
    const withOwnHours = this.lines.filter(
      (line) => line.isNew && line.isTransportationHour && line.quantity !== card.hoursOfTimes,
    );
    yield* all(this.lines.map((line) => line.save()));
    // Only the response to a new line tells whether its hours always follow from the times.
    if (withOwnHours.some((line) => line.isQuantityDelegatedToTimeCardTruckerTotalMinutes))
      this.use(FlashMessages).warning(
        'The card counts the hours of its times, and not those that you entered. Enter breaks as down minutes.',
      );
    // The server works a card's totals out when the card itself is saved.
    if (!wasNew) yield* card.save();

    return card;
  }

  /**
   * Looks for another card of the shift first, because two people may be entering it. Users who may not see others' cards can still
   * save. Fails if the shift has another driver by now, because a card counts for the driver of its shift.
   */
  private *create(card: TimeCard): Flow {
    const { tenderJobScheduleShift: shift } = card;
    if (shift) yield* orIfRefused(shift.reload({ include: 'time-cards,seller-operations-contact' }), shift);
    const cards = shift?.peek('timeCards') ?? [];
    const entries = entriesOf(card);
    // The save recognizes the user's own card by its entries. With others, it would create a second card.
    if (cards.some((each) => !each.isNew && this.unanswered.get(timesOf(each)) !== entries))
      throw refusal(
        'This shift has a time card by now, from you or somebody else. Cancel this one to see it.',
      );
    if (this.driverId && shift?.sellerOperationsContactId !== this.driverId)
      throw refusal('The shift has another driver by now, and this card would count for that driver.');

    try {
      yield* card.save();
    } catch (failure) {
      if (isOutage(failure)) this.unanswered.set(timesOf(card), entries);
      throw failure;
    }
  }
}
