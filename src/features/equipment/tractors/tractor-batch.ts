import type { ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type Validations, validations } from '@core/validation/validations';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { Batch, piecesOf } from '@features/equipment/batches/batch';
import { vehicleNumberRules } from '@features/equipment/vehicles/vehicle-number-rules';
import { randomId } from '@lib/text/random-id';
import type { Maybe } from '@lib/values/presence';
import { draftOf } from '@ui/forms/draft';

type Tractor = RecordOf<'tractor'>;

const FIELDS = [
  'number',
  'plateNumber',
  'plateJurisdictionCode',
  'apportioned',
  'inService',
  'truckModelYear',
  'parkingAddress',
  'parkingAddressLatitude',
  'parkingAddressLongitude',
  'brokeredTractorId',
] as const;

export type TractorValues = { [Name in (typeof FIELDS)[number]]: Tractor[Name] | undefined };

interface BatchProps {
  truckerId: string;
  tractor?: Tractor;
}

interface RowProps extends BatchProps {
  batch: TractorBatch;
  values?: Partial<TractorValues>;
}

class TractorRow extends draftOf('tractor', FIELDS, {
  from: ({ tractor, values }: RowProps) => tractor ?? values,
  defaults: () => ({ inService: true, apportioned: false }),
}) {
  readonly key = randomId();
  readonly record = this.props.tractor;
  @tracked accessor serverErrors: readonly ErrorObject[] = [];

  readonly validations: Validations = validations(this, () => ({
    number: vehicleNumberRules('tractor', this, {
      truckerId: this.props.truckerId,
      isRepeated: () => this.props.batch.isRepeated(this),
    }),
  }));

  get identifier(): Maybe<string> {
    return this.number;
  }

  get isDirty(): boolean {
    return !this.record || this.hasEditsFor(this.record);
  }

  *save(): Flow {
    const tractor = this.record ?? this.use(Store).create('tractor', { truckerId: this.props.truckerId });
    const trimmed = tractor.isNew && { number: this.number?.trim(), plateNumber: this.plateNumber?.trim() };

    yield* saveValues(tractor, { ...this.changesTo(tractor), ...trimmed }, { include: 'trucker,trailers' });
  }
}

export class TractorBatch extends Batch<BatchProps, TractorRow> {
  protected firstRows(): TractorRow[] {
    return [new TractorRow(this.app, { ...this.props, batch: this })];
  }

  add(): void {
    const last = this.rows.at(-1);

    this.append(this.rowLike(last, { brokeredTractorId: last?.brokeredTractorId }));
  }

  /** Gives each number a row of its own. If the user has listed plates, too, each number gets the plate at the same position. */
  split(row: TractorRow): void {
    const [first, ...further] = piecesOf(row.number);
    const [plate, ...plates] = piecesOf(row.plateNumber);

    row.number = first;
    if (plates.length > 0) row.plateNumber = plate;
    this.append(
      ...further.map((number, index) =>
        this.rowLike(row, { number: number.trim(), plateNumber: plates[index] }),
      ),
    );
  }

  save(): Flow {
    return this.saveEach();
  }

  private rowLike(row: TractorRow | undefined, own: Partial<TractorValues>): TractorRow {
    const { plateJurisdictionCode, truckModelYear, apportioned, inService } = row ?? {};

    return new TractorRow(this.app, {
      batch: this,
      truckerId: this.props.truckerId,
      values: { plateJurisdictionCode, truckModelYear, apportioned, inService, ...own },
    });
  }
}
