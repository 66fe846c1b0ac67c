import { routeView } from '@core/router/route-view';
import { companyOf } from '@features/management/companies/company';
import { markdownText } from '@lib/markup/markdown-text';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Tabs } from '@ui/navigation/tabs';
import { PageLayout } from '@ui/page/page-layout';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { OpenDoorTeam } from '../open-door-team';
import { IssuesRoute } from './issues.route';

const TABS = [
  { id: 'issues', label: 'Issues' },
  { id: 'team', label: 'Team' },
] as const;

export const IssuesView = routeView(IssuesRoute, ({ route, screen, modelTask }) => {
  const formatWhen = useFormatWhen();
  const view = screen.selectedView === 'team' ? 'team' : 'issues';

  return (
    <PageLayout
      title="Open Door Issues"
      subtitle="Raise a concern with the open door team"
      icon="inbox"
      actions={
        <BtnLinkTo to="~open-door-issues.new" variant="primary" icon="plus">
          New Issue
        </BtnLinkTo>
      }
    >
      <Tabs
        aria-label="Open door"
        tabs={TABS}
        selected={view}
        onSelect={(id) => screen.changeParam('selectedView', id)}
      >
        {view === 'team' ? (
          <OpenDoorTeam company={companyOf(route)} />
        ) : (
          <div className="grid grid-cols-1 gap-4">
            <ListFilters screen={screen} />
            <LoadedList
              aria-label="Issues"
              from={modelTask}
              empty={emptyOrNoMatches(screen, { icon: 'inbox', title: 'No open door issues' })}
            >
              {(issue) => (
                <ListItem
                  link={{ to: '~open-door-issues.show', params: { open_door_issue_id: issue.id } }}
                  title={
                    <span className="line-clamp-2 wrap-anywhere">
                      {markdownText(issue.description) || `Issue #${issue.id}`}
                    </span>
                  }
                  subtitle={
                    <Facts of={[issue.reportedBy?.name, formatWhen(issue.createdAt, { isDayOnly: true })]} />
                  }
                  aside={<StatusBadge status={issue.status} />}
                />
              )}
            </LoadedList>
          </div>
        )}
      </Tabs>
    </PageLayout>
  );
});
