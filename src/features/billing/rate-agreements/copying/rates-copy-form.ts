import { assign, type WritableValues } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { ViewState } from '@core/views/view-state';
import { CleanUp } from '@data/persistence/clean-up';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import type { Rate } from '@records/rates/rate';
import type { RateAgreement } from '@records/rates/rate-agreement';
import type { ShiftScope } from '@records/shift-scopes/shift-scope';
import { RivalCheck } from '@ui/forms/rival-check';
import { type Party, sidesOf } from '../parties';
import { discardRateEdits, saveRate } from '../rates/rate-records';
import { expectNoNamesakes } from './namesakes';

export interface RatesCopyProps {
  source: RateAgreement;
  rates: readonly Rate[];
  party: Party;
  branch: RecordOf<'broker'>;
}

/** The dates that some of the rates share. The copies get the same dates, unless the user enters others. */
export class RatePeriod {
  @tracked accessor minStart: Date | null;
  @tracked accessor maxStart: Date | null;
  readonly copies: readonly RateCopy[];

  readonly validations: Validations = validations(this, () => ({
    maxStart: validates.inline(
      () =>
        !this.minStart ||
        !this.maxStart ||
        this.minStart < this.maxStart ||
        !this.copies.some(({ isIncluded }) => isIncluded) ||
        'Must be after the earliest start',
    ),
    copies: validates.hasMany(),
  }));

  constructor(
    readonly source: Maybe<ShiftScope>,
    rates: readonly Rate[],
  ) {
    this.minStart = source?.startAtMin ?? null;
    this.maxStart = source?.startAtMax ?? null;
    this.copies = rates.map((rate) => new RateCopy(rate));
  }

  /** Whether the entered dates and those of the copied rates have a day in common. */
  get overlapsSource(): boolean {
    const { startAtMin, startAtMax } = this.source ?? {};

    return (
      (!startAtMax || !this.minStart || this.minStart <= startAtMax) &&
      (!startAtMin || !this.maxStart || this.maxStart >= startAtMin)
    );
  }
}

export class RateCopy {
  @tracked accessor isIncluded = true;
  @tracked accessor copyShiftScopes = true;
  @tracked accessor copyAdjustments = true;
  @tracked accessor pricePerUnit: Maybe<number>;
  /** Set once the rate is saved, so that a second try goes on from there. */
  @tracked accessor newRate: Rate | undefined;

  readonly validations: Validations = validations(this, () => ({
    pricePerUnit: this.isIncluded && validates.presence(),
  }));

  constructor(readonly sourceRate: Rate) {
    this.pricePerUnit = sourceRate.pricePerUnit;
  }
}

interface UnfinishedCopy {
  rate?: Rate;
  scope: ShiftScope;
  /** The scope's values before any criteria were copied into it. */
  ownCriteria: WritableValues<ShiftScope>;
}

/** Copies an agreement's rates into a new agreement, which stays inactive until all of them are there. */
export class RatesCopyForm extends ViewState<RatesCopyProps> {
  @tracked accessor organizationId: string | null = null;
  @tracked accessor name = this.props.source.name ?? '';
  @tracked accessor activateOnSave = true;
  @tracked accessor agreement: RateAgreement | undefined;

  readonly periods: readonly RatePeriod[] = sortBy(
    [...groupToMap(this.props.rates, ({ shiftScope }) => datesOf(shiftScope)).values()].map(
      (rates) => new RatePeriod(rates[0].shiftScope, rates),
    ),
    'minStart',
  );

  /** The scopes and rates of copies that were begun and not finished. */
  readonly #unfinished = new Map<RateCopy, UnfinishedCopy>();
  private readonly rivals = new RivalCheck();
  private readonly cleanUp = new CleanUp(this, () => this.dropUnfinished());

  readonly validations: Validations = validations(this, () => ({
    organizationId: validates.presence(),
    periods: validates.hasMany(),
  }));

  /**
   * Leaves out rates that apply only to some shifts, drivers or cost codes of the company. Another company has none of these, so a
   * copy would apply to all of its shifts, or to none.
   */
  isOnlyForSource({ sourceRate: { shiftScope }, copyShiftScopes }: RateCopy): boolean {
    const { party } = this.props;

    return (
      copyShiftScopes &&
      this.organizationId !== null &&
      this.organizationId !== party.id &&
      Boolean(
        shiftScope?.tenderJobScheduleShiftIds.length ||
        (party.isA('trucker') ? shiftScope?.driverIds : shiftScope?.costCodeIds)?.length,
      )
    );
  }

  /** Whether the copies would price a shift twice, because the same company already has these rates on the same days. */
  pricesTwice({ copies, overlapsSource }: RatePeriod): boolean {
    const { party, source } = this.props;

    return (
      overlapsSource &&
      this.organizationId === party.id &&
      source.status === 'active' &&
      copies.some(({ isIncluded, sourceRate }) => isIncluded && sourceRate.status === 'active')
    );
  }

  private dropUnfinished(): void {
    for (const { rate, scope } of this.#unfinished.values()) {
      if (rate) discardRateEdits(rate);
      scope.rollback();
    }
  }

  save(): Flow<RateAgreement> {
    return this.cleanUp.after(this.saveInOrder());
  }

  private *saveInOrder(): Flow<RateAgreement> {
    const { name, organizationId } = this;
    yield* expectNoNamesakes(this.rivals, this.props.party, { name, organizationIds: [organizationId] });

    const agreement = (this.agreement ??= yield* this.createAgreement());

    for (const period of this.periods)
      for (const copy of period.copies) {
        if (!copy.newRate) yield* this.dropFailedTry(copy);
        if (copy.isIncluded && !this.isOnlyForSource(copy)) yield* this.saveCopy(copy, period, agreement);
      }

    return yield* saveValues(agreement, {
      name: this.name,
      status: this.activateOnSave ? 'active' : 'inactive',
    });
  }

  private *createAgreement(): Flow<RateAgreement> {
    const store = this.use(Store);
    const type = this.props.party.isA('customer') ? 'customer' : 'trucker';
    const party = yield* store.find(type, this.organizationId ?? '');
    const values = { ...sidesOf(this.props.branch, party), name: this.name, status: 'inactive' } as const;

    return yield* saveValues(store.create('rate-agreement', values));
  }

  private *begin(agreement: RateAgreement): Flow<UnfinishedCopy> {
    const scope = yield* agreement.newShiftScopeTask.perform();

    return { scope, ownCriteria: scope.criteria };
  }

  /** Drops what an earlier, failed try has left of this copy. The user may have unticked the rate or its adjustments since. */
  private *dropFailedTry(copy: RateCopy): Flow {
    const begun = this.#unfinished.get(copy);
    if (!begun?.rate) return;

    for (const adjustment of begun.rate.peek('adjustments')) if (adjustment.isNew) adjustment.rollback();
    if (begun.rate.isNew) begun.rate.rollback();
    else yield* begun.rate.destroyRecord();
    begun.rate = undefined;
  }

  private *saveCopy(copy: RateCopy, period: RatePeriod, agreement: RateAgreement): Flow {
    const begun = this.#unfinished.get(copy) ?? (yield* this.begin(agreement));
    this.#unfinished.set(copy, begun);

    const rate = (begun.rate ??= yield* copy.sourceRate.copyTask.perform(agreement));
    const sourceScope = yield* copy.sourceRate.load('shiftScope');

    // An evening rate keeps its clock. Other copies get that of the form's dates, because their customer may be elsewhere.
    const { zone } = (copy.copyShiftScopes && sourceScope) || period.source || begun.scope;

    assign(rate, { shiftScope: begun.scope, pricePerUnit: copy.pricePerUnit });
    assign(begun.scope, {
      // Clears the criteria that an earlier try may have saved.
      ...begun.scope.clearedCriteria,
      ...begun.ownCriteria,
      ...(copy.copyShiftScopes && sourceScope?.criteria),
      startAtMin: period.minStart,
      startAtMax: period.maxStart,
      ...((period.minStart ?? period.maxStart) && { timeZoneId: zone }),
    });
    if (!copy.copyAdjustments) for (const adjustment of rate.adjustments) adjustment.rollback();

    yield* saveRate(rate);
    copy.newRate = rate;
  }
}

const datesOf = (scope: Maybe<ShiftScope>) =>
  [scope?.startAtMin, scope?.startAtMax].map((at) => at?.getTime()).join();
