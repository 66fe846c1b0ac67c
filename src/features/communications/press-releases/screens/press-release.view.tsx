import { useRoute } from '@core/router/use-route';
import { completeHref } from '@lib/links/safe-href';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card, CardBody } from '@ui/cards/card';
import { OutsideLink } from '@ui/navigation/outside-link';
import { RecordPage } from '@ui/page/record-page';
import { Html } from '@ui/text/html';
import { observer } from 'mobx-react-lite';
import { PressReleaseRoute } from './press-release.route';

export const PressReleaseView = observer(function PressReleaseView() {
  return (
    <RecordPage
      from={useRoute(PressReleaseRoute).modelTask}
      title="Press Release"
      icon="press-releases"
      width="narrow"
      header={(release) => ({
        title: release.headline,
        subtitle: release.subheadline,
        status: !release.isPublished && <Badge>Not published</Badge>,
        actions: (
          <BtnLinkTo to="~press-releases.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
      })}
    >
      {(release) => (
        <Card>
          <CardBody className="grid grid-cols-1 gap-4">
            <Html html={release.bodyWithPrefix} />
            {release.url && <OutsideLink href={completeHref(release.url)}>{release.url}</OutsideLink>}
          </CardBody>
        </Card>
      )}
    </RecordPage>
  );
});
