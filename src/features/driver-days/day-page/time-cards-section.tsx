import type { LinkTarget } from '@core/router/link-target';
import { useLink } from '@core/router/use-link';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useQueryAll } from '@data/loading/use-query-all';
import { TimeCardDialog } from '@features/driver-days/active-day/dialogs';
import { summarize } from '@features/driver-days/day-list/shift-summaries';
import { RequisitionButton } from '@features/shifts/requisitions/requisition-buttons';
import { mayReview } from '@features/time-cards/card-actions/change-time-card-status';
import { TimeCardActions } from '@features/time-cards/card-actions/time-card-actions';
import { TimeChanges } from '@features/time-cards/card-actions/time-changes';
import { timeCardLink } from '@features/time-cards/card-lists/time-card-link';
import { type Overtime, overtimeOf, workedMinutes } from '@features/time-cards/day-gaps/overtime';
import { ShortfallDetails } from '@features/time-cards/shortfalls/shortfall-details';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { sortShifts } from '@lib/hauling/sort-shifts';
import { formatJobLabel } from '@lib/labels/job-labels';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { hasShortfall } from '@records/driver-days/shortfall-groups';
import type { TimeCard } from '@records/time-cards/time-card';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { TRUCKER } from '@session/navigation/perspectives';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { CardRow } from '@ui/cards/card-row';
import { CardSection } from '@ui/cards/card-section';
import { TextLink } from '@ui/navigation/text-link';
import { EmptyState } from '@ui/states/empty-state';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DayOvertimeDialog } from './day-overtime-dialog';
import type { DayViewProps } from './day-view-props';
import { canChangeOvertime, overtimeOn } from './overtime-draft';

type Shift = RecordOf<'tender-job-schedule-shift'>;

/** The incidents of all shifts come in one request, rather than with each shift. */
const summariesOf = (shifts: readonly Shift[], incidents: readonly RecordOf<'incident'>[]) =>
  summarize(
    sortShifts(shifts).map((shift) => ({
      shift,
      impliedStartAt: shift.impliedStartAt ?? shift.startAt,
      jobScheduleShift: shift.jobScheduleShift,
      timeCards: shift.timeCards.filter(({ isNew }) => !isNew),
      incidents: incidents.filter((incident) =>
        [incident.tenderJobScheduleShiftAsSubjectId, incident.tenderJobScheduleShiftId].includes(shift.id),
      ),
    })),
  );

type Summary = ReturnType<typeof summariesOf>[number];

/** Shows the day's hours for each shift: overlapping cards, overtime, and hours below the minimums. */
export const TimeCardsSection = observer(function TimeCardsSection({ driverDay, reload }: DayViewProps) {
  const shifts = driverDay.tenderJobScheduleShifts;

  const incidents = useQueryAll('incident', {
    ids: { 'tender-job-schedule-shift': shifts.map(({ id }) => id) },
    include: 'subject',
  });

  const summaries = summariesOf(shifts, incidents.value ?? []);
  const hours = workedMinutes(summaries) / 60;
  const overtime = overtimeOf(shifts, hours);
  // Overtime on a time card is billed even if the corrected hours leave no overtime for the day. So the section shows it.
  const hasOvertime = overtime.total > 0 || overtime.allocated > 0;
  const overlap = sumBy(summaries, ({ shiftOverlapMinutes }) => shiftOverlapMinutes ?? 0);

  return (
    <div className="grid grid-cols-1 gap-4">
      <Card shouldAnimate={false}>
        <CardCells>
          <CardCell label="Worked">{formatHoursMinutes(hours * 60)}</CardCell>
          <CardCell
            label="Overtime"
            tone={hasOvertime ? 'orange' : undefined}
            hint={
              hasOvertime &&
              (overtime.allocated > 0
                ? `${formatHoursMinutes(overtime.allocated * 60)} on the cards`
                : 'Not on the cards yet')
            }
          >
            {overtime.total > 0 ? formatHoursMinutes(overtime.total * 60) : 'None'}
          </CardCell>
          <CardCell label="Overlap" tone={overlap > 0 ? 'red' : undefined}>
            {overlap > 0 ? formatHoursMinutes(overlap) : 'None'}
          </CardCell>
        </CardCells>
        {hasOvertime && (
          <AddOvertime cards={compact(summaries.map(({ timeCard }) => timeCard))} {...{ overtime, reload }} />
        )}
      </Card>
      {summaries.length === 0 && <EmptyState icon="time-card" title="This day has no shifts" />}
      {summaries.map((summary) => (
        <DayShiftCard key={summary.shift.shift.id} driverDay={driverDay} summary={summary} reload={reload} />
      ))}
      <Shortfalls driverDay={driverDay} />
    </div>
  );
});

interface AddOvertimeProps {
  cards: readonly TimeCard[];
  overtime: Overtime;
  reload: () => void;
}

const AddOvertime = observer(function AddOvertime({ cards, overtime, reload }: AddOvertimeProps) {
  // The dialog keeps the cards with which it was opened. If a colleague approves one of them meanwhile, the dialog says so.
  const [dialogProps, setDialogProps] = useState<{ cards: readonly TimeCard[]; hours: number }>();
  const open = cards.filter(canChangeOvertime);
  if (open.length === 0 && !dialogProps) return null;

  const overtimeElsewhere = sumBy(
    cards.filter((card) => !open.includes(card)),
    overtimeOn,
  );
  const hours = Math.max(0, overtime.total - overtimeElsewhere);

  return (
    <CardBody>
      <Btn icon="clock" onClick={() => setDialogProps({ cards: open, hours })}>
        {overtime.allocated > 0 ? 'Change Overtime' : 'Add Overtime'}
      </Btn>
      {dialogProps && (
        <DayOvertimeDialog
          {...dialogProps}
          afterSave={() => {
            setDialogProps(undefined);
            reload();
          }}
          onClose={() => setDialogProps(undefined)}
        />
      )}
    </CardBody>
  );
});

const Shortfalls = observer(function Shortfalls({ driverDay }: Pick<DayViewProps, 'driverDay'>) {
  const { customerShortfallCalculationDetails: ofCustomer, brokerShortfallCalculationDetails: ofTrucker } =
    driverDay;
  if (![...ofCustomer, ...ofTrucker].some(hasShortfall)) return null;

  return (
    <Card title="Guaranteed Minimums">
      <ShortfallDetails driverDay={driverDay} perspective="customer" />
      <ShortfallDetails driverDay={driverDay} perspective="broker" />
    </Card>
  );
});

const DayShiftCard = observer(function DayShiftCard({
  driverDay,
  summary,
  reload,
}: Pick<DayViewProps, 'driverDay' | 'reload'> & { summary: Summary }) {
  const formatRange = useFormatRange();
  const [isEditing, setIsEditing] = useState(false);
  const { timeCard: card, shiftOverlapMinutes: overlap, shiftSlack: slack, incidentDownTime: down } = summary;
  const { shift } = summary.shift;
  const span = (from: Maybe<Date>, to: Maybe<Date>) => formatRange(from, to, { timeZone: zoneOf(shift) });

  // Only users who may open this page may enter the trucker's hours. Most customers may not.
  const newCardLink = useLink({
    to: `${TRUCKER}.shifts.show.time-cards.new`,
    params: { branch_id: driverDay.brokerId, trucker_id: driverDay.truckerId, shift_id: shift.id },
  });
  const canAdd = Boolean(newCardLink) && !shift.cancelledAt;
  const canEdit = card ? card.isEditable && card.meta.current_user_can_update_time_card !== false : canAdd;

  function afterSave() {
    setIsEditing(false);
    reload();
  }

  return (
    <Card
      title={formatJobLabel(shift.jobProductionPlan)}
      subtitle={`Planned ${span(summary.plannedStartAt, summary.plannedEndAt)}`}
      actions={
        <>
          {overlap && <Badge tone="red">{`Overlaps ${formatHoursMinutes(overlap)}`}</Badge>}
          {slack && <Badge>{`${formatHoursMinutes(slack)} after the last`}</Badge>}
          {canEdit && (
            <Btn size="sm" icon={card ? 'edit' : 'plus'} onClick={() => setIsEditing(true)}>
              {card ? 'Edit Time Card' : 'Add Time Card'}
            </Btn>
          )}
        </>
      }
    >
      {card ? (
        <CardOfShift card={card} down={down} worked={span(card.startAt, card.endAtDate)} reload={reload} />
      ) : (
        <CardBody className="grid gap-3">
          <p className="text-ink-muted">
            {shift.cancelledAt ? 'This shift was cancelled.' : 'This shift has no time card yet.'}
          </p>
          {canAdd && <RequisitionButton shift={shift} onSuccess={reload} />}
        </CardBody>
      )}
      {isEditing && (
        <TimeCardDialog shiftId={shift.id} afterSave={afterSave} onClose={() => setIsEditing(false)} />
      )}
    </Card>
  );
});

interface CardOfShiftProps {
  card: TimeCard;
  worked: string;
  down: Maybe<number>;
  reload: () => void;
}

const CardOfShift = observer(function CardOfShift({ card, worked, down, reload }: CardOfShiftProps) {
  const { customerId } = useService(NavHierarchy);
  // A customer opens the card under its own shift, whose id the day does not have. So the link looks it up.
  const link: LinkTarget = customerId
    ? { to: 'browse.jump-to', query: { toResource: 'time-card', toResourceId: card.id } }
    : timeCardLink(card);

  return (
    <>
      <CardRow label="Time card">
        <span className="flex flex-wrap items-center gap-2">
          <TextLink {...link}>{card.ticketNumber ?? `#${card.id}`}</TextLink>
          <StatusBadge status={card.status} />
        </span>
      </CardRow>
      <CardRow label="Worked">{worked}</CardRow>
      {Boolean(card.downMinutes || down) && (
        <CardRow label="Down">
          {joinPresent(
            [
              `${formatHoursMinutes(card.downMinutes ?? 0)} on the card`,
              down ? `${formatHoursMinutes(down)} of incidents` : null,
            ],
            ' · ',
          )}
        </CardRow>
      )}
      <CardSection title="Status and Changes" sectionName={`changes ${card.id}`}>
        <CardBody className="grid grid-cols-1 gap-4">
          <TimeCardActions timeCard={card} reload={reload} />
          <TimeChanges timeCard={card} canChange={!card.isEditable && mayReview(card)} />
        </CardBody>
      </CardSection>
    </>
  );
});
