import { useApp, useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { RejectionNote } from '@features/record-controls/status-changes/rejection-note';
import { DriverShiftTracking } from '@features/shell/location-tracking/tracking/driver-shift-tracking';
import { AcknowledgeButton } from '@features/shifts/check-in/acknowledge-button';
import { ArrivalEstimateButton } from '@features/shifts/check-in/arrival-estimate-button';
import { CheckInButton } from '@features/shifts/check-in/check-in-button';
import { RefuseButton } from '@features/shifts/driver-answers/refuse-button';
import { canCheckOut, type ShiftProgress, shiftStatus } from '@features/shifts/progress/shift-progress';
import { UpNext } from '@features/shifts/progress/up-next';
import { changeTimeCardStatus } from '@features/time-cards/card-actions/change-time-card-status';
import { isCheckedIn, isWorkDone } from '@lib/hauling/work-done';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { useFormatDateTime, useFormatRange } from '@platform/time/use-format-date-time';
import { earliestCheckInAt } from '@records/shifts/check-in-window';
import { endAtDateOf } from '@records/time-cards/total-minutes';
import { zoneOf } from '@records/zones/zone-of';
import { TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ServerErrors } from '@ui/errors/server-errors';
import { useNow } from '@ui/motion/use-now';
import { observer } from 'mobx-react-lite';
import { type ComponentType, useState } from 'react';
import type { DayShiftProps } from '../active-day';
import { NewTicketDialog, TimeCardDialog } from '../dialogs';
import { CALL_ABOUT_WORK } from '../put-off-shifts';
import type { DayShift } from '../records/active-driver-day';

const PRIMARY = { size: 'lg', variant: 'primary', className: 'max-sm:basis-full' } as const;
const SECONDARY = { size: 'lg', variant: 'secondary' } as const;

type DialogKind = 'ticket' | 'time-card';

interface StepProps extends DayShiftProps {
  status: ShiftProgress;
  now: Date;
  open: (dialog: DialogKind) => void;
}

const BeforeWork = observer(function BeforeWork({ day, shift, status }: StepProps) {
  const { userId } = useService(SessionUser);
  const formatDateTime = useFormatDateTime();
  const afterSave = () => shift.reloadShiftTask.start();

  const isOpen = status !== 'created';
  const opensAt = shift.startAt && earliestCheckInAt(shift.startAt);
  const mustAnswer = shift.needsAcknowledgement && shift.sellerOperationsContactId === userId;
  // Once the shift has begun, checking in matters more than promising to come.
  const answersFirst = mustAnswer && status !== 'started';

  const acknowledge = mustAnswer && (
    <AcknowledgeButton {...(answersFirst ? PRIMARY : SECONDARY)} {...{ shift, afterSave }} />
  );

  function titleAndDescription(): [title: string, description: Maybe<string>] {
    if (answersFirst) return ['Acknowledge this shift', 'Let dispatch know that you will drive it.'];
    if (isOpen) return ['Check in at the start site', shift.jobScheduleShift?.startSite?.name];

    return [
      'You are all set',
      `Check-in opens ${formatDateTime(opensAt, 'ddd [at] LT', { timeZone: zoneOf(shift) })}.`,
    ];
  }

  const [title, description] = titleAndDescription();

  return (
    <UpNext title={title} description={description}>
      {answersFirst && acknowledge}
      {isOpen && <CheckInButton {...(answersFirst ? SECONDARY : PRIMARY)} {...{ shift, afterSave }} />}
      <ArrivalEstimateButton {...SECONDARY} {...{ shift, afterSave }} />
      {!answersFirst && acknowledge}
      {/* Also after the start. Otherwise the dialog would close while the driver is still writing the reason. */}
      {mustAnswer && <RefuseButton {...SECONDARY} shift={shift} afterSubmit={day.reloadDriverDay} />}
    </UpNext>
  );
});

interface NewTicketProps extends Pick<StepProps, 'shift' | 'open'> {
  isNext?: boolean;
}

/** Offered until the time card is submitted, because a driver may remember the last load only after checking out. */
const NewTicketButton = observer(function NewTicketButton({ shift, open, isNext }: NewTicketProps) {
  if (!shift.truckerCanCreateMaterialTransactions) return null;

  return (
    <Btn {...(isNext ? PRIMARY : SECONDARY)} icon="plus" onClick={() => open('ticket')}>
      New Ticket
    </Btn>
  );
});

const AtWork = observer(function AtWork({ day, shift, status, now, open }: StepProps) {
  const { isAdmin } = useService(SessionUser);
  const { truckerCanCreateMaterialTransactions: takesTickets } = shift;
  const mayCheckOut = shift.isExpectingTimeCard && canCheckOut(shift, { isAdmin, now });
  const isOver = status === 'is-over-max-hours' || isWorkDone(shift, day.ticketsOf([shift]));

  function titleAndDescription(): [title: string, description?: string] {
    if (isOver && mayCheckOut) return ['Check out', 'The work is done. Enter your time card.'];
    if (isOver)
      return ['The work is done', shift.isExpectingTimeCard ? 'The foreman approves your hours.' : undefined];
    if (shift.isEquipmentMovementTripShift)
      return [
        'Work through the stops',
        joinPresent(['Complete each one below as you leave it.', mayCheckOut && 'Then check out.']),
      ];
    if (takesTickets) return ['Enter a ticket for each load'];

    return shift.truckerCanCreateMaterialTransactionsDisabledByMaxTimeAt
      ? ['You are checked in', 'The time for entering tickets has run out.']
      : ['You are checked in'];
  }

  const [title, description] = titleAndDescription();
  const checkOut = mayCheckOut && (
    <Btn {...(isOver ? PRIMARY : SECONDARY)} icon="time-card" onClick={() => open('time-card')}>
      Check Out
    </Btn>
  );

  return (
    <UpNext title={title} description={description}>
      {isOver && checkOut}
      <NewTicketButton {...{ shift, open }} isNext={!isOver} />
      {!isOver && checkOut}
    </UpNext>
  );
});

/** Returns the hours as they were typed, so that the driver notices an end that is too early, or that the office has changed. */
function useCardHours(shift: DayShift): Maybe<string> {
  const formatRange = useFormatRange();
  const [card] = shift.timeCards;

  return (
    card?.endAt && formatRange(card.startAt, endAtDateOf(card), { timeZone: zoneOf(shift), asEntered: true })
  );
}

const SubmitCard = observer(function SubmitCard({ shift, open }: StepProps) {
  const app = useApp();
  const hours = useCardHours(shift);
  const [card] = shift.timeCards;

  // The check of the start may read the card first. So this goes on if the driver leaves the page at once.
  const submitTask = useTask({ policy: 'drop', captureErrors: true }, () =>
    toTheEnd(app, function* (): Flow {
      if (!card) return;

      const timeCard = yield* app.use(Store).find('time-card', card.id);
      yield* changeTimeCardStatus(timeCard, { newStatus: 'submitted' });

      app.use(FlashMessages).success('Your time card was submitted.');
      // The driver's next shift may already be under way, and needs tracking.
      app.use(DriverShiftTracking).activateTrackingIfAnyActiveDrivingShiftsOrCrewAssignmentTask.start();
      yield* shift.reloadShiftTask.perform();
    }),
  );

  function editCard() {
    // Removes the refusal of the last submission. Otherwise, it would still ask for tons that the driver has now entered.
    if (!submitTask.isRunning) submitTask.reset();
    open('time-card');
  }

  const isRejected = card?.status === 'rejected';
  const needsEdit = isRejected || !hours;
  const edit = (
    <Btn {...(needsEdit ? PRIMARY : SECONDARY)} icon="edit" onClick={editCard}>
      Edit Time Card
    </Btn>
  );

  return (
    <>
      <UpNext
        title={isRejected ? 'Your time card was sent back' : 'Submit your time card'}
        description={
          isRejected
            ? 'Correct it, and submit it again.'
            : `${hours ?? 'Enter when the work ended'}. It is saved, but not sent for approval yet.`
        }
      >
        {needsEdit && edit}
        <Btn
          {...(needsEdit ? SECONDARY : PRIMARY)}
          icon="check"
          isPending={submitTask.isRunning}
          onClick={() => submitTask.start()}
        >
          Submit Time Card
        </Btn>
        {!needsEdit && edit}
        <NewTicketButton {...{ shift, open }} />
      </UpNext>
      {card && <CardRejection cardId={card.id} />}
      <ServerErrors errors={submitTask.serverErrors} />
    </>
  );
});

const CardRejection = observer(function CardRejection({ cardId }: { cardId: string }) {
  const store = useService(Store);
  const card = useComputedTask(cardId, function* (id) {
    return yield* store.find('time-card', id, {
      reload: true,
      include: 'time-card-status-changes.changed-by',
    });
  });

  return card.value ? <RejectionNote of={card.value} /> : null;
});

const ReviewCard = observer(function ReviewCard(props: StepProps) {
  const formatDateTime = useFormatDateTime();
  const { shift, now, open } = props;
  const hours = useCardHours(shift);
  const [card] = shift.timeCards;
  const { status, submitAt } = card ?? {};

  // The server submits a card only once. A card that was sent back waits for the driver.
  if (status === 'rejected' || !submitAt || submitAt <= now) return <SubmitCard {...props} />;

  const time = formatDateTime(submitAt, 'ddd [at] LT', { timeZone: zoneOf(shift) });

  return (
    <>
      <UpNext
        title="Review your time card"
        description={joinPresent([hours, `It submits itself ${time}.`], '. ')}
      >
        <Btn {...PRIMARY} icon="time-card" onClick={() => open('time-card')}>
          Review Time Card
        </Btn>
        <NewTicketButton {...{ shift, open }} />
      </UpNext>
      {card && <CardRejection cardId={card.id} />}
    </>
  );
});

interface DoneProps extends Pick<StepProps, 'shift'> {
  title: string;
  status: string;
}

/**
 * Shown when the driver has finished. Only the office can still add a forgotten ticket, on the shift's page. The driver can
 * take wrong hours back on the card's page, until somebody approves them.
 */
const Done = observer(function Done({ shift, title, status }: DoneProps) {
  const { acceptedTrucker: trucker, timeCards } = shift;
  const office = shift.truckerCanCreateMaterialTransactions && trucker?.companyName;
  const hours = useCardHours(shift);
  const [card] = timeCards;

  return (
    <UpNext
      title={title}
      description={joinPresent([
        hours && `${hours}.`,
        status,
        office && `Forgot a ticket? Ask ${office} to enter it.`,
      ])}
    >
      {card && trucker && (
        <BtnLinkTo
          {...SECONDARY}
          to={`${TRUCKER}.shifts.show.time-cards.show`}
          params={{ ...shift.pageParams, time_card_id: card.id }}
        >
          Open Time Card
        </BtnLinkTo>
      )}
    </UpNext>
  );
});

const Cancelled = observer(function Cancelled({ shift }: StepProps) {
  const whatToDo = isCheckedIn(shift) ? CALL_ABOUT_WORK : 'Do not report for it.';

  return <UpNext title="This shift was cancelled" description={whatToDo} />;
});

const STEPS: Record<ShiftProgress, ComponentType<StepProps>> = {
  'shift-cancelled': Cancelled,
  created: BeforeWork,
  upcoming: BeforeWork,
  started: BeforeWork,
  'has-check-in': AtWork,
  'is-over-max-hours': AtWork,
  'time-card-not-submitted': SubmitCard,
  'time-card-pre-approving': ReviewCard,
  'time-card-submitted': ({ shift }) => (
    <Done
      shift={shift}
      title="Nothing more to do for this job"
      status="Your time card is waiting for approval."
    />
  ),
  'time-card-approved': ({ shift }) => (
    <Done shift={shift} title="All done" status="Your time card was approved." />
  ),
};

/** Shows the next thing to do for a shift. An open dialog stays when a poll changes the next step. */
export const DriverNextStep = observer(function DriverNextStep({ day, shift }: DayShiftProps) {
  const now = useNow();
  const [dialog, open] = useState<DialogKind | null>(null);
  const status = shiftStatus(shift, now);
  const Step = STEPS[status];

  const onClose = () => open(null);
  function afterSave() {
    onClose();
    day.reloadDriverDay();
  }

  return (
    <>
      <Step {...{ day, shift, status, now, open }} />
      {dialog === 'ticket' && <NewTicketDialog shiftId={shift.id} {...{ afterSave, onClose }} />}
      {dialog === 'time-card' && (
        <TimeCardDialog
          shiftId={shift.id}
          driverId={day.props.driverId}
          afterSave={afterSave}
          onClose={() => {
            onClose();
            // The form may have found out that the card was approved meanwhile.
            shift.reloadShiftTask.start();
          }}
        />
      )}
    </>
  );
});
