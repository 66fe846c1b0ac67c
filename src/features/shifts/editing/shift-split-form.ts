import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { randomId } from '@lib/text/random-id';
import { isPresent, type Maybe } from '@lib/values/presence';
import { checkWhatIsLeft, splitShift } from '../assigning/split-shift';

type DividedAmount = 'expectedMaterialTransactionCount' | 'expectedMaterialTransactionTons';

/** The values of a shift that is to be split off. */
export class Split {
  readonly key = randomId();

  @tracked accessor newStartAt: Maybe<Date>;
  @tracked accessor expectedMaterialTransactionCount: Maybe<number>;
  @tracked accessor expectedMaterialTransactionTons: Maybe<number>;
  @tracked accessor driverId: Maybe<string>;
  @tracked accessor trailerId: Maybe<string>;

  readonly validations = validations(this, () => ({
    newStartAt: validates.presence(),
    expectedMaterialTransactionCount: [
      validates.number({ integer: true, gte: 0, allowBlank: true }),
      this.staysWithin('expectedMaterialTransactionCount', 'loads'),
    ],
    expectedMaterialTransactionTons: [
      validates.number({ gte: 0, allowBlank: true }),
      this.staysWithin('expectedMaterialTransactionTons', 'tons'),
    ],
  }));

  constructor(
    startAt: Maybe<Date>,
    private readonly amountLeftFor: (split: Split, quantity: DividedAmount) => number | undefined,
  ) {
    this.newStartAt = startAt;
  }

  private staysWithin(quantity: DividedAmount, unit: string) {
    const left = this.amountLeftFor(this, quantity);

    return validates.inline(
      () =>
        left === undefined ||
        (this[quantity] ?? 0) <= left ||
        `Only ${formatNumber(left, { type: 'tons' })} ${unit} are left.`,
    );
  }
}

export class ShiftSplitForm extends ViewState<{
  shift: RecordOf<'job-schedule-shift'>;
  afterSplit: () => void;
}> {
  /** The shifts that still have to be saved. After a refusal, the saved ones are no longer in this list. */
  @tracked accessor splits: readonly Split[] = [this.newSplit()];

  readonly validations = validations(this, () => ({ splits: validates.hasMany() }));

  readonly add = (): void => {
    this.splits = [...this.splits, this.newSplit()];
  };

  private newSplit(): Split {
    return new Split(this.props.shift.startAt, (split, quantity) => {
      const total = this.props.shift[quantity];
      const others = this.splits.filter((other) => other !== split);

      return isPresent(total) ? Math.max(0, total - sumBy(others, quantity)) : undefined;
    });
  }

  remove(split: Split): void {
    this.splits = this.splits.filter((each) => each !== split);
  }

  *save(): Flow {
    yield* checkWhatIsLeft(this.props.shift);
    const count = this.splits.length;

    try {
      for (const split of this.splits) {
        yield* this.saveSplit(split);
        this.remove(split);
      }
    } finally {
      if (this.splits.length < count) this.props.afterSplit();
    }
  }

  private *saveSplit(split: Split): Flow {
    const { newStartAt, expectedMaterialTransactionCount, expectedMaterialTransactionTons } = split;

    yield* splitShift(
      this,
      this.props.shift,
      { newStartAt, expectedMaterialTransactionCount, expectedMaterialTransactionTons },
      { sellerOperationsContactId: split.driverId, trailerId: split.trailerId },
    );
  }
}
