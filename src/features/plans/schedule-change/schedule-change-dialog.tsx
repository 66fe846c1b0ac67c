import { useViewState } from '@core/views/use-view-state';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { HOW_TO_END_EARLY } from '@records/plans/delivered-quantity';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { ApplyBtn } from '@ui/overlays/apply-btn';
import { Dialog } from '@ui/overlays/dialog';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { ScheduleChangeForm, type ScheduleChangeProps } from './schedule-change-form';
import { ScheduleChangePreview } from './schedule-change-preview';
import { LEAVES_LINEUP, TIME_KINDS } from './schedule-change-rules';

export const ScheduleChangeDialog = observer(function ScheduleChangeDialog(props: ScheduleChangeProps) {
  const form = useViewState(ScheduleChangeForm, props);
  const { timeKind, options, hasChange, scheduleChanges, previewTask, changeTask } = form;

  return (
    <Dialog
      title="Change Schedule"
      description={props.plan.formattedJobName}
      size="lg"
      staysOpen={changeTask.isRunning}
      onClose={props.onClose}
      actions={
        <>
          <Btn isDisabled={changeTask.isRunning} onClick={props.onClose}>
            Cancel
          </Btn>
          <ApplyBtn
            icon="eye"
            isDisabled={!hasChange}
            isPending={previewTask.isRunning}
            onClick={previewTask.start}
          >
            Preview
          </ApplyBtn>
          <ApplyBtn
            variant="primary"
            isDisabled={!hasChange}
            isPending={changeTask.isRunning}
            onClick={changeTask.start}
          >
            Change Schedule
          </ApplyBtn>
        </>
      }
    >
      <div className="flex flex-col gap-4">
        {options.length > 1 && (
          <BtnGrp
            aria-label="What moves"
            size="sm"
            options={options}
            selected={timeKind}
            onSelect={form.setTimeKind}
          />
        )}

        {timeKind === 'shifts_only' || timeKind === 'advanced' ? (
          <Offset form={form} />
        ) : (
          <Starts form={form} />
        )}

        {timeKind !== 'shifts_only' && (
          <div className="flex flex-wrap gap-x-6 gap-y-2">
            <Checkbox
              label="Move trucker shifts too"
              value={!form.skipUpdateShifts}
              onChange={(isOn) => (form.skipUpdateShifts = !isOn)}
            />
            <Checkbox
              label="Move crew requirements too"
              value={!form.skipUpdateCrewRequirements}
              onChange={(isOn) => (form.skipUpdateCrewRequirements = !isOn)}
            />
          </div>
        )}

        {form.workMoved && (
          <AlertBox>
            The plan moves with {form.workMoved}. {HOW_TO_END_EARLY}
          </AlertBox>
        )}

        {form.leavesLineup && <AlertBox>{LEAVES_LINEUP}</AlertBox>}

        {form.losses.length > 0 && (
          <AlertBox title="Part of the crew is booked or away at the new time">
            {form.losses.join(', ')}
          </AlertBox>
        )}

        {scheduleChanges && (
          <ScheduleChangePreview scheduleChanges={scheduleChanges} timeZoneId={form.timeZoneId} />
        )}
      </div>
    </Dialog>
  );
});

const Starts = observer(function Starts({ form }: { form: ScheduleChangeForm }) {
  const { timeKind, timeZoneId, starts } = form;
  const { materialSiteStartAt, jobSiteStartAt } = starts;
  const hasBoth = timeKind === 'both' && !!materialSiteStartAt && !!jobSiteStartAt;

  return (
    <>
      {timeKind !== 'job_site' && !materialSiteStartAt && <MissingStart form={form} />}

      <div className="grid gap-4 empty:hidden md:grid-cols-2">
        {timeKind !== 'job_site' && materialSiteStartAt && (
          <DateTimeInput
            label="Material site start"
            timeZoneId={timeZoneId}
            near={starts.oldMaterialSiteStartAt}
            tense="upcoming"
            value={materialSiteStartAt}
            onChange={starts.setMaterialSiteStartAt}
          />
        )}
        {(timeKind === 'job_site' || (timeKind === 'both' && jobSiteStartAt)) && (
          <DateTimeInput
            label="Job site start"
            timeZoneId={timeZoneId}
            near={materialSiteStartAt ?? starts.oldJobSiteStartAt}
            tense="upcoming"
            value={jobSiteStartAt}
            onChange={(at) => (starts.jobSiteStartAt = at)}
          />
        )}
      </div>

      {hasBoth && (
        <Checkbox
          label="The job site start follows the material site start"
          value={starts.isKeepingOffset}
          onChange={(isOn) => (starts.isKeepingOffset = isOn)}
        />
      )}
    </>
  );
});

const MissingStart = observer(function MissingStart({ form }: { form: ScheduleChangeForm }) {
  const formatInPlace = useFormatInPlace();
  const proposed = form.starts.initializedMaterialSiteStartAt;
  const saveTask = form.initializeMaterialSiteStartAtAndSaveTask;

  return (
    <AlertBox
      title="This plan has no start time yet"
      actions={
        proposed && (
          <Btn size="sm" isPending={saveTask.isRunning} onClick={saveTask.start}>
            Start at {formatInPlace(proposed, 'LT', form.timeZoneId)}
          </Btn>
        )
      }
    >
      {proposed ? 'Give it one, then move it from there.' : 'Give it a day in the plan form first.'}
    </AlertBox>
  );
});

const Offset = observer(function Offset({ form }: { form: ScheduleChangeForm }) {
  return (
    <div className="grid gap-4 md:grid-cols-2">
      {form.timeKind === 'advanced' && (
        <Select
          label="Start to move"
          options={TIME_KINDS}
          value={form.advancedTimeKind}
          onChange={(kind) => (form.advancedTimeKind = kind)}
        />
      )}
      <NumberInput
        label="Minutes later"
        hint="A negative number moves it earlier."
        allowsNegative
        value={form.offsetMinutes}
        onChange={(minutes) => (form.offsetMinutes = minutes)}
      />
    </div>
  );
});
