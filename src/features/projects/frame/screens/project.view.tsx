import { useRoute } from '@core/router/use-route';
import { ActualAmounts } from '@features/projects/figures/actual-amounts';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import { PageDirectory } from '@features/shell/page-directory/page-directory';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { RecordPage } from '@ui/page/record-page';
import { scopesAround } from '@ui/sidebar/scopes';
import { observer } from 'mobx-react-lite';
import { ProjectRoute } from '../project.route';

export const ProjectView = observer(function ProjectView() {
  const route = useRoute(ProjectRoute);
  const allowFinancials = useAllowFinancials();

  return (
    <RecordPage
      from={route.modelTask}
      title="Project"
      icon="project"
      header={(project) => ({
        title: project.name,
        subtitle: project.number,
        status: project.isActive === false && <Badge>Inactive</Badge>,
        actions: (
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
          <PageDirectory scope={scopesAround(route.node).at(-1) ?? 'branch-project'} />
        </>
      )}
    </RecordPage>
  );
});
