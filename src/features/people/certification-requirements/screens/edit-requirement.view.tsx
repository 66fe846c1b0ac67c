import { useNavigate, useRoute } from '@core/router/use-route';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { CertificationRequirementForm } from '../certification-requirement-form';
import { RequirementRoute } from './requirement.route';

export const EditRequirementView = observer(function EditRequirementView() {
  const navigate = useNavigate();
  const { modelTask } = useRoute(RequirementRoute);

  return (
    <PageLayout
      title="Edit Certification Requirement"
      icon="list-check"
      width="narrow"
      actions={
        modelTask.value && (
          <DeleteBtn
            model={modelTask.value}
            afterDestroy={() => navigate('~certification-requirements', { replace: true })}
          />
        )
      }
    >
      <Loaded from={modelTask}>
        {(requirement) =>
          requirement.requiredBy && (
            <CertificationRequirementForm
              requiredBy={requirement.requiredBy}
              requirement={requirement}
              afterSave={() => navigate('~certification-requirements.show')}
              onCancel={() => navigate('~certification-requirements')}
            />
          )
        }
      </Loaded>
    </PageLayout>
  );
});
