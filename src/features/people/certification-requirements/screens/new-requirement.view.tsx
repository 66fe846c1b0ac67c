import { useNavigate, useRoute } from '@core/router/use-route';
import type { BaseModel } from '@data/records/base-model';
import { OrganizationRoute } from '@session/perspectives/organization-route';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { CertificationRequirementForm } from '../certification-requirement-form';

export const NewRequirementView = observer(function NewRequirementView() {
  const navigate = useNavigate();

  return (
    <PageLayout title="New Certification Requirement" icon="list-check" width="narrow">
      <Loaded from={useRoute(OrganizationRoute<BaseModel>).modelTask}>
        {(organization) => (
          <CertificationRequirementForm
            requiredBy={organization}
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
