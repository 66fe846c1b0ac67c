import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { sleep } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { daysOwnerOf } from '@features/driver-days/day-list/day-access';
import { DRIVER_DAY_INDEX_QUERY } from '@features/driver-days/day-list/list-queries';
import type { IndexDriverDay } from '@features/driver-days/day-list/records/index-driver-day';
import { addDays, addToDay, type Day, firstDayOf, lastDayOf, validDay } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { countOf } from '@lib/text/pluralize';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { CalendarMonth } from '@ui/calendar/calendar-month';
import { useToday } from '@ui/dates/use-today';
import { Spinner } from '@ui/loading/spinner';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import type { DayViewProps } from './day-view-props';

const PAUSE_MS = 200;
const DAYS_BEFORE = 15;

/** The same driver's other days, a month at a time. */
export const DayCalendar = observer(function DayCalendar({ driverDay, screen }: DayViewProps) {
  const queryAll = useService(QueryAll);
  const owner = daysOwnerOf(useRoute());
  const today = useToday(zoneOf(driverDay));
  const { selectedDate } = screen;
  const shownDay = validDay(selectedDate) ?? driverDay.startOn ?? today;
  const [startOn, endOn] = [firstDayOf('month', shownDay), lastDayOf('month', shownDay)];

  const held = useRef<readonly IndexDriverDay[]>([]);
  const days = useComputedTask(
    { driver: driverDay.driverId, startOn, endOn },
    function* ({ driver, ...range }) {
      yield* sleep(PAUSE_MS);
      if (!driver) return [];

      const added = yield* queryAll.perform('driver-day.index.trucker-shift-set', {
        filter: {
          driver,
          'start-on-min': addDays(range.startOn, -DAYS_BEFORE),
          'start-on-max': range.endOn,
          'not-id': held.current.map(({ id }) => id).join(',') || undefined,
          [owner.kind]: owner.id,
        },
        sort: 'driver.name',
        include: DRIVER_DAY_INDEX_QUERY.includes,
      });
      held.current = [...held.current, ...added];

      return held.current;
    },
  );

  const show = (day: Day) => (screen.selectedDate = day);

  return (
    <div className="grid grid-cols-1 gap-3">
      <div className="flex items-center gap-2">
        <Btn
          icon="chevron-left"
          aria-label="Previous month"
          onClick={() => show(addToDay(startOn, { months: -1 }))}
        />
        <h2 className="font-semibold">{formatDay(startOn, 'MMMM YYYY')}</h2>
        <Btn
          icon="chevron-right"
          aria-label="Next month"
          onClick={() => show(addToDay(startOn, { months: 1 }))}
        />
        {days.isComputing && <Spinner label="Loading the driver's days" />}
      </div>
      <FailedPart from={days} />
      <CalendarMonth label="The driver's days" startOn={startOn} endOn={endOn}>
        {({ date }) =>
          days.value
            ?.filter((day) => day.startOn === date)
            .map((day) => (
              <Btn
                key={day.id}
                size="sm"
                variant={day.id === driverDay.id ? 'primary' : 'secondary'}
                onClick={() => screen.showDay(day.id)}
              >
                <span aria-hidden className="sm:hidden">
                  {day.tenderJobScheduleShifts.length}
                </span>
                <span className="max-sm:sr-only">{countOf(day.tenderJobScheduleShifts.length, 'shift')}</span>
              </Btn>
            ))
        }
      </CalendarMonth>
    </div>
  );
});
