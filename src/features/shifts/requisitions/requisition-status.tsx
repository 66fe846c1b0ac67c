import { useService } from '@core/services/use-service';
import { compact } from '@lib/values/presence';
import { AlertBox } from '@ui/alerts/alert-box';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';
import { mergeFulfillmentErrors, type Requisition, Requisitions } from './requisitions';

export const RequisitionStatus = observer(function RequisitionStatus({
  requisition,
}: {
  requisition: Requisition;
}) {
  const [label, tone] =
    requisition.status === 'open'
      ? (['Working', 'blue'] as const)
      : requisition.hasErrors
        ? (['Not fulfilled', 'red'] as const)
        : (['Fulfilled', 'green'] as const);

  return (
    <Badge hasDot tone={tone}>
      {label}
    </Badge>
  );
});

export const FulfillmentErrors = observer(function FulfillmentErrors({ of }: { of: readonly Requisition[] }) {
  return (
    <ul className="wrap-anywhere">
      {[...mergeFulfillmentErrors(of)].map(([topic, items]) => (
        <li key={topic}>{items.length > 0 ? `${topic}: ${items.join(', ')}` : topic}</li>
      ))}
    </ul>
  );
});

/** Shows why the latest requests for these shifts' time cards have failed. Shows nothing if none has. */
export const RequisitionInfo = observer(function RequisitionInfo({
  shiftIds,
}: {
  shiftIds: readonly string[];
}) {
  const requisitions = useService(Requisitions);
  const failed = compact(shiftIds.map((id) => requisitions.newestOf(id))).filter(
    ({ hasErrors }) => hasErrors,
  );
  if (failed.length === 0) return null;

  return (
    <AlertBox tone="red" icon="auto-time-card" role="alert" title="The time card could not be made">
      <FulfillmentErrors of={failed} />
    </AlertBox>
  );
});
