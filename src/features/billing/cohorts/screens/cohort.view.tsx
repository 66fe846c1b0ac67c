import { useRoute } from '@core/router/use-route';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { cohortName, memberLabels } from '../cohort';
import { CohortRoute } from './cohort.route';

export const CohortView = observer(function CohortView() {
  const loaded = useRoute(CohortRoute).modelTask;
  const members = loaded.value && memberLabels(loaded.value);

  return (
    <RecordPage
      from={loaded}
      title="Units Billed Together"
      icon="layers"
      header={(cohort) => ({
        title: cohortName(cohort),
        status: <StatusBadge status={cohort.isActive ? 'active' : 'inactive'} />,
        actions: (
          <BtnLinkTo to="~service-type-unit-of-measure-cohorts.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
      })}
    >
      {(cohort) => (
        <Card title="Details">
          <CardRow label="Trigger">{cohort.trigger?.label}</CardRow>
          <CardRow label="Units">{members}</CardRow>
        </Card>
      )}
    </RecordPage>
  );
});
