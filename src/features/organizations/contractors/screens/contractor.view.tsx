import { useRoute } from '@core/router/use-route';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';
import { ContractorRoute } from './contractor.route';

export const ContractorView = observer(function ContractorView() {
  return (
    <RecordPage
      from={useRoute(ContractorRoute).modelTask}
      title="Contractor"
      icon="contractor"
      header={(contractor) => ({
        title: contractor.name,
        actions: (
          <BtnLinkTo to="~contractors.show.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ),
      })}
    >
      {(contractor) => (
        <Card title="Details">
          <CardRow label="Name">{contractor.name}</CardRow>
          <CardRow label="Branch">{contractor.broker?.companyName}</CardRow>
        </Card>
      )}
    </RecordPage>
  );
});
