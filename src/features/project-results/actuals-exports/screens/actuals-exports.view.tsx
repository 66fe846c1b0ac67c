import { routeView } from '@core/router/route-view';
import type { RecordOf } from '@core/store/record-types';
import { Exports } from '@features/record-controls/exports/exports';
import type { Export } from '@features/record-controls/exports/formatted-file';
import { NewExport, noFormatterYet } from '@features/record-controls/exports/new-export';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobName } from '@lib/labels/job-labels';
import { countOf } from '@lib/text/pluralize';
import { Card } from '@ui/cards/card';
import { PageLayout } from '@ui/page/page-layout';
import { SelectAllBox } from '@ui/selection/select-all-box';
import { useRowSelection } from '@ui/selection/use-row-selection';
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
        description: 'Approved and complete plans of this project show here.',
      }}
    >
      {(plans) => <PlanExports brokerId={route.param('branch_id')} plans={plans} />}
    </LoadedItems>
  </PageLayout>
));

/** Exports the selected plans in one of the branch's formats, and lists the files that have any of the plans. */
const PlanExports = observer(function PlanExports(props: { brokerId: string; plans: readonly Plan[] }) {
  const { brokerId, plans } = props;
  const selection = useRowSelection<Plan>();
  const [newest, setNewest] = useState<Export>();
  const selected = plans.filter((plan) => selection.has(plan));

  return (
    <div className="grid grid-cols-1 gap-4">
      <Card
        title="New Export"
        subtitle={
          selected.length > 0
            ? `${countOf(selected.length, 'plan')} selected`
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
            cell: ({ status }) => <StatusBadge status={status} />,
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
