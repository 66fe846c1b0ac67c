import { waitUntil } from '@core/tasks/waits';
import { useViewState } from '@core/views/use-view-state';
import { DeveloperSelect } from '@features/organizations/developers/developer-select';
import { isInactiveExplicitOptions, isPrevailingWageExplicitOptions } from '@records/projects/project';
import { AlertBox } from '@ui/alerts/alert-box';
import { DateInput } from '@ui/dates/date-input';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { TextInput } from '@ui/inputs/text-input';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';
import { ProjectDraft, type ProjectDraftProps } from './project-draft';
import { ProjectMemberSelect } from './project-member-select';

const PAYROLL_OPTIONS = [
  { value: null, label: 'Automatic' },
  { value: true, label: 'Required' },
  { value: false, label: 'Not required' },
] as const;

interface Props extends ProjectDraftProps {
  afterSave: (id: string) => void;
  onCancel: () => void;
}

export const ProjectForm = observer(function ProjectForm(props: Props) {
  const { brokerId, afterSave, onCancel } = props;
  const draft = useViewState(ProjectDraft, props);

  const form = useForm({
    model: draft,
    submit: () => draft.save(),
    // Waits for the search for duplicates, which may still be running for the number that was just typed.
    *beforeValidate() {
      yield* waitUntil(() => draft.fetchDuplicatesTask.isIdle);
    },
    afterSubmit: (_, project) => afterSave(project.id),
  });

  return (
    <Form form={form} onCancel={onCancel}>
      <FormSection columns={2}>
        <TextInput {...form.field('name')} takesFocus={draft.isNew} className="col-span-full" />
        <DeveloperSelect {...form.field('developerId', { label: 'Developer' })} />
        <TextInput {...form.field('number', { alwaysDisplayValidation: true })} />
        {draft.duplicateProjects.length > 0 && <DuplicateProjects draft={draft} />}
        <DateInput {...form.field('dueOn', { label: 'Due' })} tense="future" isClearable />
      </FormSection>

      <FormSection title="People" columns={2}>
        <ProjectMemberSelect
          {...form.field('projectManagerId', { label: 'Project manager' })}
          brokerId={brokerId}
          developerId={draft.developerId}
        />
        <ProjectMemberSelect
          {...form.field('estimatorId', { label: 'Estimator' })}
          brokerId={brokerId}
          isBranchOnly
        />
      </FormSection>

      <FormSection title="Settings">
        <SegmentedInput
          {...form.field('isInactiveExplicit', { label: 'Status' })}
          options={isInactiveExplicitOptions}
        />
        <SegmentedInput
          {...form.field('isPrevailingWageExplicit', { label: 'Prevailing wage' })}
          options={isPrevailingWageExplicitOptions}
        />
        <SegmentedInput
          {...form.field('isTimeCardPayrollCertificationRequiredExplicit', {
            label: 'Payroll certification of time cards',
          })}
          options={PAYROLL_OPTIONS}
        />
      </FormSection>
    </Form>
  );
});

const DuplicateProjects = observer(function DuplicateProjects({ draft }: { draft: ProjectDraft }) {
  return (
    <AlertBox className="col-span-full">
      <p className="mb-2">
        This number is taken by{' '}
        {draft.duplicateProjects.map(({ id, name }, index) => (
          <span key={id}>
            {index > 0 && ', '}
            <TextLink to="~projects.show" params={{ project_id: id }} target="_blank">
              {name || 'a project without a name'}
            </TextLink>
          </span>
        ))}
        .
      </p>
      <Checkbox
        label="Use it all the same"
        value={draft.overrideDuplicatesValidation}
        onChange={(isOverriding) => (draft.overrideDuplicatesValidation = isOverriding)}
      />
    </AlertBox>
  );
});
