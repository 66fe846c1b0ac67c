import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { useRecord } from '@data/loading/use-record';
import { Store } from '@data/store/store';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { roundTo } from '@lib/numbers/arithmetic';
import { formatPercentage } from '@lib/numbers/format-number';
import { FlashMessages } from '@platform/flash/flash-messages';
import { type CostShare, isPossible } from '@records/equipment-movements/cost-shares';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { TripCustomerCostAllocationForm } from './trip-customer-cost-allocation-form';

/** Edits how the cost of an equipment trip is split among its customers. */
export const TripCostAllocation = observer(function TripCostAllocation({ tripId }: { tripId: string }) {
  const store = useService(Store);

  const trip = useComputedTask(tripId, (id) =>
    store.find('equipment-movement-trip', id, {
      reload: true,
      include: 'broker,customer-cost-allocation',
    }),
  );

  return (
    <CardBody>
      <Loaded from={trip}>{(loaded) => <AllocationForm trip={loaded} />}</Loaded>
    </CardBody>
  );
});

const AllocationForm = observer(function AllocationForm({
  trip,
}: {
  trip: RecordOf<'equipment-movement-trip'>;
}) {
  const flashMessages = useService(FlashMessages);
  const model = useViewState(TripCustomerCostAllocationForm, {
    tripId: trip.id,
    allocation: trip.customerCostAllocation,
  });
  const form = useForm({
    model,
    submit: () => model.save(),
    afterSubmit: () => void flashMessages.success('The split was saved.'),
  });
  const { error } = form.field('details');

  return (
    <Form form={form} submitLabel="Save">
      <ul aria-label="Customers" className="grid max-w-xl grid-cols-1 gap-3">
        {model.details.map((share) => (
          <ShareRow key={share.customer_id} model={model} share={share} />
        ))}
      </ul>

      <div className="flex max-w-xl flex-wrap items-end justify-between gap-3">
        <div className="w-72 max-sm:w-full">
          <CustomerPicker
            label="Add a customer"
            branchId={trip.brokerId ?? ''}
            value={null}
            only={({ id }) => !model.details.some((share) => share.customer_id === id)}
            onChange={(id: string) => model.addToDetails(id)}
          />
        </div>
        <output className="tabular-nums">Total {formatPercentage(model.percentageTotal)}</output>
      </div>
      {error && <p className="text-sm text-danger-ink">{error}</p>}
    </Form>
  );
});

const ShareRow = observer(function ShareRow({
  model,
  share,
}: {
  model: TripCustomerCostAllocationForm;
  share: CostShare;
}) {
  const id = String(share.customer_id);
  const name = useRecord('customer', id)?.companyName ?? 'Customer';

  return (
    <li className="flex items-end gap-2">
      <div className="grow">
        <NumberInput
          label={name}
          suffix="%"
          value={roundTo(Number(share.percentage) * 100, 4)}
          error={isPossible(share) ? undefined : 'Enter a share from 0 to 100.'}
          onChange={(percent) => model.updateDetailPercentage(share.customer_id, String(percent ?? 0))}
        />
      </div>
      <Btn
        variant="ghost"
        icon="times"
        aria-label={`Remove ${name}`}
        onClick={() => model.removeDetail(share.customer_id)}
      />
    </li>
  );
});
