import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { Store } from '@data/store/store';
import type { PlanProps } from '@features/plans/frame/plan';
import { useEngagementTexts } from '@features/shifts/assigning/use-engagement-texts';
import { type StartSiteKey, startSiteKey } from '@features/shifts/editing/start-site-key';
import { materialTypesOf, QuantityMaterial } from '@features/time-cards/pre-approval/quantity-material';
import { formatJobLabel } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { useFormatDateTime, useFormatWhen } from '@platform/time/use-format-date-time';
import type { ViewShift } from '@records/lineup-view/shift';
import { rememberShifts } from '@records/lineup-view/shown-assignments';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { Card, CardBody } from '@ui/cards/card';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { ServerErrors } from '@ui/errors/server-errors';
import { FormGrid } from '@ui/forms/form-section';
import { finish, type Step } from '@ui/forms/step';
import { Checkbox } from '@ui/inputs/checkbox';
import { SearchInput } from '@ui/inputs/search-input';
import { ApplyBtn } from '@ui/overlays/apply-btn';
import { useHoldsOpen } from '@ui/overlays/use-holds-open';
import { Select } from '@ui/selects/select';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DriverMoves, type DriverMovesProps } from './driver-moves';
import type { MovableDriverOption } from './movable-drivers';
import type { MovedDriverShiftForm } from './moved-driver-shift-form';
import { startOfMoveTo } from './start-of-move';

const SEARCH_PAUSE = 600;

interface Props extends Omit<DriverMovesProps, 'jobProductionPlan' | 'movableDriverOptions' | 'openShift'> {
  planId: string;
  loadDrivers: () => Step<MovableDriverOption[]>;
  /** Moves a driver to this existing shift. Without it, each driver gets a new shift. */
  openShift?: ViewShift;
}

/** Moves drivers to new shifts of a plan. If the plan is on no lineup, it joins one. */
export const MoveDriversToPlan = observer(function MoveDriversToPlan(props: Props) {
  const { planId, loadDrivers, openShift: shown, ...rest } = props;
  const store = useService(Store);
  const [readUnchanged] = useState(() => rememberShifts(store, compact([shown])));

  const data = useComputedTask(planId, function* (id) {
    const include = 'zombie-job,job-site,start-site,material-sites';
    const jobProductionPlan = yield* store.find('job-production-plan', id, { include, reload: true });

    const openShift = shown && {
      readUnchanged,
      jobScheduleShift: yield* store.find('job-schedule-shift', shown.id, {
        include: 'start-site',
        reload: true,
      }),
    };

    const movableDriverOptions = yield* finish(loadDrivers());
    return { jobProductionPlan, openShift, movableDriverOptions };
  });

  return <Loaded from={data}>{(loaded) => <MoveDriversForm {...rest} {...loaded} />}</Loaded>;
});

const MoveDriversForm = observer(function MoveDriversForm(props: DriverMovesProps) {
  const moves = useViewState(DriverMoves, props);
  const formatDateTime = useFormatDateTime();
  const timeZone = zoneOf(props.jobProductionPlan);
  const { jssForms, moveDriversTask, filteredMovableDrivers: options } = moves;
  useHoldsOpen(moveDriversTask.isRunning);

  return (
    <div className="grid grid-cols-1 gap-4">
      <SearchInput
        label="Driver, trailer or tractor"
        value={moves.driverSearchQuery}
        debounce={SEARCH_PAUSE}
        onSearch={(text) => (moves.driverSearchQuery = text)}
      />

      {options.length === 0 && <EmptyState icon="driver" title="No driver to move" isCompact />}
      <div className="grid max-h-64 grid-cols-1 gap-2 overflow-y-auto sm:grid-cols-2">
        {options.map((option) => (
          <Checkbox
            key={option.tender_job_schedule_shift_id}
            label={option.driver_name ?? 'No driver'}
            hint={joinPresent(
              [
                formatDateTime(option.startAt, 'LT', { timeZone }),
                option.tractor_number,
                option.trailer_number,
              ],
              ' · ',
            )}
            value={Boolean(moves.formOf(option))}
            isDisabled={moveDriversTask.isRunning}
            onChange={() => moves.toggleDriver(option)}
          />
        ))}
      </div>

      {jssForms.map((form) => (
        <ShiftStart
          key={form.driverOption.tender_job_schedule_shift_id}
          form={form}
          plan={props.jobProductionPlan}
        />
      ))}

      <ServerErrors errors={moveDriversTask.serverErrors} />
      <div className="flex flex-wrap items-center gap-4">
        <Checkbox
          label="Ready to dispatch"
          hint={!moves.isApproved && 'The plan is not approved yet.'}
          value={moves.isReadyToDispatch}
          onChange={(isOn) => (moves.isReadyToDispatch = isOn)}
        />
        <Checkbox
          label="No automated feedback"
          value={moves.suppressAutomatedShiftFeedback}
          onChange={(isOn) => (moves.suppressAutomatedShiftFeedback = isOn)}
        />
        <ApplyBtn
          className="ml-auto"
          isDisabled={jssForms.length === 0 || jssForms.some((form) => form.isLoading)}
          isPending={moveDriversTask.isRunning}
          onClick={() => moveDriversTask.start()}
        >
          Move {countOf(jssForms.length, 'Driver')}
        </ApplyBtn>
      </div>
    </div>
  );
});

const ShiftStart = observer(function ShiftStart({ form, plan }: PlanProps & { form: MovedDriverShiftForm }) {
  const { preApproval, setPreApprovalTask, leftShift, otherWork } = form;
  const clock = useService(Clock);
  const describe = useEngagementTexts();
  const busyWith = otherWork ? describe(otherWork) : [];
  const formatWhen = useFormatWhen();
  // The two jobs may be in different time zones.
  const [timeZoneId, leftZone] = [zoneOf(plan), zoneOf(leftShift ?? plan)];
  const isCreated = Boolean(form.jobScheduleShift);
  const sites = plan.jobSite ? [plan.jobSite, ...plan.materialSites] : [];

  return (
    <Card title={form.driverOption.driver_name ?? 'No driver'} shouldAnimate={false}>
      <CardBody className="grid grid-cols-1 gap-3">
        {leftShift && (
          <p className="text-ink-muted">
            {form.canCancelLeftShift ? 'Also booked for' : 'Comes from'}{' '}
            {formatJobLabel(leftShift.jobProductionPlan)},{' '}
            {formatWhen(leftShift.startAt, { timeZone: leftZone, asEntered: true })}
          </p>
        )}
        {busyWith.length > 0 && <AlertBox tone="yellow">{busyWith.join(', ')}</AlertBox>}
        <FormGrid>
          <Select<StartSiteKey>
            label="Start site"
            options={sites.flatMap((site) => {
              const value = startSiteKey(site);
              return value ? { value, label: site.name ?? 'Unnamed site' } : [];
            })}
            value={form.startSite}
            isDisabled={isCreated}
            onChange={(site) => (form.startSite = site)}
          />
          <DateTimeInput
            label="Start"
            timeZoneId={timeZoneId}
            value={form.startAt}
            near={startOfMoveTo(plan, clock.now())}
            isDisabled={isCreated}
            onChange={form.setStartAt}
          />
          {form.canCancelLeftShift && (
            <Checkbox
              label="Cancel that shift"
              hint="Its plan then needs another truck."
              value={form.isCancellingLeftShift}
              onChange={form.setCancellingLeftShift}
            />
          )}
          {leftShift?.canCurrentUserPreApproveTimeCard && (
            <Checkbox
              label="Pre-approve the shift that the driver leaves"
              isDisabled={form.isCancellingLeftShift}
              value={Boolean(preApproval) || setPreApprovalTask.isRunning}
              onChange={(isOn) => setPreApprovalTask.start(isOn)}
            />
          )}
          {preApproval && (
            <DateTimeInput
              label="End of that shift"
              timeZoneId={leftZone}
              value={preApproval.explicitEndAt}
              startAt={leftShift?.startAt}
              onChange={(endAt) => (preApproval.explicitEndAt = endAt)}
            />
          )}
          {preApproval?.isNew &&
            preApproval.maximumQuantitiesAttributes.map((item) => (
              <QuantityMaterial
                key={item.service_type_unit_of_measure_id}
                item={item}
                materialTypes={materialTypesOf(preApproval)}
              />
            ))}
        </FormGrid>
        <ServerErrors errors={form.errors} />
      </CardBody>
    </Card>
  );
});
