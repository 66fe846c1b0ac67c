import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { formatPeriod } from '@features/people/certifications/format-period';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { TextLink } from '@ui/navigation/text-link';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { RequirementRoute } from './requirement.route';

export const RequirementView = observer(function RequirementView() {
  const { branchTimeZoneId: zone } = useService(NavHierarchy);
  const canEdit = useService(SessionUser).isUserBranchManager;

  return (
    <RecordPage
      from={useRoute(RequirementRoute).modelTask}
      title="Certification Requirement"
      icon="list-check"
      width="narrow"
      header={(requirement) => ({
        title: requirement.certificationType?.name,
        subtitle: 'Certification Requirement',
        actions: canEdit && (
          <BtnLinkTo to="~certification-requirements.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
      })}
    >
      {({ certificationType, periodStart, periodEnd }) => (
        <Card title="Details">
          <CardRow label="Certification type">
            {certificationType && (
              <TextLink {...certificationType.showLink}>{certificationType.name}</TextLink>
            )}
          </CardRow>
          <CardRow label="Required">{formatPeriod(periodStart, periodEnd, zone)}</CardRow>
        </Card>
      )}
    </RecordPage>
  );
});
