import { useService } from '@core/services/use-service';
import type { Loadable } from '@core/tasks/loadable';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { KeepsEntries } from '@ui/inputs/keeps-entries';
import { LoadingBar } from '@ui/loading/loading-bar';
import { LoadingRows } from '@ui/loading/loading-rows';
import { PageLayout, type PageLayoutProps } from '@ui/page/page-layout';
import { EmptyState, type EmptyStateProps } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface Props<T> extends Omit<PageLayoutProps, 'children'> {
  /** While `isComputing` is true, the old figures are faded. */
  from: Loadable<T> & { readonly isComputing?: boolean };
  isEmpty: (value: NonNullable<T>) => boolean;
  empty: EmptyStateProps;
  /** Stands above the report, even if it is empty or has failed. */
  notice?: ReactNode;
  /** Draws the report: `Figures`, then a chart, then the table. */
  children: (value: NonNullable<T>) => ReactNode;
  /** Cards that load by themselves. They stay below the report, even if it is empty or has failed. */
  further?: ReactNode;
}

/** Shows a report in all its states: loading, empty, failed and full. On paper, it also names whose report it is. */
export const ReportPage = observer(function ReportPage<T>(props: Props<T>) {
  const { from, isEmpty, empty, notice, children, further, subtitle, ...page } = props;
  const { branchId, branch, customer, trucker, userId, user } = useService(NavHierarchy);
  const organization = trucker ?? customer ?? branch;
  const owner = branchId ? organization?.companyName : userId ? user?.name : 'Admin';
  const isStale = from.isComputing && !from.isLoading;

  return (
    <PageLayout
      isLoading={isStale}
      subtitle={
        <>
          {subtitle}
          <span className="hidden print:block">{owner}</span>
        </>
      }
      {...page}
    >
      {notice}
      <Loaded from={from} skeleton={<Skeleton />} empty={empty}>
        {(value) => (
          <div aria-busy={isStale} className={cn('grid grid-cols-1 gap-4', isStale && 'opacity-60')}>
            {isEmpty(value) && (
              <Card>
                <EmptyState icon={page.icon} {...empty} />
              </Card>
            )}
            <KeepsEntries
              items={isEmpty(value) ? [] : [children(value)]}
              keyOf={() => 'report'}
              className="contents"
            >
              {(report) => report}
            </KeepsEntries>
          </div>
        )}
      </Loaded>
      {further}
    </PageLayout>
  );
});

function Skeleton() {
  return (
    <>
      <Card>
        <CardCells>
          {[1, 2, 3, 4].map((key) => (
            <CardCell key={key} label={<LoadingBar className="h-3 w-20" />} isLoading />
          ))}
        </CardCells>
      </Card>
      <Card>
        <LoadingRows count={6} />
      </Card>
    </>
  );
}
