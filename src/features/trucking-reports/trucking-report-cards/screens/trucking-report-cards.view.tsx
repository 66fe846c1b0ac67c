import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { DriverPicker, UserPicker } from '@features/record-controls/pickers/people-pickers';
import { ComparisonFigures, ReportCardTable } from '@features/reports/report-cards/report-card-table';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { ListFilters } from '@ui/filters/list-filters';
import { ReportPage } from '@ui/reports/report-page';
import { useState } from 'react';
import { FurtherComparisons } from '../further-comparisons';
import { useComparison } from '../use-comparison';
import { TruckingReportCardsRoute } from './trucking-report-cards.route';

const HEADERS = { broker: 'Branch', trucker: 'Trucker', driver: 'Driver', date: 'Date' };

export const TruckingReportCardsView = routeView(TruckingReportCardsRoute, ({ route, screen }) => {
  const formatter = useService(DateTimeFormatter);
  const [selectedDriverId, setSelectedDriverId] = useState<string | null>(null);
  const { level, organizationFilter } = route;

  const graded = {
    ...screen.period,
    filters: {
      ...screen.filter,
      ...(selectedDriverId && { driver: selectedDriverId }),
      ...organizationFilter,
    },
  };
  const comparison = useComparison({ ...graded, level: [level] });
  const driverFilter = {
    label: 'Driver',
    isLabelHidden: true,
    className: 'w-full sm:w-48',
    blankLabel: 'All drivers',
    value: selectedDriverId,
    onChange: setSelectedDriverId,
    isClearable: true,
  } as const;

  return (
    <ReportPage
      title={level === 'date' ? 'Driver Report Card' : 'Trucking Report Cards'}
      subtitle="How reliably drivers check in, are tracked and hand in their time cards"
      icon="star"
      toolbar={
        <ListFilters screen={screen}>
          {level === 'driver' && <DriverPicker {...driverFilter} truckerId={organizationFilter.trucker} />}
          {/* Outside a trucker's page, the drivers of many truckers are graded. So the picker finds them by name. */}
          {(level === 'trucker' || level === 'broker') && <UserPicker {...driverFilter} />}
        </ListFilters>
      }
      from={comparison}
      isEmpty={({ reportCards }) => reportCards.length === 0}
      empty={{ title: 'No shifts to grade', description: 'Choose other dates.' }}
      further={
        <FurtherComparisons
          {...graded}
          today={formatter.readersToday()}
          isOfTrucker={level === 'driver'}
          onOpenDriver={route.transitionToDriverReportCardTask.start}
        />
      }
    >
      {(shown) => (
        <>
          <ComparisonFigures comparison={shown} />
          <ReportCardTable
            title={`By ${HEADERS[level]}`}
            header={HEADERS[level]}
            comparison={shown}
            onOpen={level === 'date' ? undefined : route.goToReportCardTask.start}
            canOpen={route.canOpenReportCard}
          />
        </>
      )}
    </ReportPage>
  );
});
