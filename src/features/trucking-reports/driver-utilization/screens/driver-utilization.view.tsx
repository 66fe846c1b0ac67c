import { routeView } from '@core/router/route-view';
import { sortByDescending } from '@lib/lists/sort-by';
import { isPresent } from '@lib/values/presence';
import { figureIn, nameIn, type SummaryTable } from '@records/summaries/summary-table';
import { ReportPage } from '@ui/reports/report-page';
import { Loaded } from '@ui/states/loaded';
import { CapacityCard } from '../capacity-card';
import { ClassificationTable, DistributionTable } from '../driver-day-tables';
import { useDriverDays } from '../driver-days';
import { costBandsOf } from '../latent-capacity';
import { DriverUtilizationRoute } from './driver-utilization.route';

/** The newest year comes first. */
function yearsIn({ rows }: SummaryTable) {
  return rows
    .map((row) => figureIn(row, 'year') ?? 0)
    .toSorted((a, b) => b - a)
    .map((year) => ({ value: year, label: String(year) }));
}

/** The kind of trailer with the most driver days comes first. */
function trailersIn({ rows }: SummaryTable) {
  return sortByDescending(rows, (row) => figureIn(row, 'driver_day_count'))
    .filter((row) => isPresent(row.trailer_classification))
    .map((row) => ({
      value: String(row.trailer_classification),
      label: nameIn(row, 'trailer_classification'),
    }));
}

export const DriverUtilizationView = routeView(DriverUtilizationRoute, ({ route, screen }) => {
  const brokerId = route.param('branch_id');
  const byYear = useDriverDays(brokerId, ['year']);
  const byTrailerClassification = useDriverDays(brokerId, ['trailer_classification']);
  const byBand = useDriverDays(brokerId, ['time_card_cost_band_50']);

  return (
    <ReportPage
      title="Driver Utilization"
      subtitle="What drivers' days cost, and how full they were"
      icon="driver"
      from={byYear}
      isEmpty={({ rows }) => rows.length === 0}
      empty={{
        title: 'No driver days',
        description: 'Days that have a driver and time cards show here.',
      }}
      further={
        byYear.value?.rows.length !== 0 && (
          <DistributionTable
            brokerId={brokerId}
            years={byYear.value ? yearsIn(byYear.value) : []}
            trailerClassifications={
              byTrailerClassification.value ? trailersIn(byTrailerClassification.value) : []
            }
          />
        )
      }
    >
      {(yearly) => (
        <Loaded from={byTrailerClassification}>
          {(byTrailer) => {
            const choices = {
              brokerId,
              years: yearsIn(yearly),
              trailerClassifications: trailersIn(byTrailer),
            };

            return (
              <>
                <Loaded from={byBand}>
                  {(banded) => (
                    <CapacityCard
                      {...choices}
                      bands={costBandsOf(banded.rows)}
                      truckerId={screen.trucker}
                      onTruckerChange={(id) => (screen.trucker = id ?? '')}
                    />
                  )}
                </Loaded>
                <ClassificationTable {...choices} />
              </>
            );
          }}
        </Loaded>
      )}
    </ReportPage>
  );
});
