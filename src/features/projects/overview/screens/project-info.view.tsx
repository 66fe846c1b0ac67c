import { useRoute } from '@core/router/use-route';
import { RecentOpenActionItems } from '@features/management/action-items/lists/recent-open-action-items';
import { DeveloperReferences } from '@features/organizations/developers/references/developer-references';
import { ActualAmounts } from '@features/projects/figures/actual-amounts';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import { ProjectRoute } from '@features/projects/frame/project.route';
import { useCanManageProjects } from '@features/projects/frame/use-can-manage-projects';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { yesNo } from '@lib/labels/value-labels';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { ProjectCostCodes } from '../links/project-cost-codes';
import { ProjectCustomers } from '../links/project-customers';
import { ProjectTruckers } from '../links/project-truckers';

export const ProjectInfoView = observer(function ProjectInfoView() {
  const formatWhen = useFormatWhen();
  const { modelTask } = useRoute(ProjectRoute);
  const allowFinancials = useAllowFinancials();
  const canManage = useCanManageProjects();

  return (
    <RecordPage
      from={modelTask}
      title="Project"
      icon="project"
      header={(project) => ({
        title: project.name,
        subtitle: project.number,
        status: project.isActive === false && <Badge>Inactive</Badge>,
        actions: canManage && (
          <BtnLinkTo to="~projects.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
      })}
    >
      {(project) => (
        <>
          {allowFinancials && (
            <Card>
              <ActualAmounts record={project} />
            </Card>
          )}
          <Card title="Details">
            <CardRow label="Developer">{project.developer?.name}</CardRow>
            <CardRow label="Project manager">{project.projectManager?.name}</CardRow>
            <CardRow label="Estimator">{project.estimator?.name}</CardRow>
            <CardRow label="Due">{formatWhen(project.dueOn)}</CardRow>
            <CardRow label="Prevailing wage">{yesNo(project.isPrevailingWage)}</CardRow>
            <CardRow label="Time cards need a payroll certification">
              {yesNo(project.isTimeCardPayrollCertificationRequired)}
            </CardRow>
          </Card>

          {project.brokerId && (
            <RecentOpenActionItems
              organization={{ type: 'broker', id: project.brokerId }}
              projectId={project.id}
            />
          )}
          <ProjectCustomers projectId={project.id} />
          <ProjectTruckers projectId={project.id} />
          <ProjectCostCodes />
          <DeveloperReferences
            subjectType="project"
            subjectId={project.id}
            developerId={project.developerId}
            isReadOnly={!canManage}
          />
          <FileAttachments of={project} />
        </>
      )}
    </RecordPage>
  );
});
