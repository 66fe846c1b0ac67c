import { Link } from '@core/router/link';
import { useService } from '@core/services/use-service';
import { MembershipOrgGroups } from '@features/shell/page-catalog/membership-org-groups';
import { SCOPES } from '@features/shell/page-catalog/scopes';
import { Icon } from '@ui/icons/icon';
import { observer } from 'mobx-react-lite';
import { SIDEBAR_ROW } from './sidebar-page';

/** Lists the user's organizations in the sidebar while none of them is in view. */
export const OwnOrganizations = observer(function OwnOrganizations() {
  const organizations = useService(MembershipOrgGroups);
  const { own } = organizations;

  if (own.length === 0) return null;

  return (
    <div>
      <p className="flex h-7 items-center px-2 text-xs font-medium text-ink-subtle">Your organizations</p>
      <ul className="space-y-px">
        {own.map((org) => (
          <li key={org.key}>
            <Link {...org.link} title={organizations.distinctNameOf(org)} className={SIDEBAR_ROW}>
              <Icon name={SCOPES[org.scope].icon} className="text-ink-subtle" />
              <span className="truncate">{organizations.distinctNameOf(org)}</span>
            </Link>
          </li>
        ))}
      </ul>
    </div>
  );
});
