import { validates } from '@core/validation/validates';
import { saveValidValues, saveValues } from '@data/persistence/save-values';
import { changeStartSite } from '@features/plan-editing/locations/change-job-site';
import { ScheduleChangeBtn } from '@features/plan-editing/schedule/schedule-change-btn';
import type { Plan, PlanEditorProps } from '@features/plans/editor/plan-editor';
import { moveTemplateStart } from '@features/plans/schedule-change/move-template-start';
import { canChangeSchedule, movesWithWork } from '@features/plans/schedule-change/moves-with-work';
import { formatDay, timeZoneAbbreviation } from '@lib/dates/format-in-zone';
import { timeOf } from '@lib/dates/time-of-day';
import { joinPresent } from '@lib/text/join';
import { compact } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { chosenJobSiteDay, impliedJobSiteDay, movedTo } from '@records/plans/plan-start';
import { DRAFT_STATUSES } from '@records/plans/status/plan-statuses';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { DateInput } from '@ui/dates/date-input';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { FieldLayout } from '@ui/inputs/field';
import { FieldSet } from '@ui/inputs/field-set';
import { RecordSelect } from '@ui/selects/record-select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

function startSiteOptions(plan: Plan) {
  const materialSites = plan.requiresMaterials ? plan.materialSites : [];

  return compact([plan.jobSite, ...materialSites.filter((site) => site.canBeStartSite)]);
}

export const StartSite = observer(function StartSite({ plan }: PlanEditorProps) {
  const field = useAutosave({
    label: 'Start site',
    subject: plan,
    value: plan.startSite,
    save: (site) => changeStartSite(plan, site),
  });

  return (
    <RecordSelect<NonNullable<Plan['startSite']>>
      {...field}
      hint="Where the trucks begin the day."
      records={startSiteOptions(plan)}
      labelOf="name"
      descriptionOf="address"
      // Once a plan is approved, the user can replace its start site, but not clear it.
      isClearable={DRAFT_STATUSES.has(plan.status ?? 'editing')}
    />
  );
});

export const StartDate = observer(function StartDate({ plan }: PlanEditorProps) {
  return plan.isScheduleLocked || movesWithWork(plan) ? (
    <FixedStart plan={plan} label="Start date">
      {formatDay(plan.startOn, 'ddd, ll')}
    </FixedStart>
  ) : (
    <FreeStartDate plan={plan} />
  );
});

const FreeStartDate = observer(function FreeStartDate({ plan }: PlanEditorProps) {
  const field = useAutosave({
    label: 'Start date',
    subject: plan,
    value: plan.startOn,
    save: (startOn) => saveValidValues(plan, movedTo(plan, startOn)),
  });

  return <DateInput {...field} tense="upcoming" />;
});

export const StartTime = observer(function StartTime({ plan }: PlanEditorProps) {
  const formatDateTime = useFormatDateTime();

  return plan.isScheduleLocked || (plan.startTime && movesWithWork(plan)) ? (
    <FixedStart plan={plan} label="Start time">
      {plan.startTime
        ? formatDateTime(plan.startAtComputed, 'LT', { timeZone: zoneOf(plan), asEntered: true })
        : ''}
    </FixedStart>
  ) : (
    <FreeStartTime plan={plan} />
  );
});

const MOVES_WITH_WORK = 'Moves with the shifts and the crew.';

function hintOf(plan: Plan): string {
  if (plan.isScheduleLocked) return 'The schedule is locked.';
  return canChangeSchedule(plan) ? MOVES_WITH_WORK : 'The plan is complete.';
}

/** Shows a start that cannot be typed over. If the plan allows a schedule change, the user can move it with that. */
const FixedStart = observer(function FixedStart({
  plan,
  label,
  children,
}: PlanEditorProps & { label: string; children: string }) {
  return (
    <FieldSet label={label} hint={hintOf(plan)} layoutClassName="items-center">
      <span className="grow">{children || 'Not set'}</span>
      {canChangeSchedule(plan) && (
        <ScheduleChangeBtn plan={plan} aria-label={`Change ${label.toLowerCase()}`}>
          Change
        </ScheduleChangeBtn>
      )}
    </FieldSet>
  );
});

const FreeStartTime = observer(function FreeStartTime({ plan }: PlanEditorProps) {
  const { startAt, isTemplateOnly } = plan;
  const field = useAutosave({
    label: 'Start time',
    subject: plan,
    value: plan.startTime,
    save: (startTime) =>
      isTemplateOnly ? moveTemplateStart(plan, startTime) : saveValidValues(plan, { startTime }),
  });

  return (
    <TimeOfDayInput
      {...field}
      hint={
        startAt
          ? `At the start site (${timeZoneAbbreviation(zoneOf(plan), startAt) ?? ''}).`
          : joinPresent(['At the start site.', isTemplateOnly && MOVES_WITH_WORK])
      }
    />
  );
});

export const JobSiteStartTime = observer(function JobSiteStartTime({ plan }: PlanEditorProps) {
  const formatDateTime = useFormatDateTime();
  const [isEditing, setIsEditing] = useState(false);

  const isExplicit = !!plan.explicitJobSiteStartTime;
  const start = formatDateTime(plan.jobSiteStartAt, 'ddd, MMM D [at] h:mm A', {
    timeZone: zoneOf(plan),
    asEntered: true,
  });

  if (plan.isScheduleLocked || (plan.jobSiteStartAt && movesWithWork(plan)))
    return (
      <FixedStart plan={plan} label="Job site start">
        {start}
      </FixedStart>
    );

  return (
    <>
      <FieldSet
        label="Job site start"
        hint={isExplicit ? 'Set by hand.' : 'Follows the start time unless you set it.'}
        layoutClassName="items-center"
      >
        <span className="grow">{start || 'Not known yet'}</span>
        {isExplicit && (
          <ClickTaskButton
            size="sm"
            variant="ghost"
            onClick={() => saveValues(plan, { explicitJobSiteStartOn: null, explicitJobSiteStartTime: null })}
          >
            Clear
          </ClickTaskButton>
        )}
        <Btn size="sm" onClick={() => setIsEditing(true)}>
          {isExplicit ? 'Change' : 'Set'}
        </Btn>
      </FieldSet>

      {isEditing && (
        <FieldLayout value="stacked">
          <JobSiteStartDialog plan={plan} onClose={() => setIsEditing(false)} />
        </FieldLayout>
      )}
    </>
  );
});

/** @internal */
export const JobSiteStartDialog = observer(function JobSiteStartDialog({
  plan,
  onClose,
}: PlanEditorProps & { onClose: () => void }) {
  const { jobSiteStartAt: at, explicitJobSiteStartOn, explicitJobSiteStartTime } = plan;

  const form = useForm({
    model: useFormValues(
      { explicitJobSiteStartOn, explicitJobSiteStartTime },
      {
        explicitJobSiteStartOn: chosenJobSiteDay(plan),
        explicitJobSiteStartTime:
          explicitJobSiteStartTime || (at ? timeOf(at, zoneOf(plan)) : plan.startTime),
      },
    ),
    rules: () => ({ explicitJobSiteStartTime: validates.presence() }),
    submit(values) {
      const edits = editsOf(values, plan);
      const day = impliedJobSiteDay(plan, edits);
      return saveValues(plan, { ...edits, ...(day && { explicitJobSiteStartOn: day }) });
    },
    afterSubmit: onClose,
  });
  const impliedDay = impliedJobSiteDay(plan, form.model);

  return (
    <FormDialog form={form} title="Job Site Start" size="sm" onClose={onClose}>
      <DateInput
        {...form.field('explicitJobSiteStartOn', { label: 'Date' })}
        tense="upcoming"
        hint={impliedDay && `${formatDay(impliedDay, 'ddd, MMM D')} if left empty`}
        isClearable
      />
      <TimeOfDayInput
        {...form.field('explicitJobSiteStartTime', { label: 'Time' })}
        near={plan.startTime}
        hint={at && `In ${timeZoneAbbreviation(zoneOf(plan), at) ?? ''}.`}
      />
    </FormDialog>
  );
});
