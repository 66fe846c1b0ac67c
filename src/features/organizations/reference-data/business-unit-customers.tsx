import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { LinkedRecords } from '@features/record-controls/linked-records/linked-records';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { observer } from 'mobx-react-lite';

const LINK = 'business-unit-customer';

/**
 * Edits the customers for which a business unit works. Their new plans belong to it, and lists of customers can be grouped by it.
 */
export const BusinessUnitCustomers = observer(function BusinessUnitCustomers({
  unit,
}: {
  unit: RecordOf<'business-unit'>;
}) {
  const store = useService(Store);

  const addTask = useTask(function* (customerId: string | null) {
    if (customerId)
      yield* trySave(store.create(LINK, { businessUnit: unit, customerId }), {}, { include: 'customer' });
  });

  return (
    <LinkedRecords
      title="Customers"
      subtitle="New plans of these customers start in this business unit."
      icon="customer"
      type={LINK}
      query={{ filter: { 'business-unit': unit.id }, include: 'customer' }}
      holds={({ businessUnitId }) => businessUnitId === unit.id}
      nameOf={({ customer }) => customer?.companyName}
      failureMessage="There was a problem removing the customer"
    >
      {(links) => (
        <CustomerPicker
          label="Add a customer"
          blankLabel="Add a customer"
          isLabelHidden
          only={(customer) => links.every(({ customerId }) => customerId !== customer.id)}
          value={null}
          onChange={addTask.start}
        />
      )}
    </LinkedRecords>
  );
});
