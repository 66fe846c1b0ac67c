import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useQueryAll } from '@data/loading/use-query-all';
import { useRecord } from '@data/loading/use-record';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { ConfirmAssignment } from '@features/crews/crew-day/confirm-assignment';
import { isAssignedOn } from '@features/crews/crew-day/crew-of-day';
import { EquipmentLocationForm } from '@features/crews/crew-day/equipment-location-form';
import { TimeSheetSubmit } from '@features/crews/crew-day/time-sheet-submit';
import {
  loadReadOnlyCrew,
  type ReadOnlyEquipment,
  type ReadOnlyLabor,
  rereadCrew,
} from '@features/plans/roster/read-only-crew';
import { sortByDate } from '@lib/dates/compare-dates';
import { addDays, type Day, startOfDay } from '@lib/dates/day';
import { readersZone } from '@lib/dates/zone';
import { formatJobLabel } from '@lib/labels/job-labels';
import { Clock } from '@platform/clock/clock';
import { asNamed } from '@platform/translation/translated';
import { laborerReferenceOf } from '@records/crews/laborer-reference';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { setbackOf } from '@records/plans/status/setback-of';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { Dialog } from '@ui/overlays/dialog';
import { FailedPart } from '@ui/states/failed-part';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CalledOffJob } from './called-off-job';

/** How long ago the work of a rejected time sheet may be. The office checks last week's hours on Monday, or some days later. */
const DAYS_TO_CORRECT = 14;

const jobOf = ({ jobProductionPlan }: ReadOnlyLabor) => formatJobLabel(jobProductionPlan);

/**
 * Shows the user's own work on crews, with the time sheets to submit. The card beside this one loads the crews of today's plans.
 * This card also loads the crews of last night's plans, the jobs that were called off, and earlier hours that were rejected.
 */
export const OwnAssignments = observer(function OwnAssignments({ date }: { date: Day }) {
  const store = useService(Store);
  const { userId, isLaborer } = useService(SessionUser);
  const midnight = startOfDay(date, readersZone(useService(Clock)));
  const dayBefore = addDays(date, -1);
  const firstDay = addDays(date, -DAYS_TO_CORRECT);

  const isOfDays = ({ startOnEffective: day }: ReadOnlyLabor) => !!day && firstDay <= day && day <= date;

  // Work that began the evening before ends on this day, so its time sheet is submitted today.
  const isOfLastNight = (each: ReadOnlyLabor) =>
    isAssignedOn(each, dayBefore) && !!each.endAtEffective && each.endAtEffective > midnight;

  const ownWork = () =>
    store
      .peekAll('crew-requirement.read-only.labor-requirement')
      .filter((each) => each.isAssigned && each.userId === userId);

  const loading = useComputedTask({ user: isLaborer ? userId : null, firstDay, date }, function* (key) {
    const resource = yield* laborerReferenceOf(store, key.user);
    if (!resource) return;

    const found = yield* store.use(QueryAll).perform('crew-requirement.read-only.labor-requirement', {
      filter: {
        resource,
        'start-on-effective-min': key.firstDay,
        'start-on-effective-max': key.date,
      },
      include: 'job-production-plan,user,time-sheet',
    });
    yield* rereadCrew(store, { shown: ownWork().filter(isOfDays), returned: found });

    // The crew of a night job may start after midnight, so its plan is of the day before.
    const ofEarlierPlans = found.filter(
      (each) =>
        isOfLastNight(each) || (isAssignedOn(each, date) && each.jobProductionPlan?.startOn === dayBefore),
    );
    for (const { jobProductionPlanId: planId } of ofEarlierPlans)
      if (planId) yield* loadReadOnlyCrew(store, planId);
  });
  // Polls, because a job may be called off while its crew gets ready.
  useRefreshWhileShown(loading, { every: 5 * 60_000 });

  const requirements = ownWork();
  // Last night's work comes first, because its time sheet is due now. Further down, it could be mistaken for that of the coming
  // night.
  const own = sortByDate(
    requirements.filter((each) => isAssignedOn(each, date) || isOfLastNight(each)),
    'startAtEffective',
  );
  const rejected = requirements.filter(
    (each) => isOfDays(each) && !own.includes(each) && each.peek('timeSheet')?.status === 'rejected',
  );
  // If the same job was called off and planned again, the crew still has to come. So the job does not count as called off.
  const jobsOfDay = requirements.filter((each) => isAssignedOn(each, date)).map(jobOf);
  const calledOff = requirements
    .filter((each) => each.startOnEffective === date && !jobsOfDay.includes(jobOf(each)))
    .flatMap(({ jobProductionPlan: plan }) => (plan && isCalledOff(plan) ? plan : []))
    // An abandoned plan is often only a duplicate. So it is left out if the user has other work on this day.
    .filter(({ status }) => status !== 'abandoned' || jobsOfDay.length === 0);

  return (
    <>
      <FailedPart heading="Last night's work, and what was called off, could not be loaded" from={loading} />
      {calledOff.map((plan) => (
        <CalledOffJob key={plan.id} plan={plan} />
      ))}
      {own.map((requirement) => (
        <OwnAssignment key={requirement.id} requirement={requirement} />
      ))}
      {rejected.map((requirement) => (
        <Card
          key={requirement.id}
          title="Rejected Time Sheet"
          subtitle={<WorkFacts requirement={requirement} />}
        >
          <CardBody>
            <OwnTimeSheet requirementId={requirement.id} afterSubmit={() => loading.retry()} />
          </CardBody>
        </Card>
      ))}
    </>
  );
});

const WorkFacts = observer(function WorkFacts({ requirement }: { requirement: ReadOnlyLabor }) {
  const { jobProductionPlan: plan, timingEffective } = requirement;

  return <Facts of={[setbackOf(plan), plan && formatJobLabel(plan), timingEffective]} />;
});

const OwnAssignment = observer(function OwnAssignment({ requirement }: { requirement: ReadOnlyLabor }) {
  const machines = useService(Store)
    .peekAll('crew-requirement.read-only.equipment-requirement')
    .filter((each) => each.isAssigned && each.jobProductionPlanId === requirement.jobProductionPlanId);

  return (
    <Card title="Your Place on the Crew" subtitle={<WorkFacts requirement={requirement} />}>
      <CardBody className="grid grid-cols-1 gap-3">
        <ConfirmAssignment requirement={requirement} />
        <OwnTimeSheet requirementId={requirement.id} />
        {machines.map((machine) => (
          <MachineLocation key={machine.id} machine={machine} />
        ))}
      </CardBody>
    </Card>
  );
});

const OwnTimeSheet = observer(function OwnTimeSheet({
  requirementId,
  afterSubmit,
}: {
  requirementId: string;
  afterSubmit?: () => void;
}) {
  const sheets = useQueryAll('time-sheet', { filter: { subject: `CrewRequirement|${requirementId}` } });
  // The foreman may start the sheet, or send it back, while this page is open.
  useRefreshWhileShown(sheets, { every: 5 * 60_000 });

  return (
    <>
      <FailedPart from={sheets} />
      {sheets.value?.map((timeSheet) => (
        <TimeSheetSubmit key={timeSheet.id} {...{ timeSheet, afterSubmit }} />
      ))}
    </>
  );
});

const MachineLocation = observer(function MachineLocation({ machine }: { machine: ReadOnlyEquipment }) {
  const [isOpen, setIsOpen] = useState(false);
  const name = machine.resource?.nickname ?? machine.classificationName;
  if (!machine.resourceId) return null;

  return (
    <>
      <Btn icon="map-marker" onClick={() => setIsOpen(true)}>
        {name ? <>Report Location of {asNamed(name)}</> : 'Report Location of the Machine'}
      </Btn>
      {isOpen && (
        <Dialog title={asNamed(name) ?? 'Equipment'} onClose={() => setIsOpen(false)}>
          <LocationAtJobSite equipmentId={machine.resourceId} planId={machine.jobProductionPlanId} />
        </Dialog>
      )}
    </>
  );
});

/** Records where a machine is. The map opens at the job site, but also works without one. */
const LocationAtJobSite = observer(function LocationAtJobSite(props: {
  equipmentId: string;
  planId: string | null;
}) {
  const plan = useRecord('job-production-plan', props.planId);

  return <EquipmentLocationForm equipmentId={props.equipmentId} jobSite={plan?.jobSite} />;
});
