import { useRoute } from '@core/router/use-route';
import type { BaseModel } from '@data/records/base-model';
import { OrganizationRoute } from '@session/perspectives/organization-route';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { CertificationRequirementList } from '../certification-requirement-list';

export const RequirementsView = observer(function RequirementsView() {
  return (
    <PageLayout
      title="Certification Requirements"
      subtitle="What truckers must hold to work for this organization"
      icon="list-check"
      actions={
        <BtnLinkTo to="~certification-requirements.new" variant="primary" icon="plus">
          New Requirement
        </BtnLinkTo>
      }
    >
      <Loaded from={useRoute(OrganizationRoute<BaseModel>).modelTask}>
        {(organization) => <CertificationRequirementList requiredBy={organization} />}
      </Loaded>
    </PageLayout>
  );
});
