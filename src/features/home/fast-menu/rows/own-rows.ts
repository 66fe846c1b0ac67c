import { Router } from '@core/router/router';
import type { App } from '@core/services/app';
import { MembershipOrgGroups } from '@features/shell/page-catalog/membership-org-groups';
import { SCOPES } from '@features/shell/page-catalog/scopes';
import { containsText } from '@lib/text/search';
import { SessionUser } from '@session/user/session-user';
import { isTitled } from '../is-titled';
import type { MenuRow } from '../menu-row';

const MIN_SEARCH_LENGTH = 3;

export function ownOrganizations(app: App, text: string): MenuRow[] {
  const groups = app.use(MembershipOrgGroups);

  return groups.own
    .filter(({ name }) => containsText(name, text))
    .map((org) => ({
      key: `organization-${org.key}`,
      group: 'My Orgs',
      title: org.name,
      isName: true,
      subtitle: groups.subtitleOf(org),
      icon: SCOPES[org.scope].icon,
      link: org.link,
    }));
}

export function ownPages(app: App, text: string): MenuRow[] {
  const params = { user_id: app.use(SessionUser).userId };
  const pages = [
    { title: 'Profile', icon: 'user', link: { to: 'browse.users.show', params } },
    { title: 'My Action Items', icon: 'action-item', link: { to: 'browse.users.show.action-items', params } },
    { title: 'Incidents Feed', icon: 'incident', link: { to: 'browse.incidents-feed' } },
  ] as const;

  return pages
    .filter(
      ({ title, link }) =>
        app.use(Router).hasScreen(link.to) && (text.length < MIN_SEARCH_LENGTH || isTitled(app, title, text)),
    )
    .map((page) => ({ ...page, key: `own-${page.title}`, group: 'My Options' }));
}
