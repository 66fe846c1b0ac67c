/*
 * Shows who has access to a branch: figures on top, then one table row per membership. The
 * memberships decide when the page appears; the contacts arrive through a separate loadable, fill
 * two columns later and report their own failure without hiding the rest. The Users figure counts
 * distinct users, while the figures beside it count memberships, so a person with three
 * memberships adds one to the first and three across the kinds.
 */
import type { RouteName } from '@core/router/route-name';
import { routeView } from '@core/router/route-view';
import type { RecordOf } from '@core/store/record-types';
import { formatKey } from '@lib/labels/key-labels';
import { uniq } from '@lib/lists/uniq';
import { formatNumber } from '@lib/numbers/format-number';
import { compact } from '@lib/values/presence';
import { organizationLink } from '@records/memberships/organization-link';
import { organizationName } from '@records/organizations/organization-name';
import type { OrganizationType } from '@session/navigation/perspectives';
import { CardCell } from '@ui/cards/card-cells';
import { TextLink } from '@ui/navigation/text-link';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { FailedPart } from '@ui/states/failed-part';
import { DataTable } from '@ui/tables/data-table';
import { BranchUsersRoute } from './branch-users.route';

type Membership = RecordOf<'membership'>;

/**
 * The kind is only encoded in the model name: 'material-supplier-membership' gives
 * 'material-supplier'. The cast is unchecked, so a membership model with another name pattern
 * would pass through as a wrong kind.
 */
const kindOf = ({ modelName }: Membership) => modelName.replace(/-membership$/, '') as OrganizationType;

/** Returns the link to a membership. It leads to the page below the branch in view, because a membership may have no branch. */
function membershipLink(membership: Membership, brokerId: string | null) {
  const { organizationId } = membership;
  // The organization's route and parameters form the stem. The membership page hangs below it,
  // which is why the route name is extended and membership_id is added to the parameters.
  const { to, params } = organizationLink(kindOf(membership), { brokerId, organizationId });

  return {
    to: `${to ?? ''}.memberships.show` as RouteName,
    params: { ...params, membership_id: membership.id },
  };
}

export const BranchUsersView = routeView(BranchUsersRoute, ({ route, modelTask }) => {
  const { contacts } = route;
  // Until the contacts are loaded their value is undefined, which makes an empty set. Membership
  // is tested by object identity, so this relies on both loads yielding the same organization
  // objects.
  const withContacts = new Set<Membership['organization']>(contacts.value);
  // Gives the organization only once it has been loaded with its contacts. Both contact columns go
  // through this, so they stay blank until then instead of reading relations that have not been
  // fetched.
  const contactsOf = ({ organization }: Membership) =>
    withContacts.has(organization) ? organization : undefined;

  return (
    <ReportPage
      title="Users by Organization"
      subtitle="Who works for which company"
      icon="users"
      from={modelTask}
      isEmpty={(memberships) => memberships.length === 0}
      empty={{ title: 'No users', description: 'Nobody has access to this branch yet.' }}
    >
      {(memberships) => (
        <>
          <FailedPart heading="Some contacts could not be loaded" from={contacts} />
          <Figures>
            <CardCell label="Users">
              {formatNumber(uniq(compact(memberships.map(({ userId }) => userId))).length)}
            </CardCell>
            {(['broker', 'customer', 'trucker'] as const).map((kind) => (
              <CardCell key={kind} label={`${kind === 'broker' ? 'Branch' : formatKey(kind)} Memberships`}>
                {formatNumber(memberships.filter((membership) => kindOf(membership) === kind).length)}
              </CardCell>
            ))}
          </Figures>
          <DataTable
            title="Memberships"
            isExportable
            rows={memberships}
            columns={[
              {
                header: 'User',
                // The value stays undefined for a user without a name, while the cell shows
                // 'Unnamed' so that the link still has text to click.
                value: ({ user }) => user?.name,
                cell: (membership) => (
                  <TextLink {...membershipLink(membership, route.param('branch_id'))}>
                    {membership.user?.name ?? 'Unnamed'}
                  </TextLink>
                ),
              },
              {
                header: 'Organization',
                // A membership without an organization gets a blank cell, and organizationName is
                // not called for it.
                value: ({ organization }) => organization && organizationName(organization),
                wraps: true,
              },
              {
                header: 'Type',
                isWideOnly: true,
                // The model calls a branch 'broker', so that kind is renamed here as it is in the
                // figures above. Other kinds take their label from formatKey.
                value: (membership) => {
                  const kind = kindOf(membership);
                  return kind === 'broker' ? 'Branch' : formatKey(kind);
                },
              },
              { header: 'Role', isWideOnly: true, value: ({ kind }) => formatKey(kind) },
              {
                header: 'Operations Contact',
                // The chain ends in undefined if the contacts are not loaded or the organization
                // has no such contact. Both look the same in the table.
                value: (membership) => contactsOf(membership)?.defaultOperationsContact?.name,
                isWideOnly: true,
              },
              {
                header: 'Financial Contact',
                value: (membership) => contactsOf(membership)?.defaultFinancialContact?.name,
                isWideOnly: true,
              },
            ]}
          />
        </>
      )}
    </ReportPage>
  );
});
