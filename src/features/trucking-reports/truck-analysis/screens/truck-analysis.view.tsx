import { routeView } from '@core/router/route-view';
import { acceptedLoads } from '@lib/hauling/tickets';
import { formatJobName } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import { formatCurrency, formatNumber } from '@lib/numbers/format-number';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { useFormatDateTime, useFormatRange } from '@platform/time/use-format-date-time';
import { endAtDateOf } from '@records/time-cards/total-minutes';
import { zoneOf } from '@records/zones/zone-of';
import { CardCell } from '@ui/cards/card-cells';
import { ListFilters } from '@ui/filters/list-filters';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { DataTable } from '@ui/tables/data-table';
import { planOf, TruckAnalysisRoute } from './truck-analysis.route';

const namesOf = (names: readonly Maybe<string>[] = []) => uniq(compact(names)).join(', ');
const WRAPS = { wraps: true, className: 'min-w-36' };

export const TruckAnalysisView = routeView(TruckAnalysisRoute, ({ route, screen, modelTask }) => {
  const formatDateTime = useFormatDateTime();
  const formatRange = useFormatRange();

  return (
    <ReportPage
      title="Truck Analysis"
      subtitle="What each truck hauled and cost, shift by shift"
      icon="truck"
      width="full"
      toolbar={<ListFilters screen={screen} />}
      from={modelTask}
      isEmpty={(shifts) => shifts.length === 0}
      empty={{ title: 'No shifts', description: 'Choose other dates, or clear a filter.' }}
    >
      {(loaded) => {
        const shifts = loaded.filter((shift) => route.isShown(shift));
        const cards = shifts.flatMap((shift) => shift.timeCards);

        return (
          <>
            <Figures>
              <CardCell label="Trucks">
                {formatNumber(uniq(compact(shifts.map(({ tractor, trailer }) => tractor ?? trailer))).length)}
              </CardCell>
              <CardCell label="Shifts">{formatNumber(shifts.length)}</CardCell>
              <CardCell label="Hours">{formatNumber(sumBy(cards, 'totalHours'), { type: 'hours' })}</CardCell>
              <CardCell label="Cost">{formatCurrency(sumBy(cards, 'costAmount'))}</CardCell>
            </Figures>
            <DataTable
              title="Shifts"
              size="sm"
              isExportable
              rows={shifts}
              columns={[
                {
                  header: 'Start',
                  value: ({ startAt }) => startAt,
                  cell: (shift) => formatDateTime(shift.startAt, 'll LT', { timeZone: zoneOf(shift) }),
                },
                {
                  header: 'Yard',
                  value: ({ truckerShiftSet }) => truckerShiftSet?.parkingSiteStartAt,
                  cell: (shift) =>
                    formatDateTime(shift.truckerShiftSet?.parkingSiteStartAt, 'LT', {
                      timeZone: zoneOf(shift),
                    }),
                  isWideOnly: true,
                },
                {
                  header: 'Worked',
                  value: ({ timeCards }) => timeCards[0]?.startAt,
                  cell: (shift) => {
                    const timeZone = zoneOf(shift);

                    return shift.timeCards
                      .map((card) =>
                        formatRange(
                          card.startAt,
                          endAtDateOf({ startAt: card.startAt, endAt: card.endAt, timeZoneId: timeZone }),
                          {
                            timeZone,
                          },
                        ),
                      )
                      .join(', ');
                  },
                  isWideOnly: true,
                },
                { header: 'Tractor', value: ({ tractor }) => tractor?.number },
                { header: 'Trailer', value: ({ trailer }) => trailer?.number, isWideOnly: true },
                {
                  header: 'Class',
                  value: ({ trailer }) => trailer?.trailerClassification?.name,
                  isWideOnly: true,
                },
                {
                  header: 'Trucker',
                  value: ({ acceptedTrucker }) => acceptedTrucker?.companyName,
                  ...WRAPS,
                  isWideOnly: true,
                },
                {
                  header: 'Driver',
                  value: ({ sellerOperationsContact }) => sellerOperationsContact?.name,
                  isWideOnly: true,
                },
                {
                  header: 'Job',
                  value: (shift) => formatJobName(planOf(shift)),
                  ...WRAPS,
                  isWideOnly: true,
                },
                {
                  header: 'Customer',
                  value: ({ jobScheduleShift }) => jobScheduleShift?.customer?.companyName,
                  ...WRAPS,
                  isWideOnly: true,
                },
                {
                  header: 'Job Site',
                  value: ({ jobScheduleShift }) => jobScheduleShift?.jobSite?.name,
                  ...WRAPS,
                  isWideOnly: true,
                },
                {
                  header: 'Instructions',
                  value: ({ jobScheduleShift }) => jobScheduleShift?.dispatchInstructions,
                  ...WRAPS,
                  isWideOnly: true,
                },
                {
                  header: 'Planned Materials',
                  value: (shift) =>
                    joinPresent(
                      planOf(shift)?.jobProductionPlanMaterialTypes.map(
                        ({ materialType, quantity, unitOfMeasure }) =>
                          joinPresent([
                            materialType?.name,
                            quantity && formatQuantityIn(unitOfMeasure?.abbreviation, quantity),
                          ]),
                      ) ?? [],
                      ', ',
                    ),
                  ...WRAPS,
                  isWideOnly: true,
                },
                {
                  header: 'Material Sites',
                  value: (shift) =>
                    namesOf(
                      planOf(shift)?.jobProductionPlanMaterialSites.map(
                        ({ materialSite }) => materialSite?.name,
                      ),
                    ),
                  ...WRAPS,
                  isWideOnly: true,
                },
                {
                  header: 'Hauled Materials',
                  value: ({ materialTransactions }) =>
                    namesOf(materialTransactions.map(({ materialType }) => materialType?.name)),
                  ...WRAPS,
                  isWideOnly: true,
                },
                {
                  header: 'Accepted loads',
                  type: 'number',
                  value: ({ materialTransactions }) => acceptedLoads(materialTransactions).length,
                  total: 'sum',
                  isWideOnly: true,
                },
                {
                  header: 'Services',
                  value: ({ timeCards }) =>
                    namesOf(
                      timeCards.flatMap((card) =>
                        card.serviceTypeUnitOfMeasureQuantities.map(
                          (line) => line.serviceTypeUnitOfMeasure?.label,
                        ),
                      ),
                    ),
                  className: 'min-w-24 whitespace-normal',
                  isWideOnly: true,
                },
                {
                  header: 'Cost Codes',
                  value: ({ timeCards }) =>
                    timeCards
                      .flatMap((card) => card.timeCardCostCodeAllocation?.costCodePct ?? [])
                      .map(({ code, percentage }) => `${code} ${percentage}%`)
                      .join(', '),
                  ...WRAPS,
                  isWideOnly: true,
                },
                {
                  header: 'Hours',
                  type: 'number',
                  format: { type: 'default' },
                  value: ({ timeCards }) => (timeCards.length > 0 ? sumBy(timeCards, 'totalHours') : null),
                  total: 'sum',
                  isWideOnly: true,
                },
                {
                  header: 'Cost',
                  type: 'number',
                  format: { type: 'currency' },
                  value: ({ timeCards }) => (timeCards.length > 0 ? sumBy(timeCards, 'costAmount') : null),
                  total: 'sum',
                },
              ]}
            />
          </>
        );
      }}
    </ReportPage>
  );
});
