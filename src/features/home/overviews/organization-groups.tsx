import type { ListedOrganization } from '@features/shell/page-catalog/membership-org-groups';
import { SCOPES } from '@features/shell/page-catalog/scopes';
import { groupToMap } from '@lib/lists/group-by';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { OrganizationItem } from './organization-item';

/** A card for each kind that is among the organizations. */
export function OrganizationGroups({ orgs }: { orgs: readonly ListedOrganization[] }) {
  return [...groupToMap(orgs, (org) => org.scope)].map(([scope, ofKind]) => (
    <Card key={scope} title={SCOPES[scope].label}>
      <List>
        {ofKind.map((org) => (
          <OrganizationItem key={org.key} org={org} />
        ))}
      </List>
    </Card>
  ));
}
