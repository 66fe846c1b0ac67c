import { routeView } from '@core/router/route-view';
import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown, WHEN_USER_RETURNS } from '@data/polling/use-refresh-while-shown';
import { IncidentRow } from '@features/incidents/lists/list/incident-row';
import { Card } from '@ui/cards/card';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { LoadedList } from '@ui/lists/loaded-list';
import { Tabs } from '@ui/navigation/tabs';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { cn } from '@ui/theme/cn';
import { FeedIncident } from '../feed-incident';
import { IncidentsFeed } from '../incidents-feed';
import { IncidentsFeedRoute } from './incidents-feed.route';

const TABS = [
  { id: 'all', label: 'All' },
  { id: 'mine', label: 'Assigned to Me' },
  { id: 'following', label: 'Following' },
];

export const IncidentsFeedView = routeView(IncidentsFeedRoute, ({ screen }) => {
  const feed = useViewState(IncidentsFeed, { screen });
  const { incidents, selected } = feed;
  useRefreshWhileShown(feed.pages, { every: WHEN_USER_RETURNS });

  return (
    <PageLayout
      title="Incidents Feed"
      subtitle="Read one after another, and close what is settled"
      icon="incident"
      width="full"
      toolbar={<ListFilters screen={screen} shownCount={3} />}
    >
      <Tabs
        aria-label="Whose incidents"
        tabs={TABS}
        selected={screen.selectedTab}
        onSelect={(tab) => screen.changeParam('selectedTab', tab)}
      >
        <div className={cn('grid grid-cols-1 items-start gap-4', incidents.length > 0 && 'lg:grid-cols-2')}>
          <div className={cn(selected && 'max-lg:hidden')}>
            <LoadedList
              aria-label="Incidents"
              from={feed.pages}
              items={incidents}
              empty={emptyOrNoMatches(screen, { icon: 'incident', title: 'No incidents' })}
            >
              {(incident) => (
                <IncidentRow
                  incident={incident}
                  isSelected={incident === selected}
                  onClick={() => feed.select(incident)}
                />
              )}
            </LoadedList>
          </div>

          <section aria-label="Selected incident" className="top-title-bar lg:sticky">
            {selected && <FeedIncident feed={feed} incident={selected} />}
            <FailedPart from={feed.unlisted} />
            {!selected && incidents.length > 0 && (
              <Card className="max-lg:hidden">
                <EmptyState
                  icon="incident"
                  title="Choose an incident"
                  description="Read it, close it, and go on to the next."
                />
              </Card>
            )}
          </section>
        </div>
      </Tabs>
    </PageLayout>
  );
});
