import { useNavigate, useRoute } from '@core/router/use-route';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { CertificationRequirementForm } from '../certification-requirement-form';
import { RequirementRoute } from './requirement.route';

export const EditRequirementView = observer(function EditRequirementView() {
  const navigate = useNavigate();

  return (
    <PageLayout title="Edit Certification Requirement" icon="list-check" width="narrow">
      <Loaded from={useRoute(RequirementRoute).modelTask}>
        {(requirement) =>
          requirement.requiredBy && (
            <CertificationRequirementForm
              requiredBy={requirement.requiredBy}
              requirement={requirement}
              afterSave={() => navigate('~certification-requirements.show')}
              onCancel={() => navigate('~certification-requirements')}
              afterDelete={() => navigate('~certification-requirements', { replace: true })}
            />
          )
        }
      </Loaded>
    </PageLayout>
  );
});
