import { TruckerPicker } from '@features/record-controls/pickers/organization-pickers';
import { sumBy } from '@lib/numbers/statistics';
import { figureIn, type SummaryRow } from '@records/summaries/summary-table';
import { MultiSelect } from '@ui/selects/multi-select';
import type { Option } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useDriverDays } from './driver-days';
import { costBandsOf, type DistributedBand, distributionOf } from './latent-capacity';

interface Props {
  brokerId: string;
  years: readonly Option<number>[];
  trailerClassifications: readonly Option<string>[];
}

const DOLLARS = { type: 'currency|0' } as const;
const SHARE = { format: '0%' } as const;

const DISTRIBUTION_METRICS = [
  { value: 'count', label: 'Driver Days' },
  { value: 'count_pct', label: 'Share' },
  { value: 'at_most_pct', label: 'This Much or Less' },
  { value: 'at_least_pct', label: 'This Much or More' },
] as const;

type DistributionMetric = (typeof DISTRIBUTION_METRICS)[number]['value'];

const YEARLY_METRICS = [
  { value: 'days', label: 'Days' },
  { value: 'cost', label: 'Cost per Day' },
] as const;

/** The trucker is blank if all truckers count. */
const ofTrucker = (truckerId: string | null) => (truckerId ? { trucker: truckerId } : undefined);

const yearOf = (row: SummaryRow) => figureIn(row, 'year');

/** Shows how many driver days fall in each cost band. */
export const DistributionTable = observer(function DistributionTable(props: Props) {
  const { brokerId, years, trailerClassifications } = props;
  const [selectedYears, setSelectedYears] = useState<readonly number[]>([]);
  const [selectedMetrics, setSelectedMetrics] = useState<readonly DistributionMetric[]>(
    DISTRIBUTION_METRICS.map(({ value }) => value),
  );
  const [trailerClassificationId, setTrailerClassificationId] = useState<string | null>(null);
  const [truckerId, setTruckerId] = useState<string | null>(null);

  const summary = useDriverDays(brokerId, ['time_card_cost_band_50'], {
    ...(selectedYears.length > 0 && { year: selectedYears.join(',') }),
    ...(trailerClassificationId && { trailer_classification: trailerClassificationId }),
    ...ofTrucker(truckerId),
  });

  return (
    <Loaded from={summary}>
      {({ rows }) => (
        <DataTable
          title="Driver Days by Cost"
          isExportable
          rows={distributionOf(costBandsOf(rows))}
          rowKey={({ band }) => String(band)}
          emptyText="No driver days"
          actions={
            <>
              <YearSelect years={years} value={selectedYears} onChange={setSelectedYears} />
              <Select
                label="Trailer"
                isLabelHidden
                size="sm"
                blankLabel="All trailers"
                isClearable
                options={trailerClassifications}
                value={trailerClassificationId}
                onChange={setTrailerClassificationId}
              />
              <TruckerSelect value={truckerId} onChange={setTruckerId} />
              <MultiSelect
                label="Figures"
                isLabelHidden
                size="sm"
                options={DISTRIBUTION_METRICS}
                value={selectedMetrics}
                onChange={setSelectedMetrics}
              />
            </>
          }
          columns={[
            {
              header: 'Time Card Cost',
              type: 'number',
              format: DOLLARS,
              value: ({ band }) => band,
            },
            ...DISTRIBUTION_METRICS.map(({ value: metric, label }): Column<DistributedBand> => ({
              key: metric,
              header: label,
              type: 'number',
              format: metric === 'count' ? undefined : SHARE,
              value: (row) => row[metric],
              total: metric === 'count' ? 'sum' : undefined,
              hidden: !selectedMetrics.includes(metric),
              isWideOnly: metric === 'at_least_pct',
            })),
          ]}
        />
      )}
    </Loaded>
  );
});

/** Compares the driver days of each kind of trailer over the years, and the average cost of a day. */
export const ClassificationTable = observer(function ClassificationTable(props: Props) {
  const { brokerId, years, trailerClassifications } = props;
  const [selectedYears, setSelectedYears] = useState<readonly number[]>([]);
  const [selectedMetrics, setSelectedMetrics] = useState<readonly string[]>([]);
  const [selectedTrailers, setSelectedTrailers] = useState<readonly string[]>([]);
  const [truckerId, setTruckerId] = useState<string | null>(null);
  const summary = useDriverDays(brokerId, ['year', 'trailer_classification'], ofTrucker(truckerId));
  const shownYears = chosenAmong(years, selectedYears);

  return (
    <Loaded from={summary}>
      {({ rows }) => {
        const of = (id: string | null, year: number) =>
          rows.filter(
            (row) => yearOf(row) === year && (id === null || String(row.trailer_classification) === id),
          );
        const days = (own: readonly SummaryRow[]) => sumBy(own, (row) => figureIn(row, 'driver_day_count'));
        const costPerDay = (own: readonly SummaryRow[]) =>
          days(own) > 0 ? sumBy(own, (row) => figureIn(row, 'time_card_cost_sum')) / days(own) : null;
        const isShown = (metric: string) => selectedMetrics.length === 0 || selectedMetrics.includes(metric);

        return (
          <DataTable
            title="Driver Days by Trailer"
            isExportable
            rows={chosenAmong(trailerClassifications, selectedTrailers)}
            rowKey={({ value }) => value}
            actions={
              <>
                <YearSelect years={years} value={selectedYears} onChange={setSelectedYears} />
                <MultiSelect
                  label="Trailers"
                  isLabelHidden
                  size="sm"
                  blankLabel="All trailers"
                  options={trailerClassifications}
                  value={selectedTrailers}
                  onChange={setSelectedTrailers}
                />
                <TruckerSelect value={truckerId} onChange={setTruckerId} />
                <MultiSelect
                  label="Figures"
                  isLabelHidden
                  size="sm"
                  blankLabel="All figures"
                  options={YEARLY_METRICS}
                  value={selectedMetrics}
                  onChange={setSelectedMetrics}
                />
              </>
            }
            columns={[
              { header: 'Trailer', value: ({ label }) => label },
              ...shownYears.flatMap(({ value: year }): Column<Option<string>>[] => [
                {
                  key: `days-${year}`,
                  header: `${year} Days`,
                  type: 'number',
                  value: ({ value }) => days(of(value, year)),
                  hidden: !isShown('days'),
                },
                {
                  key: `cost-${year}`,
                  header: `${year} Cost per Day`,
                  type: 'number',
                  format: DOLLARS,
                  value: ({ value }) => costPerDay(of(value, year)),
                  hidden: !isShown('cost'),
                },
              ]),
            ]}
          />
        );
      }}
    </Loaded>
  );
});

/** Returns the chosen options. Without a choice, all of them. */
function chosenAmong<Value>(options: readonly Option<Value>[], chosen: readonly Value[]) {
  return options.filter(({ value }) => chosen.length === 0 || chosen.includes(value));
}

function TruckerSelect(props: { value: string | null; onChange: (id: string | null) => void }) {
  return (
    <TruckerPicker
      {...props}
      label="Trucker"
      isLabelHidden
      size="sm"
      blankLabel="All truckers"
      isClearable
      searchesServer
      searchPause={600}
    />
  );
}

function YearSelect(props: {
  years: readonly Option<number>[];
  value: readonly number[];
  onChange: (years: number[]) => void;
}) {
  return (
    <MultiSelect
      label="Years"
      isLabelHidden
      size="sm"
      blankLabel="All years"
      options={props.years}
      value={props.value}
      onChange={props.onChange}
    />
  );
}
