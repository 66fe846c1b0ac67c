import { assign } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { saveInSteps } from '@data/persistence/save-in-steps';
import { Store } from '@data/store/store';
import { without } from '@lib/lists/membership';
import { formatPrice } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { UnitOptions } from '@records/option-lists/unit-options';
import type { Rate } from '@records/rates/rate';
import type { RateAdjustment } from '@records/rates/rate-adjustment';
import type { RateAgreement } from '@records/rates/rate-agreement';
import type { ShiftScope } from '@records/shift-scopes/shift-scope';
import { RivalCheck } from '@ui/forms/rival-check';
import {
  discardRateEdits,
  heldRatesOf,
  loadRatesOf,
  newRateOf,
  partsOf,
  saveRate,
} from '../rates/rate-records';
import { START_OPTIONS, type StartOption } from './builder-options';

export class BuiltRate {
  /** Whether a further rate takes over the criteria and importance of the main one. */
  @tracked accessor isCopyingShiftScope: boolean;

  readonly validations: Validations = validations(this, () => ({
    rate: validates.belongsTo(),
    scope: !this.isCopyingShiftScope && validates.belongsTo(),
    adjustments: validates.hasMany(),
  }));

  constructor(
    readonly rate: Rate,
    readonly isMain: boolean,
  ) {
    this.isCopyingShiftScope = !isMain;
  }

  get scope(): Maybe<ShiftScope> {
    return this.rate.shiftScope;
  }

  get adjustments(): readonly RateAdjustment[] {
    return this.rate.adjustments;
  }

  copyScopeOf(main: Rate): void {
    // Clears the scope's own criteria first, and then copies those of the main rate.
    if (this.scope) assign(this.scope, { ...this.scope.clearedCriteria, ...main.shiftScope?.criteria });

    this.rate.importance = main.importance;
    for (const name of ['trailerClassifications', 'materialTypes'] as const) {
      this.rate.setIdsOf(name, main.hasReceived(name) ? main.idsOf(name) : []);
    }
  }
}

type BillableUnit = RecordOf<'service-type-unit-of-measure'>;

/** Builds a main rate and further rates for related units. They are unsaved records until `save`. */
export class RateBuilder extends ViewState<{ agreement: RateAgreement }> {
  @tracked accessor option: StartOption | null = null;
  /** The main rate comes first. */
  @tracked accessor rates: readonly BuiltRate[] = [];

  readonly units = this.use(UnitOptions).billableUnits;
  private readonly rivals = new RivalCheck(heldRatesOf(this.props.agreement));

  readonly validations: Validations = validations(this, () => ({
    option: validates.presence({ message: 'Choose how the hauling is priced' }),
    rates: validates.hasMany(),
  }));

  override setUp(): void {
    this.onDestroy(() => this.discard());
  }

  /** After a half-finished save, the user can still correct the rates that the server has, but not drop them. */
  get isPartlySaved(): boolean {
    return this.rates.some(({ rate }) => !rate.isNew);
  }

  get offeredUnits(): BillableUnit[] {
    return (this.option?.furtherUnits ?? []).flatMap(
      (label) =>
        this.unusedUnits.find((unit) => unit.labelComputed.toLowerCase() === label.toLowerCase()) ?? [],
    );
  }

  get otherUnits(): BillableUnit[] {
    const offered = this.offeredUnits;

    return this.unusedUnits.filter((unit) => !offered.includes(unit));
  }

  private get unusedUnits(): BillableUnit[] {
    return (this.units.value ?? []).filter(({ id }) =>
      this.rates.every(({ rate }) => rate.serviceTypeUnitOfMeasureId !== id),
    );
  }

  readonly startTask = task(this, { policy: 'restartable' }, function* (unitLabel: string): Flow {
    const option = START_OPTIONS.find(({ unit }) => unit === unitLabel);
    if (!option || option === this.option) return;

    const unit = (yield* this.units.load()).find(({ labelComputed }) => labelComputed === option.unit);
    const { name, pricePerUnit } = option;
    const rate = yield* newRateOf(this.props.agreement, {
      serviceTypeUnitOfMeasure: unit,
      name,
      pricePerUnit,
    });

    this.discard();
    this.option = option;
    this.rates = [new BuiltRate(rate, true)];
  });

  readonly addTask = task(this, { policy: 'drop' }, function* (unit: BillableUnit): Flow {
    const rate = yield* newRateOf(this.props.agreement, {
      serviceTypeUnitOfMeasure: unit,
      name: unit.unitOfMeasureName,
    });

    this.rates = [...this.rates, new BuiltRate(rate, false)];
  });

  remove(built: BuiltRate): void {
    this.rates = without(this.rates, built);
    discardRateEdits(built.rate);
  }

  save(): Run<void> {
    const { rates } = this;
    const main = rates[0]?.rate;
    const records = rates.flatMap(({ rate }) => partsOf(rate));
    const rivalCheck = this.expectNoRivals();

    return saveInSteps(this.use(Store), records, function* (): Flow {
      yield* rivalCheck;
      for (const built of rates) {
        if (main && built.isCopyingShiftScope) built.copyScopeOf(main);
        yield* saveRate(built.rate);
      }
    });
  }

  /** Fails if a colleague has priced the same units meanwhile. With two equal rates, nobody could say which one applies. */
  private expectNoRivals(): Flow {
    const { agreement } = this.props;
    const unitIds = this.rates.map(({ rate }) => rate.serviceTypeUnitOfMeasureId);

    return this.rivals.run(
      function* () {
        const present = yield* loadRatesOf(agreement);
        return present.filter((rate) => unitIds.includes(rate.serviceTypeUnitOfMeasureId));
      },
      (rivals) =>
        `The agreement now has ${joinPresent(rivals.map(describeRate), ', ')}. Save again to add yours all the same.`,
    );
  }

  private discard(): void {
    for (const { rate } of this.rates) discardRateEdits(rate);
  }
}

const describeRate = ({ label, pricePerUnit }: Rate) => `"${label}" at ${formatPrice(pricePerUnit)}`;
