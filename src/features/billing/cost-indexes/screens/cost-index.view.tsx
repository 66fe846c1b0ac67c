import { useRoute } from '@core/router/use-route';
import { completeHref } from '@lib/links/safe-href';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { OutsideLink } from '@ui/navigation/outside-link';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { CostIndexEntries } from '../cost-index-entries';
import { CostIndexRoute } from './cost-index.route';

export const CostIndexView = observer(function CostIndexView() {
  const loaded = useRoute(CostIndexRoute).modelTask;

  return (
    <RecordPage
      from={loaded}
      title="Cost Index"
      icon="trend-up"
      header={(index) => ({
        title: index.name,
        actions: (
          <BtnLinkTo to="~cost-indexes.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
      })}
    >
      {(index) => (
        <>
          <Card title="Details">
            <CardRow label="Description">{index.description}</CardRow>
            <CardRow label="Source">
              {index.url && <OutsideLink href={completeHref(index.url)}>{index.url}</OutsideLink>}
            </CardRow>
            <CardRow label="Branch" valueIfBlank="All branches">
              {index.broker?.companyName}
            </CardRow>
          </Card>
          <CostIndexEntries costIndex={index} afterSave={loaded.reload} />
        </>
      )}
    </RecordPage>
  );
});
