import type { Zone } from '@lib/dates/zone';
import { formatNumber, formatPercentage } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import type { MaterialSiteMixLot } from '@records/plant-readings/material-site-mix-lot';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { mixLotFigures } from './lot-figures';

interface Props {
  /** The mix runs, sorted by their start. */
  lots: readonly MaterialSiteMixLot[];
  timeZoneId: Zone;
}

const whole = (value: number) => formatNumber(value, { precision: 0 });
const hours = (value: number) => `${formatNumber(value, { precision: 1 })}h`;

export function lotName(lot: MaterialSiteMixLot): string {
  const reading = lot.materialSiteReadingMaterialType;

  return (
    lot.materialType?.displayName ??
    reading?.materialType?.displayName ??
    reading?.externalId ??
    'Unknown mix'
  );
}

/** Lists the plant's mix runs by mix, with their totals and averages. */
export const MixLotTable = observer(function MixLotTable({ lots, timeZoneId }: Props) {
  const formatDateTime = useFormatDateTime();
  const timeOf = (at: Date | null | undefined) => formatDateTime(at, 'LT', { timeZone: timeZoneId });
  const figures = mixLotFigures(lots);

  return (
    <>
      <Card title="Mix Runs" shouldAnimate={false}>
        <CardCells>
          <CardCell
            label="Mixed"
            hint={`${whole(figures.tonsMean)} a run, median ${whole(figures.tonsMedian)}`}
          >
            {whole(figures.tons)} tons
          </CardCell>
          <CardCell
            label="Running"
            hint={joinPresent(
              [
                `${hours(figures.hoursMean)} a run, median ${hours(figures.hoursMedian)}`,
                figures.hoursPerDay < figures.hours && `${hours(figures.hoursPerDay)} a day`,
              ],
              ', ',
            )}
          >
            {hours(figures.hours)}
          </CardCell>
          <CardCell label="Between runs">{hours(figures.transitionHours)}</CardCell>
          <CardCell label="Mixing rate" hint={`at ${whole(figures.temperature)} °F`}>
            {whole(figures.tonsPerHour)} tons/h
          </CardCell>
          <CardCell
            label="Asphalt cement"
            hint={`${formatPercentage(figures.acShare)} of the mix, at ${whole(figures.acTemperature)} °F`}
          >
            {whole(figures.acTons)} tons
          </CardCell>
          <CardCell label="Aggregate" hint={`${formatPercentage(figures.aggShare)} of the mix`}>
            {whole(figures.aggTons)} tons
          </CardCell>
        </CardCells>
      </Card>

      <DataTable<MaterialSiteMixLot>
        title="Runs"
        isExportable
        rows={lots}
        emptyText="No mix runs on this day"
        columns={[
          { header: 'Mix', value: lotName, wraps: true },
          { header: 'Start', value: (lot) => lot.startAt, cell: (lot) => timeOf(lot.startAt) },
          {
            header: 'End',
            value: (lot) => lot.endAt,
            cell: (lot) => timeOf(lot.endAt),
            isWideOnly: true,
          },
          {
            header: 'Hours',
            type: 'number',
            value: (lot) => lot.durationHours,
            format: { precision: 1 },
            isWideOnly: true,
          },
          {
            header: 'Tons/h',
            type: 'number',
            value: (lot) => lot.tonsPerHourAvg,
            format: { precision: 0 },
            isWideOnly: true,
          },
          {
            header: 'Tons',
            type: 'number',
            value: (lot) => lot.tons,
            format: { precision: 0 },
            total: 'sum',
          },
          {
            header: '°F',
            type: 'number',
            value: (lot) => lot.temperatureAvg,
            format: { precision: 0 },
            isWideOnly: true,
          },
        ]}
      />
    </>
  );
});
