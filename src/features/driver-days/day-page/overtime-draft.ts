import { refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { expectOpen } from '@data/persistence/expect-open';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { mayReview } from '@features/time-cards/card-actions/change-time-card-status';
import { shareOvertime } from '@features/time-cards/day-gaps/overtime';
import { sumBy } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import { UnitOptions } from '@records/option-lists/unit-options';
import type { TimeCard } from '@records/time-cards/time-card';
import type { ServiceTypeUnitOfMeasureQuantity } from '@records/units/service-type-unit-of-measure-quantity';
import { RivalCheck } from '@ui/forms/rival-check';

const overtimeLineOf = (card: TimeCard): ServiceTypeUnitOfMeasureQuantity | undefined =>
  card.serviceTypeUnitOfMeasureQuantities.find(({ isNew, isOvertimeHour }) => !isNew && isOvertimeHour);

export const overtimeOn = (card: TimeCard): number => overtimeLineOf(card)?.quantity ?? 0;

export const canChangeOvertime = (card: TimeCard): boolean =>
  card.meta.current_user_can_update_time_card !== false &&
  (card.isEditable || (card.isSubmitted && mayReview(card)));

/** The overtime that one time card gets of the day's total. */
export class OvertimeShare {
  @tracked accessor hours: number | null;
  /** The hours when the form was opened. Undefined after other hours were sent, so that the next try saves in any case. */
  hoursBefore: number | undefined;

  readonly validations: Validations = validations(this, () => ({
    hours: validates.number({ gte: 0, lte: this.card.totalHours ?? undefined, allowBlank: true }),
  }));

  constructor(
    readonly card: TimeCard,
    hours: number,
  ) {
    this.hours = hours;
    this.hoursBefore = overtimeOn(card);
  }
}

interface Props {
  /** The cards in the order in which they were worked. */
  cards: readonly TimeCard[];
  /** The overtime hours for all cards together. */
  hours: number;
}

/** The overtime of a whole day. No single card may have any, because each is shorter than the threshold. */
export class OvertimeDraft extends ViewState<Props> {
  /** Whether the overtime is shared among all shifts. Otherwise, the last hours of the day get it. */
  @tracked accessor splitIntoShifts = false;

  private readonly hadOvertime = this.hasOvertime;
  readonly shares: readonly OvertimeShare[] = this.props.cards.map(
    (card, index) =>
      new OvertimeShare(card, this.hasOvertime ? overtimeOn(card) : (this.proposal[index] ?? 0)),
  );

  readonly validations: Validations = validations(this, () => ({ shares: validates.hasMany() }));

  /** Finds an overtime line that a colleague has added meanwhile, because a second line would be billed too. */
  private readonly rivals = new RivalCheck(this.lines);

  private get lines(): ServiceTypeUnitOfMeasureQuantity[] {
    return compact(this.props.cards.map(overtimeLineOf));
  }

  private *loadLines(): Flow<ServiceTypeUnitOfMeasureQuantity[]> {
    const query = { include: 'service-type-unit-of-measure' };
    yield* all(
      this.props.cards.map((card) => card.reloadRelationship('serviceTypeUnitOfMeasureQuantities', query)),
    );
    return this.lines;
  }

  get hasOvertime(): boolean {
    return this.props.cards.some((card) => overtimeOn(card) > 0);
  }

  readonly split = (intoShifts: boolean): void => {
    this.splitIntoShifts = intoShifts;
    for (const [index, share] of this.shares.entries()) share.hours = this.proposal[index] ?? 0;
  };

  get total(): number {
    return sumBy(this.shares, 'hours');
  }

  /** Whether the save changes this card's overtime. */
  private changesOvertime({ card, hours, hoursBefore }: OvertimeShare): boolean {
    const isLeftAlone = this.hadOvertime && hours === hoursBefore;
    return !isLeftAlone && (hours ?? 0) !== overtimeOn(card);
  }

  *save(): Flow {
    const isChanged = (card: TimeCard) =>
      this.shares.some((share) => share.card === card && this.changesOvertime(share));
    yield* expectOpen('time card', this.props.cards, (card) => canChangeOvertime(card) || !isChanged(card));

    const units = yield* this.use(UnitOptions).billableUnits.load();
    const unit = units.find(({ isTransportation, isOvertimeHour }) => isTransportation && isOvertimeHour);
    if (!unit) throw refusal('Overtime is not a unit that can be billed.');

    yield* this.rivals.run(
      () => this.loadLines(),
      () => 'Somebody else has entered overtime meanwhile. Save once more to put yours in its place.',
    );

    for (const share of this.shares.filter(({ card }) => canChangeOvertime(card))) {
      const { card, hours } = share;
      if (this.changesOvertime(share)) {
        share.hoursBefore = undefined;
        const line =
          overtimeLineOf(card) ??
          this.use(Store).create('service-type-unit-of-measure-quantity', {
            quantifies: card,
            serviceTypeUnitOfMeasure: unit,
          });
        yield* saveValues(line, { explicitQuantity: hours ?? 0 });
      }

      // The server updates a card's totals only when the card itself is saved. An earlier try may have failed before that.
      if (overtimeLineOf(card)) yield* card.save();
    }
  }

  private get proposal(): readonly number[] {
    const { cards, hours } = this.props;

    return shareOvertime(
      hours,
      cards.map(({ totalHours }) => totalHours ?? 0),
      this.splitIntoShifts,
    );
  }
}
