import type { PlanProps } from '@features/plans/frame/plan';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { CardRow } from '@ui/cards/card-row';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';

const duration = (minutes: number | null | undefined) =>
  minutes ? formatHoursMinutes(Math.round(minutes)) : null;

/** Shows the plan's segments and their times. */
export const Planning = observer(function Planning({ plan }: PlanProps) {
  const formatDateTime = useFormatDateTime();
  const timeOf = (at: Date) =>
    plan.isStartKnown ? formatDateTime(at, 'LT', { timeZone: zoneOf(plan) }) : null;
  const { stretches, totalProductionMinutes, totalNonProductionMinutes } = plan.rundownSegments;

  return (
    <>
      <DataTable
        aria-label="Segments"
        rows={stretches}
        rowKey={({ segment }) => segment.clientId}
        emptyText="The day is not divided into segments"
        columns={[
          { header: 'From', cell: ({ startTime }) => timeOf(startTime) },
          { header: 'To', isWideOnly: true, cell: ({ endTime }) => timeOf(endTime) },
          {
            header: 'Segment',
            className: 'min-w-32 whitespace-normal sm:min-w-40',
            cell: ({ segment }) =>
              joinPresent([segment.description, segment.materialType?.name], ' · ') || 'Pause',
          },
          { header: 'Tons', type: 'number', total: 'sum', value: ({ segment }) => segment.quantity || null },
          {
            header: 'Per hour',
            isWideOnly: true,
            type: 'number',
            value: ({ segment }) => segment.quantityPerHour || null,
          },
        ]}
      />

      <CardRow label="Whole day">{duration(totalProductionMinutes + totalNonProductionMinutes)}</CardRow>
      <CardRow label="Production">{duration(totalProductionMinutes)}</CardRow>
      <CardRow label="Pauses">{duration(totalNonProductionMinutes)}</CardRow>
      {plan.requiresTrucking && (
        <>
          <CardRow label="Driving per cycle">{duration(plan.drivingMinutesPerCycle)}</CardRow>
          <CardRow label="Loading per cycle">{duration(plan.materialSiteMinutesPerCycle)}</CardRow>
          <CardRow label="Trailers">
            {joinPresent(
              plan.jobProductionPlanTrailerClassifications.map((link) => link.trailerClassification?.name),
              ', ',
            )}
          </CardRow>
        </>
      )}
    </>
  );
});
