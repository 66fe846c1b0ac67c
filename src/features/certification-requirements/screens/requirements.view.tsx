import { useRoute } from '@core/router/use-route';
import { BranchRoute } from '@session/perspectives/branch-route';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { CertificationRequirementList } from '../certification-requirement-list';

export const RequirementsView = observer(function RequirementsView() {
  return (
    <PageLayout
      title="Certification Requirements"
      subtitle="What the branch itself asks of its truckers."
      icon="list-check"
      actions={
        <BtnLinkTo to="~certification-requirements.new" variant="primary" icon="plus">
          New Requirement
        </BtnLinkTo>
      }
    >
      <Loaded from={useRoute(BranchRoute).modelTask}>
        {(branch) => <CertificationRequirementList requiredBy={branch} />}
      </Loaded>
    </PageLayout>
  );
});
