import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { ShiftProgressBadge } from '@features/shifts/progress/shift-progress-badge';
import { TicketMessage } from '@features/shifts/progress/ticket-message';
import { PurchaseOrderReleases } from '@features/shifts/releases/purchase-order-releases';
import { dayOf } from '@lib/dates/day';
import { isCheckedIn } from '@lib/hauling/work-done';
import { formatJobLabel } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { isPresent } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { isOpenAndOnHold } from '@records/plans/status/setback-of';
import { zoneOf } from '@records/zones/zone-of';
import { AlertBox } from '@ui/alerts/alert-box';
import { Card, CardBody } from '@ui/cards/card';
import { CardSection } from '@ui/cards/card-section';
import { onDemand } from '@ui/loading/on-demand';
import { Facts } from '@ui/text/facts';
import { compareStructural, reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { DayShiftProps } from '../active-day';
import { InspectionsSection } from '../tickets/inspections-section';
import { isHandedIn, isUnderWay } from '../under-way';
import { DriverNextStep } from './driver-next-step';
import { ShiftDetails } from './shift-details';
import { ShiftLocations } from './shift-locations';

const MAX_BROADCASTS = 2;

const TripStopsCard = onDemand(async () => (await import('@features/shifts/stops/trip-stops')).TripStopsCard);
const ShiftIncidents = onDemand(async () => (await import('./shift-incidents')).ShiftIncidents);

/** Dispatch's instructions for the job and for the driver's own truck. */
function instructionsOf({ job, jobScheduleShift: planned }: DayShiftProps['shift']): string[] {
  return uniq([job?.dispatchInstructions, planned?.dispatchInstructions].filter(isPresent));
}

const PLACES = ['plants', 'jobSite', 'startSite', 'loads'] as const;
const TOPICS = [...PLACES, 'jobInstructions', 'truckInstructions', 'start', 'setback'] as const;
type Topic = (typeof TOPICS)[number];

/** Warns a driver who may be on the way already, if the plan gets other sites or materials, or the shift another start or place. */
class ShiftWatch extends ViewState<DayShiftProps> {
  override setUp(): void {
    // After a visit to another page, a notice may no longer be true. For example, a hold may be over, or the gate another one.
    for (const topic of TOPICS) {
      const open = this.use(FlashMessages).about(this.subjectOf(topic));
      if (open && open.message !== this.messageOf(topic)) this.tell(topic);
    }

    const warnOfPlaces = (now: ShiftWatch['places'], former: ShiftWatch['places']) => {
      const changed = PLACES.filter((topic) => !compareStructural(now[topic], former[topic]));
      this.withdraw(...changed);

      // A truck often starts at the site that has changed. Then one notice is enough.
      const [first] = changed;
      if (first) this.tell(first);
    };
    this.onDestroy(reaction(() => this.places, warnOfPlaces, { equals: compareStructural }));

    for (const topic of ['jobInstructions', 'truckInstructions'] as const)
      this.onDestroy(
        reaction(
          () => this.messageOf(topic),
          () => this.tell(topic),
        ),
      );

    this.onDestroy(
      reaction(
        () => [this.props.shift.startOn ?? '', this.props.shift.startAt?.getTime()] as const,
        // The page has its own notice for a shift that was put off to another day.
        ([day], [formerDay]) => day <= formerDay && this.tell('start'),
        { equals: compareStructural },
      ),
    );

    // If the driver gets a cancelled shift after all, the page tells of a new shift, and "This shift was cancelled." must go.
    const removeSetback = (isWantedAgain: boolean) => isWantedAgain && this.withdraw('setback');
    this.onDestroy(reaction(() => this.isWanted, removeSetback));

    const tellSetback = () => this.tell('setback');
    this.onDestroy(reaction(() => this.setback, tellSetback));

    // Removes the notices once the shift has left the day or is over. Otherwise, the phone would say "This job goes on." of a job that
    // was put off, and name yesterday's gate on the next morning.
    this.onDestroy(() => {
      const { day, shift } = this.props;
      const hasLeftDay = !day.tenderJobScheduleShifts.includes(shift);
      const isOfEarlierDay = !!shift.startOn && shift.startOn < this.use(DateTimeFormatter).readersToday();
      const isOver = isOfEarlierDay && !isUnderWay(shift, this.use(Clock).now());
      if (hasLeftDay ? !shift.cancelledAt : isOver) this.withdraw(...TOPICS);
    });
  }

  private get places() {
    const { jobProductionPlan: plan, jobScheduleShift: planned, jobSite } = this.props.shift;
    const sites = (plan?.jobProductionPlanMaterialSites ?? []).map(({ materialSite }) => materialSite);

    return {
      plants: sites.map((site) => [site?.addressLatitude, site?.addressLongitude]),
      jobSite: jobSite?.name,
      startSite: planned?.startSite?.name,
      loads: uniq(
        (plan?.jobProductionPlanMaterialTypes ?? []).map(({ displayName, materialType, materialSiteId }) =>
          joinPresent(
            [
              displayName || materialType?.displayName,
              sites.find((site) => site?.id === materialSiteId)?.name,
            ],
            ' at ',
          ),
        ),
      ).toSorted(),
    };
  }

  private get setback(): string {
    const { cancelledAt, jobProductionPlan: plan } = this.props.shift;
    if (cancelledAt) return 'This shift was cancelled.';
    if (plan && isCalledOff(plan)) return 'This job was called off.';

    return plan && isOpenAndOnHold(plan) ? 'This job is on hold.' : '';
  }

  /** Whether the driver has this shift, or another one of the same job at the same time. */
  private get isWanted(): boolean {
    const { day, shift } = this.props;
    return day.tenderJobScheduleShifts.some(
      ({ cancelledAt, job, startAt }) =>
        !cancelledAt && job === shift.job && startAt?.getTime() === shift.startAt?.getTime(),
    );
  }

  /** Returns what a notice about this topic says now, or "" if there is nothing to tell. */
  private messageOf(topic: Topic): string {
    const { shift } = this.props;
    const { job, jobProductionPlan: plan, jobScheduleShift: planned, startAt, timeCards } = shift;

    // Otherwise, if the job then starts later, a driver whose shift was cancelled would come at the new time.
    if (shift.cancelledAt && topic !== 'setback') return '';

    switch (topic) {
      case 'plants':
        return 'Material sites of shift has been changed. Review shift locations!';
      case 'jobSite':
        return `The job site of this shift is now ${this.places.jobSite ?? 'not set'}.`;
      case 'startSite':
        return `The start site of this shift is now ${this.places.startSite ?? 'not set'}.`;
      case 'loads':
        return `What to haul has changed: ${joinPresent(this.places.loads, ', ') || 'nothing is planned'}.`;
      case 'jobInstructions':
        return job?.dispatchInstructions ?? '';
      case 'truckInstructions':
        return planned?.dispatchInstructions ?? '';
      case 'start': {
        const when = this.use(DateTimeFormatter).formatWhen(startAt, { timeZone: zoneOf(shift) });
        return `The start of this shift was moved to ${when}.`;
      }
      case 'setback':
        // Otherwise, if the hold ends in the evening, drivers who have gone home would come back.
        if (timeCards.some(isHandedIn) || (shift.cancelledAt && this.isWanted)) return '';

        return this.setback || (plan?.status === 'complete' ? '' : 'This job goes on.');
    }
  }

  /** Replaces the former notice about the same topic. Otherwise, "This job is on hold." would stay above "This job goes on." */
  private tell(topic: Topic): void {
    const { shift } = this.props;
    const message = this.messageOf(topic);
    if (!message) return this.withdraw(topic);

    // With the day and time. Otherwise, a driver who reads "This shift was cancelled." only the next morning would stay at home.
    const start = this.use(DateTimeFormatter).format(shift.startAt, 'ddd LT', { timeZone: zoneOf(shift) });
    const label = joinPresent([start, formatJobLabel(shift.jobProductionPlan)], ' · ');
    this.use(FlashMessages).warning(message, {
      label,
      subject: this.subjectOf(topic),
      sound: true,
      sticky: true,
    });
  }

  private withdraw(...topics: readonly Topic[]): void {
    for (const topic of topics) this.use(FlashMessages).withdraw(this.subjectOf(topic));
  }

  private subjectOf(topic: Topic): string {
    return `${topic} of shift ${this.props.shift.id}`;
  }
}

export const ActiveShiftCard = observer(function ActiveShiftCard({ day, shift }: DayShiftProps) {
  useViewState(ShiftWatch, { day, shift });
  const formatDateTime = useFormatDateTime();
  const { jobProductionPlan: plan, cancelledAt, startAt } = shift;
  const zone = zoneOf(shift);
  const isOnItsDay = !startAt || dayOf(startAt, zone) === day.props.date;
  const title = plan?.jobName || (shift.jobSite?.name ?? 'Shift');
  const tripId = plan?.equipmentMovementTripId;

  return (
    <article aria-label={title} className="grid grid-cols-1 gap-2">
      <Card
        title={title}
        hidesToggleAll
        subtitle={
          <Facts
            of={[
              !cancelledAt && plan && isOpenAndOnHold(plan) && 'On hold',
              formatDateTime(startAt, isOnItsDay ? 'LT' : 'ddd, MMM D, LT', { timeZone: zone }),
              shift.customer?.companyName,
            ]}
          />
        }
        actions={<ShiftProgressBadge shift={shift} />}
      >
        <CardBody className="grid grid-cols-1 gap-3">
          <DriverNextStep day={day} shift={shift} />
          <Notices day={day} shift={shift} />
        </CardBody>

        <InspectionsSection day={day} shift={shift} />
        {!cancelledAt && <ShiftLocations shift={shift} />}
        <CardSection title="Details" sectionName={`details ${shift.id}`}>
          <ShiftDetails shift={shift} />
        </CardSection>
        <CardSection title="Incidents" sectionName={`incidents ${shift.id}`}>
          <ShiftIncidents shift={shift} />
        </CardSection>
      </Card>

      {!cancelledAt && tripId && (
        <TripStopsCard
          tripId={tripId}
          canComplete
          driverId={shift.sellerOperationsContactId}
          afterSaveStopCompletion={day.reloadDriverDay}
        />
      )}
      {!cancelledAt && <PurchaseOrderReleases shiftId={shift.id} changedAt={shift.updatedAt} />}
    </article>
  );
});

/** Dispatch's instructions and the plan's newest broadcasts. */
const Notices = observer(function Notices({ day, shift }: DayShiftProps) {
  const formatDateTime = useFormatDateTime();
  const { jobProductionPlan: plan } = shift;
  const instructions = instructionsOf(shift).join('\n');
  const isOver = plan?.status === 'complete' && !isCheckedIn(shift);
  const broadcasts = day.broadcastMessages
    .filter(({ jobProductionPlanId }) => jobProductionPlanId === shift.job?.jobProductionPlanId)
    .slice(-MAX_BROADCASTS)
    .toReversed();

  return (
    <div className="grid grid-cols-1 gap-3 empty:hidden">
      {plan && (isOver || isCalledOff(plan)) && !shift.cancelledAt && shift.timeCards.length === 0 && (
        <AlertBox tone="red" title={isOver ? 'This job is complete' : 'This job was called off'}>
          {joinPresent([
            'Call dispatch before you load.',
            shift.isExpectingTimeCard && 'If you have worked, check out to enter your hours.',
          ])}
        </AlertBox>
      )}
      {instructions && (
        <AlertBox tone="blue" title="Instructions" className="whitespace-pre-line">
          {instructions}
        </AlertBox>
      )}
      <TicketMessage shift={shift} />
      {broadcasts.map(({ id, message, createdBy, createdAt }) => (
        <AlertBox key={id} tone="blue" icon="comment">
          <p className="whitespace-pre-line">{message}</p>
          <p className="text-xs">
            <Facts of={[createdBy?.name, formatDateTime(createdAt, 'ddd LT', { timeZone: zoneOf(shift) })]} />
          </p>
        </AlertBox>
      ))}
    </div>
  );
});
