import { useNavigate, useRoute } from '@core/router/use-route';
import { CertificationRequirementForm } from '@features/people/certification-requirements/certification-requirement-form';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { ProjectRoute } from '../project.route';

export const NewProjectRequirementView = observer(function NewProjectRequirementView() {
  const navigate = useNavigate();

  return (
    <PageLayout title="New Certification Requirement" icon="list-check" width="narrow">
      <Loaded from={useRoute(ProjectRoute).modelTask}>
        {(project) => (
          <CertificationRequirementForm
            requiredBy={project}
            afterSave={(id) =>
              navigate('~certification-requirements.show', { params: { certification_requirement_id: id } })
            }
            onCancel={() => navigate('~certification-requirements')}
          />
        )}
      </Loaded>
    </PageLayout>
  );
});
