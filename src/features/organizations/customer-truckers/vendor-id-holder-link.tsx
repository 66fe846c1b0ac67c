import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { CUSTOMER } from '@session/navigation/perspectives';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';

interface Props {
  customerId: Maybe<string>;
  truckerId: string;
}

/** Links to the trucker that already has the wanted vendor id. */
export const VendorIdHolderLink = observer(function VendorIdHolderLink({ customerId, truckerId }: Props) {
  const store = useService(Store);

  const { value: link } = useComputedTask([customerId, truckerId], function* ([customer, trucker]) {
    if (!customer) return undefined;

    const [found] = yield* store.query('customer-trucker', {
      filter: { customer, trucker },
      include: 'customer',
      page: { limit: 1 },
    });
    return found;
  });

  return (
    link && (
      <TextLink
        to={`${CUSTOMER}.truckers.show.edit`}
        params={{
          branch_id: link.customer?.brokerId ?? '',
          customer_id: customerId ?? '',
          customer_trucker_id: link.id,
        }}
      >
        Open that trucker’s vendor ID
      </TextLink>
    )
  );
});
