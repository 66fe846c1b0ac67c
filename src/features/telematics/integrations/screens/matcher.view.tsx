import { routeView } from '@core/router/route-view';
import { useViewState } from '@core/views/use-view-state';
import { useGrowingList } from '@features/crews/resource-pane/use-growing-list';
import { Card } from '@ui/cards/card';
import { DragLayer } from '@ui/drag/drag-layer';
import { ListFilters } from '@ui/filters/list-filters';
import { Switch } from '@ui/inputs/switch';
import { PageLayout } from '@ui/page/page-layout';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { MappingRow, UnmatchedResources } from '../matcher-panels';
import { type MappingType, type Matcher, MATCHERS } from '../matchers';
import { Matching, type MatchingProps } from '../matching';
import { MATCHER_ROUTES } from './matcher.route';

/** Returns the page on which the user matches one provider's records with the branch's own. */
export function matcherOf(type: MappingType) {
  const matcher = MATCHERS[type] as Matcher;

  return routeView(MATCHER_ROUTES[type], ({ screen, modelTask: loaded }) => (
    <PageLayout
      title={matcher.title}
      subtitle="Match what the provider reports with your own"
      icon="link"
      toolbar={<ListFilters screen={screen} />}
      actions={
        <Switch
          label="Unmatched First"
          value={screen.sortByIsMatched}
          onChange={(isOn) => (screen.sortByIsMatched = isOn)}
        />
      }
    >
      <Loaded from={loaded}>
        {({ mappings, resources }) =>
          mappings.length === 0 ? (
            <Card>
              <EmptyState
                icon="link"
                title={`Nothing from ${matcher.title} yet`}
                description="What the provider reports for this branch shows here, to be matched."
              />
            </Card>
          ) : (
            <Panels
              {...{ matcher, mappings, resources }}
              truckerId={screen.truckerId}
              role={String(screen.query.role ?? '')}
              sortByIsMatched={screen.sortByIsMatched}
            />
          )
        }
      </Loaded>
    </PageLayout>
  ));
}

const Panels = observer(function Panels(props: MatchingProps) {
  const matching = useViewState(Matching, props);
  const { shown, more } = useGrowingList(matching.shownMappings);

  return (
    <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[20rem_minmax(0,1fr)]">
      <div className="min-w-0 lg:sticky lg:top-[calc(var(--title-bar-height)+1rem)]">
        <UnmatchedResources matching={matching} />
      </div>
      <Card title="From the Provider">
        {shown.length === 0 && <EmptyState isCompact title="None match the filters" />}
        <ul aria-label={props.matcher.title} className="divide-y">
          {shown.map((mapping) => (
            <MappingRow key={mapping.id} {...{ mapping, matching }} />
          ))}
        </ul>
        {more}
      </Card>
      <DragLayer drag={matching.drag} />
    </div>
  );
});
