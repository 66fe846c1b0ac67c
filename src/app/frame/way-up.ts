import { Admission } from '@core/router/admission';
import { Router } from '@core/router/router';
import type { App } from '@core/services/app';
import { SCOPES, type ScopeName, scopesAround } from '@features/shell/page-catalog/scopes';
import { TitleBar, type TitleLevel } from '@session/layout/title-bar';
import { SessionUser } from '@session/user/session-user';

const HOME: TitleLevel = { label: 'Home', link: { to: 'browse' } };

const isMemberOfBranch = (user: SessionUser) => user.isMemberOfBranch;
const isAdmin = (user: SessionUser) => user.isAdmin;

/** The users who may see the lists above a scope. For all others, the level above is the home page. */
const MAY_GO_ABOVE: Partial<Record<ScopeName, (user: SessionUser) => boolean>> = {
  branch: isAdmin,
  user: isAdmin,
  customer: isMemberOfBranch,
  trucker: isMemberOfBranch,
  developer: isMemberOfBranch,
  materialSupplier: isMemberOfBranch,
};

/** The levels above the current page that this user can go to, from the top down. A screen may name its own. */
export function wayUp(app: App): TitleLevel[] {
  const router = app.use(Router);
  const { trail, properties } = app.use(TitleBar);

  const { backLabel = 'Back', backRouteName } = properties;
  if (backRouteName) return [{ label: backLabel, link: { to: backRouteName } }];

  const page = router.current?.node;

  const ceiling = scopesAround(page).findLast(
    (scope) => MAY_GO_ABOVE[scope]?.(app.use(SessionUser)) === false,
  );
  const within = trail.filter(({ link }) => !ceiling || link.to.startsWith(SCOPES[ceiling].route));

  return [...(router.isActive('now') ? [] : [HOME]), ...within].filter(({ link }) => {
    const target = router.tree.find(link.to)?.leaf;
    if (!target || !app.use(Admission).isOpen(link)) return false;

    // Leave out a level that only redirects to the current page.
    return (target.redirect ? target.find(target.redirect)?.leaf : target) !== page;
  });
}
