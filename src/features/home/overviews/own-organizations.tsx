import { useService } from '@core/services/use-service';
import { MembershipOrgGroups } from '@features/shell/page-catalog/membership-org-groups';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { observer } from 'mobx-react-lite';
import { MembershipsLoaded } from './memberships-loaded';
import { OrganizationItem } from './organization-item';

/** The organizations of which the user is a member, with their main pages. */
export const OwnOrganizations = observer(function OwnOrganizations() {
  const { own } = useService(MembershipOrgGroups);

  return (
    <MembershipsLoaded>
      <Card
        title="Your Organizations"
        actions={
          <BtnLinkTo variant="ghost" to="browse.index">
            All
          </BtnLinkTo>
        }
      >
        <List>
          {own.map((org) => (
            <OrganizationItem key={org.key} org={org} />
          ))}
        </List>
      </Card>
    </MembershipsLoaded>
  );
});
