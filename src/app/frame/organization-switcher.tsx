import { useService } from '@core/services/use-service';
import { MembershipOrgGroups } from '@features/shell/page-catalog/membership-org-groups';
import { type ScopeName, SCOPES } from '@features/shell/page-catalog/scopes';
import { joinPresent } from '@lib/text/join';
import { Theme } from '@session/layout/theme';
import { TitleBar } from '@session/layout/title-bar';
import { SessionUser } from '@session/user/session-user';
import { Icon } from '@ui/icons/icon';
import { Menu, MenuItem, MenuSection, MenuSeparator } from '@ui/overlays/menu';
import { observer } from 'mobx-react-lite';
import { Button } from 'react-aria-components';
import { PRODUCT_NAME } from '../start-up/use-document-state';

/** The home page lists the organizations beyond these. */
const LISTED_PER_KIND = 5;

/** Heads the sidebar with the organization in view, and opens the user's others. */
export const OrganizationSwitcher = observer(function OrganizationSwitcher({ scope }: { scope: ScopeName }) {
  const organizations = useService(MembershipOrgGroups);
  const { groups } = organizations;
  const { isAdmin } = useService(SessionUser);
  const { logoSvg } = useService(Theme);
  const { name, kind } = useScopeHeading(scope);

  const trigger = (
    <Button className="flex h-11 w-full cursor-pointer items-center gap-2.5 rounded-control px-1.5 text-left focus-inset hover:bg-hover aria-expanded:bg-pressed">
      <span className="sr-only">Switch organization: </span>
      <img
        alt=""
        src={`data:image/svg+xml;base64,${logoSvg}`}
        className="size-7 shrink-0 rounded-md object-contain"
      />
      <span className="min-w-0 grow">
        <span translate="no" title={name} className="block truncate text-[0.8125rem]/4 font-semibold">
          {name}
        </span>
        {kind && <span className="block truncate text-xs/4 text-ink-subtle">{kind}</span>}
      </span>
      <Icon name="chevrons-up-down" size="sm" className="text-ink-subtle" />
    </Button>
  );

  return (
    <div className="mb-2 flex h-(--own-title-bar-height) shrink-0 items-center border-b px-1.5 pt-[env(safe-area-inset-top)]">
      <Menu trigger={trigger} placement="bottom start">
        <MenuItem icon="today" link={{ to: 'now' }}>
          Now
        </MenuItem>
        <MenuItem icon="home" link={{ to: 'browse' }}>
          Home
        </MenuItem>
        {isAdmin && (
          <MenuItem icon="shield" link={{ to: 'browse.admin' }}>
            Admin
          </MenuItem>
        )}
        {groups.some(({ orgs }) => orgs.length > 0) && <MenuSeparator />}

        {groups
          .filter(({ orgs }) => orgs.length > 0)
          .map((group) => (
            <MenuSection key={group.scope} title={SCOPES[group.scope].label}>
              {group.orgs.slice(0, LISTED_PER_KIND).map((org) => (
                <MenuItem key={org.key} icon={SCOPES[org.scope].icon} link={org.link} isName>
                  {organizations.distinctNameOf(org)}
                </MenuItem>
              ))}
              {group.orgs.length > LISTED_PER_KIND && (
                <MenuItem icon="ellipsis-h" link={{ to: 'browse' }}>
                  {`${group.orgs.length - LISTED_PER_KIND} more`}
                </MenuItem>
              )}
            </MenuSection>
          ))}
      </Menu>
    </div>
  );
});

function useScopeHeading(scope: ScopeName): { name: string; kind?: string } {
  const { trail } = useService(TitleBar);
  const { branch, customer, isMemberOfBranch } = useService(SessionUser);
  const organizations = useService(MembershipOrgGroups);
  const { route, label } = SCOPES[scope];

  if (scope === 'home') return { name: PRODUCT_NAME };
  if (scope === 'admin') return { name: PRODUCT_NAME, kind: label };

  // The branch's staff know customers by their account numbers.
  const number =
    scope === 'customer' &&
    isMemberOfBranch &&
    customer?.brokerCustomerVendor?.externalAccountingBrokerCustomerId;

  const name = trail.find(({ link }) => link.to === route)?.label ?? '…';
  const kind = number ? `${label} #${number}` : label;
  const branchName = organizations.isAtSeveralBranches(name, scope) && branch?.companyName;

  return { name, kind: joinPresent([kind, branchName], ' · ') };
}
