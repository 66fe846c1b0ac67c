import { routeView } from '@core/router/route-view';
import { sortBy } from '@lib/lists/sort-by';
import { Btn } from '@ui/buttons/btn';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { Switch } from '@ui/inputs/switch';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { TrackerTable } from '../tracker-table';
import { TrackerRoute } from './tracker.route';

export const TrackerView = routeView(TrackerRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Action Item Tracker"
    subtitle="What is open, in the order in which it matters"
    icon="action-item"
    width="full"
    toolbar={
      <ListFilters screen={screen}>
        <Switch
          label="Unfold all"
          value={screen.isShowingSummaries}
          onChange={(isOn) => (screen.isShowingSummaries = isOn)}
        />
      </ListFilters>
    }
  >
    <LoadedItems
      from={modelTask}
      empty={emptyOrNoMatches(screen, { icon: 'action-item', title: 'No open action items' })}
    >
      {(items) => {
        const rows = sortBy(
          items.filter((item) => screen.admits(item)),
          ({ tracker }) => tracker?.priorityIndex ?? Number.MAX_SAFE_INTEGER,
        );

        return (
          <>
            <TrackerTable
              items={rows.slice(0, screen.rowLimit)}
              isShowingSummaries={screen.isShowingSummaries}
              afterMove={() => modelTask.reload()}
            />
            {rows.length > screen.rowLimit && (
              <Btn onClick={() => screen.changeParam('maxOffset', String(screen.rowLimit + 100))}>
                Show More
              </Btn>
            )}
          </>
        );
      }}
    </LoadedItems>
  </PageLayout>
));
