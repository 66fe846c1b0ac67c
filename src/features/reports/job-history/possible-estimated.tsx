import { useRecord } from '@data/loading/use-record';
import { RecapDialog } from '@features/plans/recaps/recap-dialog';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { medianWithZeros } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { figureIn, nameIn, type SummaryRow } from '@records/summaries/summary-table';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { FormGrid } from '@ui/forms/form-section';
import { NumberInput } from '@ui/inputs/number-input';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { PlanLink } from './plan-link';

const WHOLE = { precision: 0 };

/** Returns a plan's tons as the table shows them. Otherwise a plan that shows 500 could count as below 500. */
const tonsOf = (row: SummaryRow) => Math.round(figureIn(row, 'tons_sum') ?? 0);

interface Props {
  rows: readonly SummaryRow[];
  incidentCountOf: (planId: string) => number | undefined;
}

/** Proposes two figures for a day: the tons that are possible, and the tons that are usual. It lists the plans behind both. */
export const PossibleEstimated = observer(function PossibleEstimated({ rows, incidentCountOf }: Props) {
  const tons = rows.map(tonsOf);
  const [possible, setPossible] = useState(() => Math.max(0, ...tons));
  const [estimated, setEstimated] = useState(() => Math.round(medianWithZeros(tons) ?? 0));
  const [recapOf, setRecapOf] = useState<string>();
  const plan = useRecord('job-production-plan', recapOf);

  const reachedBy = (target: number) =>
    `${countOf(tons.filter((each) => each >= target).length, 'plan')} of ${tons.length} made this much`;

  /** The possible tons can never be less than the estimated ones. Call this when the user has finished typing. */
  const raisePossible = () => setPossible((held) => Math.max(held, estimated));

  return (
    <>
      <Card title="Possible and Estimated">
        <CardBody>
          <FormGrid columns={2}>
            <NumberInput
              label="Possible tons"
              blankAsZero
              value={possible}
              hint={reachedBy(possible)}
              onChange={setPossible}
              onCommit={raisePossible}
            />
            <NumberInput
              label="Estimated tons"
              blankAsZero
              value={estimated}
              hint={reachedBy(estimated)}
              onChange={setEstimated}
              onCommit={raisePossible}
            />
          </FormGrid>
        </CardBody>
      </Card>

      <DataTable
        title="Plans"
        isExportable
        size="sm"
        rows={sortByDescending(rows, tonsOf)}
        rowKey={(row) => String(row.plan)}
        rowOptions={(row) => ({ tone: tonsOf(row) >= estimated ? 'green' : undefined })}
        columns={[
          {
            header: 'Job',
            value: (row) => nameIn(row, 'job_name') || nameIn(row, 'job_number'),
            cell: (row) => (
              <PlanLink row={row} className="link">
                {nameIn(row, 'job_name') || nameIn(row, 'job_number') || 'Unnamed job'}
              </PlanLink>
            ),
            wraps: true,
          },
          {
            header: 'Date',
            value: (row) => row.date,
            cell: (row) => formatDay(nameIn(row, 'date'), 'MMM D, YYYY'),
          },
          { header: 'Planner', value: (row) => nameIn(row, 'planner'), isWideOnly: true },
          { header: 'Tons', type: 'number', format: WHOLE, value: tonsOf },
          {
            header: 'Goal Tons',
            type: 'number',
            format: WHOLE,
            value: (row) => figureIn(row, 'goal_tons_sum'),
            isWideOnly: true,
          },
          {
            header: 'Incidents',
            type: 'number',
            value: (row) => incidentCountOf(String(row.plan)),
            isWideOnly: true,
          },
          {
            header: 'Recap',
            isHeaderHidden: true,
            ignoreInDocExport: true,
            cell: (row) => (
              <Btn
                size="sm"
                variant="ghost"
                icon="newspaper"
                aria-label={`Recap of ${nameIn(row, 'job_name') || 'the plan'}`}
                onClick={() => setRecapOf(String(row.plan))}
              />
            ),
          },
        ]}
      />
      {plan && <RecapDialog plan={plan} onClose={() => setRecapOf(undefined)} />}
    </>
  );
});
