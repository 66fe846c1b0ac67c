import { useRoute } from '@core/router/use-route';
import type { RecordOf } from '@core/store/record-types';
import { LineupsAtAGlance } from '@features/lineups/lists/lineups-at-a-glance';
import { PageDirectory } from '@features/shell/page-directory/page-directory';
import { OrganizationRoute } from '@session/perspectives/organization-route';
import { SessionUser } from '@session/user/session-user';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { MembershipOrgGroups } from '@ui/sidebar/membership-org-groups';
import { SCOPES, scopesAround } from '@ui/sidebar/scopes';
import { observer } from 'mobx-react-lite';
import { OrganizationGroups } from '../organization-groups';

type Organization = RecordOf<'organization'>;

/** The landing page of a branch, customer, trucker, developer or material supplier. */
export const OrganizationOverviewView = observer(function OrganizationOverviewView() {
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
      })}
    >
      {(organization) => (
        <>
          <LineupsAtAGlance scope={scope} organizationId={organization.id} />
          <PageDirectory scope={scope} />
          {scope === 'branch' && <OrganizationGroups orgs={withinBranch} />}
          <Details
            organization={organization}
            showsContacts={!route.use(SessionUser).isPeersContactInfoHidden}
          />
        </>
      )}
    </RecordPage>
  );
});

const Details = observer(function Details({
  organization,
  showsContacts,
}: {
  organization: Organization;
  showsContacts: boolean;
}) {
  // The kinds differ in what they record, so a row shows only where it has a value.
  const rows = Object.entries({
    Branch: textAt(organization, 'broker.companyName'),
    Address: textAt(organization, 'companyAddress'),
    Phone: textAt(organization, 'phoneNumberFormatted'),
    'Time zone': organization.defaultTimeZoneId?.replaceAll('_', ' '),
    'Operations contact': showsContacts && textAt(organization, 'defaultOperationsContact.name'),
    'Financial contact': showsContacts && textAt(organization, 'defaultFinancialContact.name'),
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
