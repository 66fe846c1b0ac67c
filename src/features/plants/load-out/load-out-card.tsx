import { useViewState } from '@core/views/use-view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import type { Day } from '@lib/dates/day';
import { formatJobName } from '@lib/labels/job-labels';
import type { MaterialSite } from '@records/sites/material-site';
import { AlertBox } from '@ui/alerts/alert-box';
import { Card, CardBody } from '@ui/cards/card';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { ChartSettings } from './chart-settings';
import { LoadOutChart } from './chart/load-out-chart';
import type { Period } from './chart/load-out-layout';
import type { DayTimes } from './day-times';
import { LoadOut, type LoadOutJob } from './load-out';

interface Props {
  title: string;
  site: MaterialSite;
  day: Day;
  times: DayTimes;
  /** Limits the chart to one period of the day. */
  period?: Period;
  /** Limits the card to these plans. */
  planIds?: readonly string[];
  actions?: ReactNode;
  /** Renders more content below the chart, for the same plans. */
  children?: (loadOut: LoadOut, jobs: readonly LoadOutJob[]) => ReactNode;
}

/** Shows when and how fast a plant must load trucks on a day. Give it a `key` of the site and the day. */
export const LoadOutCard = observer(function LoadOutCard(props: Props) {
  const { title, site, day, times, period, planIds, actions, children } = props;
  const loadOut = useViewState(LoadOut, { site, day, times, planIds });
  useRefreshWhileShown(loadOut.jobs, { every: 120_000 });
  const span = period ?? times.span;

  return (
    <LoadedItems
      from={loadOut.shownJobs}
      empty={{
        icon: 'job-production-plan',
        title: `No plan moves material at ${site.name ?? 'this site'} on this day`,
        description: 'Plans show here once they take material from this site or bring some.',
      }}
    >
      {(jobs) => {
        const uncounted = jobs.filter(({ errors }) => errors.length > 0);
        const incomplete = jobs.flatMap(({ plan, calculator }) => {
          const missing = calculator?.missingTransactionPrerequisites ?? [];

          return missing.length > 0 ? `${formatJobName(plan)} (${missing.join(', ').toLowerCase()})` : [];
        });

        return (
          <div className="flex min-w-0 flex-col gap-4">
            <FailedPart
              heading={`The loads of these plans are missing: ${uncounted.map(({ plan }) => formatJobName(plan)).join(', ')}`}
              from={{ errors: uncounted.flatMap(({ errors }) => errors), retry: loadOut.jobs.retry }}
            />
            <Card
              title={title}
              actions={
                <>
                  {actions}
                  <ChartSettings />
                </>
              }
              shouldAnimate={false}
            >
              <CardBody>
                {span ? (
                  <LoadOutChart {...{ loadOut, jobs, span }} />
                ) : (
                  <EmptyState isCompact title="The plans have no segments yet" />
                )}
                {incomplete.length > 0 && (
                  <AlertBox tone="orange">
                    Loads can only be foreseen once these plans are complete: {incomplete.join('; ')}.
                  </AlertBox>
                )}
              </CardBody>
            </Card>
            {children?.(loadOut, jobs)}
          </div>
        );
      }}
    </LoadedItems>
  );
});
