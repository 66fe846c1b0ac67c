import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { CUSTOMER } from '@session/navigation/perspectives';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';

interface Props {
  model: RecordOf<'customer-vendor'>;
  /** "message#5", where 5 is a trucker's id. */
  errorStringMessage: string;
}

/** A server's message about another trucker, as a link to that trucker's vendor id. */
export const CustomerVendorErrorLink = observer(function CustomerVendorErrorLink({
  model,
  errorStringMessage,
}: Props) {
  const store = useService(Store);
  const [errorString, trucker] = errorStringMessage.split('#');
  const customer = model.organizationId;

  const { value: link } = useComputedTask([customer, trucker], function* () {
    if (!customer || !trucker) return undefined;

    const [found] = yield* store.query('customer-trucker', {
      filter: { customer, trucker },
      include: 'customer',
      page: { limit: 1 },
    });
    return found;
  });

  return (
    <p role="alert" className="text-danger-ink">
      {link ? (
        <TextLink
          to={`${CUSTOMER}.truckers.show.edit`}
          params={{
            branch_id: link.customer?.brokerId ?? '',
            customer_id: customer ?? '',
            customer_trucker_id: link.id,
          }}
        >
          {errorString}
        </TextLink>
      ) : (
        errorString
      )}
    </p>
  );
});
