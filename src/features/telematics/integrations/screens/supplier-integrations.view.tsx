import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { SessionUser } from '@session/user/session-user';
import { Card, CardBody } from '@ui/cards/card';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { Switch } from '@ui/inputs/switch';
import { RecordPage } from '@ui/page/record-page';
import { observer } from 'mobx-react-lite';

export const SupplierIntegrationsView = observer(function SupplierIntegrationsView() {
  return (
    <RecordPage
      from={useRoute(MaterialSupplierRoute).modelTask}
      title="Integrations"
      icon="link"
      header={({ name }) => ({ title: 'Integrations', subtitle: name })}
    >
      {(supplier) => <IntegrationSwitch supplier={supplier} />}
    </RecordPage>
  );
});

const IntegrationSwitch = observer(function IntegrationSwitch(props: {
  supplier: RecordOf<'material-supplier'>;
}) {
  const { isManagerOfMaterialSupplier } = useService(SessionUser);
  const field = useAutosaveField(props.supplier, 'materialTransactionIntegration', {
    label: 'Ticket integration',
  });

  return (
    <Card title="Tickets">
      <CardBody>
        <Switch
          {...field}
          hint="The supplier's tickets arrive by themselves."
          isDisabled={!isManagerOfMaterialSupplier}
        />
      </CardBody>
    </Card>
  );
});
