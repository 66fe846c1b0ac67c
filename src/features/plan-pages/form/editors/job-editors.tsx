import { saveValidValues, saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { JobSitePicker } from '@features/organizations/job-sites/job-site-picker';
import { changeJobSite } from '@features/plan-editing/locations/change-job-site';
import { projectValues } from '@features/plan-editing/quick-form/project-values';
import { ticketNumbersHint } from '@features/plan-editing/quick-form/ticket-numbers-hint';
import { leaveProject } from '@features/plan-editing/revenue-items/leave-project';
import { attributeRow } from '@features/plans/editor/attribute-rows';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { BusinessUnitPicker } from '@features/record-controls/pickers/organization-pickers';
import { CertifiedWeigherPicker } from '@features/record-controls/pickers/people-pickers';
import { ProjectPicker } from '@features/record-controls/pickers/project-picker';
import { splitCommaList } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { ColorHexPicker } from '@ui/colors/color-hex-picker';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { FieldSet } from '@ui/inputs/field-set';
import { TextInput } from '@ui/inputs/text-input';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';

/** Tickets are matched to the plan by this number, so this removes blanks that were pasted with it. */
export const JobNumberEditor = observer(function JobNumberEditor({ plan }: PlanEditorProps) {
  const field = useAutosave<Maybe<string>>({
    label: 'Job number',
    subject: plan,
    value: plan.jobNumber,
    save: (typed) => saveValidValues(plan, { jobNumber: typed?.trim() }),
  });

  return <TextInput {...field} hint={ticketNumbersHint(plan.rawJobNumber, plan.jobNumber)} />;
});

export const ProjectEditor = observer(function ProjectEditor({ plan }: PlanEditorProps) {
  const field = useAutosave<Maybe<string>>({
    label: 'Project',
    subject: plan,
    value: plan.projectId,
    *save(projectId) {
      yield* saveValues(plan, yield* projectValues(plan.use(Store), plan, projectId));
      yield* leaveProject(plan);
    },
  });

  // Explains why the two numbers differ: a plan keeps its number when its project gets another one.
  const number = plan.project?.number;
  const hint =
    number && number !== plan.jobNumber
      ? `The project’s number is ${number}.`
      : 'Sets the job number and the developer.';

  return <ProjectPicker {...field} hint={hint} isActiveOnly isClearable />;
});

export const JobSiteEditor = observer(function JobSiteEditor({ plan }: PlanEditorProps) {
  const field = useAutosave({
    label: 'Job site',
    subject: plan,
    value: plan.jobSiteId ?? '',
    save: (jobSiteId) => changeJobSite(plan, jobSiteId),
  });

  return <JobSitePicker {...field} hint={plan.jobSite?.address} customerId={plan.customerId} />;
});

/** Tickets are matched by each number as it is stored, so this removes the blanks around them. */
export const RawJobNumberEditor = observer(function RawJobNumberEditor({ plan }: PlanEditorProps) {
  const field = useAutosave<Maybe<string>>({
    label: 'Job numbers on tickets',
    subject: plan,
    value: plan.rawJobNumber,
    *save(typed) {
      const numbers = splitCommaList(typed).map((number) => number.trim());
      yield* saveValues(plan, { rawJobNumber: uniq(compact(numbers)).join(',') });
    },
  });

  return <TextInput {...field} hint="Separate them with commas." />;
});

export const TemplateOrigin = observer(function TemplateOrigin({ plan }: PlanEditorProps) {
  return (
    <FieldSet label="Made from template">
      <TextLink to="~job-production-plans.show" params={{ job_production_plan_id: plan.templateId ?? '' }}>
        {plan.template?.templateName ?? 'Template'}
      </TextLink>
    </FieldSet>
  );
});

export const businessUnitRow = attributeRow('Job', 'businessUnitId', {}, (field) => (
  <BusinessUnitPicker {...field} isClearable />
));

export const certifiedWeigherRow = attributeRow(
  'People',
  'certifiedWeigherId',
  { when: (plan) => !!plan.developerId },
  (field, plan) => (
    <CertifiedWeigherPicker {...field} developerId={plan.developerId} isClearable loadsWhenOpened />
  ),
);

export const colorRow = attributeRow(
  'Other details',
  'explicitColorHex',
  { label: 'Color', hint: 'Marks the plan on boards and calendars.', keywords: ['colour'] },
  (field) => (
    <FieldSet {...field}>
      <ColorHexPicker
        selected={field.value}
        onSelect={(hex) => {
          field.onChange(hex);
          field.onCommit?.();
        }}
      />
    </FieldSet>
  ),
);
