import { useQueryAll } from '@data/loading/use-query-all';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatNumber } from '@lib/numbers/format-number';
import { CardCell } from '@ui/cards/card-cells';
import { TextLink } from '@ui/navigation/text-link';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';

/** Lists the projects of all branches. */
export const ProjectMonitorView = observer(function ProjectMonitorView() {
  const projects = useQueryAll('project', {
    sort: 'number',
    include: 'broker,developer,project-manager',
  });

  return (
    <ReportPage
      title="Project Monitor"
      subtitle="The projects of all branches"
      icon="project"
      from={projects}
      isEmpty={(rows) => rows.length === 0}
      empty={{ title: 'No projects yet' }}
    >
      {(rows) => (
        <>
          <Figures>
            <CardCell label="Projects">{formatNumber(rows.length)}</CardCell>
            <CardCell label="Active">{formatNumber(rows.filter((row) => row.isActive).length)}</CardCell>
          </Figures>
          <DataTable
            title="Projects"
            isExportable
            rows={rows}
            columns={[
              { header: 'Number', value: (row) => row.number },
              {
                header: 'Name',
                value: (row) => row.name,
                cell: (row) => (
                  <TextLink
                    to="browse.branches.show.projects.show"
                    params={{ branch_id: row.brokerId, project_id: row.id }}
                  >
                    {row.name}
                  </TextLink>
                ),
                wraps: true,
              },
              { header: 'Branch', value: (row) => row.broker?.companyName, wraps: true },
              {
                header: 'Developer',
                value: (row) => row.developer?.name,
                wraps: true,
                isWideOnly: true,
              },
              { header: 'Manager', value: (row) => row.projectManager?.name, isWideOnly: true },
              {
                header: 'Due',
                value: (row) => row.dueOn,
                cell: (row) => formatDay(row.dueOn),
                isWideOnly: true,
              },
              { header: 'Active', value: (row) => row.isActive, isWideOnly: true },
            ]}
          />
        </>
      )}
    </ReportPage>
  );
});
