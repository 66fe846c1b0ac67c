import type { ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { Batch, piecesOf } from '@features/equipment/batches/batch';
import { vehicleNumberRules } from '@features/equipment/vehicles/vehicle-number-rules';
import { randomId } from '@lib/text/random-id';
import type { Maybe } from '@lib/values/presence';
import { draftOf } from '@ui/forms/draft';
import { isDefaultTrailer, saveIsDefault } from './default-trailer';

type Trailer = RecordOf<'trailer'>;

const FIELDS = [
  'number',
  'trailerClassificationId',
  'tractorId',
  'kind',
  'composition',
  'frameKind',
  'tarpKind',
  'capacityLbs',
  'inService',
  'parkingAddress',
  'parkingAddressLatitude',
  'parkingAddressLongitude',
] as const;

export type TrailerValues = { [Name in (typeof FIELDS)[number]]: Trailer[Name] | undefined };

interface RowProps {
  batch: TrailerBatch;
  truckerId: string;
  trailer?: Trailer;
  values?: Partial<TrailerValues>;
}

class TrailerRow extends draftOf('trailer', FIELDS, {
  from: ({ trailer, values }: RowProps) => trailer ?? values,
  defaults: () => ({ inService: true }),
}) {
  readonly key = randomId();
  @tracked accessor record = this.props.trailer;
  @tracked accessor serverErrors: readonly ErrorObject[] = [];
  /** Undefined until the user has set it. Until then, the row follows if another trailer becomes the default. */
  @tracked accessor chosenIsDefault: boolean | undefined;

  readonly validations: Validations = validations(this, () => ({
    number: vehicleNumberRules('trailer', this, {
      truckerId: this.props.truckerId,
      isRepeated: () => this.props.batch.isRepeated(this),
    }),
    trailerClassificationId: validates.presence({ description: 'Classification' }),
    capacityLbs: validates.number({ gt: 0, allowBlank: true }),
  }));

  get identifier(): Maybe<string> {
    return this.number;
  }

  get isDefault(): boolean {
    return this.chosenIsDefault ?? isDefaultTrailer(this.record);
  }

  get isDirty(): boolean {
    const { record } = this;

    return !record || this.hasEditsFor(record) || this.isDefault !== isDefaultTrailer(record);
  }

  *save(): Flow {
    const trailer = this.record ?? this.use(Store).create('trailer', { truckerId: this.props.truckerId });
    if (trailer.isNew) this.number = this.number?.trim();

    this.record = yield* saveValues(trailer, this.changesTo(trailer), {
      include: 'trucker,trucker.default-trailer,tractor',
    });
    yield* saveIsDefault(trailer, this.isDefault);
  }
}

export class TrailerBatch extends Batch<{ truckerId: string; trailers?: readonly Trailer[] }, TrailerRow> {
  readonly validations: Validations = validations(this, () => ({ rows: validates.hasMany() }));

  protected firstRows(): TrailerRow[] {
    const { truckerId, trailers = [undefined] } = this.props;

    return trailers.map((trailer) => new TrailerRow(this.app, { batch: this, truckerId, trailer }));
  }

  add(): void {
    this.append(this.rowLike(this.rows.at(-1), undefined));
  }

  split(row: TrailerRow): void {
    const [first, ...further] = piecesOf(row.number);

    row.number = first;
    this.append(...further.map((number) => this.rowLike(row, number)));
  }

  save(): Flow {
    return this.saveEach();
  }

  private rowLike(row: TrailerRow | undefined, number: string | undefined): TrailerRow {
    return new TrailerRow(this.app, {
      batch: this,
      truckerId: this.props.truckerId,
      values: { ...row?.values, number },
    });
  }
}
