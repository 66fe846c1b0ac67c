import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import type { RecordOf } from '@core/store/record-types';
import { LineupsAtAGlance } from '@features/lineups/lists/lineups-at-a-glance';
import { RecentOpenActionItems } from '@features/management/action-items/lists/recent-open-action-items';
import { hasActionItems } from '@features/management/action-items/responsible-organization';
import { isCompany } from '@features/management/companies/company';
import { OrganizationPraises } from '@features/management/praises/organization-praises';
import { MembershipOrgGroups } from '@features/shell/page-catalog/membership-org-groups';
import { SCOPES, scopesAround } from '@features/shell/page-catalog/scopes';
import { PageDirectory } from '@features/shell/page-directory/page-directory';
import { OrganizationRoute } from '@session/perspectives/organization-route';
import { SessionUser } from '@session/user/session-user';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { CustomerPlans } from '../customer-plans';
import { OrganizationGroups } from '../organization-groups';
import { OrganizationOverviewRoute } from './organization-overview.route';

type Organization = RecordOf<'organization'>;

/** The landing page of a branch, customer, trucker, developer or material supplier. */
export const OrganizationOverviewView = routeView(OrganizationOverviewRoute, ({ screen }) => {
  const route = useRoute(OrganizationRoute<Organization>);
  const scope = scopesAround(route.node).at(-1) ?? 'branch';
  const { label, icon } = SCOPES[scope];

  const withinBranch = route
    .use(MembershipOrgGroups)
    .groups.flatMap(({ orgs }) => orgs)
    .filter((org) => org.scope !== 'branch' && org.link.params.branch_id === route.id);

  return (
    <RecordPage
      from={route.modelTask}
      title={label}
      subtitle={label}
      icon={icon}
      header={(organization) => ({
        title: textAt(organization, 'companyName') ?? textAt(organization, 'name'),
        aside: scope === 'developer' ? undefined : <Newest of={organization} />,
      })}
    >
      {(organization) => (
        <>
          <LineupsAtAGlance scope={scope} organizationId={organization.id} />
          {scope === 'customer' && (
            <CustomerPlans
              customerId={organization.id}
              range={{ startOn: screen.startOn, endOn: screen.endOn }}
              onRangeChange={screen.setDateRange}
            />
          )}
          <Details
            organization={organization}
            showsContacts={!route.use(SessionUser).isPeersContactInfoHidden}
          />
          <PageDirectory scope={scope} />
          {scope === 'branch' && <OrganizationGroups orgs={withinBranch} />}
        </>
      )}
    </RecordPage>
  );
});

function Newest({ of: { modelName: type, id } }: { of: Organization }) {
  return (
    <>
      {hasActionItems(type) && <RecentOpenActionItems organization={{ type, id }} />}
      {isCompany(type) && <OrganizationPraises company={{ type, id }} />}
    </>
  );
}

const Details = observer(function Details({
  organization,
  showsContacts,
}: {
  organization: Organization;
  showsContacts: boolean;
}) {
  // Each type of organization has other fields, so a row shows only if it has a value.
  const rows = Object.entries({
    Branch: textAt(organization, 'broker.companyName'),
    Address: textAt(organization, 'companyAddress'),
    Phone: textAt(organization, 'phoneNumberFormatted'),
    'Time zone': organization.defaultTimeZoneId?.replaceAll('_', ' '),
    'Operations contact': showsContacts && organization.defaultOperationsContact?.name,
    'Financial contact': showsContacts && organization.defaultFinancialContact?.name,
    'Referred by': textAt(organization, 'truckerReferral.user.name'),
  }).filter(([, value]) => value);

  if (rows.length === 0) return null;

  return (
    <Card title="Details">
      {rows.map(([label, value]) => (
        <CardRow key={label} label={label}>
          {value}
        </CardRow>
      ))}
    </Card>
  );
});

function textAt(organization: Organization, path: string): string | undefined {
  const value = organization.getValue(path);

  return typeof value === 'string' && value ? value : undefined;
}
