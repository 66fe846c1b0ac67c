import { routeView } from '@core/router/route-view';
import { useNavigate } from '@core/router/use-route';
import type { Developer } from '@records/developers/developer';
import { DEVELOPER } from '@session/navigation/perspectives';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { DeveloperFields } from '../developer-fields';
import { NewDeveloperRoute } from './new-developer.route';

export const NewDeveloperView = routeView(NewDeveloperRoute, ({ modelTask }) => (
  <PageLayout title="New Developer" icon="developer" width="narrow">
    <Loaded from={modelTask}>{(developer) => <NewDeveloperForm developer={developer} />}</Loaded>
  </PageLayout>
));

const NewDeveloperForm = observer(function NewDeveloperForm({ developer }: { developer: Developer }) {
  const navigate = useNavigate();
  const form = useForm({
    model: developer,
    afterSubmit: () => navigate(DEVELOPER, { params: { developer_id: developer.id } }),
  });

  return (
    <Form form={form} submitLabel="Save" onCancel={() => navigate('~developers')}>
      <FormSection>
        <DeveloperFields form={form} />
      </FormSection>
    </Form>
  );
});
