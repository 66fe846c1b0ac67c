import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { JobSitePicker } from '@features/organizations/job-sites/job-site-picker';
import { TeamMemberSelect } from '@features/plan-crew/people/team-member-select';
import { BusinessUnitPicker } from '@features/record-controls/pickers/organization-pickers';
import { ProjectPicker } from '@features/record-controls/pickers/project-picker';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { sortBy } from '@lib/lists/sort-by';
import { Btn } from '@ui/buttons/btn';
import { BtnWell } from '@ui/buttons/btn-well';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import type { PlanFieldsProps } from './job-production-plan-form';
import { ticketNumbersHint } from './ticket-numbers-hint';

export interface JobFieldsProps extends PlanFieldsProps {
  offersRecentJobSites?: boolean;
}

/** The fields for a plan's job. Put them into a grid of two columns. */
export const JobFields = observer(function JobFields({ form, offersRecentJobSites }: JobFieldsProps) {
  const { model } = form;
  const { isNew, isTemplate, linkedBusinessUnitIds } = model;
  const { customerId, plan } = model.props;

  return (
    <>
      {isTemplate && <TextInput {...form.field('templateName')} takesFocus />}
      {!isTemplate && isNew && <TemplatePicker form={form} />}
      <ProjectPicker
        {...form.field('projectId')}
        onChange={model.setProjectTask.start}
        className={isTemplate || isNew ? undefined : 'col-span-full'}
        isActiveOnly
        isClearable
      />

      <TextInput
        {...form.field('jobNumber')}
        onChange={model.setJobNumber}
        hint={ticketNumbersHint(plan?.rawJobNumber, model.jobNumber?.trim())}
      />
      <TextInput {...form.field('jobName')} onChange={model.setJobName} />
      <JobNameOptions form={form} />

      <JobSitePicker
        {...form.field('jobSiteId')}
        customerId={customerId}
        offersRecent={offersRecentJobSites}
      />
      <BusinessUnitPicker
        {...form.field('businessUnitId')}
        only={({ id }) => linkedBusinessUnitIds.length === 0 || linkedBusinessUnitIds.includes(id)}
        isClearable
      />

      <TeamMemberSelect {...form.field('plannerId')} customerId={customerId} isClearable />
      <TeamMemberSelect {...form.field('projectManagerId')} customerId={customerId} isClearable />
    </>
  );
});

const TemplatePicker = observer(function TemplatePicker({ form: { model } }: PlanFieldsProps) {
  const queryAll = useService(QueryAll);

  const templates = useComputedTask(model.props.customerId, function* (customer) {
    const found = yield* queryAll.perform('job-production-plan', {
      filter: { customer, 'is-template': true },
      fields: { 'job-production-plans': 'template-name,job-name' },
    });

    return sortBy(found, 'templateName');
  });
  const template = useService(Store).peek('job-production-plan', model.templateId);
  const materialCount = template?.jobProductionPlanMaterialTypes.length ?? 0;

  return (
    <RecordPicker
      label="Template"
      model="job-production-plan"
      from={templates}
      labelOf="templateName"
      descriptionOf="jobName"
      blankLabel="Start from scratch"
      hint={materialCount > 1 && `Only the first of its ${materialCount} materials comes along.`}
      value={model.templateId}
      onChange={model.setTemplateIdTask.start}
      isClearable
    />
  );
});

const JobNameOptions = observer(function JobNameOptions({ form: { model } }: PlanFieldsProps) {
  if (model.jobNameOptions.length < 2) return null;

  return (
    <BtnWell size="sm" className="col-span-full">
      <span className="text-xs text-ink-subtle">Names used with this number</span>
      {model.jobNameOptions.map(({ name, count }) => (
        <Btn key={name} className="max-w-full" onClick={() => model.setJobName(name)}>
          <span className="truncate">{name}</span> ({count})
        </Btn>
      ))}
    </BtnWell>
  );
});
