import { refusal } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { orIfRefused } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Shift } from '@features/shifts/frame/shift';
import { formatJobName } from '@lib/labels/job-labels';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { Card, CardBody } from '@ui/cards/card';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const INCLUDES = [
  'seller-operations-contact',
  'accepted-trucker',
  'trailer',
  'tractor',
  'tender',
  'material-transactions',
  'accepted-broker-tender-job-schedule-shift',
  'trailer.trailer-classification',
  'time-cards',
  'time-cards.tender-job-schedule-shift',
  'job-schedule-shift',
  'job-schedule-shift.job',
  'job-schedule-shift.job.job-site',
  'job-schedule-shift.job.job-production-plan',
  'job-schedule-shift.job.job-production-plan.customer',
];

type DriverDay = RecordOf<'trucker-shift-set'>;

/** Returns the working shift with this id. Throws the reason if that shift cannot join the day. */
function* findAttachableShift(driverDay: DriverDay, id: string): Flow<Shift> {
  const query = { reload: true, include: INCLUDES };
  const find = () => driverDay.use(Store).find('tender-job-schedule-shift', id, query);
  const found = /^\d+$/.test(id) ? yield* orIfRefused(find(), undefined) : undefined;
  const shift = found?.brokerShift;

  if (!shift) throw refusal(`Unable to locate shift with id ${id}`);
  if (shift.truckerId !== driverDay.truckerId)
    throw refusal(`Shift with id ${id} belongs to different trucker.`);

  yield* shift.load('sellerOperationsContact');
  const verdict = driverDay.checkAttachable(shift);
  if (typeof verdict === 'string') throw refusal(verdict);

  return shift;
}

interface Props {
  driverDay: DriverDay;
  /** Reload the day here, and close the card. */
  afterSave: () => void;
  onCancel: () => void;
}

/** Adds a shift to a driver day by its id: first shows what was found, then adds it. */
export const AttachShift = observer(function AttachShift({ driverDay, afterSave, onCancel }: Props) {
  const formatWhen = useFormatWhen();
  const [found, setFound] = useState<{ id: string; shift: Shift }>();
  const values = useFormValues({ attachableShiftId: '' });
  const id = values.attachableShiftId.trim();
  const shift = found?.id === id ? found.shift : undefined;

  const form = useForm({
    model: values,
    rules: () => ({ attachableShiftId: validates.presence() }),
    // The button first finds the shift and then adds it. So a double click must not add a shift that the user has not seen.
    isNew: true,
    *submit(): Flow {
      if (!shift) return setFound({ id, shift: yield* findAttachableShift(driverDay, id) });

      // Sends the id that the user has typed. If it is a customer's shift, the server finds the working shift.
      yield* saveValues(driverDay, { newShiftIds: [id] });
      afterSave();
    },
  });

  return (
    <Card title="Attach a Shift">
      <CardBody>
        <Form
          form={form}
          label="Attach a shift"
          submitLabel={shift ? 'Add Shift' : 'Find Shift'}
          onCancel={onCancel}
        >
          <TextInput {...form.field('attachableShiftId', { label: 'Shift ID' })} />
          {shift && (
            <AlertBox tone="blue" title={formatJobName(shift.jobProductionPlan)}>
              <Facts of={[formatWhen(shift.startAt, { timeZone: zoneOf(shift) }), shift.driver?.name]} />
            </AlertBox>
          )}
        </Form>
      </CardBody>
    </Card>
  );
});
