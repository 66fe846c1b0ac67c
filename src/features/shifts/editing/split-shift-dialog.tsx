import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { DriverPicker } from '@features/record-controls/pickers/people-pickers';
import { TrailerPicker } from '@features/record-controls/pickers/trailer-picker';
import { canWork } from '@lib/hauling/who-can-work';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { DateTimeInput } from '@ui/dates/date-time-input';
import type { FormController } from '@ui/forms/form-controller';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import { engagementsOf, type FleetKind } from '../assigning/engagements';
import { loadFleetDay } from '../assigning/fleet-day';
import { useEngagementTexts } from '../assigning/use-engagement-texts';
import { useNameShift } from '../frame/use-name-shift';
import { ShiftSplitForm, type Split } from './shift-split-form';

interface Props {
  shift: RecordOf<'job-schedule-shift'>;
  /** Called when at least one shift was split off. */
  afterSave: () => void;
  onClose: () => void;
}

export const SplitShiftDialog = observer(function SplitShiftDialog({ shift, afterSave, onClose }: Props) {
  const nameShift = useNameShift();
  const model = useViewState(ShiftSplitForm, { shift, afterSplit: afterSave });
  const form = useForm({ model, afterSubmit: onClose, relationLabels: { splits: 'New shifts' } });
  const { acceptedTruckerId: truckerId, expectedMaterialTransactionCount: loads } = shift;

  return (
    <FormDialog
      form={form}
      title="Split Shift"
      description={`${nameShift(shift)}. Each new shift takes over some of its ${loads ? countOf(loads, 'load') : 'loads'}.`}
      size="lg"
      submitLabel="Split"
      secondaryActions={
        <Btn icon="plus" onClick={model.add}>
          Another Shift
        </Btn>
      }
      onClose={onClose}
    >
      {model.splits.map((split, index) => (
        <FormSection key={split.key} title={`New shift ${index + 1}`} columns={2}>
          <DateTimeInput
            {...form.fieldOf(split, 'newStartAt', { label: 'Start' })}
            timeZoneId={zoneOf(shift)}
            near={shift.startAt}
            className="col-span-full"
          />
          {truckerId && <DriverAndTrailer {...{ form, model, split, truckerId }} />}
          <NumberInput {...form.fieldOf(split, 'expectedMaterialTransactionCount', { label: 'Loads' })} />
          <NumberInput {...form.fieldOf(split, 'expectedMaterialTransactionTons', { label: 'Tons' })} />
          {model.splits.length > 1 && (
            <Btn
              size="sm"
              variant="ghost"
              icon="times"
              className="justify-self-start"
              onClick={() => model.remove(split)}
            >
              Remove
            </Btn>
          )}
        </FormSection>
      ))}
    </FormDialog>
  );
});

interface DriverAndTrailerProps {
  form: Pick<FormController<object>, 'fieldOf'>;
  model: ShiftSplitForm;
  split: Split;
  truckerId: string;
}

const DriverAndTrailer = observer(function DriverAndTrailer(props: DriverAndTrailerProps) {
  const { form, model, split, truckerId } = props;
  const { driverId, trailerId, newStartAt: startAt } = split;
  const describe = useEngagementTexts();
  const { value: day } = useComputedTask([(driverId ?? trailerId) && truckerId, startAt], ([id, at]) =>
    loadFleetDay(model, id, { startAt: at, endAt: null }),
  ).current;
  const otherWorkOf = (kind: FleetKind, id: Maybe<string>) =>
    day && id ? describe(engagementsOf(kind, { id }, day)).join(', ') : undefined;

  return (
    <>
      <DriverPicker
        {...form.fieldOf(split, 'driverId')}
        truckerId={truckerId}
        only={canWork}
        isClearable
        warning={otherWorkOf('user', driverId)}
      />
      <TrailerPicker
        {...form.fieldOf(split, 'trailerId')}
        truckerId={truckerId}
        driverId={driverId}
        only={canWork}
        isClearable
        warning={otherWorkOf('trailer', trailerId)}
      />
    </>
  );
});
