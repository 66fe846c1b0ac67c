import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { tellOfComingWork } from '@features/crews/schedules/tell-of-coming-work';
import { EquipmentClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import { EquipmentPicker } from '@features/record-controls/pickers/crew-pickers';
import type { Maybe } from '@lib/values/presence';
import { EQUIPMENT_RENTAL_STATUSES } from '@records/equipment/equipment-rental';
import { DateInput } from '@ui/dates/date-input';
import { draftOf } from '@ui/forms/draft';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { SupplierPicker } from './supplier-picker';
import { tellOfReturn } from './tell-of-return';

type Rental = RecordOf<'equipment-rental'>;

interface Props {
  brokerId: string;
  rental?: Rental;
  afterSave: (rental: Rental) => void;
  onCancel: () => void;
}

const notBefore = (start: Maybe<string>, end: Maybe<string>) =>
  !start || !end || start <= end || 'The end cannot be before the start.';

class RentalDraft extends draftOf(
  'equipment-rental',
  [
    'equipmentClassificationId',
    'equipmentId',
    'equipmentSupplierId',
    'description',
    'approximateCostPerDay',
    'status',
    'startOn',
    'endOn',
    'startOnPlanned',
    'endOnPlanned',
  ],
  { from: ({ rental }: Props) => rental, defaults: () => ({ status: 'requested' }) },
) {
  readonly isNew = !this.props.rental;

  // The equipment and the planned end are required, because the list finds rentals by them.
  readonly validations: Validations = validations(this, () => ({
    equipmentClassificationId: validates.presence({ description: 'Classification' }),
    equipmentId: validates.presence({ description: 'Equipment' }),
    equipmentSupplierId: validates.presence({ description: 'Supplier' }),
    approximateCostPerDay: validates.number({ gte: 0, allowBlank: true }),
    endOnPlanned: [
      validates.presence({ description: 'Planned end' }),
      validates.inline(() => notBefore(this.startOnPlanned, this.endOnPlanned)),
    ],
    endOn: validates.inline(() => notBefore(this.startOn, this.endOn)),
  }));

  /** Sets the machine and its classification. If the new value does not suit the other one, the other one changes, too. */
  choose(classificationId: Maybe<string>, equipmentId: Maybe<string>): void {
    const piece = this.use(Store).peek('equipment-for-selection', equipmentId);

    this.equipmentClassificationId = classificationId ?? piece?.classificationId;
    this.equipmentId =
      piece && piece.classificationId !== this.equipmentClassificationId ? null : equipmentId;
  }

  *save(): Flow<Rental> {
    const rental =
      this.props.rental ?? this.use(Store).create('equipment-rental', { brokerId: this.props.brokerId });

    const changes = this.changesTo(rental);
    const replaced = changes.equipmentId && rental.equipment;
    yield* saveValidValues(rental, changes);
    if (replaced) yield* tellOfComingWork(replaced);
    if (changes.status || changes.endOn || changes.endOnPlanned) yield* tellOfReturn(rental);

    return rental;
  }
}

export const RentalForm = observer(function RentalForm(props: Props) {
  const draft = useViewState(RentalDraft, props);
  const form = useForm({
    model: draft,
    submit: () => draft.save(),
    afterSubmit: (_, rental) => props.afterSave(rental),
  });
  const { equipmentClassificationId: classificationId, equipmentId } = draft;

  return (
    <Form form={form} onCancel={props.onCancel}>
      <FormSection columns={2}>
        <EquipmentClassificationPicker
          {...form.field('equipmentClassificationId', { label: 'Classification' })}
          onChange={(id: string) => draft.choose(id, equipmentId)}
        />
        <EquipmentPicker
          {...form.field('equipmentId')}
          only={(piece) => !classificationId || piece.classificationId === classificationId}
          onChange={(id: string) => draft.choose(classificationId, id)}
        />
        <SupplierPicker {...form.field('equipmentSupplierId', { label: 'Supplier' })} />
        <Select {...form.field('status')} options={keyOptions(EQUIPMENT_RENTAL_STATUSES)} />
        <NumberInput {...form.field('approximateCostPerDay')} prefix="$" />
        <TextArea {...form.field('description')} className="col-span-full" />
      </FormSection>

      <FormSection title="Dates" columns={2}>
        <DateInput {...form.field('startOnPlanned', { label: 'Planned start' })} isClearable />
        <DateInput {...form.field('endOnPlanned', { label: 'Planned end' })} tense="upcoming" />
        <DateInput {...form.field('startOn', { label: 'Actual start' })} isClearable />
        <DateInput {...form.field('endOn', { label: 'Actual end' })} isClearable />
      </FormSection>
    </Form>
  );
});
