import type { RouteName } from '@core/router/route-name';
import { useService } from '@core/services/use-service';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { CUSTOMER } from '@session/navigation/perspectives';
import type { IconSource } from '@ui/icons/icon';
import { NavTab, NavTabs } from '@ui/navigation/nav-tabs';
import { observer } from 'mobx-react-lite';

const OPTIONS: readonly { label: string; to: RouteName; help: string; icon: IconSource }[] = [
  {
    label: 'Assign',
    to: `${CUSTOMER}.crew-calendar.index`,
    help: 'Assign labor and equipment to requirements for all plans',
    icon: 'calendar',
  },
  {
    label: 'The Board',
    to: `${CUSTOMER}.board`,
    help: 'Single view to look at all your projects and',
    icon: 'table',
  },
  {
    label: 'Monitor',
    to: `${CUSTOMER}.crew-calendar.request-monitoring`,
    help: 'Monitor crew requirements vs available resources on the organization',
    icon: 'monitor',
  },
];

/** Links the screens on which a customer's crews are scheduled. */
export const CrewNav = observer(function CrewNav({ customerId }: { customerId?: Maybe<string> }) {
  const nav = useService(NavHierarchy);
  const customer = customerId ?? nav.customerId;
  if (!nav.branchId || !customer) return null;

  const params = { branch_id: nav.branchId, customer_id: customer };

  return (
    <NavTabs aria-label="Crew scheduling">
      {OPTIONS.map(({ label, to, help, icon }) => (
        <NavTab key={label} link={{ to, params }} icon={icon} label={<span title={help}>{label}</span>} />
      ))}
    </NavTabs>
  );
});
