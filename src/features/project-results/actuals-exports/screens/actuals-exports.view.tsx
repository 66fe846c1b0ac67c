import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Exports } from '@features/record-controls/exports/exports';
import type { Export } from '@features/record-controls/exports/formatted-file';
import { NewExport, noFormatterYet } from '@features/record-controls/exports/new-export';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobName } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { Badge } from '@ui/badges/badge';
import { Card } from '@ui/cards/card';
import { PageLayout } from '@ui/page/page-layout';
import { SelectAllBox } from '@ui/selection/select-all-box';
import { useRowSelection } from '@ui/selection/use-row-selection';
import { FailedPart } from '@ui/states/failed-part';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { tickColumn } from '@ui/tables/tick-column';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ActualsExportsRoute } from './actuals-exports.route';

const FORMATTER_TYPE = 'ProjectActualsExportFormatter';

type Plan = RecordOf<'job-production-plan'>;

export const ActualsExportsView = routeView(ActualsExportsRoute, ({ route, modelTask }) => (
  <PageLayout
    title="Actuals Exports"
    subtitle="What the project's plans really took, as files that your own systems read"
    icon="file-download"
  >
    <LoadedItems
      from={modelTask}
      empty={{
        icon: 'job-production-plan',
        title: 'No plans to export',
        description:
          'The plans of this project show here once they are complete, or on the day after their work.',
      }}
    >
      {(plans) => <PlanExports brokerId={route.param('branch_id')} plans={plans} />}
    </LoadedItems>
  </PageLayout>
));

/** Exports the selected plans in one of the branch's formats, and lists the files that have any of the plans. */
const PlanExports = observer(function PlanExports(props: { brokerId: string; plans: readonly Plan[] }) {
  const { brokerId, plans } = props;
  const queryAll = useService(QueryAll);
  const selection = useRowSelection<Plan>();
  const [newest, setNewest] = useState<Export>();
  const selected = plans.filter((plan) => selection.has(plan));

  // If a plan is exported again, accounting may book its costs twice.
  const ids = plans.map(({ id }) => id).join(',');
  const exported = useComputedTask([ids, newest?.id], function* (): Flow<ReadonlySet<string>> {
    const files = yield* queryAll.perform('project-actuals-export', {
      filter: { organization: `Broker|${brokerId}`, jobProductionPlans: ids },
      include: 'job-production-plans',
      fields: { 'project-actuals-exports': 'status,job-production-plans', 'job-production-plans': 'status' },
    });

    return new Set(
      files
        .filter(({ status }) => status !== 'not_processed')
        .flatMap((file) => file.idsOf('jobProductionPlans')),
    );
  });
  useRefreshWhileShown(exported);
  const exportedCount = selected.filter(({ id }) => exported.value?.has(id)).length;

  return (
    <div className="grid grid-cols-1 gap-4">
      <Card
        title="New Export"
        subtitle={
          selected.length > 0
            ? joinPresent(
                [
                  `${countOf(selected.length, 'plan')} selected`,
                  exportedCount > 0 && `${exportedCount} exported already`,
                ],
                ', ',
              )
            : 'Select the plans for it below'
        }
      >
        <NewExport
          modelName="project-actuals-export"
          formatterType={FORMATTER_TYPE}
          selectedResources={selected}
          afterSave={setNewest}
          brokerId={brokerId}
          empty={noFormatterYet(FORMATTER_TYPE, 'No formatter for project actuals')}
        />
      </Card>
      <FailedPart from={exported} />
      <DataTable
        title="Plans"
        rows={plans}
        actions={
          <SelectAllBox
            selection={selection}
            items={plans}
            label={`Select all ${countOf(plans.length, 'plan')}`}
          />
        }
        columns={[
          tickColumn({ selection, nameOf: (plan) => `plan ${formatJobName(plan)}` }),
          {
            header: 'Job',
            value: (plan) => formatJobName(plan),
            wraps: true,
          },
          {
            header: 'Date',
            value: ({ startOn }) => startOn,
            cell: ({ startOn }) => formatDay(startOn, 'll'),
          },
          {
            header: 'Status',
            value: ({ status }) => status,
            cell: ({ id, status }) => (
              <>
                <StatusBadge status={status} /> {exported.value?.has(id) && <Badge>Exported</Badge>}
              </>
            ),
            isWideOnly: true,
          },
        ]}
      />
      <Exports
        modelName="project-actuals-export"
        resourceIds={plans.map(({ id }) => id)}
        {...{ brokerId, newest }}
      />
    </div>
  );
});
