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
import { isPresent, type Maybe } from '@lib/values/presence';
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
import { isHandedIn } from '../under-way';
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
    // After a visit to another page, the card says what holds now, and the notices may not. For example, a hold may be over.
    this.withdraw(...TOPICS);

    const places = () => {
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
    };
    const warnOfPlaces = (now: ReturnType<typeof places>, former: ReturnType<typeof places>) => {
      const messages = {
        plants: 'Material sites of shift has been changed. Review shift locations!',
        jobSite: `The job site of this shift is now ${now.jobSite ?? 'not set'}.`,
        startSite: `The start site of this shift is now ${now.startSite ?? 'not set'}.`,
        loads: `What to haul has changed: ${joinPresent(now.loads, ', ') || 'nothing is planned'}.`,
      };
      const changed = PLACES.filter((topic) => !compareStructural(now[topic], former[topic]));
      this.withdraw(...changed);

      // A truck often starts at the site that has changed. Then one notice is enough.
      const [first] = changed;
      if (first) this.warn(first, messages[first]);
    };
    this.onDestroy(reaction(places, warnOfPlaces, { equals: compareStructural }));

    const watchInstructions = (topic: Topic, read: () => Maybe<string>) =>
      this.onDestroy(reaction(read, (text) => (text ? this.warn(topic, text) : this.withdraw(topic))));
    watchInstructions('jobInstructions', () => this.props.shift.job?.dispatchInstructions);
    watchInstructions('truckInstructions', () => this.props.shift.jobScheduleShift?.dispatchInstructions);

    const warnOfStart = () => {
      const { day, shift } = this.props;
      // The page has its own notice for a shift that was moved to another day.
      if (shift.startOn !== day.props.date) return;

      const when = this.use(DateTimeFormatter).formatWhen(shift.startAt, { timeZone: zoneOf(shift) });
      this.warn('start', `The start of this shift was moved to ${when}.`);
    };
    this.onDestroy(reaction(() => this.props.shift.startAt?.getTime(), warnOfStart));

    const isWanted = () =>
      this.props.day.tenderJobScheduleShifts.some(
        ({ cancelledAt, jobScheduleShift }) =>
          !cancelledAt && jobScheduleShift === this.props.shift.jobScheduleShift,
      );
    // If a cancelled shift was offered to the driver again, the page tells of a new shift, and "This shift was cancelled." must go.
    this.onDestroy(reaction(isWanted, (isWantedAgain) => isWantedAgain && this.withdraw('setback')));

    const setback = () => {
      const { cancelledAt, jobProductionPlan: plan } = this.props.shift;
      if (cancelledAt) return 'This shift was cancelled.';
      if (plan && isCalledOff(plan)) return 'This job was called off.';

      return plan && isOpenAndOnHold(plan) ? 'This job is on hold.' : '';
    };
    const warnOfSetback = (message: string) => {
      // Otherwise, if the hold ends in the evening, drivers who have gone home would come back.
      if (this.props.shift.timeCards.some(isHandedIn)) this.withdraw('setback');
      else if (message) this.warn('setback', message);
      else if (!this.props.shift.jobProductionPlan?.isOnHold) this.warn('setback', 'This job goes on.');
    };
    this.onDestroy(reaction(setback, warnOfSetback));

    // Otherwise, the phone would still say "This job goes on." if it goes on another day, and yesterday's gate on the next morning.
    this.onDestroy(() => {
      const { day, shift } = this.props;
      const hasLeftDay = !day.tenderJobScheduleShifts.includes(shift);
      const isDayOver = day.props.date < this.use(DateTimeFormatter).readersToday();
      if (hasLeftDay ? !shift.cancelledAt : isDayOver) this.withdraw(...TOPICS);
    });
  }

  /** Replaces the former notice about the same topic. Otherwise, "This job is on hold." would stay above "This job goes on." */
  private warn(topic: Topic, message: string): void {
    const { shift } = this.props;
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
