import { useNavigate, useParam, useRoute } from '@core/router/use-route';
import { ProjectRoute } from '@features/projects/frame/project.route';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { ProjectForm } from '../project-form';

export const EditProjectView = observer(function EditProjectView() {
  const navigate = useNavigate();
  const { modelTask } = useRoute(ProjectRoute);
  const brokerId = useParam('branch_id');

  return (
    <PageLayout
      title="Edit Project"
      icon="project"
      width="narrow"
      actions={
        <DeleteBtn
          model={modelTask.value}
          label="Delete"
          afterDestroy={() => navigate('~projects', { replace: true })}
        />
      }
    >
      <Loaded from={modelTask}>
        {(project) => (
          <ProjectForm
            {...{ brokerId, project }}
            afterSave={() => navigate('~projects.show')}
            onCancel={() => navigate('~projects.show')}
          />
        )}
      </Loaded>
    </PageLayout>
  );
});
