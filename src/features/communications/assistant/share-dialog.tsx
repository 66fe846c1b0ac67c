import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { uniqBy } from '@lib/lists/uniq';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { QUESTION_INCLUDES } from './question-includes';

const SCOPE_TYPES = ['broker', 'customer', 'trucker', 'developer', 'material-supplier'] as const;

const PRIVATE = {
  isPublic: false,
  isPublicToOrganizationChildren: false,
  publicOrganizationScope: null,
};

/** Publishes a question to everybody, which only administrators may, or to one organization. */
export const ShareDialog = observer(function ShareDialog({
  question,
  onClose,
}: {
  question: RecordOf<'question'>;
  onClose: () => void;
}) {
  const store = useService(Store);
  const { isAdmin, membershipOptions } = useService(SessionUser);
  const scope = question.publicOrganizationScope;

  const memberships = Object.values(membershipOptions.value ?? {}).flat();
  const options = memberships.flatMap(({ organizationId, organizationModelName, title }) =>
    organizationId ? { value: `${organizationModelName ?? ''}|${organizationId}`, label: title ?? '' } : [],
  );

  const form = useForm({
    model: useFormValues({
      isPublic: question.isPublic ?? false,
      isPublicToOrganizationChildren: question.isPublicToOrganizationChildren ?? false,
      scope: scope ? `${question.publicOrganizationScopeModelName ?? ''}|${scope.id}` : null,
    }),
    rules: () => ({ scope: !isAdmin && validates.presence() }),
    *submit(values) {
      const { scope: reference, ...edits } = editsOf(values, question);
      const [type, id] = (reference ?? '').split('|');
      const model = SCOPE_TYPES.find((each) => type?.endsWith(each));
      const publicOrganizationScope = model && id ? yield* store.find(model, id) : null;

      yield* saveValues(
        question,
        { ...edits, ...(reference !== undefined && { publicOrganizationScope }) },
        { include: QUESTION_INCLUDES },
      );
    },
    afterSubmit: onClose,
  });

  const hide = useForm({
    model: useFormValues({}),
    submit: () => saveValues(question, PRIVATE, { include: QUESTION_INCLUDES }),
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} submitLabel="Save" title="Share Question" onClose={onClose}>
      <Checkbox {...form.field('isPublic', { label: 'Others can read it' })} />
      <Select
        {...form.field('scope', { label: 'Organization' })}
        blankLabel={isAdmin ? 'Everybody' : 'Select'}
        isClearable
        options={uniqBy(options, 'value')}
        selectedLabel={scope?.companyName}
      />
      <Checkbox
        {...form.field('isPublicToOrganizationChildren', { label: 'Also the organizations beneath it' })}
      />
      {question.isPublic && (
        <Btn variant="danger" onClick={() => hide.submitTask.start()}>
          Make Private
        </Btn>
      )}
      <ServerErrors errors={hide.serverErrors} />
    </FormDialog>
  );
});
