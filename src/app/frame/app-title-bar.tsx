import { Link } from '@core/router/link';
import { Router } from '@core/router/router';
import { useApp, useService } from '@core/services/use-service';
import { NotificationsToggle } from '@features/communications/notifications/notifications-toggle';
import { asNamed } from '@platform/translation/translated';
import { Scroller } from '@session/layout/scroller';
import { TitleBar, type TitleLevel } from '@session/layout/title-bar';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Icon } from '@ui/icons/icon';
import { iconNameFor } from '@ui/icons/icon-registry';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { SidebarToggle } from './app-sidebar';
import { FastMenuOpener, QuickMenuOpener } from './fast-menu-opener';
import { PageErrorsToggle } from './page-errors-toggle';
import { RelatedPages } from './related-pages';
import { useHasTabBar } from './use-has-tab-bar';
import { UserMenu } from './user-menu';
import { wayUp } from './way-up';

// All crumbs get the same share of the width, but a short one takes only what it needs. So long names are cut first.
const CRUMB =
  "flex max-w-max min-w-0 flex-1 items-center not-first:before:px-0.5 not-first:before:text-line-strong not-first:before:content-['/']";

/** Says where the user is: the whole trail on a wide screen, one step back on a phone. */
export const AppTitleBar = observer(function AppTitleBar() {
  const { title, trail, properties } = useService(TitleBar);
  const { tree } = useService(Router);
  const hasTabBar = useHasTabBar();
  const levels = wayUp(useApp());
  const back = levels.at(-1);

  // A page without a title of its own takes that of the level above it. The link back shows that title already.
  const ownTitle = title === back?.label ? '' : title;
  const ownName = trail.findLast((level) => level.label === title)?.name;

  // Some levels have no fixed title in the route tree. Their label is the name of a record.
  const isName = (label: string) =>
    trail.some((level) => level.label === label && tree.find(level.link.to)?.title !== label);
  const shown = (label: string, name?: string) => (name || isName(label) ? asNamed(name || label) : label);

  return (
    <header
      id="title-bar"
      className="sticky top-0 z-30 flex h-(--own-title-bar-height) shrink-0 items-center gap-2 border-b bg-canvas/85 px-1.5 pt-[env(safe-area-inset-top)] backdrop-blur-md md:px-3 print:hidden"
    >
      <SidebarToggle />

      <nav aria-label="Breadcrumbs" className="min-w-0 grow text-[0.8125rem] max-md:hidden">
        <ol className="flex items-center">
          {levels.map((level) => (
            <li key={level.link.to} className={CRUMB}>
              <UpLink
                level={level}
                className="truncate rounded-md px-1.5 py-1 text-ink-muted hover:bg-hover hover:text-ink"
              >
                {shown(level.label, level.name)}
              </UpLink>
            </li>
          ))}
          {ownTitle && (
            <li aria-current="page" className={CRUMB}>
              <span className="truncate px-1.5 font-medium">{shown(ownTitle, ownName)}</span>
            </li>
          )}
        </ol>
      </nav>

      <div className="-ml-2 flex min-w-0 grow items-center font-medium md:hidden">
        {back ? (
          <UpLink
            level={back}
            className="flex h-11 min-w-0 items-center gap-0.5 rounded-control pr-2 text-accent-ink"
          >
            <Icon name="chevron-left" size="lg" />
            <span className="sr-only">Back to </span>
            <span className="truncate">{shown(back.label, back.name)}</span>
          </UpLink>
        ) : (
          <span className="truncate px-1">{shown(title, ownName)}</span>
        )}
      </div>

      {properties.hasDirtyAttributes && <Badge tone="yellow">Unsaved changes</Badge>}
      <RelatedPages />
      <ScreenAction />
      <PageErrorsToggle />
      <FastMenuOpener hasButton={!hasTabBar} />
      <QuickMenuOpener />
      {!hasTabBar && <NotificationsToggle />}
      <UserMenu />
    </header>
  );
});

/** Links to a level above. This counts as going back, so a list opens where the user left it. */
function UpLink({
  level,
  className,
  children,
}: {
  level: TitleLevel;
  className: string;
  children: ReactNode;
}) {
  const router = useService(Router);
  const scroller = useService(Scroller);

  return (
    <Link
      {...level.link}
      aria-current={false}
      className={className}
      onClick={() => scroller.initiateBackTransitionForRoute(`#${router.resolve(level.link)?.path}`)}
    >
      {children}
    </Link>
  );
}

const ScreenAction = observer(function ScreenAction() {
  const { properties } = useService(TitleBar);
  const { actionLabel, actionIcon, actionRouteName, actionMethod } = properties;

  const look = {
    size: 'sm',
    icon: actionIcon ? iconNameFor(actionIcon) : undefined,
    'aria-label': actionLabel ?? actionIcon,
    children: actionLabel,
  } as const;

  if (actionRouteName)
    return <BtnLinkTo {...look} to={actionRouteName} params={properties.actionRouteArgs} />;
  if (!actionMethod) return null;

  return (
    <Btn
      {...look}
      isPending={properties.isActionRunning}
      isDisabled={properties.suppressEvents}
      onClick={actionMethod}
    />
  );
});
