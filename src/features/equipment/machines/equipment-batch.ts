import type { ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { tellOfComingWork } from '@features/crews/schedules/tell-of-coming-work';
import { Batch, piecesOf } from '@features/equipment/batches/batch';
import { uniqBy } from '@lib/lists/uniq';
import { randomId } from '@lib/text/random-id';
import { compact, type Maybe } from '@lib/values/presence';
import { draftOf } from '@ui/forms/draft';

type Equipment = RecordOf<'equipment'>;

const FIELDS = [
  'externalEquipmentId',
  'nickname',
  'equipmentClassificationId',
  'groupName',
  'manufacturerName',
  'modelDescription',
  'year',
  'serialNumber',
  'weightLbs',
  'mobilizationMethod',
  'description',
  'isActive',
  'isOffRoad',
  'isRented',
] as const;

interface Props {
  owner: { type: 'broker' | 'customer'; id: string };
  equipment?: Equipment;
}

export class EquipmentRow extends draftOf('equipment', FIELDS, {
  from: ({ equipment, values }: Props & { values?: Partial<Pick<Equipment, (typeof FIELDS)[number]>> }) =>
    equipment ?? values,
  defaults: () => ({ isActive: true }),
}) {
  readonly key = randomId();
  @tracked accessor record = this.props.equipment;
  @tracked accessor serverErrors: readonly ErrorObject[] = [];

  readonly validations: Validations = validations(this, () => ({
    nickname: validates.presence(),
    equipmentClassificationId: validates.presence({ description: 'Classification' }),
    weightLbs: validates.number({ gt: 0, allowBlank: true, description: 'Weight' }),
  }));

  get identifier(): Maybe<string> {
    return this.externalEquipmentId;
  }

  get isDirty(): boolean {
    return !this.record || this.hasEditsFor(this.record);
  }

  *save(): Flow {
    const store = this.use(Store);
    const { type, id } = this.props.owner;
    const equipment = this.record ?? store.create('equipment', { organization: yield* store.find(type, id) });
    if (equipment.isNew) this.externalEquipmentId = this.externalEquipmentId?.trim();

    const changes = this.changesTo(equipment);
    this.record = yield* saveValidValues(equipment, changes);
    if (changes.isActive === false) yield* tellOfComingWork(equipment);
  }
}

export class EquipmentBatch extends Batch<Props, EquipmentRow> {
  /** The machines that were saved so far, in all tries. */
  readonly saved: Equipment[] = [];
  readonly validations: Validations = validations(this, () => ({ rows: validates.hasMany() }));

  protected firstRows(): EquipmentRow[] {
    return [new EquipmentRow(this.app, this.props)];
  }

  add(): void {
    this.append(new EquipmentRow(this.app, { owner: this.props.owner }));
  }

  split(row: EquipmentRow): void {
    const copyWith = (externalEquipmentId: string) =>
      new EquipmentRow(this.app, { owner: this.props.owner, values: { ...row.values, externalEquipmentId } });

    const ids = uniqBy(piecesOf(row.externalEquipmentId), (id) => id.trim());
    this.append(...ids.map(copyWith));
    this.remove(row);
  }

  /** Saves row by row. A refused row stays in the form, with all rows after it. */
  *save(): Flow {
    for (const row of this.rows.filter(({ isDirty }) => isDirty)) {
      yield* row.save();
      this.saved.push(...compact([row.record]));
      this.remove(row);
    }
  }
}
