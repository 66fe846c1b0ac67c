import { useViewState } from '@core/views/use-view-state';
import { formatDollars } from '@features/projects/figures/figure-formats';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import { signColor } from '@lib/colors/status-colors';
import { earliest } from '@lib/dates/compare-dates';
import { formatPercentage } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import { MISSING } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { ScenarioKind } from '@records/projects/margin-scenario';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ServerErrors } from '@ui/errors/server-errors';
import { LoadingRows } from '@ui/loading/loading-rows';
import { Spinner } from '@ui/loading/spinner';
import { EmptyState } from '@ui/states/empty-state';
import { Table } from '@ui/tables/table';
import { Cell, HeaderCell, Row, TableHeader } from '@ui/tables/table-parts';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { MarginMatrices } from './margin-matrices';
import { MarginRevenueItems } from './margin-revenue-items';
import { SCENARIOS, scenariosOf, totalsOf } from './margin-rows';

/** The scenarios in the order of the table. Each is compared with those before it. */
const ORDER: readonly ScenarioKind[] = ['bid_estimate', 'actual_estimate', 'possible_estimate', 'actual'];

export const MARGIN_MATRIX_HINT = 'What each row earns more than each column.';

interface Pair {
  base: ScenarioKind;
  compared: ScenarioKind;
}

interface Props {
  projectIds: readonly string[];
  /** If true, the title is left out, because the page has it already. */
  hidesTitle?: boolean;
}

/** Compares each scenario of the projects with the others, such as the bid with the actuals. A cell unfolds into its revenue items. */
export const MarginMatrix = observer(function MarginMatrix({ projectIds, hidesTitle }: Props) {
  const state = useViewState(MarginMatrices, { projectIds });
  const allowFinancials = useAllowFinancials();
  const formatWhen = useFormatWhen();
  const [chosen, setChosen] = useState<Pair | null>(null);
  const [pointed, setPointed] = useState<Pair | null>(null);

  const { fetchProjectMarginMatrix: fetchTask, validProjectMatrices: matrices } = state;
  // Only members of the branch see what was really earned.
  const kinds = allowFinancials ? ORDER : ORDER.slice(0, -1);
  const missing = projectIds.length - matrices.length;
  const totals = new Map(kinds.map((kind) => [kind, totalsOf(scenariosOf(matrices, kind))]));
  const hasFigures = kinds.some((kind) => totals.get(kind)?.revenue !== 0 || totals.get(kind)?.profit !== 0);
  // The server works out a project's matrix only once, so it can lack months of work.
  const workedOutAt = earliest(matrices.map(({ updatedAt }) => updatedAt));
  const isPointed = (kind: ScenarioKind) => pointed?.base === kind || pointed?.compared === kind;

  const progress = fetchTask.isRunning && missing > 0 && (
    <output className="flex items-center gap-2 text-xs text-ink-muted">
      <Spinner size="sm" /> Working out {countOf(missing, 'project')}
    </output>
  );

  return (
    <Card title={!hidesTitle && 'Margin Matrix'} subtitle={MARGIN_MATRIX_HINT} actions={progress}>
      {hidesTitle && progress && <CardBody>{progress}</CardBody>}
      {fetchTask.serverErrors.length > 0 && (
        <ServerErrors
          errors={fetchTask.serverErrors}
          onRetry={() => fetchTask.start(projectIds)}
          className="m-gutter"
        />
      )}
      {matrices.length === 0 && fetchTask.isRunning && <LoadingRows shape="details" count={4} />}

      {matrices.length > 0 && !hasFigures && (
        <EmptyState isCompact title="Nothing is estimated or earned yet" />
      )}
      {hasFigures && (
        <Table aria-label="Margin matrix" size="sm">
          <TableHeader>
            <tr>
              <HeaderCell>Scenario</HeaderCell>
              {kinds.slice(0, -1).map((kind) => (
                <HeaderCell key={kind} type="number" className={cn(isPointed(kind) && 'text-accent-ink')}>
                  {SCENARIOS[kind]}
                </HeaderCell>
              ))}
            </tr>
          </TableHeader>
          <tbody>
            {kinds.map((base, row) => (
              <Row key={base}>
                <Cell className={cn('min-w-36 whitespace-normal', isPointed(base) && 'text-accent-ink')}>
                  <span className="font-medium">
                    {SCENARIOS[base]}
                    {base === 'actual' && ' so far'}
                  </span>
                  <span className="block text-xs text-ink-subtle">
                    {formatDollars(totals.get(base)?.profit)} of {formatDollars(totals.get(base)?.revenue)} (
                    {formatPercentage(totals.get(base)?.margin) || MISSING})
                  </span>
                </Cell>
                {kinds.slice(0, -1).map((compared, column) => {
                  const pair = { base, compared };
                  const difference = (totals.get(base)?.profit ?? 0) - (totals.get(compared)?.profit ?? 0);

                  return (
                    <Cell key={compared} align="right">
                      {column < row && (
                        <Btn
                          size="sm"
                          variant="soft"
                          tone={signColor(difference)}
                          className="print:inline-flex"
                          aria-label={`${SCENARIOS[base]} against ${SCENARIOS[compared]}: ${formatDollars(difference)}`}
                          onMouseEnter={() => setPointed(pair)}
                          onMouseLeave={() => setPointed(null)}
                          onClick={() => setChosen(pair)}
                        >
                          {formatDollars(difference)}
                        </Btn>
                      )}
                    </Cell>
                  );
                })}
              </Row>
            ))}
          </tbody>
        </Table>
      )}

      {hasFigures && workedOutAt && (
        <CardBody className="text-xs text-ink-subtle">
          Worked out {formatWhen(workedOutAt)}, without what was entered since.
        </CardBody>
      )}

      {chosen && (
        <CardBody className="p-0">
          <MarginRevenueItems
            key={`${chosen.base} ${chosen.compared}`}
            labels={[SCENARIOS[chosen.base], SCENARIOS[chosen.compared]]}
            baseScenarios={scenariosOf(matrices, chosen.base)}
            comparedScenarios={scenariosOf(matrices, chosen.compared)}
            onClose={() => setChosen(null)}
          />
        </CardBody>
      )}
    </Card>
  );
});
