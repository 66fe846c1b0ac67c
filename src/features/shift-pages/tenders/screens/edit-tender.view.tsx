import { routeView } from '@core/router/route-view';
import type { RecordOf } from '@core/store/record-types';
import { MemberPicker } from '@features/record-controls/pickers/people-pickers';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { EditTenderRoute } from './edit-tender.route';

export const EditTenderView = routeView(EditTenderRoute, ({ route, modelTask }) => (
  <PageLayout title="Edit Tender" icon="tender" width="narrow">
    <Loaded from={modelTask}>
      {(tender) => (
        <FinancialContactForm tender={tender} onDone={() => route.transitionTo('~tenders.show')} />
      )}
    </Loaded>
  </PageLayout>
));

interface Props {
  tender: RecordOf<'tender'>;
  onDone: () => void;
}

const FinancialContactForm = observer(function FinancialContactForm({ tender, onDone }: Props) {
  const form = useForm({ model: tender, afterSubmit: onDone });

  return (
    <Form form={form} onCancel={onDone}>
      <FormSection title="Billing">
        <MemberPicker
          {...form.field('sellerFinancialContactId', { label: 'Financial contact' })}
          hint="Who answers for this tender's time cards and invoices."
          organization={{ type: 'trucker', id: tender.sellerId }}
        />
      </FormSection>
    </Form>
  );
});
