import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { companyOf, ownedBy } from '@features/management/companies/company';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { useUploads } from '@features/record-controls/attachments/uploads';
import { useUploadImage } from '@features/record-controls/attachments/use-upload-image';
import { SessionUser } from '@session/user/session-user';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { MarkdownEditor } from '@ui/markdown-editor/markdown-editor';
import { PageLayout } from '@ui/page/page-layout';
import { MultiSelect } from '@ui/selects/multi-select';
import { useCultureValueChoices, useTeamChoices } from '../praise-choices';

export const NewPraiseView = routeView(Route, ({ route }) => {
  const store = useService(Store);
  const { userId } = useService(SessionUser);
  const uploads = useUploads();
  const company = companyOf(route);
  const toList = () => route.transitionTo('~public-praises');

  const form = useForm({
    model: useFormValues({ recipientIds: [] as string[], cultureValueIds: [] as string[], description: '' }),
    rules: () => ({ recipientIds: validates.presence(), description: validates.presence() }),
    isNew: true,
    submit({ recipientIds, cultureValueIds, description }) {
      const praise = store.create('public-praise', { ...ownedBy(company), givenById: userId });
      praise.setIdsOf('recipients', recipientIds);
      praise.setIdsOf('cultureValues', cultureValueIds);

      return uploads.attachOnceSaved(saveValues(praise, { description }));
    },
    afterSubmit: toList,
  });

  return (
    <PageLayout title="New Praise" icon="thumbs-up" width="narrow">
      <Form form={form} label="Praise" submitLabel="Give Praise" onCancel={toList}>
        <FormSection>
          <MultiSelect
            {...form.field('recipientIds', { label: 'Recipients' })}
            {...useTeamChoices(company)}
          />
          <MarkdownEditor
            {...form.field('description', { label: 'What they did' })}
            uploadImage={useUploadImage()}
          />
          <MultiSelect
            {...form.field('cultureValueIds', { label: 'Culture values' })}
            {...useCultureValueChoices(company)}
          />
          <AttachmentField uploads={uploads} />
        </FormSection>
      </Form>
    </PageLayout>
  );
});
