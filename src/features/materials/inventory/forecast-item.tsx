import { useService } from '@core/services/use-service';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { InventoryChange } from '@records/inventory/inventory-change';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { ListItem } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';

export function tonsOf(amount: Maybe<number>): string {
  return `${formatNumber(amount, { precision: 0 })} tons`;
}

interface Props {
  change: InventoryChange;
  /** Whether to show the forecast's site and material. A list of several stocks needs them. */
  namesStock?: boolean;
}

/** A forecast in a list. It links to the page of its movements. */
export const ForecastItem = observer(function ForecastItem({ change, namesStock }: Props) {
  const formatWhen = useFormatWhen();
  const { timeZoneId: timeZone } = useService(NavHierarchy);
  const until = formatWhen(change.estimateAt, { timeZone });

  // A stock can have two forecasts for the same time. The newer one starts from the newer estimate.
  const calculated = change.calculatedAt && `calculated ${formatWhen(change.calculatedAt, { timeZone })}`;
  const stock = joinPresent(
    [change.materialType?.displayName ?? 'Unknown material', change.materialSite?.name],
    ' · ',
  );

  return (
    <ListItem
      link={{ to: '~inventory-changes.show', params: { inventory_change_id: change.id } }}
      title={namesStock ? stock : until}
      subtitle={<Facts of={[namesStock ? `Until ${until}` : 'Forecast', calculated]} />}
      aside={change.calculatedAt ? tonsOf(change.endingAmountTons) : <Badge>Being calculated</Badge>}
    />
  );
});
