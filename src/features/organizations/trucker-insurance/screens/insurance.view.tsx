import { useRoute } from '@core/router/use-route';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { MenuItem } from '@ui/overlays/menu';
import { RecordPage } from '@ui/page/record-page';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { InsuranceRoute } from './insurance.route';

export const InsuranceView = observer(function InsuranceView() {
  return (
    <RecordPage
      from={useRoute(InsuranceRoute).modelTask}
      title="Insurance"
      icon="shield"
      width="narrow"
      header={({ truckerInsurance }) => ({
        title: 'Insurance',
        actions: truckerInsurance ? (
          <BtnLinkTo to="~insurance.edit" icon="edit">
            Edit
          </BtnLinkTo>
        ) : (
          <BtnLinkTo to="~insurance.edit" variant="primary" icon="plus">
            Add Insurance
          </BtnLinkTo>
        ),
        menu: truckerInsurance && (
          <MenuItem link={{ to: '~insurance.edit.destroy' }} icon="trash-alt" isDestructive>
            Delete
          </MenuItem>
        ),
      })}
    >
      {({ truckerInsurance: insurance }) =>
        insurance ? (
          <Card>
            <CardRow label="Company name">{insurance.companyName}</CardRow>
            <CardRow label="Contact name">{insurance.contactName}</CardRow>
            <CardRow label="Phone number">{insurance.phoneNumberFormatted}</CardRow>
          </Card>
        ) : (
          <EmptyState
            icon="shield"
            title="No insurance on file"
            description="Add the insurer, so that the branch knows whom to call."
          />
        )
      }
    </RecordPage>
  );
});
