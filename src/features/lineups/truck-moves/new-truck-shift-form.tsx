import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { startOfMoveTo } from '@features/lineups/move-drivers/start-of-move';
import type { SummaryPlan } from '@features/plans/summary/records/summary-plan';
import { TruckerPicker } from '@features/record-controls/pickers/organization-pickers';
import { useEngagementTexts } from '@features/shifts/assigning/use-engagement-texts';
import { canWork } from '@lib/hauling/who-can-work';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import { Clock } from '@platform/clock/clock';
import { TRAILER_CLASSIFICATION_EQUIVALENT_TYPES } from '@records/lineups/lineup-job-schedule-shift';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { Form } from '@ui/forms/form';
import type { FormController } from '@ui/forms/form-controller';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { useHoldsOpen } from '@ui/overlays/use-holds-open';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { NewTruckShift } from './new-truck-shift';
import type { TruckChoice } from './truck-choice';

const EQUIVALENT_TYPES = TRAILER_CLASSIFICATION_EQUIVALENT_TYPES.map((value) => ({
  value,
  label: capitalize(value),
}));

interface Props {
  plan: SummaryPlan;
  /** `hasGoneOut` is false for a shift that only waits on its lineup. */
  afterSave: (hasGoneOut: boolean) => void;
}

export const NewTruckShiftForm = observer(function NewTruckShiftForm({ plan, afterSave }: Props) {
  const clock = useService(Clock);
  const move = useViewState(NewTruckShift, { plan });
  const form = useForm({
    model: move,
    submit: () => move.save(),
    afterSubmit: () => afterSave(move.hasGoneOut),
  });
  useHoldsOpen(form.isSubmitting);
  const { value: otherWork } = move.otherWork.current;
  const describe = useEngagementTexts();
  const busyWith = otherWork ? describe(otherWork) : [];

  return (
    <Form form={form} submitLabel="Move Truck" submittingLabel="Moving">
      <TruckFields form={form} truck={move.truck} />
      {busyWith.length > 0 && (
        <AlertBox tone="yellow">
          {joinPresent([move.truck.selectedDriver?.name, busyWith.join(', ')], ': ')}
        </AlertBox>
      )}

      <FormGrid>
        <DateTimeInput
          {...form.field('explicitNewShiftStartAt', { label: 'Start' })}
          timeZoneId={zoneOf(plan)}
          near={startOfMoveTo(plan, clock.now())}
        />
        <Select
          {...form.field('newShiftTrailerClassificationEquiValentType', { label: 'Equivalent trailers' })}
          options={EQUIVALENT_TYPES}
        />
        <NumberInput
          {...form.field('expectedMaterialTransactionTons', { label: 'Expected tons' })}
          suffix={<UseDefault of="tons" onClick={move.setTonsFromDefault} />}
        />
        <NumberInput
          {...form.field('expectedMaterialTransactionCount', { label: 'Expected loads' })}
          suffix={<UseDefault of="loads" onClick={move.setCountFromDefault} />}
        />
      </FormGrid>
      <TextArea {...form.field('newShiftDispatchInstructions', { label: 'Dispatch instructions' })} />

      <div className="flex flex-wrap gap-x-6 gap-y-2">
        <Checkbox
          {...form.field('isReadyToDispatch')}
          hint={!move.isApproved && 'The plan is not approved yet.'}
        />
        <Checkbox
          {...form.field('isAcceptingTender', { label: 'Accept the tender for the trucker' })}
          isDisabled={!move.isReadyToDispatch}
        />
        <Checkbox
          {...form.field('newShiftSuppressAutomatedShiftFeedback', { label: 'No automated feedback' })}
        />
      </div>
      <p className="text-xs text-ink-muted">
        {move.isReadyToDispatch
          ? 'The shift goes out at once, with any others of its lineup that are ready. The driver is assigned when the tender has been accepted.'
          : 'The shift waits on the lineup with its driver until somebody dispatches it. Its trailer is chosen after that.'}
      </p>
    </Form>
  );
});

function UseDefault({ of, onClick }: { of: string; onClick: () => void }) {
  return (
    <Btn size="xs" variant="ghost" aria-label={`Fill in a truck's share of the ${of}`} onClick={onClick}>
      Share
    </Btn>
  );
}

interface TruckFieldsProps {
  form: Pick<FormController<object>, 'fieldOf'>;
  truck: TruckChoice;
}

const TruckFields = observer(function TruckFields({ form, truck }: TruckFieldsProps) {
  const optionsOf = (trailers: typeof truck.trailerOptions, group: string) =>
    idOptions(trailers, 'number').map((option) => ({ ...option, group }));
  const { lastCoassignedTrailer: last } = truck;

  return (
    <FormGrid>
      <TruckerPicker
        {...form.fieldOf(truck, 'selectedTruckerId', { label: 'Trucker' })}
        onChange={truck.setTrucker}
        only={canWork}
      />
      <Select<string>
        {...form.fieldOf(truck, 'selectedDriverId', { label: 'Driver' })}
        {...loadingProps(truck.drivers)}
        isDisabled={!truck.selectedTruckerId}
        options={idOptions(truck.driverOptions, 'name')}
        isClearable
      />
      <Select<string>
        {...form.fieldOf(truck, 'selectedTrailerClassificationId', { label: 'Trailer class' })}
        isDisabled={!truck.selectedTruckerId}
        options={idOptions(truck.trailerClassificationOptions, 'name')}
        onChange={truck.setTrailerClassification}
        isClearable
      />
      <Select<string>
        {...form.fieldOf(truck, 'selectedTrailerId', { label: 'Trailer' })}
        {...loadingProps(truck.trailers)}
        isDisabled={!truck.selectedTruckerId}
        options={[
          ...optionsOf(last ? [last] : [], 'Pulled last'),
          ...optionsOf(truck.coassignedTrailers, 'Pulled before'),
          ...optionsOf(truck.otherTrailerOptions, 'Others'),
        ]}
        isClearable
      />
    </FormGrid>
  );
});
