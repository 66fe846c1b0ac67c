import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { countOf } from '@lib/text/pluralize';
import { isPresent, type Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { AlertBox } from '@ui/alerts/alert-box';
import { draftOf } from '@ui/forms/draft';
import { Form } from '@ui/forms/form';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { Switch } from '@ui/inputs/switch';
import { Dialog } from '@ui/overlays/dialog';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

type DriverDay = RecordOf<'trucker-shift-set'>;

interface Callbacks {
  afterSave?: (day: DriverDay) => void;
  onClose: () => void;
}

class DriverDayDraft extends draftOf(
  'trucker-shift-set',
  [
    'explicitPreTripMinutes',
    'explicitMobilizationBeforeMinutes',
    'odometerStartValue',
    'odometerEndValue',
    'odometerUnitOfMeasureExplicit',
    'isCustomerAmountConstraintEnabled',
    'isBrokerAmountConstraintEnabled',
  ],
  { from: ({ day }: { day: DriverDay }) => day },
) {
  readonly validations: Validations = validations(this, () => ({
    explicitPreTripMinutes: validates.number({ gte: 0, allowBlank: true }),
    explicitMobilizationBeforeMinutes: validates.number({ gte: 0, allowBlank: true }),
    odometerStartValue: validates.number({ gte: 0, allowBlank: true }),
    odometerEndValue: validates.number({ gte: this.odometerStartValue ?? 0, allowBlank: true }),
  }));

  *save(): Flow {
    yield* saveValidValues(this.props.day, this.changesTo(this.props.day));
  }
}

/** Edits a driver day without leaving the page. If the day is in the store, it shows at once and is reloaded meanwhile. */
export const DriverDayDialog = observer(function DriverDayDialog({
  driverDayId,
  ...callbacks
}: Callbacks & { driverDayId: string }) {
  const store = useService(Store);
  const load = useComputedTask(driverDayId, (id) => store.find('trucker-shift-set', id));

  return (
    <Dialog title="Edit Driver Day" onClose={callbacks.onClose}>
      <Loaded from={load}>
        {(day) =>
          day.canCurrentUserEdit ? (
            <DriverDayForm day={day} {...callbacks} />
          ) : (
            <AlertBox tone="blue">You may not change this driver day.</AlertBox>
          )
        }
      </Loaded>
    </Dialog>
  );
});

const defaultHint = (minutes: Maybe<number>) =>
  isPresent(minutes) ? `${countOf(minutes, 'minute')} if left empty` : undefined;

const DriverDayForm = observer(function DriverDayForm({
  day,
  afterSave,
  onClose,
}: Callbacks & { day: DriverDay }) {
  const { isMemberOfBranch } = useService(SessionUser);
  const form = useForm({
    model: useViewState(DriverDayDraft, { day }),
    afterSubmit() {
      afterSave?.(day);
      onClose();
    },
  });

  return (
    <Form form={form} onCancel={onClose}>
      <FormGrid columns={2}>
        <NumberInput {...form.field('explicitPreTripMinutes', { label: 'Pre-trip minutes' })} />
        <NumberInput
          {...form.field('explicitMobilizationBeforeMinutes', { label: 'Minutes to the start site' })}
          hint={defaultHint(day.calculatedMobilizationBeforeMinutes)}
        />
        <NumberInput {...form.field('odometerStartValue', { label: 'Odometer at start' })} />
        <NumberInput {...form.field('odometerEndValue', { label: 'Odometer at end' })} />
      </FormGrid>
      <Select<string>
        {...form.field('odometerUnitOfMeasureExplicit', { label: 'Odometer unit' })}
        options={keyOptions(['mile', 'kilometer'])}
        blankLabel="Default"
        isClearable
      />
      {isMemberOfBranch && (
        <>
          <Switch
            {...form.field('isCustomerAmountConstraintEnabled', {
              label: "Apply the customer's daily minimum",
            })}
          />
          <Switch
            {...form.field('isBrokerAmountConstraintEnabled', { label: "Apply the trucker's daily minimum" })}
          />
        </>
      )}
    </Form>
  );
});
