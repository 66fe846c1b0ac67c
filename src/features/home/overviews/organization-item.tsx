import { useService } from '@core/services/use-service';
import type { ListedOrganization } from '@features/shell/page-catalog/membership-org-groups';
import { PageCatalog } from '@features/shell/page-catalog/page-catalog';
import { SCOPES } from '@features/shell/page-catalog/scopes';
import { CircleIcon } from '@ui/badges/circle-icon';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ListItem } from '@ui/lists/list-item';
import { observer } from 'mobx-react-lite';

const MAIN_PAGES_LIMIT = 4;

/** A row that leads to an organization, and straight to its main pages. */
export const OrganizationItem = observer(function OrganizationItem({ org }: { org: ListedOrganization }) {
  const { icon } = SCOPES[org.scope];

  const mainPages = useService(PageCatalog)
    .pagesOf(org.scope, org.link.params)
    .filter((page) => page.isMain)
    .slice(0, MAIN_PAGES_LIMIT);

  const buttons = mainPages.map((page) => (
    <BtnLinkTo key={page.id} {...page.link} icon={page.icon} className="max-sm:[&_svg]:hidden">
      {page.title}
    </BtnLinkTo>
  ));

  return (
    <ListItem
      link={org.link}
      leading={<CircleIcon icon={icon} className="rounded-lg" />}
      title={org.name}
      subtitle={org.branchName}
      actions={buttons.length > 0 && buttons}
    />
  );
});
