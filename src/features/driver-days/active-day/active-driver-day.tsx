import { useService } from '@core/services/use-service';
import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { useViewState } from '@core/views/use-view-state';
import { RefreshWhileShown } from '@data/polling/refresh-while-shown';
import { type Day, validDay } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { SessionUser } from '@session/user/session-user';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { DateStepper } from '@ui/dates/date-stepper';
import { useReadersToday } from '@ui/dates/use-today';
import { ServerErrors } from '@ui/errors/server-errors';
import { EntriesScope } from '@ui/inputs/entries-scope';
import { onDemand } from '@ui/loading/on-demand';
import { useNow } from '@ui/motion/use-now';
import { useHoldTypingPlace } from '@ui/scrolling/use-hold-typing-place';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ActiveDay, type ActiveDayProps } from './active-day';
import { CultureValuesCard } from './cards/culture-values-card';
import { DriverDayCards } from './cards/driver-day-cards';
import { HelpCard } from './cards/help-card';
import { MessagesCard } from './messages/messages-card';
import { describeMove } from './put-off-shifts';
import { ActiveShiftCard } from './shift/active-shift-card';
import { ShiftsWithoutTimeCards } from './shifts-without-time-cards';

const DRIVER_SWITCH_PAUSE_MS = 500;

const DriverChoice = onDemand(async () => (await import('./cards/driver-choice')).DriverChoice, null);
const Crews = onDemand(async () => (await import('./cards/crews')).Crews, null);

interface Props {
  /** If this is not a date, the page shows the day on which the driver last opened it. */
  startOn: Maybe<string>;
  setStartOn: (day: string) => void;
}

/** Shows everything that the signed-in driver does in a day. An administrator can choose another driver. */
export const ActiveDriverDay = observer(function ActiveDriverDay({ startOn, setStartOn }: Props) {
  const { userId, isAdmin, isDriver } = useService(SessionUser);
  // A phone keeps the page open overnight, so the page checks for a new day.
  useNow();
  const today = useReadersToday();
  const formatter = useService(DateTimeFormatter);
  const [openedOn, setOpenedOn] = useState(today);
  const [chosenDriverId, setChosenDriverId] = useState<string | null>(null);

  const setDriverIdTask = useTask({ policy: 'restartable' }, function* (id: string | null) {
    yield* sleep(DRIVER_SWITCH_PAUSE_MS);
    setChosenDriverId(id);
  });

  // If the user chooses today, the address stays empty, so that the page shows the new date after midnight.
  function showDay(day: Day) {
    setOpenedOn(today);
    setStartOn(day === today ? '' : day);
  }

  // Shows the new day when the driver returns to the phone, even if another day was chosen the evening before.
  function showNewDay() {
    const newDay = formatter.readersToday();
    if (newDay === openedOn) return;
    setOpenedOn(newDay);
    setStartOn('');
  }

  const chosenOn = validDay(startOn);
  const date = chosenOn ?? openedOn;
  const driverId = chosenDriverId ?? (isDriver ? userId : null);

  return (
    <section aria-label="Driver day" className="grid grid-cols-1 gap-4">
      {isDriver && <ShiftsWithoutTimeCards onShowDay={showDay} />}

      <div className="flex flex-wrap items-center gap-2">
        {driverId && <DateStepper value={date} onChange={showDay} className="max-sm:grow" />}
        {driverId && date !== today && <Btn onClick={() => showDay(today)}>Today</Btn>}
        {isAdmin && (
          <DriverChoice
            blankLabel={isDriver ? 'My own day' : "Look at a driver's day"}
            onChange={setDriverIdTask.start}
          />
        )}
      </div>

      {driverId && (
        <>
          <DayOfDriver
            key={`${driverId}/${date}`}
            date={date}
            driverId={driverId}
            showsUnderWay={!chosenOn || chosenOn === today}
            onReturn={showNewDay}
          />
          <CultureValuesCard key={driverId} driverId={driverId} />
        </>
      )}
    </section>
  );
});

const DayOfDriver = observer(function DayOfDriver(props: ActiveDayProps) {
  const { isLaborer } = useService(SessionUser);
  const day = useViewState(ActiveDay, props);
  const holdTypingPlace = useHoldTypingPlace();

  return (
    <Loaded from={day}>
      {(shifts) => (
        <>
          <ServerErrors
            heading="Last night's shifts, and those that start soon, could not be checked"
            errors={day.errors.length > 0 ? [] : day.searchUnderWay.errors}
            onRetry={day.searchUnderWay.retry}
          />
          {/* The office may move them once more, also to an earlier hour of the same day. */}
          {!!day.putOff.value?.length && <RefreshWhileShown load={day.putOff} every={5 * 60_000} />}
          {day.putOff.value?.map((shift) => (
            <AlertBox key={shift.id}>{describeMove(shift, props.date)}</AlertBox>
          ))}
          {shifts.length === 0 ? (
            <div className="grid grid-cols-1 gap-4">
              <Card>
                <EmptyState
                  icon="calendar-days"
                  title="No shifts on this day"
                  description="A shift shows here within a minute of being assigned."
                />
              </Card>
              {isLaborer && <Crews date={props.date} />}
            </div>
          ) : (
            <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[3fr_2fr]">
              <div ref={holdTypingPlace} className="grid min-w-0 grid-cols-1 gap-4">
                {shifts.map((shift) => (
                  <EntriesScope key={shift.id} entries={day.entriesOf(shift)}>
                    <ActiveShiftCard day={day} shift={shift} />
                  </EntriesScope>
                ))}
              </div>
              <div className="grid min-w-0 grid-cols-1 gap-4">
                <MessagesCard day={day} />
                <DriverDayCards day={day} />
                <Crews date={props.date} />
                <HelpCard day={day} />
              </div>
            </div>
          )}
        </>
      )}
    </Loaded>
  );
});
