import { useRoute } from '@core/router/use-route';
import { CertificationRequirementList } from '@features/people/certification-requirements/certification-requirement-list';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { ProjectRoute } from '../project.route';

export const ProjectRequirementsView = observer(function ProjectRequirementsView() {
  return (
    <PageLayout
      title="Certification Requirements"
      subtitle="What truckers must hold to work on this project"
      icon="list-check"
      actions={
        <BtnLinkTo to="~certification-requirements.new" variant="primary" icon="plus">
          New Requirement
        </BtnLinkTo>
      }
    >
      <Loaded from={useRoute(ProjectRoute).modelTask}>
        {(project) => <CertificationRequirementList requiredBy={project} />}
      </Loaded>
    </PageLayout>
  );
});
