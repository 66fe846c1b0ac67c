import { formatJobName } from '@lib/labels/job-labels';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { CardSection } from '@ui/cards/card-section';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { LineupShow } from './lineup-show';
import { useLineupShow } from './lineup-show-context';
import { type Counts, countsOf, planTallies, trailerClassificationTallies, truckerTallies } from './tallies';

interface Tally {
  /** The heading of the column that only this table has. */
  extra: string;
  rowsOf: (show: LineupShow) => (Counts & { name: string; extra: number | null })[];
}

const TALLIES = {
  Trucker: {
    extra: 'Acknowledged',
    rowsOf: (show) =>
      truckerTallies(show.countedShifts).map((row) => ({
        ...row,
        name: row.trucker?.companyName ?? 'No trucker',
        extra: row.trucker?.manageDriverAssignmentAcknowledgement ? row.acknowledgementCount : null,
      })),
  },
  Trailer: {
    extra: 'Requested',
    rowsOf: (show) =>
      trailerClassificationTallies(show.countedShifts).map((row) => ({
        ...row,
        name: row.trailerClassification?.name ?? 'None assigned',
        extra: row.requestedCount,
      })),
  },
  Plan: {
    extra: 'Assigned',
    rowsOf: (show) =>
      planTallies(show.allJobProductionPlans).map((row) => ({
        ...row,
        name: formatJobName(row.plan),
        extra: row.assignedCount,
      })),
  },
} satisfies Record<string, Tally>;

type Grouping = keyof typeof TALLIES;

const GROUPINGS = (['Trucker', 'Trailer', 'Plan'] as const).map((value) => ({ value, label: value }));

export const TalliesCard = observer(function TalliesCard() {
  const total = countsOf(useLineupShow().countedShifts);
  if (total.shiftCount === 0) return null;

  return (
    <Card>
      <CardCells>
        <CardCell label="Shifts">{total.shiftCount}</CardCell>
        <CardCell label="Without a trucker" tone={total.openCount > 0 ? 'orange' : undefined}>
          {total.openCount}
        </CardCell>
        <CardCell label="Dispatched">{total.dispatchCount}</CardCell>
        <CardCell label="Accepted">{total.acceptanceCount}</CardCell>
        <CardCell label="Rejected" tone={total.rejectedCount > 0 ? 'red' : undefined}>
          {total.rejectedCount}
        </CardCell>
      </CardCells>

      <CardSection isInitiallyOpen={false} title="Tallies" summary="By trucker, trailer and plan">
        <TallyTable />
      </CardSection>
    </Card>
  );
});

const TallyTable = observer(function TallyTable() {
  const show = useLineupShow();
  const [grouping, setGrouping] = useState<Grouping>('Trucker');
  const { extra, rowsOf }: Tally = TALLIES[grouping];

  return (
    <div className="divide-y">
      <CardBody>
        <BtnGrp
          aria-label="Tally by"
          size="sm"
          options={GROUPINGS}
          selected={grouping}
          onSelect={setGrouping}
        />
      </CardBody>
      <DataTable
        key={grouping}
        aria-label={`Tallies by ${grouping.toLowerCase()}`}
        rows={rowsOf(show)}
        columns={[
          { header: grouping, value: (row) => row.name },
          { header: 'Shifts', type: 'number', value: (row) => row.shiftCount, total: 'sum' },
          { header: extra, type: 'number', value: (row) => row.extra, total: 'sum', isWideOnly: true },
          {
            header: 'Dispatched',
            type: 'number',
            value: (row) => row.dispatchCount,
            total: 'sum',
            isWideOnly: true,
          },
          { header: 'Accepted', type: 'number', value: (row) => row.acceptanceCount, total: 'sum' },
          {
            header: 'Rejected',
            type: 'number',
            value: (row) => row.rejectedCount,
            total: 'sum',
            isWideOnly: true,
          },
        ]}
      />
    </div>
  );
});
