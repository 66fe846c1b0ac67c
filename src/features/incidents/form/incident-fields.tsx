import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { AssigneeSelect } from '@features/management/assignees/assignee-select';
import type { OrganizationRef } from '@features/management/assignees/member-options';
import { AttachmentField } from '@features/record-controls/attachments/attachment-field';
import { EquipmentPicker } from '@features/record-controls/pickers/crew-pickers';
import { formatKey } from '@lib/labels/key-labels';
import { Clock } from '@platform/clock/clock';
import { gradedIncident } from '@records/incidents/graded-incident';
import { pricedIncident, timedIncident } from '@records/incidents/incident-impact';
import { futureProblem } from '@records/validators/hours-rules';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateTimeInput, type DateTimeInputProps } from '@ui/dates/date-time-input';
import { FormGrid } from '@ui/forms/form-section';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { YesNoInput } from '@ui/inputs/yes-no-input';
import { pasteFiles } from '@ui/markdown-editor/paste-files';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { startOfWork } from './incident-form-host';
import { PlanShiftSelect } from './plan-shift-select';
import { concernsEquipment, concernsShift, type IncidentEditor } from './use-incident-editor';

type Incident = RecordOf<'incident'>;

/** What a new incident has from its subject: its time zone, and when the work began. */
export type StartContext = Pick<DateTimeInputProps, 'workStartAt' | 'isProposed' | 'timeZoneId'>;

/** The fields of an incident, for all types. */
export const IncidentFields = observer(function IncidentFields({
  form,
  uploads,
  start,
}: IncidentEditor & { start?: StartContext }) {
  const nav = useService(NavHierarchy);
  const clock = useService(Clock);
  const incident = form.model;
  const { incidentMetadata, jobProductionPlanId: planId } = incident;

  const kinds = incidentMetadata.kindsByType[incident.modelName] ?? [];
  const isAboutShift = Boolean(incident.tenderJobScheduleShiftAsSubjectId);
  const plan = incident.jobProductionPlan;
  const timeZoneId = incident.timeZoneId || zoneOf(plan ?? start ?? nav);

  const { startAt } = incident;
  const now = clock.now();

  return (
    <FormGrid>
      <Select
        {...form.field('kind')}
        {...loadingProps(incidentMetadata.metadata)}
        options={keyOptions(kinds)}
        selectedLabel={formatKey(incident.kind)}
        isClearable
      />
      <AssigneeSelect
        {...form.field('assigneeId', { label: 'Assignee' })}
        organization={teamOf(incident, nav)}
        blankLabel="Nobody"
        isClearable
      />

      <TextArea
        {...form.field('description', { label: 'What happened' })}
        className="col-span-full"
        rows={4}
        input={{ onPaste: pasteFiles(uploads.add) }}
      />

      <DateTimeInput
        {...form.field('startAt', { label: 'Start' })}
        workStartAt={plan && startOfWork(plan)}
        {...start}
        timeZoneId={timeZoneId}
        warning={futureProblem(startAt, now)}
      />
      <DateTimeInput
        {...form.field('endAt', { label: 'End' })}
        timeZoneId={timeZoneId}
        startAt={startAt}
        warning={futureProblem(incident.endAt, now)}
        hint="Leave it empty while it goes on."
        isClearable
      />

      {planId && !isAboutShift && (
        <PlanShiftSelect
          {...form.field('tenderJobScheduleShiftId', { label: 'Shift' })}
          planId={planId}
          className="col-span-full"
          isClearable
        />
      )}
      {incident.isA('production-incident') && concernsShift(incident) && (
        <Checkbox {...form.field('isDownTime', { label: 'The truck was down' })} className="col-span-full" />
      )}

      <ImpactFields form={form} />
      {concernsEquipment(incident) && <EquipmentField form={form} />}

      <div className="col-span-full">
        <AttachmentField uploads={uploads} label="Attach Photos or Files" />
      </div>
    </FormGrid>
  );
});

const ImpactFields = observer(function ImpactFields({ form }: Pick<IncidentEditor, 'form'>) {
  const incident = form.model;
  const safety = incident.isA('safety-incident') ? incident : undefined;
  const graded = gradedIncident(incident);
  const loading = loadingProps(incident.incidentMetadata.metadata);
  const timed = timedIncident(incident);
  const priced = pricedIncident(incident);

  return (
    <>
      {graded && (
        <>
          <Select
            {...form.fieldOf(graded, 'severity')}
            {...loading}
            options={keyOptions(graded.validSeverities)}
            selectedLabel={formatKey(graded.severity)}
            isClearable
          />
          <MultiSelect
            {...form.fieldOf(graded, 'natures', { label: 'Nature' })}
            {...loading}
            options={keyOptions(graded.validNatures ?? [])}
          />
        </>
      )}
      {safety && (
        <>
          <YesNoInput {...form.fieldOf(safety, 'didStopWork', { label: 'Did work stop?' })} />
          <NumberInput {...form.fieldOf(safety, 'netImpactTons', { label: 'Material lost' })} suffix="tons" />
        </>
      )}
      {timed && (
        <NumberInput {...form.fieldOf(timed, 'netImpactMinutes', { label: 'Time lost' })} suffix="minutes" />
      )}
      {priced && <NumberInput {...form.fieldOf(priced, 'netImpactDollars', { label: 'Cost' })} prefix="$" />}
    </>
  );
});

const EquipmentField = observer(function EquipmentField({ form }: Pick<IncidentEditor, 'form'>) {
  const incident = form.model;

  // A production incident can only be about machines that are on the plan.
  const onPlan = incident.isA('production-incident')
    ? (incident.jobProductionPlan?.equipmentRequirements ?? [])
    : undefined;

  return (
    <EquipmentPicker
      {...form.field('equipmentId', { label: 'Equipment' })}
      branchId={incident.brokerId}
      only={({ id }) => !onPlan || onPlan.some(({ equipmentId }) => equipmentId === id)}
      isClearable
    />
  );
});

/** Returns the organization whose members can be assigned. A new incident has none yet, so this uses the plan or the page. */
function teamOf(incident: Incident, nav: NavHierarchy): OrganizationRef {
  const customerId = incident.customerId ?? incident.jobProductionPlan?.customerId ?? nav.customerId;

  if (customerId) return { type: 'customer', id: customerId };
  if (nav.materialSupplierId) return { type: 'material-supplier', id: nav.materialSupplierId };

  return { type: 'broker', id: incident.brokerId ?? nav.branchId };
}
