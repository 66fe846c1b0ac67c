import { Router } from '@core/router/router';
import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { ProjectForm } from '../project-form';

export const NewProjectView = observer(function NewProjectView() {
  const navigate = useNavigate();
  const { branch_id: brokerId = '', developer_id: developerId } = useService(Router).current?.params ?? {};

  return (
    <PageLayout title="New Project" icon="project" width="narrow">
      <ProjectForm
        {...{ brokerId, developerId }}
        afterSave={(id) => navigate('~projects.show', { params: { project_id: id } })}
        onCancel={() => navigate('~projects')}
      />
    </PageLayout>
  );
});
