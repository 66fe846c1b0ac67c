import { useService } from '@core/services/use-service';
import { waitUntil } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { QueryAll } from '@data/loading/query-all';
import { JobSitePicker } from '@features/organizations/job-sites/job-site-picker';
import type { Plan } from '@features/plan-editing/editor/plan-editor';
import { BusinessUnitPicker } from '@features/record-controls/pickers/organization-pickers';
import { ProjectPicker } from '@features/record-controls/pickers/project-picker';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { ShiftBuilderFields } from '@features/shifts/editing/shift-builder-fields';
import { Btn } from '@ui/buttons/btn';
import { BtnWell } from '@ui/buttons/btn-well';
import { DateInput } from '@ui/dates/date-input';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Switch } from '@ui/inputs/switch';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { MaterialLines } from './material-lines';
import { NewPlan, type NewPlanSource } from './new-plan';

interface Props extends NewPlanSource {
  afterSave: (plan: Plan) => void;
  onCancel: () => void;
}

/** The few things that a plan needs in order to exist. Any screen can embed it. */
export const NewPlanForm = observer(function NewPlanForm({ afterSave, onCancel, ...source }: Props) {
  const plan = useViewState(NewPlan, source);
  const { isTemplate, linkedBusinessUnitIds } = plan;

  const form = useForm({
    model: plan,
    beforeValidate: () => waitUntil(() => plan.setProjectTask.isIdle && plan.setTemplateIdTask.isIdle),
    submit: () => plan.save(),
    afterSubmit: (_values, saved) => afterSave(saved),
  });

  return (
    <Form form={form} submitLabel={isTemplate ? 'Create Template' : 'Create Plan'} onCancel={onCancel}>
      <FormSection title="Job" columns={2}>
        {isTemplate ? (
          <TextInput {...form.field('templateName')} takesFocus />
        ) : (
          <TemplatePicker plan={plan} />
        )}
        <ProjectPicker {...form.field('projectId')} onChange={plan.setProjectTask.start} isClearable />
        <TextInput {...form.field('jobNumber')} onChange={plan.setJobNumber} />
        <TextInput {...form.field('jobName')} onChange={plan.setJobName} />
        <JobNameOptions plan={plan} />
        <JobSitePicker {...form.field('jobSiteId')} customerId={source.customerId} />
        <BusinessUnitPicker
          {...form.field('businessUnitId')}
          only={({ id }) => linkedBusinessUnitIds.length === 0 || linkedBusinessUnitIds.includes(id)}
          isClearable
        />
      </FormSection>

      <FormSection title="Start" columns={2}>
        {!isTemplate && <DateInput {...form.field('startOn', { label: 'Start date' })} />}
        <TimeOfDayInput {...form.field('startTime')} isClearable />
      </FormSection>

      <FormSection title="Materials">
        <Switch {...form.field('requiresMaterials')} />
        {plan.requiresMaterials && <MaterialLines form={form} />}
      </FormSection>

      <FormSection title="Trucking">
        <Switch {...form.field('requiresTrucking')} />
        {plan.canHaveShifts && <ShiftBuilderFields form={form} builder={plan.shiftBuilder} />}
      </FormSection>

      <FormSection title="Crew">
        <Switch {...form.field('isManagingCrewRequirements', { label: 'Manage the crew and equipment' })} />
        <Switch {...form.field('isExpectingSafetyMeeting', { label: 'Expect a safety meeting' })} />
        <TextArea {...form.field('notes')} rows={2} />
      </FormSection>
    </Form>
  );
});

const TemplatePicker = observer(function TemplatePicker({ plan }: { plan: NewPlan }) {
  const queryAll = useService(QueryAll);

  const templates = useComputedTask(plan.props.customerId, function* (customer) {
    return yield* queryAll.perform('job-production-plan', {
      filter: { customer, 'is-template': true },
      fields: { 'job-production-plans': 'template-name,job-name' },
      sort: 'template-name',
    });
  });

  return (
    <RecordPicker
      label="Template"
      model="job-production-plan"
      from={templates}
      labelOf="templateName"
      descriptionOf="jobName"
      blankLabel="Start from scratch"
      value={plan.templateId}
      onChange={plan.setTemplateIdTask.start}
      isClearable
    />
  );
});

const JobNameOptions = observer(function JobNameOptions({ plan }: { plan: NewPlan }) {
  if (plan.jobNameOptions.length < 2) return null;

  return (
    <BtnWell size="sm" className="col-span-full">
      <span className="text-xs text-ink-subtle">Names used with this number</span>
      {plan.jobNameOptions.map(({ name, count }) => (
        <Btn key={name} className="max-w-full" onClick={() => plan.setJobName(name)}>
          <span className="truncate">{name}</span> ({count})
        </Btn>
      ))}
    </BtnWell>
  );
});
